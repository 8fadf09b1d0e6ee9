/*
 * Checks smoothing from its parts up to whole streams: the window for a level, the average over a
 * series with holes, the gap that is still joined, and finally that separate runs don't blend.
 * Fixture samples lie one second apart unless a test sets their times.
 */
import { expect, test } from 'vitest';
import {
  buildSmoothedStream,
  smoothingWindow,
  smoothNullableSeries,
  streamChartGapSeconds,
} from './smoothing';
import { stream, streamOf } from './streams.fixture';

// For 1000 samples the largest window is capped at 31, so level 40 gives 3 + 0.4 × 28 = 14.2,
// rounded to 14.
test.each([
  [40, 1000, 14],
  [100, 50, 5],
  [40, 2, 1],
  [0, 1000, 1],
])('level %s over %s samples has a window of %s', (level, count, window) => {
  expect(smoothingWindow(level, count)).toBe(window);
});

// Windows 3 and 2 both reach one neighbour to each side. The null at position 1 becomes (10 + 40)
// / 2 = 25; position 5 has no value within reach and stays null.
test('an average takes the values that are there, and an even window reaches as far as the next', () => {
  const values = [10, null, 40, 70, null, null, null];
  const smoothed = [10, 25, 55, 55, 70, null, null];
  expect(smoothNullableSeries(values, 3)).toEqual(smoothed);
  expect(smoothNullableSeries(values, 2)).toEqual(smoothed);
});

test.each([
  [1, 5],
  [10, 30],
  [60, 30],
])('samples %s s apart are joined up to a gap of %s s', (step, gap) => {
  expect(streamChartGapSeconds(streamOf(10, (i) => ({ timeSeconds: i * step })))).toBe(gap);
});

test('a pause and a gap keep their edges', () => {
  const powers = [100, 200, 0, 300, 500, 900];
  const points = stream(...powers.map((power, i) => ({ power, paused: i === 2 })));
  // The time jumps from 4 to 60, above the 5 seconds that break this stream, so 900 stays out of
  // the average of 300 and 500.
  points[5] = { ...points[4], timeSeconds: 60, power: 900 } as (typeof points)[number];
  expect(buildSmoothedStream(points, 3).map(({ power }) => power)).toEqual([
    ...[150, 150, null],
    ...[400, 400, 900],
  ]);
});

// The break lies at 1.5 × 60 = 90 seconds here, although the chart gap is capped at 30.
test('samples a minute apart are one line', () => {
  const points = streamOf(5, (i) => ({ timeSeconds: i * 60, power: i * 100 }));
  expect(buildSmoothedStream(points, 3).map(({ power }) => power)).toEqual([
    50, 100, 200, 300, 350,
  ]);
});
