/*
 * Checks that stored targets, which may be watts, beats or percent, come out as percent. The table
 * covers single ranges with and without a unit or threshold; the second group runs whole blocks
 * through the conversion, where the unit written on the first pass must keep a second pass from
 * converting again.
 */
import { describe, expect, test } from 'vitest';
import { normalizeStoredTargetToPercent, normalizeWorkoutBlocksTargets } from './storedTargets';

const athlete = { ftp: 250, ltHr: 170 };

// Without a unit, 200 to 250 W at 250 W become 80 to 100 %; 140 beats of 170 are 82.35 %, rounded
// to 82.
test.each([
  ['percentOfFtp', 200, 250, athlete, 80, 100],
  ['percentOfFtp', 200, 250, { ...athlete, targetUnit: 'percent' }, 200, 250],
  ['percentOfFtp', 200, 250, { ...athlete, targetUnit: 'percentOfFtp' }, 200, 250],
  [undefined, 200, 250, athlete, 80, 100],
  ['percentOfFtp', 200, 250, {}, 200, 250],
  ['percentOfLTHR', 140, 160, athlete, 82, 94],
  ['percentOfFtp', 90, null, athlete, 90, 90],
  ['percentOfFtp', 100, 80, athlete, 80, 100],
  ['percentOfThresholdSpeed', 80, 200, { thresholdSpeedMps: 4 }, 80, 200],
])('%s: stored %s to %s', (metric, storedMin, storedMax, options, min, max) => {
  const range = normalizeStoredTargetToPercent(storedMin, storedMax, metric, options);
  expect(range).toEqual({ min, max });
});

describe('the targets of a workout', () => {
  const load = (targets: object[], mode = 'range') =>
    normalizeWorkoutBlocksTargets([{ steps: [{ targets }] }], 'percentOfFtp', athlete, mode);

  test('stay the same when they are normalised again on saving', () => {
    // 500 W of 250 W are 200 %, itself above the limit of 150 for watts, so without its unit it
    // would shrink to 80 % on saving. The second target isn't touched, as just a step's first one
    // is converted.
    const opened = load([{ minValue: 500, maxValue: 500 }, { minValue: 90 }]);
    expect(opened).toEqual([
      {
        steps: [{ targets: [{ minValue: 200, maxValue: 200, unit: 'percent' }, { minValue: 90 }] }],
      },
    ]);
    expect(normalizeWorkoutBlocksTargets(opened, 'percentOfFtp', athlete)).toEqual(opened);
  });

  test('stay open when they have no values', () => {
    const open = [{ minValue: null, maxValue: null, type: 'open' }];
    expect(load(open)).toEqual([{ steps: [{ targets: open }] }]);
  });

  test('hold one value in single mode', () => {
    // The middle, 90.5, rounds up to 91.
    expect(load([{ minValue: 88, maxValue: 93 }], 'single')).toEqual([
      { steps: [{ targets: [{ minValue: 91, maxValue: 91 }] }] },
    ]);
    // These are 203 of 250 W; 81 % would be another value.
    const exact = [{ minValue: 81.2, maxValue: 81.2, unit: 'percent' }];
    expect(load(exact, 'single')).toEqual([{ steps: [{ targets: exact }] }]);
  });
});
