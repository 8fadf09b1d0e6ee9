import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import type { ImportAnswer } from '#/backend/api/workoutCalls';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { Answer, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { type DeviceFileRow, findImport, rowStatus } from './deviceRows';
import { copyFitFileToCache } from './usbBridge';

type FitUpload =
  | { success: true; status: DeviceFileRow['status']; answer: Answer<ImportAnswer> }
  | { success: false; error: string };

const GONE =
  /i\/o error|transport error|hardware error|eio|broken pipe|disconnected|cannot open input stream|empty file/i;

const failed = (error: string): FitUpload => ({ success: false, error });

/** A file whose upload seemed to fail may be there after all: only the answer was lost. */
async function findEarlierUpload(file: DeviceFileRow, userId: Id) {
  if (file.status !== 'error') return undefined;
  const imports = await ApiService.getSyncedFitFiles(userId).catch(() => []);
  const there = imports.filter(({ status }) => status !== 'failed');
  return findImport(file, there);
}

/** Sends one file of the device to an athlete's calendar; never throws. */
export async function uploadFitFile(file: DeviceFileRow, userId: Id): Promise<FitUpload> {
  const earlier = await findEarlierUpload(file, userId);
  if (earlier) {
    const answer = { data: { imports: [earlier] } };
    return { success: true, status: rowStatus(earlier.status), answer };
  }
  let copy: FormFile;
  try {
    copy = await copyFitFileToCache(file.uri, file.name);
  } catch (error) {
    const message = error instanceof Error ? error.message : '';
    if (GONE.test(message)) return failed(t('native.n0ed740a076fe'));
    return failed(message || t('native.n34ba6142072f'));
  }
  try {
    const form = new FormData();
    appendFile(form, 'fit_file', copy);
    form.append('user_id', String(userId));
    form.append('fit_file_size', String(Number(file.size) || 0));
    const answer = await ApiService.uploadWorkoutFromCalendar(form);
    if (!answer) throw missingInAnswer();
    const [refusal] = answerList(answer, 'failed');
    if (refusal || answerField(answer, 'failed_count')) {
      return failed(refusal?.error || t('native.ncb609ac5384c'));
    }
    const imported = findImport(file, answerList(answer, 'imports'));
    return { success: true, status: rowStatus(imported?.status), answer };
  } catch (error) {
    return failed(extractApiErrorMessage(error, t('native.ncb609ac5384c')));
  }
}
