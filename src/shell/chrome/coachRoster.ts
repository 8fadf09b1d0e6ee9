import type { Athlete } from '#/backend/types';
import { persianLetters, searchKey } from '#/locale/searchKey';
import { serverTime } from '#/locale/serverTime';

/** Names as they are compared in a search. */
export const normalizeAthleteSearch = searchKey;

/** Whether the server refuses a coaching request because the athlete has a coach already. */
export function isCoachReplacementConfirmation(message: unknown): boolean {
  if (typeof message !== 'string') return false;
  const text = persianLetters(message);
  return (
    text.includes('coach_change_confirmation_required') ||
    (text.includes('مربی دارید') && text.includes('تغییر مربی'))
  );
}

/** The same as an athlete's request is told it: there is no telling how much of it is said. */
export function isCoachChangeMessage(message: string): boolean {
  const text = message.toLowerCase();
  return ['مربی دارید', 'تغییر مربی', 'coach_change'].some((part) => text.includes(part));
}

const uploadTime = ({ last_workout_uploaded_at: at }: Athlete): number => {
  const time = serverTime(at);
  return Number.isNaN(time) ? Number.NEGATIVE_INFINITY : time;
};

/** The athletes who trained last come first; the others keep their order. */
export function sortAthletesByWorkout(athletes: readonly Athlete[]): Athlete[] {
  const times = new Map(athletes.map((athlete) => [athlete, uploadTime(athlete)]));
  const timeOf = (athlete: Athlete) => times.get(athlete) ?? Number.NEGATIVE_INFINITY;
  return [...athletes].sort((one, other) => {
    const [a, b] = [timeOf(one), timeOf(other)];
    return a === b ? 0 : b - a;
  });
}

/** Whom a coach sees first: the athlete who trained last. */
export const pickDefaultAthlete = (athletes: readonly Athlete[] | null | undefined) =>
  sortAthletesByWorkout(athletes ?? [])[0] ?? null;
