import { beforeEach, expect, it, vi } from 'vitest';
import type { PositionFix } from './positionWatch';

type Deliver = (delivery: object) => void;

const phone = vi.hoisted(() => ({
  name: 'android',
  /** Gives the app what the phone's own service found. */
  deliver: undefined as undefined | Deliver,
  running: false,
}));
vi.mock('./device', () => ({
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
  startLocationUpdatesAsync: async () => void (phone.running = true),
  stopLocationUpdatesAsync: async () => void (phone.running = false),
}));
vi.mock('expo-location/next', () => ({
  LocationProfile: {},
  Location: {
    watchPosition({ onPosition }: { onPosition: Deliver }) {
      Object.assign(phone, { deliver: onPosition, running: true });
      const watch = {
        withInterval: () => watch,
        restart: () => true,
        dispose: () => void (phone.running = false),
      };
      return watch;
    },
  },
}));

beforeEach(() => {
  vi.resetModules();
  Object.assign(phone, { deliver: undefined, running: false });
});

const place = { latitude: 35.7, longitude: 51.4 };
const fix = { lat: 35.7, lng: 51.4, accuracy: 5, alt: 1200, speed: 3, stamp: 7 };

it.each([
  [
    'android',
    { coordinates: place, horizontalAccuracy: 5, altitude: 1200, speed: 3, timestamp: 7 },
    [fix],
  ],
  [
    'ios',
    {
      data: {
        locations: [7, 8].map((timestamp) => ({
          coords: { ...place, accuracy: 5, altitude: 1200, speed: 3 },
          timestamp,
        })),
      },
    },
    [fix, { ...fix, stamp: 8 }],
  ],
])('follows the position on %s', async (name, delivery, expected) => {
  phone.name = name;
  const { watchPosition } = await import('./positionWatch.ts');
  const found: PositionFix[] = [];
  const end = watchPosition({ onFixes: (fixes) => found.push(...fixes), onFailure: () => {} });
  phone.deliver?.(delivery);
  expect(found).toEqual(expected);
  expect(phone.running).toBe(true);
  end();
  await Promise.resolve();
  expect(phone.running).toBe(false);
});

it('ends what an iPhone goes on with after the app, and nothing else', async () => {
  phone.name = 'ios';
  phone.running = true;
  const { endForgottenWatch, watchPosition } = await import('./positionWatch.ts');
  await endForgottenWatch();
  expect(phone.running).toBe(false);
  watchPosition({ onFixes: () => {}, onFailure: () => {} });
  await endForgottenWatch();
  expect(phone.running).toBe(true);
});
