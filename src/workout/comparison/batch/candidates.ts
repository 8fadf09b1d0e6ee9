import { recordsOf } from '#/backend/api/readers';
import type { Athlete, CalendarDayExtra, Id } from '#/backend/types';
import { asciiDataDigits } from '#/locale/digits';
import { formatApiDateCompact } from '#/locale/jalali';
import { searchKey } from '#/locale/searchKey';
import { positiveNumber } from '#/workout-model/numbers';

/** The most workouts that are compared at once. */
export const MAX_SELECTION = 10;

/** A workout that can be chosen for the comparison. */
export interface BatchCandidate {
  id: number;
  userId: number;
  athleteName: string;
  title: string;
  workout_day: string;
}

export const athleteName = (person: Pick<Athlete, 'full_name'> | undefined, id: Id): string =>
  person?.full_name?.trim() || `#${id}`;

/** What an athlete has done on these days; what is only planned has no duration yet. */
export const doneWorkouts = (
  userId: number,
  athlete: string,
  days: readonly CalendarDayExtra[],
): BatchCandidate[] =>
  days.flatMap(({ day, workouts }) =>
    recordsOf(workouts).flatMap(({ id, title, workout_day, total_time }) => {
      const workoutId = positiveNumber(id);
      if (workoutId === null || positiveNumber(total_time) === null) return [];
      const own = { id: workoutId, userId, athleteName: athlete, title: title?.trim() ?? '' };
      return [{ ...own, workout_day: String(workout_day ?? day ?? '') }];
    }),
  );

/** Of several athletes, the newest first. */
export const newestFirst = (lists: readonly (readonly BatchCandidate[])[]): BatchCandidate[] =>
  lists
    .flat()
    .sort((a, b) => (a.workout_day === b.workout_day ? 0 : a.workout_day < b.workout_day ? 1 : -1));

const key = (text: string): string => searchKey(asciiDataDigits(text));

/**
 * Finds those whose athlete, title or date, as the screen or the server writes it, has a text. It reads
 * thousands of workouts once, not at each letter.
 */
export function createCandidateSearch(candidates: readonly BatchCandidate[]) {
  let keys: string[] | undefined;
  return (text: string): readonly BatchCandidate[] => {
    const wanted = key(text);
    if (wanted === '') return candidates;
    keys ??= candidates.map(({ athleteName, title, workout_day }) =>
      [athleteName, title, workout_day, formatApiDateCompact(workout_day)].map(key).join('\n'),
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
