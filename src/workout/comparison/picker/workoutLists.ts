/*
 * Reads the workouts that can be chosen for a comparison, either those of the last 90 days or
 * those found by a text. Both paths unpack the server's answer and turn its records into the same
 * summary; the signal goes along with the request so that the caller can abort it.
 */
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { addDays, phoneDay } from '#/locale/serverDay';
import type { ComparisonWorkoutSummary } from '../session';
import { doneWorkouts, newestFirst, toSummary } from '../summary';

const RECENT_DAYS = 90;

/** What an athlete has done lately, the newest first. */
export async function readRecentWorkouts(
  athleteId: Id,
  signal: AbortSignal,
): Promise<ComparisonWorkoutSummary[]> {
  const today = phoneDay();
  const answer = await ApiService.getCalenderEvents(
    athleteId,
    addDays(today, -RECENT_DAYS),
    today,
    { copy: 'recent workouts', signal },
  );
  // Calendar days also hold planned workouts, which doneWorkouts drops before the sort.
  return newestFirst(doneWorkouts(answerList(answer), athleteId));
}

/** Among all that the athlete ever did, as the server lists it. */
export async function searchWorkouts(
  athleteId: Id,
  text: string,
  excludeId: Id | undefined,
  signal: AbortSignal,
): Promise<ComparisonWorkoutSummary[]> {
  // The found workouts keep the server's order; nothing is sorted or left out here.
  const answer = await ApiService.searchCompletedWorkouts(athleteId, text, excludeId, { signal });
  return answerList(answer, 'workouts').map((workout) => toSummary(workout, athleteId));
}
