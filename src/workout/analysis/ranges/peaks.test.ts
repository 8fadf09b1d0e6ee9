/*
 * Covers how peaks are worked out from samples, merged with those the server sent, and read back
 * as a curve. Streams are made by formula, so the expected values can be reckoned by hand; one
 * test compares with a plain search instead.
 */
import { expect, test } from 'vitest';
import { stream, streamOf } from '#/workout-model/streams/streams.fixture';
import { elevationGainPeaks } from './elevationGain';
import { normalizePeakCurve } from './peakCurve';
import { selectedWorkoutPeaks, withAvailableWorkoutPeaks } from './workoutPeaks';

const START = 1_760_000_000;

test('peaks are the best means of each length, at the time of the clock', () => {
  const hard = (i: number) => (i >= 100 && i < 105 ? 600 : 200);
  const points = streamOf(3600, (i) => ({ power: hard(i), timestamp: START + i }));
  const { pw_peak, hr_peak, eg_peak } = selectedWorkoutPeaks(points);
  // Ten seconds hold five at 600 and five at 200, a mean of 400. Every start from 95 to 100 gives
  // that, and the earliest is expected. The end is the time of the last sample inside, so 5
  // seconds from 100 end at 104.
  expect(pw_peak).toMatchObject({
    0: { interval: 0, value: 600, label: 'Max', begin: START + 100, end: START + 100 },
    5: { interval: 5, value: 600, label: '5s', begin: START + 100, end: START + 104 },
    10: { value: 400, begin: START + 95, end: START + 104 },
    3600: { value: 200 + 2000 / 3600 },
  });
  // A metric without readings gives an empty map, not a missing one.
  expect([hr_peak, eg_peak]).toEqual([{}, {}]);
});

test('a window holds no pause, no missing value and no hole', () => {
  // The pause at 100, the gap in power at 150 and the hole from 199 to 260 leave no unbroken run
  // longer than 100 seconds.
  const points = streamOf(300, (i) => ({
    timeSeconds: i < 200 ? i : i + 60,
    power: i === 150 ? null : 100 + i,
    paused: i === 100,
  }));
  const { pw_peak } = selectedWorkoutPeaks(points, ['pw_peak']);
  // Power rises throughout, so the best minute is the last one, 300 to 359. No run is long enough
  // for 120 seconds.
  expect(pw_peak).toMatchObject({ 60: { begin: 300, end: 359 } });
  expect(pw_peak).not.toHaveProperty('120');
});

test.each([
  ['a little more than a second', 1.0003, true],
  ['stretched', 1.2, true],
  ['five seconds', 5, false],
])('samples without a duration that are %s apart', (_, step, joined) => {
  const points = streamOf(700, (i) => ({ timeSeconds: i * step, power: i < 400 ? 300 : 100 }));
  const { pw_peak } = selectedWorkoutPeaks(points, ['pw_peak']);
  // Samples five seconds apart count as separated by holes, so no long window fits, while a window
  // of one second still lies within a single sample.
  expect(Object.hasOwn(pw_peak ?? {}, '300')).toBe(joined);
  expect(pw_peak).toMatchObject({ 1: { value: 300, begin: 0, end: 0 } });
  if (joined) expect(pw_peak).toMatchObject({ 300: { interval: 300, begin: 0 } });
});

/** Every window looked at by itself, second by second. */
function slowBest(values: readonly (number | null)[], length: number): number | undefined {
  // Each start gives its mean, or nothing when the window runs past the end or contains a null.
  const means = values.flatMap((_, at) => {
    const window = values.slice(at, at + length);
    const full = window.length === length && !window.includes(null);
    return full ? [window.reduce<number>((sum, value) => sum + (value ?? 0), 0) / length] : [];
  });
  return means.length > 0 ? Math.max(...means) : undefined;
}

