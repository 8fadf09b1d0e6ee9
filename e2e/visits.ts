import type { Page } from '@playwright/test';
import { Store } from '../sandbox/data/store.ts';
import type { ScreenName, ScreenParams, TabName } from '../src/shell/navigation/routeParams.ts';
import { people, personOf } from './people.ts';
import { lastRide } from './rides.ts';

const { athlete, coach } = people;
const store = new Store(1);
const trained = personOf(store.links.find(({ coachId }) => coachId === coach.id)?.athleteId ?? 0);
const own = <Entry extends { user_id: number }>(entries: Map<unknown, Entry>) =>
  [...entries.values()].findLast(({ user_id }) => user_id === athlete.id) as Entry;
const day = { year: 1404, month: 1, day: 5 };

type Visits = {
  [Name in ScreenName]: [TabName, ScreenParams[Name]?];
};

/** The tab in which a test opens each screen, and with what. */
export const visits: Visits = {
  health: ['homeTab'],
  athleteDetails: ['homeTab', { athlete: trained }],
  athletePerformanceCurve: ['homeTab', { athleteId: athlete.id }],
  PowerZone: ['homeTab'],
  HeartZone: ['homeTab'],
  SpeedZone: ['homeTab'],
  readinessChart: ['homeTab'],
  trainingLoadChart: ['homeTab'],
  distanceChart: ['homeTab'],
  durationChart: ['homeTab'],
  calendar: ['calendarStack'],
  event: ['calendarStack', { code: own(store.events).id }],
  metric: ['calendarStack', { code: own(store.metricSets).unique_code, ...day }],
  metricTrends: ['calendarStack'],
  metricForm: ['calendarStack'],
  eventForm: ['calendarStack'],
  add: ['calendarStack'],
  workout: ['calendarStack', { id: lastRide().id }],
  workoutForm: ['calendarStack', { data: { route: 'workout', id: lastRide().id } }],
  comment: ['calendarStack', { data: lastRide().id }],
  notification: ['calendarStack'],
  aiAssistant: ['calendarStack'],
  textForm: ['calendarStack'],
  notes: ['calendarStack', { id: own(store.notes).id, ...day }],
  library: ['calendarStack'],
  upcoming: ['calendarStack', { data: [] }],
  recordWorkout: ['calendarStack'],
  recordSummary: ['calendarStack', { history: true }],
  comparison: ['calendarStack', { workoutAId: lastRide().id }],
  batchComparison: ['calendarStack'],
  chart: ['charts'],
  records: ['records'],
  atp: ['atp'],
  setting: ['setting'],
  athleteSettings: ['setting'],
  connections: ['setting'],
  appearance: ['setting'],
  language: ['setting'],
  sensorPair: ['setting'],
  account: ['setting'],
  notificationSetting: ['setting'],
  settingZones: ['setting'],
  SettingMetrics: ['setting'],
  // In front from the start, it has to be opened from elsewhere.
  homeDashboard: ['homeTab'],
};

interface SeenText {
  text: string;
  /** A recorder of the screen could read it. */
  recorded: boolean;
}

/** What stands on the screen in front; nothing while that is busy. */
export const textsInFront = (page: Page): Promise<SeenText[]> =>
  page.evaluate(() => {
    const isInFront = (part: Element | null) =>
      part?.checkVisibility() === true && !part.closest('[inert], script, noscript');
    if ([...document.querySelectorAll('[aria-busy=true]')].some(isInFront)) return [];
    const texts: SeenText[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      // Icons are letters of fonts of their own.
      const text = (node.nodeValue ?? '').replace(/\p{Co}/gu, '').trim();
      if (!text || !isInFront(node.parentElement)) continue;
      texts.push({ text, recorded: !node.parentElement?.closest('[data-replay=hidden]') });
    }
    return texts;
  });
