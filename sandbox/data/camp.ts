import { addDays, type Day } from './days.ts';
import { effortLoad } from './load.ts';
import type { Person } from './people.ts';
import { TYPE_OF } from './structures.ts';
import { midnight, newWorkout, type Workout } from './workouts.ts';

/** How long the camp has lasted: nobody is fresh after that. */
const CAMP_DAYS = 9;

/** A training camp: long second rides typed in by hand, and a full day today. */
export function campOf({ id, sport }: Person, coachId: number | null, today: Day): Workout[] {
  const workout = (index: number, day: Day, fields: Partial<Workout>) =>
    newWorkout({
      id: id * 10_000 + 8000 + index,
      user_id: id,
      created_by: coachId ?? id,
      workout_day: midnight(day),
      workout_type_id: TYPE_OF[sport],
      ...fields,
    });
  const typedIn = (minutes: number, rpe: number) => ({
    method: 'manual',
    status: 'completed',
    note: '',
    load_method: 'rpe',
    duration_seconds: minutes * 60,
    distance_meters: minutes * 450,
    tss_actual: effortLoad(minutes, rpe),
    rpe,
  });
  const rides = Array.from({ length: CAMP_DAYS }, (_, index) =>
    workout(index, addDays(today, index - CAMP_DAYS), {
      title: 'تمرین عصر اردو',
      athlete_outcome: typedIn(60, 5),
    }),
  );
  return [
    ...rides,
    workout(20, today, {
      title: 'دوچرخه‌سواری صبح',
      source: 'garmin_fit',
      total_time_planned: 5400,
      tss_planned: 70,
      total_time: 5520,
      distance: 46_300,
      tss_actual: 74,
    }),
    workout(21, today, { title: 'تمرین ظهر', athlete_outcome: typedIn(40, 6) }),
    workout(22, today, {
      title: 'رکاب‌زدن آزاد',
      description: 'بدون ساختار؛ هر طور راحتی.',
      total_time_planned: 3600,
    }),
  ];
}
