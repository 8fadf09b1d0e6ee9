import { searchKey } from '#/locale/searchKey';
import { compactDayText } from '#/locale/serverDay';
import type { ComparisonWorkoutSummary } from '../session';

/** The most workouts that are compared at once. */
export const MAX_SELECTION = 10;

/** A workout that can be chosen for the comparison. */
export interface BatchCandidate
  extends Pick<ComparisonWorkoutSummary, 'id' | 'userId' | 'title' | 'workout_day'> {
  athleteName: string;
}

/**
 * Finds those whose athlete, title or date, as the screen or the server writes it, has a text. It reads
 * thousands of workouts once, not at each letter.
 */
export function createCandidateSearch(candidates: readonly BatchCandidate[]) {
  let keys: string[] | undefined;
  return (text: string): readonly BatchCandidate[] => {
    const wanted = searchKey(text);
    if (wanted === '') return candidates;
    keys ??= candidates.map(({ athleteName, title, workout_day }) =>
      [athleteName, title, workout_day, compactDayText(workout_day)].map(searchKey).join('\n'),
    );
    return candidates.filter((_, at) => keys?.[at]?.includes(wanted));
  };
}

/** Adds a workout to the selection or takes it out; a full selection takes no more. */
export function toggled(
  selection: readonly BatchCandidate[],
  candidate: BatchCandidate,
): readonly BatchCandidate[] {
  const rest = selection.filter(({ id }) => id !== candidate.id);
  if (rest.length < selection.length) return rest;
  return selection.length < MAX_SELECTION ? [...selection, candidate] : selection;
}
