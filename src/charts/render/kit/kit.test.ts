import { describe, expect, it } from 'vitest';
import { DAY_MS } from './days';
import { barsPath, dotsPath, ringPath, ringShareAt, stackPaths } from './marks';
import { nearestChartSample, nearestCurveInterval, nearestMark } from './nearest';
import { areaUnder, monotonePath, pointsWithin, smoothPath, thinPoints } from './paths';
import { linearScale, logScale } from './scales';
import {
  decimalsOf,
  niceTicks,
  roomyTicks,
  thirds,
  trainingLoadAxis,
  zoneTimeAxisMaximum,
} from './ticks';
import { zoomRange } from './useTimeWindow';

const at = (...points: [x: number, y: number][]) => points.map(([x, y]) => ({ x, y }));
const heights = (path: string) => [...path.matchAll(/,(-?[\d.]+)/g)].map(([, y]) => Number(y));

describe('curves', () => {
  it('stays between its points', () => {
    expect(
      heights(monotonePath(at([0, 0], [1, 1], [2, 1], [3, 0]))).every((y) => y >= 0 && y <= 1),
    ).toBe(true);
    const steep = heights(monotonePath(at([0, 0], [1, 10], [2, 10.5])));
    expect(steep.map((y) => Number(y.toFixed(4)))).toEqual([
      0, 3.3333, 9.5023, 10, 10.4977, 10.4526, 10.5,
    ]);
  });

  it.each([
    ['two points', at([0, 1], [2, 3]), 'M0,1 L2,3'],
    ['a repeated place', at([0, 1], [0, 3], [2, 3]), 'M0,1 L0,3 L2,3'],
    ['no points', [], ''],
  ])('is straight for %s', (_, points, path) => {
    expect(monotonePath(points)).toBe(path);
  });

  it('breaks at what is no number, which would end the app on phones', () => {
    const points = at([0, 1], [1, Number.NaN], [2, 3], [3, 4], [Number.POSITIVE_INFINITY, 5]);
    expect(monotonePath(points)).toBe('M0,1 M2,3 L3,4');
    expect(areaUnder(smoothPath, points, 9)).toMatch(/^M 2 3 C .* L3,9 L2,9 Z$/);
    expect(
      barsPath([{ x: 0, width: 1, top: Number.NaN, bottom: 2 }]) + dotsPath(points.slice(1, 2), 3),
    ).toBe('');
  });

  it('takes a neighbour on each side of what is seen', () => {
    const points = at([0, 0], [1, 0], [2, 0], [3, 0], [4, 0], [5, 0]);
    expect(pointsWithin(points, [1.5, 3]).map(({ x }) => x)).toEqual([1, 2, 3]);
    expect(pointsWithin(points, [2.2, 2.4]).map(({ x }) => x)).toEqual([2, 3]);
    expect(pointsWithin(points, [-1, 9])).toBe(points);
  });

  it('keeps the peaks of what is too dense to be drawn', () => {
    const dense = Array.from({ length: 21_600 }, (_, second) => ({
      x: second / 60,
      y: second === 7777 ? 99 : second === 7790 ? -99 : Math.sin(second),
    }));
    const thin = thinPoints(dense);
    expect(thin.length).toBeLessThanOrEqual(720);
    const ys = thin.map(({ y }) => y);
    expect([Math.min(...ys), Math.max(...ys)]).toEqual([-99, 99]);
    expect(thin.every(({ x }, place) => place === 0 || x >= (thin[place - 1]?.x ?? 0))).toBe(true);
  });
});

