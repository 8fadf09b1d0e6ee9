import { expect, test } from 'vitest';
import {
  computeRangeStats,
  findStreamIndicesForRange,
  findStreamIndicesForUnixRange,
} from './ranges';
import { stream, streamOf } from './streams.fixture';

test.each([
  [2, 4, 2, 4],
  [2.5, 3.9, 3, 3],
  [20, 30, 0, 9],
  [-5, -1, 0, 9],
])('from %s s to %s s are the samples %s to %s', (start, end, startIdx, endIdx) => {
  const points = streamOf(10, () => ({}));
  expect(findStreamIndicesForRange(points, start, end)).toEqual({ startIdx, endIdx });
});

test('a wall-clock range is found whichever end comes first, and only where there are samples', () => {
  const points = streamOf(5, (i) => ({ timestamp: i === 2 ? null : 100 + i }));
  expect(findStreamIndicesForUnixRange(points, 104, 102)).toEqual({ startIdx: 3, endIdx: 4 });
  expect(findStreamIndicesForUnixRange(points, 200, 300)).toBeNull();
  expect(findStreamIndicesForUnixRange(points, 102, 102)).toBeNull();
  expect(findStreamIndicesForUnixRange(points, Number.NaN, 102)).toBeNull();
});

test('a statistic leaves out what was not measured, but no altitude', () => {
  const points = stream(
    { power: 900, altitude: -25 },
    { power: 0, altitude: -30 },
    { power: 200, altitude: 10 },
    { power: 300, altitude: null },
  );
  expect(computeRangeStats(points, 1, 3)).toEqual({
    duration: 2,
    timeStart: 1,
    timeEnd: 3,
    power: { min: 200, max: 300, avg: 250 },
    altitude: { min: -30, max: 10, avg: -10 },
    heartRate: null,
    cadence: null,
    speed: null,
  });
  expect(computeRangeStats(points, 3, 1)).toBeNull();
});
