import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerField } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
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

/** A value that was stored and is gone now is sent as null, so that the server forgets it too. */
export function feedbackChange(
  { feeling, rpe }: WorkoutFeeling,
  stored: WorkoutFeeling,
): { feeling?: string | null; rpe?: string | null } {
  const sent = (value: number | null, before: number | null) =>
    value === null ? (before === null ? undefined : null) : String(value);
  const entries = Object.entries({
    feeling: sent(feeling, stored.feeling),
    rpe: sent(rpe, stored.rpe),
  });
  return Object.fromEntries(entries.filter(([, value]) => value !== undefined));
}

/** What was sent of a workout without an answer may be stored. */
const sent = new Map<string, WorkoutFeeling>();
registerSignOutStep('store', () => sent.clear());

export const completionCalls = (athleteId: Id | undefined): Calls => ({
  async completeWorkout(id) {
    const { athlete_outcome: reported } = await read(workoutOf(id), { force: true });
    if (reported?.status === 'completed' && reported.method !== 'quick') {
      // Somebody has said more of it meanwhile than a tick does.
      noteSaved(athleteId);
      return reported;
    }
    const report = { method: 'quick', status: 'completed' } as const;
    return answerField(await ApiService.saveWorkoutOutcome(id, report, athleteId), 'outcome');
  },
  async clearWorkout(id) {
    const { athlete_outcome: reported } = await read(workoutOf(id), { force: true });
    if (reported?.method === 'quick') await ApiService.clearWorkoutOutcome(id, athleteId);
    else noteSaved(athleteId);
  },
  async loadFeedback(id) {
    const { feeling, rpe } = await read(workoutOf(id), { force: true });
    return { feeling: parseWorkoutFeeling(feeling), rpe: parseWorkoutRpe(rpe) };
  },
  async saveFeedback(id, feedback, stored) {
    const before = sent.get(String(id));
    const known = {
      feeling: stored.feeling ?? before?.feeling ?? null,
      rpe: stored.rpe ?? before?.rpe ?? null,
    };
    const change = feedbackChange(feedback, known);
    if (Object.keys(change).length === 0) return;
    sent.set(String(id), {
      feeling: feedback.feeling ?? known.feeling,
      rpe: feedback.rpe ?? known.rpe,
    });
    await ApiService.updateWorkout(id, change);
    sent.delete(String(id));
    noteSaved(athleteId);
  },
});
