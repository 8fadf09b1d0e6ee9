/*
 * Checks the analytics module against a fake client that writes each call down as a list, method
 * name first. The module remembers its user, last screen and cold start in module variables, so a
 * fresh copy is imported before each test. `sent` empties the recorded calls as it reads them, so
 * a second use in a test shows what came after the first. Changes between foreground and
 * background are played by hand through `app.changed`.
 */
import { beforeEach, expect, it, vi } from 'vitest';

/**
 * Vitest moves `vi.mock` above the imports, so what the factories use has to be hoisted with it.
 */
const { calls, app } = vi.hoisted(() => ({
  calls: [] as unknown[][],
  app: { changed: (_active: boolean): void => undefined },
}));
vi.mock('#/platform/analytics', () => ({
  openAnalytics: () =>
    new Proxy(
      {},
      {
        // Any method name gets a recorder, so `capture`, `identify`, `screen`, `reset` and `flush`
        // need no fakes of their own.
        get:
          (_, name) =>
          (...args: unknown[]) =>
            calls.push([name, ...args]),
      },
    ),
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => true,
  subscribeAppActive: (listener: (active: boolean) => void) => {
    app.changed = listener;
    return () => undefined;
  },
}));

let analytics: typeof import('./analytics');

/** Everything sent, without what every event carries. */
const sent = () =>
  calls.splice(0).map(([name, subject, properties]) => {
    const { client, platform, app_version, locale, environment, event_schema_version, ...own } =
      (properties ?? {}) as Record<string, unknown>;
    // Leaves out the arguments that were not passed: `reset()` becomes `['reset']`, not a row
    // padded with undefined.
    return [name, subject, own].slice(0, properties ? 3 : subject ? 2 : 1);
  });

beforeEach(async () => {
  vi.resetModules();
  calls.length = 0;
  analytics = await import('./analytics');
});

it('counts only what the catalogue allows', () => {
  const track = analytics.trackEvent as (name: string, properties?: object) => void;
  track('login_completed', { method: 'x'.repeat(100), mobile: '0912', client: 'other' });
  track('login_completed', { method: Number.NaN });
  // Each plain object inherits `constructor`, so this name would pass a check that looked beyond
  // the catalogue's own keys.
  track('constructor', { name: 'x' });
  // Has to come before `sent()`, which empties `calls`.
  expect(calls[0]?.[2]).toMatchObject({ client: 'xeltora-mobile', environment: 'production' });
  expect(sent()).toEqual([
    ['capture', 'login_completed', { method: 'x'.repeat(80) }],
    ['capture', 'login_completed', {}],
  ]);
});

it.each([
  [{ status: 'ok' }, true],
  [{ data: { id: 1 } }, true],
  [{ status: 422 }, false],
  [{ status: 'failed' }, false],
  [{ success: false }, false],
  [{ error: 'taken' }, false],
  [null, false],
])('counts a write answered by %j: %s', (answer, counted) => {
  analytics.trackAcceptedOperation('workout_created', answer);
  expect(calls).toHaveLength(counted ? 1 : 0);
});

it('keeps users apart', () => {
  analytics.identifyAnalyticsUser({ id: '12a' });
  analytics.identifyAnalyticsUser({ id: 12, role: 'coach' });
  analytics.identifyAnalyticsUser({ id: '12', role: 'coach' });
  analytics.identifyAnalyticsUser({ id: 13 });
  analytics.resetAnalyticsUser(true);
  analytics.identifyAnalyticsUser({ id: 13 });
  expect(sent()).toEqual([
    ['identify', 'xelto_user_12', { role: 'coach' }],
    ['reset'],
    ['identify', 'xelto_user_13', { role: 'unknown' }],
    ['capture', 'logout_completed', { reason: 'session_expired' }],
    ['reset'],
    ['identify', 'xelto_user_13', { role: 'unknown' }],
  ]);
});

it('counts a screen once while it stays in front', () => {
  analytics.trackAnalyticsScreen('HeartZone', 'k1');
  analytics.trackAnalyticsScreen('HeartZone', 'k1');
  expect(sent()).toEqual([
    ['screen', 'HeartZone', {}],
    ['capture', 'screen_viewed', { screen_name: 'HeartZone' }],
    ['capture', 'zone_settings_viewed', { zone_type: 'heart_rate' }],
  ]);
  analytics.trackAnalyticsScreen('home', 'k2');
  analytics.trackAnalyticsScreen('HeartZone', 'k1');
  // Two for `home`, which has no event of its own, and three for `HeartZone`, in front again after
  // another screen.
  expect(sent()).toHaveLength(5);
});

it('counts each time the app is opened', () => {
  analytics.startAnalytics()();
  analytics.startAnalytics();
  for (const active of [false, false, true, true]) app.changed(active);
  expect(sent()).toEqual([
    ['capture', 'app_opened', { launch_type: 'cold_start' }],
    ['flush'],
    ['capture', 'app_opened', { launch_type: 'foreground' }],
  ]);
});
