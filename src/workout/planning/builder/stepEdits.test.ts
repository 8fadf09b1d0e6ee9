/*
 * Tests the edits a builder makes to one step and the texts that describe it. An edit returns a
 * new step whose target is written in percent or whose length is kept within bounds, and drops
 * just the Garmin field that belongs to the changed part. Zone choice and labels read the same
 * first target, so a step whose target is open must yield no zone and no label. The texts are
 * loaded once, before the tests run.
 */
import { beforeAll, expect, test } from 'vitest';
import type { StepTarget, StructureStep } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { adjustStepIntensity, changeStepLength, selectedStepZone } from './stepEdits';
import { compactStepLength, describeStepDuration, stepIntensityAbsoluteLabel } from './stepTexts';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const FTP = 'percentOfFtp';
const LTHR = 'percentOfLTHR';
const PACE = 'percentOfThresholdSpeed';
const thresholds = { ftp: 250, ltHr: 150, thresholdSpeedMps: 4 };

/**
 * The second target, the description and both Garmin fields are there to show what an edit leaves
 * alone and what it removes.
 */
const step = (minValue: number, maxValue: number, unit?: string): StructureStep => ({
  length: { value: 600, unit: 'second' },
  targets: [{ minValue, maxValue, unit }, { minValue: 90 }],
  garminTarget: 1,
  garminDuration: 1,
  description: 'kept',
});

// The range moves as a whole, so its width survives at the limits: 140 to 148 can rise by only 2
// before 150. A range already beyond the limit is pulled back, even on a press upwards: 150 to 160
// becomes 140 to 150. 200 to 250 without a unit is watts, hence 80 to 100 % before the change.
test.each<[string, number, number, number, number[], string?]>([
  [FTP, 3, 8, -5, [0, 5]],
  [FTP, 0, 5, -5, [0, 5]],
  [LTHR, 140, 148, 5, [142, 150], 'percent'],
  [LTHR, 150, 160, 5, [140, 150], 'percent'],
  [FTP, 200, 250, 5, [85, 105]],
  [FTP, 180, 200, 5, [185, 205], 'percent'],
])('%s from %i to %i, changed by %i', (metric, min, max, delta, expected, unit) => {
  const before = step(min, max, unit);
  const { targets, ...others } = adjustStepIntensity(before, delta, metric, thresholds);
  const [minValue, maxValue] = expected;
  expect(targets).toEqual([{ minValue, maxValue, unit: 'percent' }, { minValue: 90 }]);
  // A new target makes garminTarget stale, while garminDuration belongs to the untouched length.
  expect(others).toEqual({ length: before.length, description: 'kept', garminDuration: 1 });
  expect(before).toEqual(step(min, max, unit));
});

test('a step without a target keeps having none', () => {
  const open = { targets: [{ minValue: null, maxValue: null }] };
  // The very same object comes back, not a copy with an invented target of 0 to 0.
  expect(adjustStepIntensity(open, 5, FTP, thresholds)).toBe(open);
  expect(selectedStepZone(open, [zone(1, 0, 55)], FTP, thresholds)).toBeUndefined();
  expect(stepIntensityAbsoluteLabel(open, FTP, thresholds)).toBe('');
});

const zone = (number: number, minimum: number, maximum: number) => ({
  label: `Z${number}`,
  number,
  minimum,
  maximum,
});

// Bounds are inclusive on both sides, so the order of the zones decides: the middle of 50 and 60
// is 55 and lies in both, 55.5 only in the second. A middle of 85 is above them all.
test('at a common bound the lower zone is the chosen one', () => {
  const zones = [zone(1, 0, 55), zone(2, 55, 75)];
  const chosen = [50, 51, 80].map(
    (min) => selectedStepZone(step(min, 60), zones, FTP, thresholds)?.number,
  );
  expect(chosen).toEqual([1, 2, 2]);
  expect(selectedStepZone(step(80, 90), zones, FTP, thresholds)).toBeUndefined();
});

// Values are rounded first and then clamped, to 1 up to a day in seconds or 200 km in metres.
// Without a unit the step keeps its own, here seconds.
test.each<[number, string | undefined, object]>([
  [0, undefined, { value: 1, unit: 'second' }],
  [86_460, undefined, { value: 86_400, unit: 'second' }],
  [899.55, 'meter', { value: 900, unit: 'meter' }],
  [200_100, 'meter', { value: 200_000, unit: 'meter' }],
])('a length of %f %s is kept within bounds', (value, unit, length) => {
  const { garminDuration, ...changed } = changeStepLength(step(1, 2), value, unit);
  expect(changed).toMatchObject({ length, garminTarget: 1 });
  expect(garminDuration).toBeUndefined();
});

// Kilometres begin at 1000 and are rounded to two decimals in the compact form; the table keeps
// the exact metres.
test.each<[number, string, string, string]>([
  [600, 'second', '10′', '00:10:00'],
  [90, 'second', '1′ 30″', '00:01:30'],
  [1, 'second', '0′ 1″', '00:00:01'],
  [1234, 'meter', '1.23 km', '1234 m'],
  [10_000, 'meter', '10 km', '10000 m'],
  [999.55, 'meter', '999.55 m', '999.55 m'],
])('%f %s reads %s, or %s in a table', (value, unit, compact, described) => {
  const length = { value, unit };
  expect([compactStepLength({ length }), describeStepDuration({ length })]).toEqual([
    compact,
    described,
  ]);
});

// 90 % of 4 m/s is 3.6 m/s, or 4:38, and comes before the slower 5:13. There is no label where the
// range starts at a speed of 0 or the threshold is unknown, as for percentOfMaxHr here.
test.each<[string, StepTarget, string]>([
  [FTP, { minValue: 85, maxValue: 100 }, '213–250 W'],
  [FTP, { minValue: 200, maxValue: 250 }, '200–250 W'],
  [LTHR, { minValue: 100, maxValue: 100 }, '150 bpm'],
  [PACE, { minValue: 80, maxValue: 90 }, '4:38–5:13 /km'],
  [PACE, { minValue: 0, maxValue: 90 }, ''],
  ['percentOfMaxHr', { minValue: 80, maxValue: 90 }, ''],
])('%s of %j is %s', (metric, target, label) => {
  expect(stepIntensityAbsoluteLabel({ targets: [target] }, metric, thresholds)).toBe(label);
});
