/*
 * Provides the server calls behind a day's ticks and the question how a workout felt. Ticking,
 * clearing and saving a feeling first read the workout anew and then send what that state still
 * calls for. Joins are kept per workout outside the calls, so a second try at saving continues the
 * failed one.
 */
import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerField } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { noteSaved } from '#/backend/store/saved';
import type { Id, WorkoutRecord } from '#/backend/types';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import {
  parseWorkoutFeeling,
  parseWorkoutRpe,
  type WorkoutFeeling,
} from '#/workout-model/outcomes/feeling';
import type { CompletionWork } from './useWorkoutCompletion';

type Calls = Pick<
  CompletionWork,
  'completeWorkout' | 'clearWorkout' | 'loadFeedback' | 'saveFeedback'
>;

/**
 * Brings the server's strings and the form's numbers to one shape, so that '3' and 3 compare as
 * equal.
 */
const feelingOf = ({ feeling, rpe }: Partial<WorkoutRecord>): WorkoutFeeling => ({
  feeling: parseWorkoutFeeling(feeling),
  rpe: parseWorkoutRpe(rpe),
});

/** Of workouts whose answers haven't been saved yet. */
const joins = new Map<string, Join>();
registerSignOutStep('store', () => joins.clear());

export const completionCalls = (athleteId: Id | undefined): Calls => ({
  async completeWorkout(id) {
    // Made before the read, so that a tick begun in one session isn't sent in the next.
    const { send } = createJoin();
    const { athlete_outcome: reported } = await read(workoutOf(id), { force: true });
    const isDone = reported?.status === 'completed' || reported?.status === 'partial';
    // A quick partial report passes on and is replaced by a completed one.
    if (isDone && reported.method !== 'quick') {
      // Somebody has said more of it meanwhile than a tick does.
      noteSaved(athleteId);
      return reported;
    }
    const report = { method: 'quick', status: 'completed' } as const;
    const answer = await send(() => ApiService.saveWorkoutOutcome(id, report, athleteId));
    return answerField(answer, 'outcome');
  },
  async clearWorkout(id) {
    const { send } = createJoin();
    const { athlete_outcome: reported } = await read(workoutOf(id), { force: true });
    // No report at all ends here too, as there is nothing to delete.
    if (reported?.method !== 'quick') noteSaved(athleteId);
    else await send(() => ApiService.clearWorkoutOutcome(id, athleteId));
  },
  async loadFeedback(id) {
    return feelingOf(await read(workoutOf(id), { force: true }));
  },
  async saveFeedback(id, feedback, stored) {
    // Keyed by text, so 7 and '7' share one join.
    const join = joins.get(String(id)) ?? createJoin();
    joins.set(String(id), join);
    // A watch may have asked the same.
    const newest = feelingOf(await read(workoutOf(id), { force: true }));
    // With 5 shown, 5 answered and 7 on the server, the 7 stays.
    const joined = join(feelingOf(feedback), feelingOf(stored), newest);
    const change: { feeling?: string | null; rpe?: string | null } = {};
    for (const name of ['feeling', 'rpe'] as const) {
      const value = joined[name];
      // What is gone is sent as null, so that the server forgets it too.
      if (value !== newest[name]) change[name] = value === null ? null : String(value);
    }
    // Without a difference no request leaves, and the answer counts as saved.
    if (Object.keys(change).length > 0) {
      await join.send(() => ApiService.updateWorkout(id, change));
    }
    // Not reached when sending fails: the next try then still knows what may have been stored.
    joins.delete(String(id));
    noteSaved(athleteId);
  },
});
