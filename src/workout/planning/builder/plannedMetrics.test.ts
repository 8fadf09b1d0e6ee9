/*
 * Checks how a structure's steps add up to a planned duration, distance, intensity and load. Small
 * builders make steps and repeated blocks, which go through the calculation for bare blocks, for a
 * whole structure and for a given sport. In between, the reading of one target as a fraction of
 * the threshold is tested alone, since intensity and load rest on it. A figure that can't be known
 * has to be left out rather than shown as 0, except the duration.
 */
import { expect, test } from 'vitest';
import type { StepTarget, StructureBlock } from '#/backend/types';
import {
  calculatePlannedMetricsFromBlocks,
  calculatePlannedMetricsFromStructure,
  plannedInSport,
  resolveIntensityFraction,
} from './plannedMetrics';

/**
 * The target carries no unit, so a pair above 150 would count as absolute values.
 */
const step = (value: number, minValue: number, maxValue: number, unit = 'second') => ({
  length: { value, unit },
  targets: [{ minValue, maxValue }],
});
const block = (count: number | null, ...steps: object[]): StructureBlock => ({
  type: 'step',
  length: { value: count, unit: 'repetition' },
  steps,
});

/**
 * The seconds are 600 + 5 × (180 + 120) + 600 = 2700. Weighted by the middles 0.45, 0.925, 0.475
 * and 0.45 they come to 1657.5, an intensity of 0.614, and 2700 × 0.614² / 36 gives a load of 28.
 */
const intervals = [
  block(1, step(600, 40, 50)),
  block(5, step(180, 85, 100), step(120, 40, 55)),
  block(1, step(10, 40, 50, 'minute')),
];

// At 5 m/s each 1000 m takes 200 seconds, so three make 600 and a load of 600 / 36, rounded to 17.
// Without a speed the distance still counts, but adds no time. A count of 0 is taken as 1, and a
// block's own length is never a duration.
test.each<[string, StructureBlock[], object, object]>([
  ['nothing', [], { ftp: 250 }, { total_time_planned: 0 }],
  [
    'an hour at the threshold',
    [block(1, step(3600, 100, 100))],
    { ftp: 250 },
    { total_time_planned: 3600, if_planned: 1, tss_planned: 100 },
  ],
  [
    'intervals',
    intervals,
    { ftp: 250 },
    { total_time_planned: 2700, if_planned: 0.61, tss_planned: 28 },
  ],
  ['intervals without a threshold', intervals, {}, { total_time_planned: 2700 }],
  [
    'kilometres at a known speed',
    [block(3, step(1000, 100, 100, 'meter'))],
    { thresholdSpeedMps: 5, primaryIntensityMetric: 'percentOfThresholdSpeed' },
    { total_time_planned: 600, distance_planned: 3000, if_planned: 1, tss_planned: 17 },
  ],
  [
    'kilometres at any speed',
    [block(1, step(1000, 80, 90, 'meter'))],
    { ftp: 250 },
    { total_time_planned: 0, distance_planned: 1000 },
  ],
  [
    'an open step',
    [block(1, { ...step(600, 50, 60), openDuration: 'true' })],
    { ftp: 250 },
    { total_time_planned: 0 },
  ],
  ['a count of 0', [block(0, step(60, 0, 0))], {}, { total_time_planned: 60 }],
  [
    'a block without steps',
    [{ type: 'step', length: { value: 600, unit: 'second' } }],
    {},
    { total_time_planned: 0 },
  ],
])('%s is planned as it is done', (_, blocks, settings, expected) => {
  expect(calculatePlannedMetricsFromBlocks(blocks, settings)).toEqual(expected);
});

const HEART = 'percentOfMaxHr';

// 400 to 500 W on an FTP of 250 is 160 to 200 %, which still looks like watts and is refused
// unless the unit says percent. An upper end of 1000 marks an open zone, so its lower end counts
// instead of the middle.
test.each<[StepTarget, string | null, object, number | null]>([
  [{ minValue: 200, maxValue: 250 }, null, { ftp: 250 }, 0.9],
  [{ minValue: 200, maxValue: 250 }, null, {}, null],
  [{ minValue: 400, maxValue: 500 }, null, { ftp: 250 }, null],
  [{ minValue: 160, maxValue: 200, unit: 'percent' }, null, { ftp: 250 }, 1.8],
  [{ minValue: 150, maxValue: 1000, unit: 'percent' }, null, { ftp: 250 }, 1.5],
  [{ minValue: 152, maxValue: 171 }, HEART, { maxHr: 190 }, 0.85],
  [{ minValue: 140, maxValue: 150 }, HEART, { maxHr: 190 }, 1.45],
  [{ minValue: 90 }, null, { ftp: 250 }, null],
])('%j of %s with %j is %s of the threshold', (target, metric, thresholds, fraction) => {
  expect(resolveIntensityFraction(target, metric, thresholds)).toBe(fraction);
});

// The settings hold a heart rate threshold but no FTP. Only the metric inside the structure leads
// to a load; the bare blocks fall back on percentOfFtp and get none.
test('a structure brings its own metric', () => {
  const structure = {
    primaryIntensityMetric: 'percentOfLTHR',
    structure: [block(1, step(3600, 100, 100))],
  };
  const settings = { ltHr: 165, primaryIntensityMetric: 'percentOfFtp' };
  expect(calculatePlannedMetricsFromStructure(structure, settings).tss_planned).toBe(100);
  expect(
    calculatePlannedMetricsFromStructure(structure.structure, settings).tss_planned,
  ).toBeUndefined();
});

// 5000 m at 4 m/s take 1250 seconds, but just for a run. Elsewhere one distance step leaves the
// whole duration open, even the 600 seconds of the timed step.
test.each([
  ['Run', 4, 'meter', 1250 + 600],
  ['Run', 0, 'meter', 0],
  ['Bike', 4, 'meter', 0],
  ['Bike', 4, 'second', 5000 + 600],
])('a %s at %s m/s with a step in the unit %s', (english_name, thresholdSpeedMps, unit, time) => {
  const blocks = [block(1, step(600, 100, 100)), block(1, step(5000, 100, 100, unit))];
  const planned = plannedInSport({ english_name }, blocks, { ftp: 250, thresholdSpeedMps });
  expect(planned).toMatchObject({ total_time_planned: time });
  expect([planned.distance_planned, planned.tss_planned !== undefined]).toEqual([
    unit === 'meter' ? 5000 : undefined,
    time > 0,
  ]);
});
