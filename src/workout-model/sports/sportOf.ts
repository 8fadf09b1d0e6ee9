import { WORKOUT_TYPES, type WorkoutTypeName } from '#/backend/catalogues/workoutTypes';
import type { WorkoutRecord } from '#/backend/types';
import { serverNumber } from '../numbers';
import { type Sport, sports } from './sports';

/** A name as it is compared: capitals, blanks and hyphens don't count. */
const plainName = (name: string | null | undefined): string =>
  (name ?? '').toLowerCase().replace(/[\s_-]/g, '');

const byName = new Map(
  Object.entries(sports).flatMap(([sport, { also }]) =>
    [sport, ...also].map((name) => [plainName(name), sport as Sport] as const),
  ),
);

const sportNamed = (name: string | null | undefined): Sport | undefined =>
  byName.get(plainName(name));

/** The sport whose workout type has the id. */
export function sportWithId(id: unknown): WorkoutTypeName | undefined {
  const number = serverNumber(id);
  return WORKOUT_TYPES.find((type) => type.id === number)?.english_name;
}

/** The sport of a workout's type: a name that is known tells, else the id. */
export function sportOf(workout: Partial<WorkoutRecord>): Sport | undefined {
  const type = workout.workout_type;
  return (
    sportNamed(type?.english_name) ??
    sportNamed(type?.name) ??
    sportWithId(type?.id ?? workout.workout_type_id)
  );
}
