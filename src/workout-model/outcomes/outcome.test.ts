/*
 * Pins down how a workout's data, its plan and the athlete's report combine into flags, a badge,
 * the right to tick "done" and the question about the feeling. One table runs each workout through
 * the state, the label and the tick check, so that the three can't drift apart. The tests after it
 * cover the edges: a load of 0, the comparison with the plan, rounding and the local day.
 */
import { describe, expect, test } from 'vitest';
import type { AthleteOutcome, WorkoutRecord } from '#/backend/types';
import {
  canGiveWorkoutFeeling,
  parseWorkoutFeeling,
  parseWorkoutRpe,
  shouldAutoPromptWorkoutFeeling,
} from './feeling';
import {
  canMarkWorkoutComplete,
  isCompletedWorkout,
  localOutcomeDay,
  workoutOutcomeLabelKey,
  workoutOutcomeState,
  workoutResultComparison,
} from './outcome';

/**
 * Passed in as today, so that the table's results don't depend on the clock.
 */
const TODAY = '2026-03-05';
const YESTERDAY = { workout_day: '2026-03-04 07:00:00' };
/**
 * The data comes after the default day and may replace it; the outcome comes last.
 */
const report = (athlete_outcome: AthleteOutcome, data: Partial<WorkoutRecord> = {}) => ({
  ...YESTERDAY,
  ...data,
  athlete_outcome,
});
/**
 * Only its presence counts: without a linked activity, the same report turns into a missing one.
 */
const activity = { id: 7 };

describe('what became of a workout', () => {
  // The flags that are set, the badge, and whether "done" may be ticked.
  test.each<[string, Partial<WorkoutRecord>, string, string | null, boolean]>([
    ['planned yesterday', YESTERDAY, 'pending', 'pending', true],
    ['planned today', { workout_day: TODAY }, '', null, true],
    ['planned tomorrow', { workout_day: '2026-03-06' }, '', null, false],
    ['recorded', { ...YESTERDAY, distance: '5000' }, 'recorded done', null, false],
    [
      'quick',
      report({ method: 'quick', status: 'completed' }),
      'reportedDone done',
      'quickBadge',
      false,
    ],
    [
      'partly done',
      report({ method: 'manual', status: 'partial' }),
      'reportedDone done partial',
      'manualBadge',
      false,
    ],
    [
      'recorded, but said not to be done',
      report({ method: 'quick', status: 'not_done' }, { total_time: 60 }),
      'recorded notDone',
      'notDone',
      true,
    ],
    ['a rest day', report({ method: 'rest', status: 'rest_active' }), '', 'restActive', false],
    [
      'linked',
      report({ method: 'linked_activity', status: 'completed', linked_activity: activity }),
      'reportedDone done',
      'linkedBadge',
      false,
    ],
    [
      'linked to an activity that is gone',
      report({ method: 'linked_activity', status: 'completed' }),
      'pending missingActivity',
      'pending',
      false,
    ],
  ])('%s', (_, workout, flags, badge, mayTick) => {
    // Entries come in the order in which the state lists its fields, so the flags of a row must be
    // written in that order too.
    const state = Object.entries(workoutOutcomeState(workout, TODAY));
    // Splitting an empty string gives one empty entry; the filter drops it, so '' means that no
    // flag is set.
    expect(state.filter(([, set]) => set).map(([flag]) => flag)).toEqual(
      flags.split(' ').filter(Boolean),
    );
    // A null badge stays null instead of becoming part of a key.
    expect(workoutOutcomeLabelKey(workout, TODAY)).toBe(badge && `workoutOutcome.${badge}`);
    expect(canMarkWorkoutComplete(workout, TODAY)).toBe(mayTick);
  });
});

// A 0 is a number but not a positive one, which is where the two checks differ. An empty text is
// no number at all.
test('a load of 0 completes a workout, but is nothing recorded', () => {
  const workout = { total_time: 0, tss_actual: '0' };
  expect(isCompletedWorkout(workout)).toBe(true);
  expect(workoutOutcomeState(workout, TODAY).recorded).toBe(false);
  expect(isCompletedWorkout({ tss_actual: '' })).toBe(false);
});

// A comparison needs both a load method in the report and something planned; the last two cases
// each lack one of them.
test('the plan stands beside what was reported with numbers', () => {
  const outcome = { method: 'manual', load_method: 'rpe', duration_seconds: 2700 } as const;
  expect(workoutResultComparison(report(outcome, { distance_planned: 9000 }))).toEqual({
    planned: { duration: undefined, distance: 9000, load: undefined },
    actual: { duration: 2700, distance: undefined, load: undefined },
  });
  expect(workoutResultComparison(report(outcome))).toBeNull();
  expect(workoutResultComparison({ distance_planned: 9000 })).toBeNull();
});

// 5.2 lies beyond the feelings but within the efforts, and 10.2 is refused although it would round
// to 10.
test.each([
  ['4.4', 4, 4],
  [' 3 ', 3, 3],
  [4.5, 5, 5],
  [5.2, null, 5],
  [0.9, null, 1],
  [0, null, 0],
  [10.2, null, null],
  ['', null, null],
  ['well', null, null],
])('%j is the feeling %s and the effort %s', (value, feeling, effort) => {
  expect(parseWorkoutFeeling(value)).toBe(feeling);
  expect(parseWorkoutRpe(value)).toBe(effort);
});

// An effort of 0 stops the question from opening by itself, yet the feeling may still be given. A
// partly done workout counts as done, a rest day doesn't.
test('the feeling is asked for once, after something was done', () => {
  const done = report({ method: 'manual', status: 'partial' });
  expect(shouldAutoPromptWorkoutFeeling(done)).toBe(true);
  expect(shouldAutoPromptWorkoutFeeling({ ...done, rpe: 0 })).toBe(false);
  expect(canGiveWorkoutFeeling({ ...done, rpe: 0 })).toBe(true);
  expect(canGiveWorkoutFeeling(report({ method: 'rest', status: 'rest_respected' }))).toBe(false);
});

// Half past midnight shows the difference: east of Greenwich the UTC date is still the day before.
test('the day is the local one', () => {
  expect(localOutcomeDay(new Date(2026, 2, 5, 0, 30))).toBe('2026-03-05');
});
