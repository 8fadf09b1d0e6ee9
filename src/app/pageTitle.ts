/*
 * Turns the name of a route into words the user can read, and gives the browser's page its title
 * from them. A route leads to a text key, and the key to a text only at the moment of the call, so
 * a title kept from earlier does not follow a change of language. The table is typed by the route
 * names, so a new screen without a text does not compile.
 */
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { setPageTitle } from '#/platform/pageTitle';
import { navigationRef } from '#/shell/navigation/navigationRef';
import type { ScreenName } from '#/shell/navigation/routeParams';

/**
 * Routes that `ScreenName` does not hold but that need a title too.
 */
type StartRoute = 'loginRegister' | 'OTP' | 'Register';

/** The text that names each screen. What the user calls a person or an entry is in none of them. */
export const screenTitles: Readonly<Record<ScreenName | StartRoute, TextKey>> = {
  loginRegister: 'native.n1a55098b7972',
  OTP: 'authSms.codeTitle',
  Register: 'native.naa49220b14ff',
  homeDashboard: 'tabs.home',
  health: 'wellness.health',
  athleteDetails: 'native.n0a12fb4ffc71',
  athletePerformanceCurve: 'profileCurves.cardTitle',
  PowerZone: 'athleteSettings.powerEditor.title',
  HeartZone: 'athleteSettings.trainingEditor.heartTitle',
  SpeedZone: 'athleteSettings.trainingEditor.paceTitle',
  readinessChart: 'athleteTrends.readiness',
  trainingLoadChart: 'athleteTrends.tss',
  distanceChart: 'athleteTrends.distance',
  durationChart: 'athleteTrends.time',
  calendar: 'tabs.calendar',
  event: 'fab.event',
  metric: 'native.n258160181669',
  metricTrends: 'charts.metricTrends',
  metricForm: 'native.n258160181669',
  SettingMetrics: 'athleteSettings.menu.metrics',
  eventForm: 'fab.event',
  add: 'native.nf01eaa6a6db6',
  workout: 'native.n811715533106',
  workoutForm: 'native.n811715533106',
  comment: 'native.nead701d8fb83',
  notification: 'headerParity.notifications',
  aiAssistant: 'assistant.title',
  textForm: 'fab.note',
  notes: 'fab.note',
  library: 'library.title',
  upcoming: 'native.nfe716882f28b',
  recordWorkout: 'native.n6e42b0df8b73',
  sensorPair: 'native.n4055bdc7ab0b',
  recordSummary: 'recordSummary.list',
  comparison: 'native.n218c541f6067',
  batchComparison: 'native.ne4fdcb6234a9',
  account: 'athleteSettings.menu.account',
  chart: 'tabs.charts',
  setting: 'headerParity.settings',
  athleteSettings: 'athleteSettings.title',
  connections: 'athleteSettings.menu.connections',
  appearance: 'settings.appearance',
  language: 'settings.language',
  notificationSetting: 'native.n5c6b47ef7acb',
  settingZones: 'athleteSettings.menu.zones',
  records: 'tabs.records',
  atp: 'native.n055b04ab6432',
};

/**
 * The same table under a wider type: the navigator gives any string as a name, and the lookup must
 * admit that it may find nothing.
 */
const titles: Readonly<Record<string, TextKey | undefined>> = screenTitles;

/** What a screen is called where it has no heading. */
export function screenTitle(name: string): string | undefined {
  // An unknown name gives `undefined` rather than an error, and `t` is not called for it.
  const key = titles[name];
  return key && t(key);
}

/** Calls the browser's page by the screen in front, in the app's language. */
export function nameBrowserPage(): void {
  // Without a current route, or with one the table lacks, the page bears the app's name alone. On
  // `calendar` it is the text of `tabs.calendar`, the dot and then the app's name.
  const title = screenTitle(navigationRef.getCurrentRoute()?.name ?? '');
  setPageTitle(title ? `${title} · Xelto` : 'Xelto');
}
