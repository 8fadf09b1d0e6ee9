import equal from 'fast-deep-equal';
import { recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { CalendarDayExtra, CalendarDayItem, Id, WorkoutRecord } from '#/backend/types';
import {
  type CalendarMonth,
  jalaliToDayNumber,
  readDayNumber,
  sundayFirstWeekday,
} from '#/locale/dayNumbers';
import { getDaysInJalaliMonth } from '#/locale/jalali';
import { getDayWorkouts } from '../days/dayMap';

/** What the server knows of a day, with nothing but records in its lists. */
function dayExtra(entry: CalendarDayExtra | null | undefined): CalendarDayExtra {
  if (typeof entry !== 'object' || entry === null) return {};
  const { workouts, events, notes, userMetrics, healthDocuments } = entry;
  return {
    ...entry,
    workouts: recordsOf(workouts),
    events: recordsOf(events),
    notes: recordsOf(notes),
    userMetrics: recordsOf(userMetrics),
    healthDocuments: recordsOf(healthDocuments),
  };
}

/**
 * A month's days from the server's list, which has an entry for each of them in order. Where some are
 * missing, the others stand on the days that they name.
 */
export function monthDays(
  { year, month }: CalendarMonth,
  entries: readonly (CalendarDayExtra | null)[],
): CalendarDayItem[] {
  const first = jalaliToDayNumber({ year, month, day: 1 });
  const length = getDaysInJalaliMonth({ year, month });
  const named = entries.map((entry) => readDayNumber(entry?.day));
  const isWhole = entries.length === length || named.every((day) => day === undefined);
  return Array.from({ length }, (_, at) => ({
    year,
    month,
    day: at + 1,
    dayOfWeek: sundayFirstWeekday(first + at),
    extra: dayExtra(entries[isWhole ? at : named.indexOf(first + at)]),
  }));
}

/**
 * The new days, but the very same item for each day that is as it was: only what changed is drawn
 * again. Where nothing changed, it is the very same list.
 */
export function keepEqualDays(
  before: CalendarDayItem[] | undefined,
  days: CalendarDayItem[],
): CalendarDayItem[] {
  if (!before) return days;
  const kept = days.map((day, at) => {
    const old = before[at];
    return old && equal(old.extra, day.extra) ? old : day;
  });
  return kept.every((day, at) => day === before[at]) ? before : kept;
}

/** The same days with a workout changed in them. */
export function changeWorkout(
  days: CalendarDayItem[],
  id: Id,
  changes: Partial<WorkoutRecord>,
): CalendarDayItem[] {
  const at = days.findIndex((day) => getDayWorkouts(day).some((each) => sameId(each.id, id)));
  const day = days[at];
  if (!day) return days;
  const workouts = getDayWorkouts(day).map((each) =>
    sameId(each.id, id) ? { ...each, ...changes } : each,
  );
  const changed = { ...day, extra: { ...day.extra, workouts } };
  return days.map((each) => (each === day ? changed : each));
}
