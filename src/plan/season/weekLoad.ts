import { recordsOf } from '#/backend/api/readers';
import type { AtpWeek, CalendarDayExtra, WorkoutRecord } from '#/backend/types';
import { readDayNumber } from '#/locale/dayNumbers';
import { serverDay } from '#/locale/serverDay';
import { positiveNumber } from '#/workout-model/numbers';
import { actualLoad } from '#/workout-model/outcomes/outcome';
import { REST_DAY } from '#/workout-model/sports/sportIds';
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

/** What the calendar has of each day, by the day's number. */
export type SeasonDays = ReadonlyMap<number, CalendarDayExtra>;

export const NO_DAYS: SeasonDays = new Map();

export function seasonDays(days: readonly CalendarDayExtra[]): SeasonDays {
  const byNumber = new Map<number, CalendarDayExtra>();
  for (const day of days) {
    const number = readDayNumber(day.day);
    if (number !== undefined) byNumber.set(number, day);
  }
  return byNumber;
}

/** Says that there is no training, whatever else it holds. */
export const isDayOff = ({ workout_type }: WorkoutRecord): boolean =>
  Number(workout_type?.id) === REST_DAY;

const isDone = ({ total_time, distance, athlete_outcome: typed }: WorkoutRecord): boolean =>
  [total_time, distance, typed?.duration_seconds, typed?.distance_meters].some(
    (value) => positiveNumber(value) !== null,
  );

export function summarizeWeek(
  week: Pick<AtpWeek, 'start_day' | 'volume' | 'details'>,
  days: SeasonDays,
  today: string,
  planEnd?: string,
): WeekLoadSummary {
  const start = serverDay(week.start_day);
  const last = addDaysISO(start, 6);
  const end = planEnd && planEnd < last ? planEnd : last;
  const summary = { actual: 0, missingActual: 0 };
  const counted = new Set<unknown>();
  const first = readDayNumber(start) ?? Number.NaN;
  const until = readDayNumber(end < today ? end : today) ?? Number.NaN;
  for (let day = first; day <= until; day += 1) {
    for (const workout of recordsOf(days.get(day)?.workouts)) {
      if (counted.has(workout.id) || isDayOff(workout)) continue;
      counted.add(workout.id);
      const load = actualLoad(workout);
      if (load !== null) summary.actual += load;
      else if (isDone(workout)) summary.missingActual += 1;
    }
  }
  return { start, end, target: weekTss(week), ...summary, future: start > today };
}
