import type { CalendarDayItem, WorkoutRecord } from '#/backend/types';
import type { JalaliDate } from '#/locale/jalali';
import { isRestDay } from '#/workout-model/days/restDay';
import { positiveNumber } from '#/workout-model/numbers';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { getDayWorkouts } from './dayMap';

/** What became of a day's training, for the week strip and the month grids alike. */
interface DayStatus {
  /** A workout, and not a rest day, is still open. */
  workout: boolean;
  done: boolean;
  /** One of the workouts set a record. */
  record: boolean;
  /** What is open may still be done: the day is not over. */
  upcoming: boolean;
  missed: boolean;
}

const isDone = (workout: WorkoutRecord): boolean => workoutOutcomeState(workout).done;

const order = (year: number, month: number, day: number): number =>
  year * 10_000 + month * 100 + day;

export function dayStatus(item: CalendarDayItem | undefined, today: JalaliDate): DayStatus {
  const workouts = getDayWorkouts(item);
  const workout = workouts.some((each) => !isRestDay(each) && !isDone(each));
  const isPast =
    item !== undefined &&
    order(item.year, item.month, Number(item.day)) < order(today.year, today.month, today.dat);
  return {
    workout,
    done: workouts.some(isDone),
    record: workouts.some((each) => positiveNumber(each.annual_records_count) !== null),
    upcoming: workout && !isPast,
    missed: workout && isPast,
  };
}

type DayMarker = 'record' | 'done' | 'planned' | 'missed';

/** At most two marks: what was achieved, and what is still open. A past day with both is done. */
export function dayMarkers({ done, record, upcoming, missed }: DayStatus): DayMarker[] {
  const markers: DayMarker[] = [];
  if (record) markers.push('record');
  else if (done) markers.push('done');
  if (upcoming) markers.push('planned');
  else if (missed && !done) markers.push('missed');
  return markers;
}
