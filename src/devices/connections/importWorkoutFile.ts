import { ApiService } from '#/backend/api/apiService';
import type { Id } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { type WorkoutImportResult, waitForWorkoutImport } from './workoutImport';

interface ImportOptions {
  isWanted?: () => boolean;
  /** The file is there, and the server works on it. */
  onProcessing?: () => void;
}

/** Sends a recorded activity, and waits until it has become a workout of the athlete's. */
export async function importWorkoutFile(
  file: FormFile,
  athleteId: Id,
  options: ImportOptions = {},
): Promise<WorkoutImportResult> {
  const isTcx = /\.tcx$/i.test(file.name);
  const form = new FormData();
  appendFile(form, isTcx ? 'tcx_file' : 'fit_file', file);
  form.append('user_id', String(athleteId));
  const send = isTcx ? ApiService.uploadTcxFromCalendar : ApiService.uploadWorkoutFromCalendar;
  // A read that fails says nothing about the file, which the server has by now.
  const readList = () => ApiService.getSyncedFitFiles(Number(athleteId)).catch(() => []);
  return waitForWorkoutImport(await send(form), readList, options);
}
