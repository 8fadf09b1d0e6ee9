import { answerField, recordsOf } from '#/backend/api/readers';
import type { ImportList } from '#/backend/api/syncedFitFiles';
import type { Answer, SyncedFitFile } from '#/backend/types';
import { dateKeyOfDay, phoneDay } from '#/locale/serverDay';
import { startOf } from '#/rides/importRows';
import { positiveNumber } from '#/workout-model/numbers';
import { dateKeyOfParam, paddedDateKey } from './dayKeys';

export interface UploadedWorkoutTarget {
  dateKey: string;
  selectedDate: string;
}

/** The day of a recording: when it was started, or else what its file is named after. */
function recordedDay(file: Partial<SyncedFitFile>): string | undefined {
  const start = positiveNumber(startOf(file));
  if (start !== null) return dateKeyOfDay(phoneDay(new Date(start)));
  const name = file.filename ?? file.normalized_filename ?? '';
  const named = /(20\d{2})[-_](\d{2})[-_](\d{2})/.exec(name);
  return dateKeyOfParam(named?.slice(1).join('-'));
}

/** The day that the first import of an answer belongs to. */
export function getSingleUploadedWorkoutDate(
  answer: Answer<ImportList>,
): UploadedWorkoutTarget | undefined {
  const [file] = recordsOf(answerField(answer, 'imports'));
  const dateKey = file && recordedDay(file);
  return dateKey ? { dateKey, selectedDate: paddedDateKey(dateKey) } : undefined;
}
