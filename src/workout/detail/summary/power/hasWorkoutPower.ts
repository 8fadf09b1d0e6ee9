import type { WorkoutRecord } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';

/** Whether a power meter took part. Of power that is set aside only the load's method may speak. */
export function hasWorkoutPower(workout: WorkoutRecord): boolean {
  const recorded = workout.details?.min_max_avg?.power;
  const figures = [workout.power_average, workout.max_power, recorded?.avg, recorded?.max];
  return (
    workout.training_load_method === 'pwr_quarantined' ||
    figures.some((figure) => positiveNumber(figure) !== null)
  );
}
