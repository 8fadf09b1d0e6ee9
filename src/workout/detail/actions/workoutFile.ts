import { SERVER_URL } from '#/backend/config';
import type { ServerFile } from '#/backend/files/serverFiles';
import type { WorkoutRecord } from '#/backend/types';
import { workoutFitDownloadPath } from '#/devices/connections/fitDownloadPath';
import { isRestDay } from '#/workout-model/days/restDay';
import { hasCalendarStructure } from '#/workout-model/structure/hasStructure';

/** A name that every device takes: what is neither a Latin letter nor a digit becomes a hyphen. */
export function buildStructuredFitFileName({ id, title }: Partial<WorkoutRecord>): string {
  const name = (title ?? '')
    .trim()
    .replace(/[^\w-]+/g, '-')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '')
    .toLowerCase();
  return `${name || `workout-${id}`}.fit`;
}

const fitFile = (workout: WorkoutRecord, recorded: boolean): ServerFile => ({
  record: 'workout',
  recordId: workout.id,
  id: recorded ? 'fit' : 'structured-fit',
  name: buildStructuredFitFileName(workout),
  url: SERVER_URL + workoutFitDownloadPath(workout.id, recorded, workout.workout_type?.id),
  withToken: true,
  accept: 'application/octet-stream',
  fresh: true,
});

/** The workout's steps as devices take them. */
export const structuredFitFile = (workout: WorkoutRecord): ServerFile | undefined =>
  isRestDay(workout) || !hasCalendarStructure(workout) ? undefined : fitFile(workout, false);

/** The workout's FIT file: the recorded one, else one of its steps; nothing without either. */
export const workoutFitFile = (workout: WorkoutRecord): ServerFile | undefined =>
  workout.fit_file && !isRestDay(workout) ? fitFile(workout, true) : structuredFitFile(workout);
