/*
 * Sends usage events to an analytics client and lets through only the events and properties listed
 * in one catalogue. `trackEvent` is the gate: accepted operations, sign-outs, app openings and the
 * events of a screen go through it, while identify, screen, reset and flush reach the client
 * directly. Module variables remember the identified user, the screen in front and whether the
 * cold start was counted, so repeated calls do not count twice. Signing out sends its event first,
 * then resets the client and forgets user and screen.
 */
import { APP_VERSION } from '#/backend/config';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import type { User } from '#/backend/types';
import { getLocale } from '#/locale/translate';
import { type AnalyticsProperties, openAnalytics } from '#/platform/analytics';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';
import { isAcceptedAnswer } from './acceptedAnswer';

/** Everything that is counted, each event with the only properties it may carry. */
export const ANALYTICS_EVENTS = {
  app_opened: ['launch_type'],
  screen_viewed: ['screen_name'],
  login_completed: ['method'],
  signup_completed: ['role'],
  logout_completed: ['reason'],
  calendar_viewed: [],
  workout_viewed: [],
  workout_created: [],
  workout_updated: [],
  workout_deleted: [],
  workout_file_uploaded: ['file_type'],
  workout_feedback_saved: ['method'],
  chart_viewed: ['screen_name'],
  library_viewed: [],
  library_workout_scheduled: [],
  ai_workout_generated: [],
  assistant_message_sent: [],
  integration_connect_started: ['provider'],
  notification_opened: ['notification_type'],
  zone_settings_viewed: ['zone_type'],
  zone_settings_saved: ['action'],
  workout_recorder_opened: [],
  workout_recording_started: ['mode'],
  workout_recording_completed: [],
  workout_recording_uploaded: [],
  annual_plan_viewed: [],
  annual_plan_created: [],
  annual_plan_updated: ['section'],
  annual_plan_deleted: [],
} as const;

export type AnalyticsEvent = keyof typeof ANALYTICS_EVENTS;
type Properties = Readonly<Record<string, unknown>>;

/**
 * Expo writes `EXPO_PUBLIC_` variables into the bundle when it is built, so they must be spelled
 * out in full here, and another value needs a new build.
 */
export const POSTHOG_CONFIG = {
  projectToken: process.env.EXPO_PUBLIC_POSTHOG_KEY ?? '',
  host: process.env.EXPO_PUBLIC_POSTHOG_HOST || 'https://eu.i.posthog.com',
};

/**
 * Without a client the functions below do nothing but keep their own state in order, so check it
 * before each use.
 */
const client = openAnalytics(POSTHOG_CONFIG.projectToken, POSTHOG_CONFIG.host, APP_VERSION);

let identified: string | null = null;
let lastScreen: string | null = null;
let coldStartCounted = false;

/**
 * Built anew for each event, because the user can change the language while the app runs.
 */
const baseProperties = (): AnalyticsProperties => ({
  client: 'xeltora-mobile',
  platform: platformName,
  app_version: APP_VERSION,
  locale: getLocale(),
  environment: 'production',
  event_schema_version: 1,
});

export function trackEvent(event: AnalyticsEvent, properties: Properties = {}): void {
  // `hasOwn` also refuses inherited names such as `constructor`, for which the loop below would
  // find no list of properties.
  if (!client || !Object.hasOwn(ANALYTICS_EVENTS, event)) return;
  const allowed: AnalyticsProperties = {};
  for (const name of ANALYTICS_EVENTS[event]) {
    const value = properties[name];
    // Text is cut to 80 characters; NaN, infinities, objects and missing values are left out,
    // while the event itself is still sent.
    if (typeof value === 'string') allowed[name] = value.slice(0, 80);
    else if (typeof value === 'boolean' || Number.isFinite(value)) allowed[name] = value as number;
  }
  // The base properties come last, so no property of an event can replace them.
  client.capture(event, { ...allowed, ...baseProperties() });
}

/** Counts a call once the server's answer shows that it was accepted. */
export function trackAcceptedOperation(
  event: AnalyticsEvent,
  answer: unknown,
  properties?: Properties,
): void {
  // An empty answer is not counted, though `isAcceptedAnswer(null)` alone would say yes.
  if (answer && isAcceptedAnswer(answer)) trackEvent(event, properties);
}

export function identifyAnalyticsUser(user: Partial<User> | null | undefined): void {
  const userId = String(user?.id ?? '');
  const id = `xelto_user_${userId}`;
  // Ids are compared as text, so 12 and "12" are one user, and an id such as "12a" is ignored. A
  // second call for the same user sends nothing, even if the role has changed.
  if (!client || !/^\d+$/.test(userId) || id === identified) return;
  // Without this, PostHog could join the events of two users who share a phone.
  if (identified) client.reset();
  const role = user?.role === 'coach' || user?.role === 'athlete' ? user.role : 'unknown';
  client.identify(id, { role });
  identified = id;
}

/**
 * The event goes out before the reset, so it still belongs to the user who leaves. Forgetting the
 * last screen lets the same screen count again for the next user.
 */
export function resetAnalyticsUser(sessionExpired = false): void {
  trackEvent('logout_completed', {
    reason: sessionExpired ? 'session_expired' : 'user_initiated',
  });
  client?.reset();
  identified = null;
  lastScreen = null;
}

// Takes effect once this module is loaded.
registerSignOutStep('analytics', ({ expired }) => resetAnalyticsUser(expired));

/** Counts each time the app is opened; the answer stops that. */
export function startAnalytics(): () => void {
  if (!client) return () => undefined;
  if (!coldStartCounted) trackEvent('app_opened', { launch_type: 'cold_start' });
  coldStartCounted = true;
  let wasActive = isAppActive();
  // Comparing with the state before makes repeated reports of one state harmless. Waiting events
  // are flushed on the way out, since a phone may suspend the app in the background.
  return subscribeAppActive((active) => {
    if (active && !wasActive) trackEvent('app_opened', { launch_type: 'foreground' });
    if (!active && wasActive) client.flush();
    wasActive = active;
  });
}

const chartScreens = new Set([
  'chart',
  'athletePerformanceCurve',
  'readinessChart',
  'trainingLoadChart',
  'distanceChart',
  'durationChart',
]);

/**
 * Each entry is the argument list for `trackEvent`, so its properties must be in the catalogue
 * too.
 */
const screenEvents = new Map<string, [AnalyticsEvent, Properties?]>([
  ['calendar', ['calendar_viewed']],
  ['workout', ['workout_viewed']],
  ['library', ['library_viewed']],
  ['settingZones', ['zone_settings_viewed', { zone_type: 'overview' }]],
  ['HeartZone', ['zone_settings_viewed', { zone_type: 'heart_rate' }]],
  ['PowerZone', ['zone_settings_viewed', { zone_type: 'power' }]],
  ['SpeedZone', ['zone_settings_viewed', { zone_type: 'speed' }]],
  ['recordWorkout', ['workout_recorder_opened']],
  ['atp', ['annual_plan_viewed']],
]);

/** Counts the screen now in front, once for as long as it stays there. */
export function trackAnalyticsScreen(name: string | undefined, routeKey?: string): void {
  // The route key tells two openings of one screen apart; without a key the name takes its place.
  const screen = `${name}:${routeKey ?? name}`;
  if (!client || !name || screen === lastScreen) return;
  lastScreen = screen;
  client.screen(name, baseProperties());
  trackEvent('screen_viewed', { screen_name: name });
  if (chartScreens.has(name)) trackEvent('chart_viewed', { screen_name: name });
  const event = screenEvents.get(name);
  if (event) trackEvent(...event);
}
