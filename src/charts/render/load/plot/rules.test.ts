/*
 * Checks the numbers behind the load chart: the ends of its axes, the heights of its panels, where
 * lines break, which value a time reads, and how zooming is limited. The series helper puts its
 * values on consecutive days from time 0, so a value's place in the list is its day.
 */
import { expect, test } from 'vitest';
import { DAY_MS } from '../../kit/days';
import { zoomRange } from '../../kit/useTimeWindow';
import { panelsOf } from './panels';
import { type PmcKey, pmcExtent, pmcSegments, pmcValue } from './rules';

const series = (key: PmcKey, ...values: number[]) => ({
  key,
  label: key,
  points: values.map((y, at) => ({ x: at * DAY_MS, y })),
});

// Ends are rounded outwards, values that aren't numbers are passed over, and an empty series still
// gets a range with some height.
test.each([
  [[0, 80], false, [0, 90]],
  [[120, 150], false, [0, 200]],
  [[], false, [0, 1.5]],
  [[-25, 12, Number.NaN], true, [-25, 15]],
  [[], true, [-10, 15]],
])('an axis for %j', (values, aroundZero, range) => {
  expect(pmcExtent([series('tsb', ...values)], aroundZero)).toEqual(range);
});

test('the panel of the stress grows with it, but a mistaken day does not fill the page', () => {
  const stressPanel = (...values: number[]) => {
    const { stress } = panelsOf([series('tss', ...values), series('if', 0.8)], { width: 390 });
    // The stress panel starts at 400: form ends at 354, and 12 + 20 + 14 follow. What is left is
    // its height: 16 for each of 9 steps is 144, held between 100 and 240.
    return [stress?.ticks.at(-1), stress?.ticks.length, (stress?.bottom ?? 0) - 400];
  };
  expect(stressPanel()).toEqual([100, 2, 100]);
  expect(stressPanel(480)).toEqual([500, 10, 144]);
  expect(stressPanel(50_000)).toEqual([50_000, 10, 240]);
  expect(panelsOf([series('ctl', 1)], { width: 390 })).toMatchObject({ plot: { bottom: 354 } });
  // Three lines of readings reach down to 420.
  expect(panelsOf([series('tss', 60)], { width: 390, readings: 54 }).stress?.top).toBeGreaterThan(
    425,
  );
});

test.each([270, 600])('fits all panels into a height of %d', (height) => {
  const all = [series('ctl', 1), series('tsb', 1), series('tss', 60)];
  const { load, form, stress, plot } = panelsOf(all, { width: 700, height });
  // 36 is the room for the dates. The sum comes out only while the share of the usual heights
  // isn't held at its limits.
  expect(plot.bottom + 36).toBeCloseTo(height);
  const heights = [load, form, stress].map((panel) => panel && panel.bottom - panel.top);
  expect(Math.min(...heights.map(Number))).toBeGreaterThan(30);
});

test('breaks a line where a day or its value is missing', () => {
  // Day 2 has no point, and day 5 has one without a number.
  const points = [0, 1, 3, 4, 5, 6].map((day) => ({
    x: day * DAY_MS,
    y: day === 5 ? Number.NaN : day,
  }));
  // An endless gap joins days 1 and 3, but a value that isn't a number still breaks the line.
  const days = (gap?: number) => pmcSegments(points, gap).map((run) => run.map(({ y }) => y));
  expect(days()).toEqual([[0, 1], [3, 4], [6]]);
  expect(days(Number.POSITIVE_INFINITY)).toEqual([[0, 1, 3, 4], [6]]);
});

test('reads the value of a day at any time of it', () => {
  const { points } = series('ctl', 40, Number.NaN, 42);
  const read = (days: number) => pmcValue(points, days * DAY_MS);
  // A value counts until its day ends, the last one too: 2.5 reads 42, and 3 reads nothing.
  expect([read(0), read(0.99), read(1), read(2.5), read(3)]).toEqual([
    40,
    40,
    undefined,
    42,
    undefined,
  ]);
});

test('zooms around the middle, within the whole range and down to a day', () => {
  const whole = [0, 89 * DAY_MS] as const;
  // The middle is 44.5 and half of the new width is 89 / 4 = 22.25.
  expect(zoomRange(whole, whole, 2)).toEqual([22.25 * DAY_MS, 66.75 * DAY_MS]);
  const day = [5 * DAY_MS, 6 * DAY_MS] as const;
  expect(zoomRange(day, whole, 4)).toEqual(day);
  // A factor of 0 gives the whole range.
  expect(zoomRange(day, whole, 0)).toEqual([0, 89 * DAY_MS]);
});
