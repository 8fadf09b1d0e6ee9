import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { canEditEvents, canEditWorkouts } from '#/workout-model/rights';

/** The coach's list knows best what the user may do for an athlete. */
const useRight = (right: typeof canEditEvents, athleteId: Id | null | undefined): boolean =>
  useAppSelector(({ Me, header }) => {
    const athlete = header?.athletes?.find(({ id }) => sameId(id, athleteId));
    return right(Me?.user, athlete ?? (athleteId == null ? null : { id: athleteId }));
  });

/** Whether the user may change an athlete's workouts and report on them. */
export const useMayEditWorkouts = (athleteId: Id | null | undefined): boolean =>
  useRight(canEditWorkouts, athleteId);

/** Whether the user may change what an athlete's days hold besides workouts. */
export const useMayEditEntries = (athleteId: Id | null | undefined): boolean =>
  useRight(canEditEvents, athleteId);

const ENTRY_FORMS = ['eventForm', 'metricForm', 'textForm'];

/** Tells which of the forms for something new may be offered for the athlete. */
export function useMayAdd(athleteId: Id | null | undefined): (route: string) => boolean {
  const isKnown = useAppSelector(({ Me }) => Me?.user != null);
  const workouts = useMayEditWorkouts(athleteId);
  const entries = useMayEditEntries(athleteId);
  return (route) => {
    // The forms themselves ask for an athlete where none is selected.
    if (!isKnown || athleteId == null) return true;
    return route === 'add' ? workouts : entries || !ENTRY_FORMS.includes(route);
  };
}
