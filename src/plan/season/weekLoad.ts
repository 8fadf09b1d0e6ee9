import { recordsOf } from '#/backend/api/readers';
import type { AtpWeek, CalendarDayExtra, WorkoutRecord } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { isRestDay } from '#/workout-model/days/restDay';
import { amountOf, positiveNumber } from '#/workout-model/numbers';
import { weekTss } from '../model/plan';
import { addDaysISO } from '../model/planDays';

/** The planned load of a week beside the one that the calendar has. */
export interface WeekLoadSummary {
  start: string;
  end: string;
  target: number;
  actual: number;
  /** So many workouts were done without a recorded load. */
  missingActual: number;
  future: boolean;
}

/** A load as typed or sent; null where there is none. */
export const loadNumber = amountOf;

export type DaysByDate = ReadonlyMap<string, CalendarDayExtra>;

export function daysByDate(days: readonly CalendarDayExtra[]): DaysByDate {
  const byDate = new Map<string, CalendarDayExtra>();
  for (const day of days) {
    const date = serverDay(day.day);
    if (date) byDate.set(date, day);
  }
  return byDate;
}

const isDone = (workout: WorkoutRecord): boolean =>
  positiveNumber(workout.total_time) !== null || positiveNumber(workout.distance) !== null;

export function summarizeWeek(
  week: Pick<AtpWeek, 'start_day' | 'volume' | 'details'>,
  days: DaysByDate,
  today: string,
  planEnd?: string,
): WeekLoadSummary {
  const start = serverDay(week.start_day);
  const last = addDaysISO(start, 6);
  const end = planEnd && planEnd < last ? planEnd : last;
  const summary = { actual: 0, missingActual: 0 };
  const counted = new Set<unknown>();
  for (let day = start; day && day <= end && day <= today; day = addDaysISO(day, 1)) {
    for (const workout of recordsOf(days.get(day)?.workouts)) {
      if (counted.has(workout.id) || isRestDay(workout)) continue;
      counted.add(workout.id);
      const load = loadNumber(workout.tss_actual);
      if (load !== null) summary.actual += load;
      else if (isDone(workout)) summary.missingActual += 1;
    }
  }
  return { start, end, target: weekTss(week), ...summary, future: start > today };
}
