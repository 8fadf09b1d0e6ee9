/*
 * Checks how sample times are moved onto a workout's axis and how a sample then gets its place on
 * the chart. The cases differ in which source of times wins: the wall clock, the recorded seconds,
 * or an even spread when neither says anything.
 */
import { expect, test } from 'vitest';
import { streamOf } from './streams.fixture';
import { normalizeWorkoutStreamTimeline, streamIndexToChartFrac } from './timeAxis';

const START = 1_700_000_000;

// Each row gives the sample count, the sample maker and the expected last time for a planned total
// of 3600 seconds. Times 0 to 4000 are within 1.35 times the total but more than 3 % off, so they
// are scaled by 0.9.
test.each([
  ['samples without times are spread evenly', 100, (i: number) => ({ timeSeconds: i * 5 }), 3600],
  ['times that fit stay', 3600, (i: number) => ({ timeSeconds: i }), 3599],
  ['times that nearly fit are stretched', 4001, (i: number) => ({ timeSeconds: i }), 3600],
  ['seconds of the day begin at 0', 3601, (i: number) => ({ timeSeconds: 7200 + i }), 3600],
  [
    'the wall clock is right whatever the total says',
    100,
    (i: number) => ({ timeSeconds: i * 5, timestamp: START + i }),
    99,
  ],
])('%s', (_, count, sample, last) => {
  const points = normalizeWorkoutStreamTimeline(streamOf(count, sample), 3600);
  expect(points[0]?.timeSeconds).toBe(0);
  expect(points.at(-1)?.timeSeconds).toBeCloseTo(last);
  // A sample in the middle shows that the times between the ends are spread in proportion too.
  const middle = (count - 1) / 2;
  expect(points[Math.floor(middle)]?.timeSeconds).toBeCloseTo(
    (last * Math.floor(middle)) / (count - 1),
  );
});

// The null rules out the direct wall-clock path. The recorded span of 1998 is too far from the 999
// seconds between the stamps, so wall-clock times are still used, and sample 500 repeats the 499
// of its predecessor.
test('one missing timestamp moves no other sample', () => {
  const points = streamOf(1000, (i) => ({
    timeSeconds: 100 + i * 2,
    timestamp: i === 500 ? null : START + i,
  }));
  const times = normalizeWorkoutStreamTimeline(points, 999).map(({ timeSeconds }) => timeSeconds);
  expect([times[0], times[1], times[499], times[500], times[999]]).toEqual([0, 1, 499, 499, 999]);
});

test('a sample’s place on the chart stays within it', () => {
  // Sample 1 has no usable time and falls back to its position, 1 / 4. Index 9 lies beyond the end
  // and is clamped to 1.
  const points = streamOf(5, (i) => ({ timeSeconds: i === 1 ? Number.NaN : i }));
  const places = [0, 1, 4, 9].map((index) => streamIndexToChartFrac(index, points, 8));
  expect(places).toEqual([0, 0.25, 0.5, 1]);
  expect(streamIndexToChartFrac(0, [], 8)).toBe(0);
});
