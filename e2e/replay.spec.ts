import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { Store } from '../sandbox/data/store.ts';
import type { ScreenName, ScreenParams, TabName } from '../src/shell/navigation/routeParams.ts';
import { expect, test } from './fixtures.ts';
import { enter, openRoute, people, personOf, type reader } from './people.ts';
import { lastRide } from './rides.ts';
import { textsOf } from './texts.ts';

const { athlete, coach } = people;
const store = new Store(1);
const trained = personOf(store.links.find(({ coachId }) => coachId === coach.id)?.athleteId ?? 0);
const own = <Entry extends { user_id: number }>(entries: Map<unknown, Entry>) =>
  [...entries.values()].findLast(({ user_id }) => user_id === athlete.id) as Entry;
const day = { year: 1404, month: 1, day: 5 };

type App = ReturnType<typeof reader>;
type Visits = {
  [Name in ScreenName]: [TabName, ScreenParams[Name]?];
};

const visits: Visits = {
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

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const ownWords = [...Object.values(textsOf('fa')), version];

/** What a recorder could read on a phone of the screen in front, as soon as that has its data. */
async function recordedTexts(page: Page, open: () => Promise<void>): Promise<string[]> {
  const before = await page.locator(':not([inert] *)[data-replay=hidden]').first().elementHandle();
  await open();
  const texts = await page.waitForFunction((left) => {
    const isInFront = (part: Element | null) =>
      part?.checkVisibility() === true && !part.closest('[inert], script, noscript');
    if (isInFront(left as Element)) return null;
    if ([...document.querySelectorAll('[aria-busy=true]')].some(isInFront)) return null;
    const recorded: string[] = [];
    let isDrawn = false;
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      // Icons are letters of fonts of their own.
      const text = (node.nodeValue ?? '').replace(/\p{Co}/gu, '').trim();
      if (!text || !isInFront(node.parentElement)) continue;
      if (node.parentElement?.closest('[data-replay=hidden]')) isDrawn = true;
      else recorded.push(text);
    }
    return isDrawn ? recorded : null;
  }, before);
  return (await texts.jsonValue()) ?? [];
}

async function recordedData(page: Page, { notices }: App, screens: string[]) {
  await expect(notices).toHaveText(/\d/);
  const unread = (await notices.textContent())?.replace(/\D/g, '');
  const isData = (text: string) =>
    text !== unread &&
    !ownWords.some((words) => (/\d/.test(text) ? words === text : words.includes(text)));
  const found: Record<string, string[]> = {};
  for (const screen of screens) {
    const [tab, params] = visits[screen as ScreenName];
    const texts = await recordedTexts(page, () => openRoute(page, tab, screen, params));
    const data = texts.filter(isData);
    if (data.length > 0) found[screen] = data;
  }
  return found;
}

test('recordings show the app without the data of its athlete', async ({ page, sandbox }) => {
  test.slow();
  const app = await enter(page, sandbox, 'athlete');
  expect(await recordedData(page, app, Object.keys(visits))).toEqual({});
});

test('recordings show no athletes of a coach', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'coach');
  const screens = ['athleteDetails', 'aiAssistant', 'batchComparison', 'homeDashboard'];
  expect(await recordedData(page, app, screens)).toEqual({});
});
