/*
 * Checks the rules behind the comparison on plain objects: which records can be compared, where
 * bars, ticks and marker stand, and how the percentage is found. The expected positions follow
 * from the drawing area, which runs from 18 to 342 and so is 324 wide.
 */
import { expect, test } from 'vitest';
import {
  comparisonPosition,
  recordDistributionGeometry,
  recordStandingPercent,
  supportsRecordComparison,
} from './standingRules';

test('power and pace are compared, over the known lengths alone', () => {
  // The match is exact: another category, an unlisted length, a capital letter and a trailing
  // space each fail.
  const known = [
    'pacemax',
    'power180min',
    'heart_rate5sec',
    'power15sec',
    'Power5sec',
    'pace5sec ',
  ];
  expect(known.filter(supportsRecordComparison)).toEqual(['pacemax', 'power180min']);
});

// The server may send the flag as a boolean or as a number.
test.each([true, 1])(
  'better records stand on the right, also where fewer seconds are better: %j',
  (lower) => {
    // 260 is a quarter of the way from 240 to 320, so turned round it stands at 0.75. The bars are
    // centred at 1/6, 1/2 and 5/6, and only the last lies beyond it.
    const geometry = recordDistributionGeometry({
      own_value: 260,
      lower_is_better: lower,
      distribution: { min: 240, max: 320, bins: [2, 5, 3] },
    });
    expect(geometry?.bars.map(({ count }) => count)).toEqual([3, 5, 2]);
    expect(geometry?.bars.map(({ ahead }) => ahead)).toEqual([false, false, true]);
    expect(geometry?.ticks.map(({ value }) => value)).toEqual([320, 300, 280, 260, 240]);
    expect(geometry?.marker).toBe(18 + 0.75 * 324);
  },
);

test('equal records make one bar, beside which other ones stand at the ends', () => {
  const distribution = { min: 300, max: 300, bins: [4, 6] };
  const geometry = recordDistributionGeometry({ own_value: 300, distribution });
  // Both bins are summed into one bar at full height. It is centred exactly on the marker, so it
  // is not ahead.
  expect(geometry?.bars).toEqual([{ count: 10, x: 180, height: 105, width: 13, ahead: false }]);
  expect(geometry?.ticks).toEqual([{ x: 180, value: 300 }]);
  // With no range to measure in, another value goes wholly to one end, and the direction decides
  // which.
  expect([310, 290].map((own) => comparisonPosition(own, 300, 300, false))).toEqual([1, 0]);
  expect([310, 290].map((own) => comparisonPosition(own, 300, 300, true))).toEqual([0, 1]);
});

test('odd numbers of the server are read as they are meant, and no list of bins draws nothing', () => {
  // Taken as unknown and cast, because the type would forbid the very shapes tested here.
  const drawn = (bins: unknown) =>
    recordDistributionGeometry({
      own_value: '300',
      distribution: { min: '200', max: '400', bins: bins as number[] },
    });
  // Texts are read as numbers and a null bin counts as 0, so it keeps its place among the bars.
  expect(drawn(['4', null, 2])).toMatchObject({
    marker: 180,
    bars: [{ count: 4 }, { count: 0 }, { count: 2 }],
    ticks: [200, 250, 300, 350, 400].map((value) => ({ value })),
  });
  expect([drawn('4'), drawn([])]).toEqual([undefined, undefined]);
  expect(recordDistributionGeometry({ own_value: 1, distribution: null })).toBeUndefined();
});

test('whoever is neither better nor equal is worse', () => {
  // 100 − 12.34 − 0.5 is 87.16, rounded to one decimal.
  expect(recordStandingPercent({ better_percent: 12.34, equal_percent: 0.5 })).toBe(87.2);
  // A share sent by the server goes before the derived one, but is held to 100.
  expect(recordStandingPercent({ worse_percent: '101' })).toBe(100);
});
