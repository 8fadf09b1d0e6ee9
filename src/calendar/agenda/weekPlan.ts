/*
 * Compares the load trained in a calendar week with the share of the annual plan that falls into
 * it. The target is added up day by day from the plan weeks, the actual load from the workouts of
 * the days up to today. Missing data makes the actual load and its percentage null, whereas a
 * missing target leaves no result at all.
 */
import { recordsOf } from '#/backend/api/readers';
import type { AtpWeek, CalendarDayExtra, WorkoutRecord } from '#/backend/types';
import { dayNumberAt, readDayNumber, saturdayOf } from '#/locale/dayNumbers';
import { isRestDay } from '#/workout-model/days/restDay';
import { amountOf, positiveNumber } from '#/workout-model/numbers';
import { actualLoad } from '#/workout-model/outcomes/outcome';

/** A week's load against the annual plan; without all of its data the load is not known. */
export interface WeekPlanProgress {
  target: number;
  actual: number | null;
  percent: number | null;
}

/**
 * The load in the details wins over the volume. Details may be an object or JSON text; text that
 * can't be parsed counts as absent.
 */
function plannedLoad({ details, volume }: AtpWeek): number | null {
  let known: unknown = details;
  if (typeof details === 'string') {
    try {
      known = JSON.parse(details);
    } catch {
      known = undefined;
    }
  }
  return amountOf((known as { tss?: unknown } | null | undefined)?.tss) ?? amountOf(volume);
}

/** The share of each plan week that falls into the calendar's week, which begins on a Saturday. */
function targetOf(saturday: number, weeks: readonly AtpWeek[]): number {
  // Keyed by day, so where plan weeks overlap the first in the list keeps the day and nothing is
  // counted twice.
  const shares = new Map<number, number>();
  for (const week of weeks) {
    const load = plannedLoad(week);
    const start = readDayNumber(week.start_day);
    if (load === null || start === undefined) continue;
    for (let day = start; day < start + 7; day += 1) {
      if (day >= saturday && day < saturday + 7 && !shares.has(day)) shares.set(day, load / 7);
    }
  }
  let sum = 0;
  for (const share of shares.values()) sum += share;
  // Rounded only here, since a seventh of a load is seldom whole.
  return Math.round(sum);
}

const isDone = (workout: WorkoutRecord): boolean => {
  const { method, status } = workout.athlete_outcome ?? {};
  // A status that came with a linked activity doesn't count as a report; such a workout needs a
  // time, a distance or the completed mark.
  const reported = method !== 'linked_activity' && (status === 'completed' || status === 'partial');
  return (
    reported ||
    positiveNumber(workout.total_time) !== null ||
    positiveNumber(workout.distance) !== null ||
    Number(workout.is_completed) === 1
  );
};

/** What was trained up to today; null when a day or a finished workout lacks its load. */
function actualOf(
  saturday: number,
  today: number,
  extraOf: (dayNumber: number) => CalendarDayExtra | undefined,
): number | null {
  const counted = new Set<number>();
  let sum = 0;
  // In a week that is still to come the loop doesn't run, and the load is 0 rather than unknown.
  for (let day = saturday; day < saturday + 7 && day <= today; day += 1) {
    const extra = extraOf(day);
    if (!extra) return null;
    for (const workout of recordsOf(extra.workouts)) {
      if (isRestDay(workout) || counted.has(workout.id)) continue;
      // A workout listed on two days counts once. Those without an id can't be told apart, so each
      // of them counts.
      if (workout.id) counted.add(workout.id);
      const load = actualLoad(workout);
      if (load !== null) sum += load;
      else if (isDone(workout)) return null;
    }
  }
  return Math.round(sum);
}

/** Nothing for a week without a target. */
export function calendarWeekPlanProgress(
  dayNumber: number,
  weeks: readonly AtpWeek[],
  extraOf: (dayNumber: number) => CalendarDayExtra | undefined,
  today: number = dayNumberAt(new Date()),
): WeekPlanProgress | null {
  const saturday = saturdayOf(dayNumber);
  const target = targetOf(saturday, weeks);
  // This also keeps the division below from a zero target.
  if (target <= 0) return null;
  const actual = actualOf(saturday, today, extraOf);
  const percent = actual === null ? null : Math.round((actual / target) * 100);
  return { target, actual, percent };
}
