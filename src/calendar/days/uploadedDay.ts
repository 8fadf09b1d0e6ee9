import { answerField, recordsOf } from '#/backend/api/readers';
import type { ImportList } from '#/backend/api/syncedFitFiles';
import type { Answer, SyncedFitFile } from '#/backend/types';
import { dateKeyOfDay, phoneDay } from '#/locale/serverDay';
import { positiveNumber } from '#/workout-model/numbers';
import { dateKeyOfParam, paddedDateKey } from './dayKeys';

export interface UploadedWorkoutTarget {
  dateKey: string;
  selectedDate: string;
}

/** Instants above this are in milliseconds, the others in seconds. */
const LATEST_SECONDS = 1e12;

/** The day of a recording: when it was started, or else what its file is named after. */
function recordedDay(file: Partial<SyncedFitFile>): string | undefined {
  const start = positiveNumber(file.start_time);
  if (start !== null) {
    const milliseconds = start > LATEST_SECONDS ? start : start * 1000;
    return dateKeyOfDay(phoneDay(new Date(milliseconds)));
  }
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
