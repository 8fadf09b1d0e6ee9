/*
 * Checks how MotionTrack joins satellite fixes, wheel speed and sensor values into one distance
 * and one speed. The fixes lie on a single meridian, so a test can state positions in metres and
 * work out the expected results by hand. Times are passed in as plain milliseconds, and no clock
 * is involved.
 */
import { expect, it } from 'vitest';
import type { PositionFix } from '#/platform/positionWatch';
import { haversine } from '#/workout-model/places';
import { MotionTrack } from './MotionTrack';

/**
 * Metres in one degree of latitude, about 111,195, on the same earth radius that the haversine
 * test expects.
 */
const DEGREE_M = 6_371_000 * (Math.PI / 180);
const fix = (metres: number, fields: Partial<PositionFix> = {}): PositionFix => ({
  lat: metres / DEGREE_M,
  lng: 51,
  accuracy: 5,
  alt: null,
  speed: null,
  stamp: 0,
  ...fields,
});

type Step = [atMs: number, fix: PositionFix];

// The limits behind the cases: a leap of 60 m in 1 s is over the 54 m allowed for so short a time,
// yet the next fix is measured from there, so 64 adds 4. The tunnel's 11 s exceed the longest gap
// of 10 s. A reported 40 m/s is above 130 km/h, so the speed comes from the positions: 4 m in 1 s
// is 14.4 km/h.
it.each<[string, Step[], { distance: number; speed: number | null; hasFix?: boolean }]>([
  [
    'a run',
    [
      [0, fix(0)],
      [1000, fix(4)],
    ],
    { distance: 4, speed: 14.4 },
  ],
  [
    'an accuracy of 50 m',
    [
      [0, fix(0)],
      [1000, fix(4, { accuracy: 50 })],
    ],
    { distance: 4, speed: 14.4 },
  ],
  // Dropped as a whole: what went before stands.
  [
    'one of 50.5 m',
    [
      [0, fix(0)],
      [1000, fix(4, { accuracy: 50.5 })],
    ],
    { distance: 0, speed: null, hasFix: false },
  ],
  [
    'a place beyond the pole',
    [[0, fix(0, { lat: 91 })]],
    { distance: 0, speed: null, hasFix: false },
  ],
  [
    'no accuracy',
    [
      [0, fix(0)],
      [1000, fix(4, { accuracy: null })],
    ],
    { distance: 4, speed: 14.4 },
  ],
  [
    'a leap',
    [
      [0, fix(0)],
      [1000, fix(60)],
      [2000, fix(64)],
    ],
    { distance: 4, speed: 14.4 },
  ],
  [
    'a tunnel',
    [
      [0, fix(0)],
      [11_000, fix(40)],
      [12_000, fix(44)],
    ],
    { distance: 4, speed: 14.4 },
  ],
  [
    'an impossible speed',
    [
      [0, fix(0)],
      [1000, fix(4, { speed: 40 })],
    ],
    { distance: 4, speed: 14.4 },
  ],
  [
    'a reported speed',
    [
      [0, fix(0)],
      [1000, fix(4, { speed: 5 })],
    ],
    { distance: 4, speed: 18 },
  ],
  // The position wanders, the athlete doesn't.
  [
    'rest',
    [
      [0, fix(0, { speed: 0 })],
      [1000, fix(3, { speed: 0 })],
    ],
    { distance: 0, speed: 0 },
  ],
])('counts %s', (_, steps, expected) => {
  const motion = new MotionTrack();
  // Uses up the first stretch, whose speed is never believed. Without it, "a run" would end with
  // no speed.
  motion.addFix(fix(0), -1000, true);
  for (const [at, each] of steps) motion.addFix(each, at, true);
  expect(motion.distance).toBeCloseTo(expected.distance);
  const speed = motion.speedAt(steps.at(-1)?.[0] ?? 0);
  if (expected.speed === null) expect(speed).toBeNull();
  else expect(speed).toBeCloseTo(expected.speed);
  expect(motion.gpsHasFix).toBe(expected.hasFix ?? true);
});

it('takes no speed from a first position that is old by the time it comes', () => {
  const motion = new MotionTrack();
  // The second fix comes 100 ms after the first, and 3.2 m in 0.1 s would be 115.2 km/h, still
  // under the limit. Only the rule about the first stretch holds it back; from then on 3.2 m per
  // second gives 11.52.
  const speeds = [0, 100, 1100, 2100].map((at, second) => {
    motion.addFix(fix(3.2 * second), at, true);
    return motion.speedAt(at);
  });
  expect(speeds).toEqual([null, null, expect.closeTo(11.52), expect.closeTo(11.52)]);
});

it('takes the wheel where there is one, and satellites for the rest', () => {
  const motion = new MotionTrack();
  motion.addFix(fix(0, { speed: 8 }), 0, true);
  motion.setWheelSpeed(36, 500);
  expect(motion.speedAt(1000)).toBe(36);
  motion.addWheelDistance(0, 1000);
  // The wheel is known from 500 ms on: half a second at 10 m/s.
  expect(motion.distance).toBeCloseTo(5);
  // Four seconds and 32 m: the wheel speaks for three of them.
  motion.addFix(fix(32, { speed: 8 }), 4000, true);
  // The wheel's value holds from 500 to 3500 ms and gives 30 m. Of the 4 s between the fixes 1 s
  // is left, and a quarter of 32 m is 8.
  expect(motion.distance).toBeCloseTo(30 + 8);
  expect(motion.speedAt(4000)).toBeCloseTo(28.8);
  // Reads the distance noted at 1000 ms; later additions don't change earlier times.
  expect(motion.distanceAt(2000)).toBeCloseTo(5);
});

it('forgets a wheel at once that says so', () => {
  const motion = new MotionTrack();
  motion.addFix(fix(0, { speed: 8 }), 0, true);
  motion.setWheelSpeed(36, 100);
  motion.setWheelSpeed(null, 200);
  // The satellites' 8 m/s show at once, though a wheel value would otherwise hold for 3 s.
  expect(motion.speedAt(300)).toBeCloseTo(28.8);
});

// Both sides of the age limit for heart rate are here: 10,000 ms still counts, one more doesn't. A
// 0 is no pulse but is a valid power.
it.each([
  ['hr', 150, 10_000, 150],
  ['hr', 150, 10_001, null],
  ['hr', 0, 0, null],
  ['power', 0, 0, 0],
  ['power', 200, 3001, null],
  ['cadence', -1, 0, null],
  ['cadence', Number.NaN, 0, null],
] as const)('reads %s of %s after %i ms as %s', (key, value, age, expected) => {
  const motion = new MotionTrack();
  motion.setSensor(key, value, 1000);
  expect(motion.readingsAt(1000 + age)[key]).toBe(expected);
});

it('measures the way around the earth', () => {
  expect(haversine(0, 0, 0, 180)).toBeCloseTo(Math.PI * 6_371_000);
  expect(haversine(35.7, 51.4, 35.7, 51.4)).toBe(0);
});
