/*
 * Runs the position watch against a pretend phone, either Android or iPhone. The mocks store the
 * callback that the watch registers, and the tests call it with raw deliveries, then look at the
 * fixes, the failures and whether the phone is still looking.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { PositionFix } from './positionWatch';

type Deliver = (delivery: object) => void | Promise<void>;

const phone = vi.hoisted(() => ({
  name: 'android',
  /** Gives the app what the phone's own service found. */
  deliver: undefined as undefined | Deliver,
  running: false,
  refuses: false,
  access: 'precise',
  /** Of an iPhone: the least time between what it hands over in a pocket. */
  leastWaitMs: 0,
}));
vi.mock('./locationAccess', () => ({ locationAccess: async () => phone.access }));
vi.mock('./device', () => ({
  monotonicNow: () => performance.now(),
  // A getter, so that the name a test has set is read at the time of use.
  get platformName() {
    return phone.name;
  },
}));
vi.mock('expo-task-manager', () => ({
  defineTask: (_: string, task: Deliver) => {
    phone.deliver = task;
  },
}));
vi.mock('expo-location', () => ({
  Accuracy: {},
  ActivityType: {},
  hasStartedLocationUpdatesAsync: async () => phone.running,
  async startLocationUpdatesAsync(_: string, options: { deferredUpdatesInterval?: number }) {
    phone.running = true;
    phone.leastWaitMs = options.deferredUpdatesInterval ?? 0;
  },
  stopLocationUpdatesAsync: async () => void (phone.running = false),
}));
vi.mock('expo-location/next', () => ({
  LocationProfile: {},
  Location: {
    watchPosition({ onPosition }: { onPosition: Deliver }) {
      Object.assign(phone, { deliver: onPosition, running: true });
      const watch = {
        withInterval: () => watch,
        // Android's refusal shows only in this answer.
        restart: () => !phone.refuses,
        dispose: () => void (phone.running = false),
      };
      return watch;
    },
  },
}));

// The module keeps its current listener between calls and defines the iPhone's task while loading,
// so each test needs a fresh copy.
beforeEach(() => {
  vi.resetModules();
  Object.assign(phone, { deliver: undefined, running: false, refuses: false, access: 'precise' });
});

const place = { latitude: 35.7, longitude: 51.4 };
const fix = { lat: 35.7, lng: 51.4, accuracy: 5, alt: 1200, speed: 3 };
/**
 * A minute ahead of the clock, so these fixes are never taken for old ones.
 */
const later = Date.now() + 60_000;
const found = (timestamp: number, coords = {}) => ({
  coords: { ...place, accuracy: 5, altitude: 1200, altitudeAccuracy: 4, speed: 3, ...coords },
  timestamp,
});

/**
 * Sets the phone's name before the import, because the module looks at it while loading.
 */
async function watch(name: string) {
  phone.name = name;
  const { watchPosition } = await import('./positionWatch.ts');
  const fixes: PositionFix[] = [];
  const onFixes = vi.fn((more: PositionFix[]) => void fixes.push(...more));
  const failed = vi.fn();
  const end = watchPosition({ onFixes, onFailure: failed });
  return { fixes, onFixes, failed, end };
}

it.each([
  [
    'android',
    { coordinates: place, horizontalAccuracy: 5, altitude: 1200, speed: 3, timestamp: later },
    [{ ...fix, stamp: later }],
  ],
  [
    'ios',
    { data: { locations: [found(later), found(later + 1)] } },
    [
      { ...fix, stamp: later },
      { ...fix, stamp: later + 1 },
    ],
  ],
])('follows the position on %s', async (name, delivery, expected) => {
  const { fixes, end } = await watch(name);
  phone.deliver?.(delivery);
  expect(fixes).toEqual(expected);
  expect(phone.running).toBe(true);
  end();
  await Promise.resolve();
  expect(phone.running).toBe(false);
});

it('begins a route where the iPhone is, not where it last knew itself to be', async () => {
  const { fixes, onFixes } = await watch('ios');
  const nowhere = found(later, { accuracy: -1 });
  // One fix is an hour old, just after the start, and the other has an invalid accuracy of -1.
  // With both dropped, the listener must not be called with an empty list.
  phone.deliver?.({ data: { locations: [found(Date.now() - 3_600_000), nowhere] } });
  expect(onFixes).not.toHaveBeenCalled();
  // An altitude accuracy of -1 makes the altitude of 0 meaningless, so it becomes null, as does
  // the speed of -1.
  const unsure = found(later, { altitude: 0, altitudeAccuracy: -1, speed: -1 });
  phone.deliver?.({ data: { locations: [nowhere, unsure] } });
  expect(fixes).toEqual([{ ...fix, alt: null, speed: null, stamp: later }]);
});

it('keeps the route when the clock of the iPhone is set back on the way', async () => {
  const { fixes } = await watch('ios');
  // Puts the steady clock 60 seconds past the start. After the first 10 seconds fixes are no
  // longer judged by their stamp, so one that seems an hour old gets through.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000);
  const setBackMs = 3_600_000;
  phone.deliver?.({ data: { locations: [found(Date.now() - setBackMs)] } });
  expect(fixes).toHaveLength(1);
  // The phone itself would keep the next hour of the route to itself.
  expect(-setBackMs).toBeGreaterThan(phone.leastWaitMs);
});

// Only code 1 leads to a look at the permission, and only a permission that is really gone ends
// the watch.
it.each([
  ['an underpass', 0, 'precise', false],
  ['a way out of front', 1, 'precise', false],
  ['a permission taken back', 1, 'blocked', true],
])('an iPhone goes on looking unless it no longer may: %s', async (_, code, access, ends) => {
  const { failed } = await watch('ios');
  phone.access = access;
  // Awaited, because the permission is looked up before the failure is reported.
  await phone.deliver?.({ data: {}, error: { code, message: '' } });
  expect(failed).toHaveBeenCalledTimes(ends ? 1 : 0);
});

// The mocked restart answers false, and the failure must be reported before watchPosition returns.
it('says so when Android refuses at once', async () => {
  phone.refuses = true;
  const { failed } = await watch('android');
  expect(failed).toHaveBeenCalled();
});

it('ends what an iPhone goes on with after the app, and nothing else', async () => {
  phone.name = 'ios';
  phone.running = true;
  const { endForgottenWatch, watchPosition } = await import('./positionWatch.ts');
  await endForgottenWatch();
  expect(phone.running).toBe(false);
  phone.running = true;
  // Not awaited yet: the new watch starts while the phone is still being asked, and the second
  // look at the current listener must spare it.
  const ending = endForgottenWatch();
  watchPosition({ onFixes: () => {}, onFailure: () => {} });
  await ending;
  // With a watch already under way, this call must leave it alone from the start.
  await endForgottenWatch();
  expect(phone.running).toBe(true);
});
