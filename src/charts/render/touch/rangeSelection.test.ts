import { expect, it } from 'vitest';
import {
  chartRangeTranslation,
  chartSampleIndex,
  chartSelectionEdge,
  chartSelectionTarget,
  translateChartRange,
} from './rangeSelection';

const samples = (...times: number[]) => times.map((timeSeconds) => ({ timeSeconds }));

it.each([
  [1.5, false, 1],
  [1.5, true, 1],
  [1.6, true, 2],
  [-1, false, 0],
  [9, true, 2],
  [Number.NaN, true, 0],
])('finds the sample at %d s (nearest: %j)', (time, nearest, at) => {
  expect(chartSampleIndex(samples(0, 1, 2), time, nearest)).toBe(at);
});

it('grabs an end by its handle, and else the whole selection', () => {
  expect([115, 116, 153, 78].map((x) => chartSelectionEdge(x, 100, 130))).toEqual([
    'start',
    'end',
    undefined,
    'start',
  ]);
  const target = (x: number, away: number) => chartSelectionTarget(x, 50 + away, 100, 130, 50);
  expect([target(100, 22), target(100, 30), target(90, 30)]).toEqual(['start', 'move', undefined]);
});

it('drags a selection without changing how long it lasts', () => {
  const times = samples(0, 1, 2, 4, 5, 6);
  const drag = chartRangeTranslation(times, { start: 2, end: 0 }, 1);
  expect(drag?.starts.map(({ start, end }) => [start, end])).toEqual([
    [0, 2],
    [2, 3],
    [3, 5],
  ]);
  const to = (seconds: number) => drag && translateChartRange(drag, seconds);
  expect([to(4), to(99), to(Number.NaN)]).toEqual([
    { start: 2, end: 3 },
    { start: 3, end: 5 },
    { start: 0, end: 2 },
  ]);
  expect(chartRangeTranslation(times, { start: 1, end: 1 }, 0)).toBeUndefined();
  expect(chartRangeTranslation(times, { start: 0, end: 9 }, 0)).toBeUndefined();
});
