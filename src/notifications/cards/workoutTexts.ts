import type { WorkoutRecord } from '#/backend/types';
import { twoDigits } from '#/locale/digits';
import { kilometresText } from '#/locale/formatMeasure';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { resolveSportIconName } from '#/workout-model/sports/sportIconName';

type Workout = Partial<WorkoutRecord>;

/** 1:05 for an hour and more, 45m for less. */
function durationLabel(seconds: number): string {
  const minutes = Math.floor(Math.round(seconds) / 60);
  const hours = Math.floor(minutes / 60);
  return hours > 0 ? `${hours}:${twoDigits(minutes % 60)}` : `${minutes}m`;
}

/** Duration, distance and load, as far as they are known; the plan's where nothing was recorded. */
export function workoutMetrics(workout: Workout): string[] {
  const seconds = serverNumber(workout.total_time ?? workout.total_time_planned) ?? 0;
  const metres = positiveNumber(workout.distance) ?? positiveNumber(workout.distance_planned);
  const load = positiveNumber(workout.tss_actual) ?? positiveNumber(workout.tss_planned);
  return [
    seconds > 0 && durationLabel(seconds),
    metres !== null && kilometresText(metres, 1),
    load !== null && `${Math.round(load)} TSS`,
  ].filter((text) => text !== false);
}

const iconColors: Partial<Record<string, string>> = {
  'run-fast': '#F2739F',
  dumbbell: '#F4B942',
  'weight-lifter': '#F4B942',
};

export function sportIcon({ workout_type: type, title }: Workout) {
  const name = resolveSportIconName(type?.id, type?.english_name ?? type?.name ?? title);
  return { name, color: iconColors[name] ?? '#4A90D9' };
}
