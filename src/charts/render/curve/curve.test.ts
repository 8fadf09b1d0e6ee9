/*
 * Checks the curve helpers with small hand-made curves: positions, paths, axes, labels, hover rows
 * and units. Two builders make the points, one from lengths with their values and one from values
 * alone.
 */
import { expect, it } from 'vitest';
import { pickAxisLabels } from './axisLabels';
import { mergeHoverRows, mergeMultiHoverRows, nearestHoverIndex } from './hoverRows';
import {
  buildSmoothAreaPath,
  buildSmoothLinePath,
  computeYAxis,
  logX,
  type PeakCurvePoint,
  pointsToPlotCoords,
} from './peakCurve';
import { computeAverageCompareDeltaPct, formatDeltaPct, scaleSeriesPoints } from './values';

/**
 * Whole-number keys of an object are listed in ascending order, so the points come out sorted
 * however they are written.
 */
const points = (values: Record<number, number>): PeakCurvePoint[] =>
  Object.entries(values).map(([interval, value]) => ({
    key: `${interval}s`,
    interval: Number(interval),
    label: interval,
    value,
  }));
/**
 * The position serves as the length, which keeps equal values apart as separate points.
 */
const valued = (...values: number[]) =>
  points(Object.fromEntries(values.map((value, at) => [at, value])));

it('spreads lengths by their ratio', () => {
  // 3600 is 60 squared, so 60 lands exactly halfway: 54 + 584 / 2 = 346. A length of 0 has no
  // logarithm and shares the left edge with 1.
  expect([0, 60, 3600].map((interval) => Math.round(logX(interval, 1, 3600, 54, 584)))).toEqual([
    54, 346, 638,
  ]);
  // A range without extent gives the left edge instead of a division by zero.
  expect(logX(60, 60, 60, 54, 584)).toBe(54);
  const [first, second] = pointsToPlotCoords(
    points({ 1: 100, 3600: 300 }),
    1,
    3600,
    0,
    10,
    100,
    50,
    100,
    300,
  );
  // The y axis points down: the lowest value stands at top plus height, 10 + 50 = 60, and the
  // highest at 10.
  expect([first, second]).toEqual([
    { x: 0, y: 60 },
    { x: 100, y: 10 },
  ]);
});

it('draws a curve through all points, and nothing where there is none', () => {
  const curve = [
    { x: 0, y: 100 },
    { x: 10, y: 50 },
    { x: 20, y: 80 },
  ];
  // Control points lie a sixth of the way between the neighbours of a point: the first is at x =
  // 10 / 6, and at the middle point the handle is 20 / 6 long.
  const line =
    'M 0,100 C 1.6666666666666667,91.66666666666667 6.666666666666666,53.333333333333336 10,50' +
    ' C 13.333333333333334,46.666666666666664 18.333333333333332,75 20,80';
  expect(buildSmoothLinePath(curve)).toBe(line);
  expect(buildSmoothAreaPath(curve, 120)).toBe(`${line} L 20,120 L 0,120 Z`);
  expect(buildSmoothLinePath([{ x: 3, y: 4 }])).toBe('M 3,4');
  expect([buildSmoothLinePath([]), buildSmoothAreaPath([{ x: 3, y: 4 }], 9)]).toEqual(['', '']);
});

it.each([
  [false, [], [0, 100, 50]],
  [false, [0, 0], [0, 100, 50]],
  [false, [200], [0, 200, 50]],
  [false, [380], [0, 400, 100]],
  [false, [550], [0, 550, 250]],
  [false, [3.1, 4.4], [0, 5, 1]],
  [false, [38], [0, 40, 5]],
  [true, [120, 380], [100, 400, 100]],
  [true, [250], [240, 260, 20]],
  [true, [980, 1010], [960, 1020, 20]],
  [true, [3.1, 4.4], [3, 5, 1]],
])('has an axis (tight: %j) for %j', (tight, values, [yMin, yMax, step = 1]) => {
  const axis = computeYAxis(valued(...values), tight);
  expect([axis.yMin, axis.yMax, (axis.yTicks[1] ?? 0) - (axis.yTicks[0] ?? 0)]).toEqual([
    yMin,
    yMax,
    step,
  ]);
  // The last tick may stay below the end of the axis: up to 550 in steps of 250 it is 500.
  expect(axis.yTicks.at(-1)).toBeLessThanOrEqual(axis.yMax);
});

