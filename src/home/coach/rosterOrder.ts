import type { Athlete, Id } from '#/backend/types';
import { normalizeAthleteSearch, sortAthletesByWorkout } from '#/shell/chrome/coachRoster';

/** A longer roster is searched. */
export const LONGEST_UNSEARCHED = 10;

export const orderOf = (athletes: readonly Athlete[]): Id[] =>
  sortAthletesByWorkout(athletes).map(({ id }) => id);

/** The athletes in an order from before; those who have joined since come last. */
export function inOrder(athletes: readonly Athlete[], order: readonly Id[]): Athlete[] {
  const places = new Map(order.map((id, place) => [Number(id), place]));
  const placeOf = ({ id }: Athlete) => places.get(Number(id)) ?? order.length;
  return sortAthletesByWorkout(athletes).sort((one, other) => placeOf(one) - placeOf(other));
}

export function findAthletes(athletes: readonly Athlete[], search: string): readonly Athlete[] {
  const wanted = normalizeAthleteSearch(search);
  if (!wanted) return athletes;
  return athletes.filter(({ full_name }) =>
    normalizeAthleteSearch(full_name ?? '').includes(wanted),
  );
}
