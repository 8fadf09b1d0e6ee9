import { expect, test } from 'vitest';
import type { StructureSegment } from '#/workout-model/structure/timeline';
import {
  notificationMetricPaths,
  notificationPowerDomain,
  notificationStructure,
  notificationStructurePaths,
  notificationTrendRuns,
  parseNotificationStream,
} from './geometry';
import { readWorkoutLine } from './workoutLine';

const ridden = (...values: (number | null)[]) =>
  values.map((value, at) => ({ time: at * 60, value }));
const step = (part: Partial<StructureSegment>) =>
  ({ startSec: 0, endSec: 600, minPct: 50, maxPct: 60, zone: 1, ...part }) as StructureSegment;

test.each([
  ['absolute stamps', [{ timestamp: 1_700_000_000 }, { timestamp: 1_700_000_007 }], [0, 7]],
  ['a first sample without one', [{}, { time_stamp: 1_700_000_000 }, {}], [0, 0, 10]],
  ['small stamps', [{ timestamp: 0 }, { timestamp: 1 }], [0, 5]],
  ['seconds', [{ elapsed_time: '3' }, { time_seconds: 9, timestamp: 1 }], [3, 9]],
])('samples with %s', (_, samples, times) => {
  expect(parseNotificationStream(samples).map(({ timeSeconds }) => timeSeconds)).toEqual(times);
});

test('a long recording becomes 72 points that stand for all of it', () => {
  const values = (count: number) =>
    notificationTrendRuns(ridden(...Array.from({ length: count }, (_, at) => at))).flat();
  expect(values(72).map(({ value }) => value)).toEqual(Array.from({ length: 72 }, (_, at) => at));
  expect(values(73)).toHaveLength(72);
  expect(values(73).slice(-2)).toEqual([
    { time: 70 * 60, value: 70 },
    { time: 71.5 * 60, value: 71.5 },
  ]);
  expect(notificationTrendRuns(ridden(null, -1, Number.NaN))).toEqual([]);
});

test('the line fills the plot from its lowest to its highest value', () => {
  expect(notificationMetricPaths(ridden(100, 200), 120)).toEqual({
    line: 'M6.0,70.0 L90.0,6.0',
    fill: 'M6.0,70.0 L90.0,6.0 L174,70 L6,70 Z',
    timeEnd: 120,
  });
  expect(notificationMetricPaths(ridden(9, 9, null))?.line).toBe('M6.0,70.0 L90.0,70.0');
  expect(notificationMetricPaths(ridden(100, null))).toBeUndefined();
});

test('the plan shares the scale of the power', () => {
  const open = step({ minPct: 120, maxPct: 1000 });
  const domain = notificationPowerDomain(ridden(100, 250), [open], 200);
  expect(domain).toEqual({ min: 0, max: 250, ftp: 200 });
  expect(notificationPowerDomain(ridden(100), [open], 300)?.max).toBe(360);
  expect(notificationPowerDomain(ridden(100), [open], null)).toBeUndefined();
  expect(notificationStructurePaths([open], 0, 76, { min: 0, max: 480, ftp: 200 })).toEqual([
    'M6 70 L6 38 L174 38 L174 70 Z',
  ]);
});

test('steps stand in the strip as high as they are hard, and ramps the way they go', () => {
  const ramp = { isRamp: true, startSec: 600, endSec: 1200, minPct: 0, maxPct: 160 };
  const [flat, up] = notificationStructurePaths([step({}), step(ramp)]);
  expect(flat).toBe('M6 21 L6 12.84375 L90 12.84375 L90 21 Z');
  expect(up).toBe('M90 21 L90 18 L174 3 L174 21 Z');
  const [down] = notificationStructurePaths([step({ ...ramp, falls: true })], 1200);
  expect(down).toBe('M90 21 L90 3 L174 18 L174 21 Z');
});

test('a plan may be in watts', () => {
  const block = {
    type: 'step',
    steps: [{ length: { value: 10, unit: 'minute' }, targets: [{ minValue: 200, maxValue: 250 }] }],
  };
  expect(notificationStructure({ structure: { structure: [block] } }, { ftp: 250 })).toMatchObject([
    { startSec: 0, endSec: 600, minPct: 80, maxPct: 100 },
  ]);
});

test('a recording whose times say nothing is as long as the workout', () => {
  const hour = Array.from({ length: 3600 }, (_, at) => ({ timestamp: at, power: 200 }));
  expect(readWorkoutLine(hour, 3600)?.end).toBe(3600);
});

test.each([
  ['two seconds of power', [0, 0, 200, 210], 'heartRate'],
  ['three', [190, 0, 200, 210], 'power'],
])('%s against a whole heart rate', (_, powers, metric) => {
  const samples = powers.map((power, at) => ({ elapsed_time: at, power, heart_rate: 120 + at }));
  expect(readWorkoutLine(samples, 0)).toMatchObject({ metric, end: 3 });
});