describe('axes', () => {
  it('leads from places back to values', () => {
    const linear = linearScale([100, 200], 90, 10);
    expect([linear(100), linear(150), linear.invert(10)]).toEqual([90, 50, 200]);
    const log = logScale([1, 1000], 0, 300);
    expect([log(0), log(10), log.invert(-50), Math.round(log.invert(200))]).toEqual([
      0, 100, 1, 100,
    ]);
  });

  it.each([
    [[], 50],
    [[672], 700],
    [[100], 100],
    [[100.01], 150],
    [[-20, Number.NaN], 50],
  ])('has room for the loads %j', (loads, max) => {
    expect(trainingLoadAxis(loads)).toMatchObject({ max, min: 0 });
    expect(trainingLoadAxis(loads).ticks).toHaveLength(max / 50);
  });

  it('leaves out ticks whose labels would touch', () => {
    const { ticks } = trainingLoadAxis([3000]);
    expect(roomyTicks(ticks, 152)).toEqual([500, 1000, 1500, 2000, 2500, 3000]);
    expect(roomyTicks(ticks, 960)).toEqual(ticks);
  });

  it.each([
    [0, 1, 4, [0, 0.5, 1]],
    [68.4, 73.1, 4, [68, 70, 72, 74]],
    [-12, 31, 4, [-20, 0, 20, 40]],
  ])('has round ticks from %d to %d', (low, high, count, ticks) => {
    expect(niceTicks(low, high, count)).toEqual(ticks);
  });

  it('ends an axis in thirds where the values do, without a -0', () => {
    const axes = Array.from({ length: 200 }, (_, at) => thirds([0, 0.112 * at]));
    expect(new Set(axes.map((ticks) => ticks.at(-1)?.toFixed(0)))).toEqual(new Set(['0']));
  });

  it('knows the decimals that tell ticks apart', () => {
    expect([50, 1, 0.5, 0.25, 0.02].map(decimalsOf)).toEqual([0, 0, 1, 1, 2]);
  });

  it('divides hours in zones into whole quarters', () => {
    expect([[0], [1.5], [3.5, 6], [10]].map(zoneTimeAxisMaximum)).toEqual([1 / 3, 2, 7, 12]);
  });
});

describe('marks', () => {
  it('puts the zones of a week on top of each other, without the empty ones', () => {
    const [z1, z2, , z4] = stackPaths(
      [{ x: 0, width: 10, values: [0, 2, 0, 1] }],
      (v) => v * 10,
      100,
      4,
    );
    expect(z1).toBe('');
    expect(z2).toMatch(/V80/);
    expect(z4).toMatch(/^M0,80/);
    // Only the outer corners are round.
    expect([z2, z4].map((path) => path?.match(/A4/g)?.length)).toEqual([2, 2]);
  });

  it('finds the part of a ring by its angle, and nothing in its hole', () => {
    const ring = { x: 50, y: 50, inner: 20, outer: 40 };
    expect(ringShareAt(ring, 50, 20)).toBe(0);
    expect(ringShareAt(ring, 80, 50)).toBe(0.25);
    expect(ringShareAt(ring, 20, 50)).toBe(0.75);
    expect([ringShareAt(ring, 50, 50), ringShareAt(ring, 95, 50)]).toEqual([undefined, undefined]);
    expect(ringPath(ring, 0, 1)).toMatch(/A40,40 0 1 1/);
  });
});

describe('what a finger means', () => {
  it('is the nearest sample, the earlier of two', () => {
    expect([5, -3, 20, 6].map((time) => nearestChartSample([0, 10], time))).toEqual([0, 0, 10, 10]);
    expect([nearestChartSample([], 5), nearestChartSample([1], Number.NaN)]).toEqual([
      undefined,
      undefined,
    ]);
  });

  it('compares durations by their ratio', () => {
    const near = (wanted: number) => nearestCurveInterval([5, 60, 300], wanted);
    expect([0, 1, 5, 15, 30, 3600, -1, Number.NaN].map(near)).toEqual([
      undefined,
      5,
      5,
      5,
      60,
      300,
      undefined,
      undefined,
    ]);
    expect(nearestCurveInterval([0, 5], 0)).toBe(0);
  });

  it('is the nearest of marks that lie close together', () => {
    const marks = Array.from({ length: 90 }, (_, day) => ({ day, x: 3 * day, y: 50 }));
    expect(nearestMark(marks, 91, 60)?.day).toBe(30);
    expect(nearestMark(marks, 91.5, 50)?.day).toBe(30);
    expect(nearestMark(marks, 91, 100, 22)).toBeUndefined();
  });
});

describe('zooming', () => {
  const year = [0, 365 * DAY_MS] as const;
  const days = (range: readonly [number, number]) => range.map((time) => time / DAY_MS);

  it('keeps the middle, between a day and the whole range', () => {
    expect(days(zoomRange([0, 89 * DAY_MS], [0, 89 * DAY_MS], 2))).toEqual([22.25, 66.75]);
    expect(days(zoomRange([0, DAY_MS], [0, DAY_MS], 4))).toEqual([0, 1]);
    expect(days(zoomRange([0, 10 * DAY_MS], year, 0))).toEqual([0, 365]);
  });

  it('enlarges what lies under the fingers, and follows them', () => {
    expect(days(zoomRange(year, year, 73, 1))).toEqual([360, 365]);
    expect(days(zoomRange([100 * DAY_MS, 110 * DAY_MS], year, 1, 0.5, 0.8))).toEqual([97, 107]);
  });
});
