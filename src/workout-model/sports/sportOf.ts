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

/** The sport of a workout: the name of its type tells, and the id where it came without one. */
export function sportOf(workout: Partial<WorkoutRecord>): Sport | undefined {
  const { workout_type: type, workout_type_id } = workout;
  const name = type?.english_name || type?.name;
  return name ? sportNamed(name) : sportWithId(type?.id ?? workout_type_id);
}

/** Whether either name or the id of the type says so: they may contradict each other. */
export function isSport(workout: Partial<WorkoutRecord>, sport: Sport): boolean {
  const { workout_type: type, workout_type_id } = workout;
  return (
    sportWithId(type?.id ?? workout_type_id) === sport ||
    [type?.english_name, type?.name].some((name) => sportNamed(name) === sport)
  );
}