test('both ways to find a window agree with looking at each', () => {
  // A fixed seed makes the same values on each run, so a failure can be repeated. About one in a
  // hundred is null.
  let seed = 7;
  const random = () => (seed = (seed * 16_807) % 2_147_483_647) / 2_147_483_647;
  const values = Array.from({ length: 900 }, () => (random() < 0.01 ? null : random() * 400));
  // Half a second later, no step is a whole one any more.
  for (const late of [0, 0.5]) {
    // In the late round the first sample lasts 1.5 seconds and the next begins at 1.5, so no hole
    // arises. That first sample is then cut off, along with its value, and all remaining times end
    // in a half.
    const points = streamOf(900, (i) => ({
      timeSeconds: i + (i === 0 ? 0 : late),
      durationSeconds: i === 0 ? 1 + late : 1,
      power: values[i],
    }));
    const { pw_peak } = selectedWorkoutPeaks(late ? points.slice(1) : points, ['pw_peak']);
    for (const length of [1, 5, 30, 60]) {
      const best = slowBest(late ? values.slice(1) : values, length);
      const found = normalizePeakCurve(pw_peak).find(({ interval }) => interval === length);
      if (best === undefined) expect(found).toBeUndefined();
      else expect(found?.value).toBeCloseTo(best, 6);
    }
  }
});

test('what the server has of peaks stays, but for the maximum; what it lacks is worked out', () => {
  const points = streamOf(20, (i) => ({
    power: 200 + i,
    cadence: 170,
    cadenceUnit: 'spm',
    heartRate: 0,
  }));
  // The string '250' must come through untouched, as sent entries are kept and not rewritten.
  const sent = { max: { interval: 0, value: 999 }, five: { interval: 5, value: '250' } };
  const peaks = withAvailableWorkoutPeaks({ pw_peak: sent, cd_peak: { 0: sent.max } }, points);
  // The maximum sent as max gives way to 219, the last of 200 + i, under the key 0. No 10 second
  // peak is added, since the map already had a window of its own.
  expect(peaks.pw_peak).toMatchObject({ 0: { value: 219 }, five: sent.five });
  expect(Object.keys(peaks.pw_peak ?? {})).toHaveLength(2);
  // Only a maximum was sent here, so the windows are worked out. 170 steps a minute are 85
  // strides.
  expect(peaks.cd_peak).toMatchObject({ 0: { value: 85 }, 10: { value: 85 } });
  // A heart rate of 0 is no reading and yields no peak.
  expect(peaks).not.toHaveProperty('hr_peak');
});

test('climbing counts in steps of two metres and ends at a pause or a jump', () => {
  // Climbs a metre a second, falls back at 100 and leaps at 200. With the pause at 50, the longest
  // stretches are 100 to 199 and 200 to 299.
  const rising = (i: number) => 1200 + (i % 100) + (i >= 200 ? 500 : 0);
  const points = streamOf(300, (i) => ({ altitude: rising(i), paused: i === 50 }));
  // Gain is booked two metres at a time, so five seconds can catch three bookings and show 6. The
  // first minute that fits into one stretch starts at 100.
  expect(elevationGainPeaks(points)).toMatchObject({
    elevation_gain5sec: { value: 6, interval: 5, label: '5sec' },
    elevation_gain1min: { value: 60, begin: 100, end: 160 },
  });
  // Two minutes are longer than any unbroken stretch.
  expect(elevationGainPeaks(points)).not.toHaveProperty('elevation_gain2min');
  // Devices that save room send a height every few seconds.
  const sparse = stream(...[0, 5, 10, 15].map((s) => ({ timeSeconds: s, altitude: 100 + s })));
  // Steps of five seconds are filled in second by second, so the ten second window finds its 10
  // metres.
  expect(elevationGainPeaks(sparse)).toMatchObject({ elevation_gain10sec: { value: 10 } });
});

// An array passes as an object, but its text entry is no record; a value of 0 isn't positive. Both
// are dropped without an error.
test.each([[null], [7], ['peaks'], [{ a: { interval: 5, value: 0 }, b: null }]])(
  'no curve comes out of %j',
  (map) => expect(normalizePeakCurve(map)).toEqual([]),
);
