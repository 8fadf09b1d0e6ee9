import type { WorkoutRecord } from '#/backend/types';
import { serverNumber } from '#/workout-model/numbers';
import { RUN, RUN_FILE } from '#/workout-model/sports/sportIds';

const RUN_IN_NAME = /(?:^|[\s_-]|road|trail|track)run/;

/** Looser with names than `isRunningWorkout`: any kind of run has its load reckoned from the pace. */
function isRun({ fit_sport, workout_type }: Partial<WorkoutRecord>): boolean {
  const recorded = serverNumber(fit_sport);
  if (recorded !== null) return recorded === RUN_FILE;
  const name = `${workout_type?.english_name ?? ''} ${workout_type?.name ?? ''}`;
  return serverNumber(workout_type?.id) === RUN || RUN_IN_NAME.test(name.toLowerCase());
}

/** The name of a workout's load, which tells what it was reckoned from. */
export function trainingLoadLabel(workout: Partial<WorkoutRecord> | null | undefined): string {
  const method = workout?.training_load?.method;
  if (method === 'PACE' || isRun(workout ?? {})) return 'rTSS';
  return method === 'HR' ? 'hrTSS' : 'TSS';
}
