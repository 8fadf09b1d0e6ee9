/*
 * Checks how loosely stored step data is read: lengths with and without units, target ranges,
 * zones, ramps and the open-duration flag. Most rows sit at the edge of a rule or use an odd
 * spelling.
 */
import { expect, test } from 'vitest';
import type { StructureStep } from '#/backend/types';
import { isOpenDurationStep, isRampStep, stepLengthSecs, stepTargetRange } from './steps';
import { zoneForPct } from './zoneColors';

// Without a unit, whole numbers from 1 to 60 are minutes, so 60 gives 3600 but 61 stays 61. Metres
// keep their value, a count of repetitions takes no time, and text that isn't a number gives 0.
test.each([
  [10, undefined, 600],
  [60, undefined, 3600],
  [61, undefined, 61],
  [0.5, undefined, 0.5],
  [2, 'Minutes', 120],
  [1, 'hr', 3600],
  [1, 'h', 1],
  [1000, 'meter', 1000],
  [3, 'repetition', 0],
  ['45', 's', 45],
  ['abc', 's', 0],
])('a length of %s %s is %s seconds', (value, unit, seconds) => {
  expect(stepLengthSecs({ value, unit })).toBe(seconds);
});

// The class named "constructor" must get the default range; a lookup in a plain object would find
// an inherited member instead. A target whose values are both null counts as none, so the class
// decides.
test.each<[StructureStep, number, number]>([
  [{ intensityClass: 'coolDown' }, 40, 50],
  [{ intensity: 'race' }, 105, 120],
  [{}, 50, 60],
  [{ intensityClass: 'constructor' }, 50, 60],
  [{ targets: [{ minValue: 100, maxValue: 80 }] }, 80, 100],
  [{ targets: [{ minValue: null, maxValue: null }], intensityClass: 'active' }, 90, 100],
])('the range of %j', (step, min, max) => {
  expect(stepTargetRange(step)).toEqual({ min, max });
});

test('zones end at their upper bounds', () => {
  expect([55, 55.01, 75, 90, 105, 105.5].map(zoneForPct)).toEqual([1, 2, 2, 3, 4, 5]);
});

// The word must stand alone: a hyphen ends it, the plural doesn't match. An explicit flag
// overrules the name.
test.each<[StructureStep, boolean]>([
  [{ name: 'Ramp-down' }, true],
  [{ description: 'ramp up' }, true],
  [{ name: 'Three ramps' }, false],
  [{ name: 'Ramp', isRamp: false }, false],
  [{ type: 'Ramp' }, true],
])('%j is a ramp: %s', (step, ramp) => {
  expect(isRampStep(step)).toBe(ramp);
});

test('the lap button ends a step whose flag was stored in any of its forms', () => {
  expect([true, 'true', 1, '1', 'false', 0, undefined].map(isOpenDurationStep)).toEqual([
    ...[true, true, true, true],
    ...[false, false, false],
  ]);
});
