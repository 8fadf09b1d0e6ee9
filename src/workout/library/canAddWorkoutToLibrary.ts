import type { LibraryExercise, WorkoutRecord } from '#/backend/types';

/** Whether there is anything in a workout worth doing again: steps, or what was recorded. */
export function canAddWorkoutToLibrary(workout: WorkoutRecord | null | undefined): boolean {
  if (!workout) return false;
  const { structure, files, fit_file: file } = workout;
  return (
    Boolean(structure?.structure.length || files?.length) ||
    file === true ||
    (typeof file === 'string' && file.trim() !== '')
  );
}

/** What the library keeps of a workout: its plan, and nothing of how it went. */
export const exerciseOfWorkout = ({
  title,
  workout_type,
  structure,
  tss_planned,
  if_planned,
  total_time_planned,
  distance_planned,
  calories_planned,
  start_time_planned,
}: WorkoutRecord): Partial<LibraryExercise> => ({
  title,
  workout_type_id: workout_type?.id,
  structure,
  tss_planned,
  if_planned,
  total_time_planned,
  distance_planned,
  calories_planned,
  start_time_planned,
});