// In the first row target 10,800 finds 7200, which is only twice 3600 and so too close to it; 15
// and 240 are nearest to no target.
it.each([
  [
    [1, 5, 15, 60, 240, 1200, 3600, 7200],
    [1, 5, 60, 1200, 3600],
  ],
  [[1, 2], [1]],
  [
    [1, 2, 3],
    [1, 3],
  ],
  [[], []],
])('names of %j the lengths %j', (intervals, named) => {
  const labels = pickAxisLabels(
    points(Object.fromEntries(intervals.map((interval) => [interval, 1]))),
  );
  expect(labels.map(({ interval }) => interval)).toEqual(named);
});

it('leaves out names that would touch', () => {
  // On 300 pixels 5 stands at about 59, too close to 1 at 0, while 60 stands at 150 and 3600 at
  // 300.
  const frame = { minGapPx: 100, minI: 1, maxI: 3600, ml: 0, cw: 300 };
  const labels = pickAxisLabels(points({ 1: 1, 5: 1, 60: 1, 3600: 1 }), frame);
  expect(labels.map(({ interval }) => interval)).toEqual([1, 60, 3600]);
});

it('compares curves length by length', () => {
  const current = points({ 5: 900, 60: 500 });
  const compared = points({ 60: 480, 300: 350 });
  const rows = mergeHoverRows(current, compared);
  expect(rows.map(({ interval, current, compare }) => [interval, current, compare])).toEqual([
    [5, 900, null],
    [60, 500, 480],
    [300, null, 350],
  ]);
  // Only length 60 is in both curves: 20 / 480 is 4.2%.
  expect(formatDeltaPct(computeAverageCompareDeltaPct(current, compared) ?? 0)).toBe('+4%');
  // A reference of 0 gives no percentage, and no other length is shared.
  expect(computeAverageCompareDeltaPct(current, points({ 60: 0, 300: 350 }))).toBeNull();
  // `Math.round` takes halves upwards, so -2.5 becomes -2.
  expect([0.4, 0.5, -2.5].map(formatDeltaPct)).toEqual(['0%', '+1%', '-2%']);

  const series = [current, compared].map((points, at) => ({
    id: `${at}`,
    label: 'x',
    color: '',
    points,
  }));
  expect(mergeMultiHoverRows(series)[1]?.entries.map(({ value }) => value)).toEqual([500, 480]);
});

it('finds the row under a finger, also beside the plot', () => {
  const rows = mergeHoverRows(points({ 0: 1, 1: 1, 60: 1, 3600: 1 }), []);
  const at = (x: number) => nearestHoverIndex(x, rows, 0, 3600, 54, 584);
  // Lengths 0 and 1 share a place, and the first row wins. The border to 60 lies near 200, between
  // the fingers at 190 and 210.
  expect([-100, 54, 190, 210, 900].map(at)).toEqual([0, 0, 0, 2, 3]);
  expect(nearestHoverIndex(60, [], 1, 2, 0, 9)).toBe(-1);
});

it('needs a weight for watts per kilogram', () => {
  const power = points({ 60: 350 });
  expect(scaleSeriesPoints(power, 'pw_peak', 'perKg', 70)[0]?.value).toBe(5);
  expect(scaleSeriesPoints(power, 'pw_peak', 'perKg', 0)).toEqual([]);
  // The very same array comes back, since only power is divided by weight.
  expect(scaleSeriesPoints(power, 'hr_peak', 'perKg', 0)).toBe(power);
});
