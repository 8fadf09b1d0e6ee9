/*
 * Checks the rules for goals, ranking, chart axes and filtering on plain values, with nothing
 * rendered and no server. What runs through most of them is direction: a pace is better when it is
 * lower, and the other metrics when they are higher, so many cases come in pairs.
 */
import { expect, test } from 'vitest';
import type { PeakRecord } from '#/backend/types';
import {
  bestThree,
  mapRecordsToChartPoints,
  recordAxis,
  recordIntegerAxis,
} from './chart/chartPoints';
import {
  parseRecordGoal,
  recordGoalProgress,
  recordImprovement,
  recordsForProgressMetric,
  suggestedRecordGoal,
} from './goal/goalRules';
import type { RecordMetric } from './query/values';
import { bestRecord, recordPlaces } from './recordRanking';

/**
 * Ids and days both count up from 1 in the order given, so later values are newer records. The day
 * has a fixed leading zero, which allows nine values at most.
 */
const records = (...values: number[]): PeakRecord[] =>
  values.map((value, at) => ({ id: at + 1, value, record_date: `2025-01-0${at + 1}` }));

// Persian and Arabic digits and a decimal comma are read as numbers. A pace is minutes and
// seconds: 12:05 is 12 × 60 + 5 = 725, while 60 seconds and a pace of zero are refused.
test.each<[string, RecordMetric, number | null]>([
  ['۲۵۰', 'power', 250],
  ['٤٫٥', 'wkg', 4.5],
  ['4,5', 'wkg', 4.5],
  ['-4', 'power', null],
  ['12:05', 'pace', 725],
  ['4:60', 'pace', null],
  ['0:00', 'pace', null],
  ['', 'power', null],
  ['150', 'heart_rate', null],
])('the goal %o of %s is %o', (text, metric, goal) => {
  expect(parseRecordGoal(text, metric)).toBe(goal);
});

test('a goal is suggested a step beyond the record', () => {
  const suggested = (value: number, metric: RecordMetric) => suggestedRecordGoal(value, metric);
  // A step of 2% gives 255 from 250 exactly. From 300 and 245 it gives 306 and 249.9, and the
  // expected goals are the next multiples of 5.
  expect([300, 250, 245].map((watts) => suggested(watts, 'power'))).toEqual([310, 255, 250]);
  expect([4.57, 3.5].map((each) => suggested(each, 'wkg'))).toEqual([4.67, 3.57]);
  expect([300, 1].map((pace) => suggested(pace, 'pace'))).toEqual([294, null]);
});

test('progress and improvement go down with a pace, and up with all else', () => {
  // A pace below its goal has reached it, and what remains is 0 rather than negative. For one
  // still above it the fraction is turned round, goal over record.
  expect(recordGoalProgress(293.6, 294, 'pace')).toMatchObject({ achieved: true, remaining: 0 });
  expect(recordGoalProgress(300, 290, 'pace')).toMatchObject({
    fraction: 290 / 300,
    remaining: 10,
  });
  expect(recordGoalProgress(320, 400, 'power')).toEqual({
    achieved: false,
    fraction: 0.8,
    remaining: 80,
  });
  // From 300 to 270 seconds is 30 of 300, so 10%, and the earlier value may come as text.
  expect(recordImprovement(270, '300', 'pace')).toBeCloseTo(10);
  expect(recordImprovement(270, 300, 'power')).toBeNull();
  // A rise from 2 to 3 would be 50%, yet it gives null just as a fall does.
  expect(recordImprovement(3, 2, 'wkg')).toBeNull();
});

test('equal records share a place, and the older point has the better badge', () => {
  // The two rides of 320 share place 1 and the next place is 3, not 2. Where a single best is
  // wanted, the earlier of the equals is taken.
  const rides = records(300, 320, 320);
  expect([...recordPlaces(rides, 'power')].sort()).toEqual([
    [1, 3],
    [2, 1],
    [3, 1],
  ]);
  expect(bestRecord(rides, 'power')?.id).toBe(2);
  expect(bestRecord(rides, 'pace')?.id).toBe(1);
  const points = mapRecordsToChartPoints(rides, 'value');
  // These are positions in the list of points, not record ids.
  expect(bestThree(points, 'power')).toEqual([1, 2, 0]);
  expect(bestThree(points, 'pace')).toEqual([0, 1, 2]);
});

test('an axis has few round values, which tell the points apart', () => {
  // The ticks enclose the values instead of starting at them: 239.5 to 330.5 in steps of 50 runs
  // from 200 to 350.
  expect(recordIntegerAxis(239.5, 330.5).ticks).toEqual([200, 250, 300, 350]);
  expect(recordIntegerAxis(0, 1.5).ticks).toEqual([0, 1, 2]);
  const ticks = (metric: RecordMetric, ...values: number[]) =>
    recordAxis(mapRecordsToChartPoints(records(...values), 'value'), metric).ticks;
  expect(ticks('wkg', 3.1, 3.4, 3.6)).toEqual([3, 3.5, 4]);
  expect(ticks('pace', 281, 320)).toEqual([270, 285, 300, 315, 330]);
  // A single value has no range of its own, so it gets 5% on either side: 180 ± 9.
  expect(ticks('power', 180)).toEqual([171, 180, 189]);
});

test('a pace counts among runs only, also where the type has no more than an id', () => {
  const rides = [{ workout: { workout_type_id: 2 } }, { workout: { workout_type_id: 1 } }, {}];
  expect(recordsForProgressMetric(rides, true)).toEqual([rides[1]]);
  // Without the filter the very same array comes back, not a copy.
  expect(recordsForProgressMetric(rides, false)).toBe(rides);
});
