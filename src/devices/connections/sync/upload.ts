import { ApiService } from '#/backend/api/apiService';
import type { ImportAnswer } from '#/backend/api/workoutCalls';
import { SERVER_URL } from '#/backend/config';
import { sendHttp } from '#/backend/http/client';
import { getStoredAuthToken } from '#/backend/session/authSession';
import type { SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import { platformName } from '#/platform/device';
import { files } from '#/platform/files';
import { appendFile } from '#/platform/formPart';
import { UNKNOWN_TYPE } from '#/platform/localFile';
import { hasSize, importName } from '#/rides/importRows';
import { positiveNumber } from '#/workout-model/numbers';
import { hasDeviceWorkout } from './archive';

const UPLOAD_TIMEOUT_MS = 180_000;

/** Fails once the caller has stopped or somebody else is signed in than at the beginning. */
export async function openSessionCheck(active: () => boolean, signal?: AbortSignal) {
  const token = await getStoredAuthToken();
  const check = async () => {
    if (!token) throw new Error('DEVICE_AUTH_REQUIRED');
    const same = (await getStoredAuthToken()) === token;
    if (!same || !active() || signal?.aborted) throw cancelled();
  };
  await check();
  return { token, check };
}

/** Sends an archived activity; the answer is the server's row for it. */
export async function enqueueDeviceWorkout(
  athleteId: number,
  path: string,
  item: Pick<DeviceWorkoutItem, 'filename' | 'size'>,
  active: () => boolean,
  signal?: AbortSignal,
): Promise<SyncedFitFile> {
  const { token, check } = await openSessionCheck(active, signal);
  if (!(await hasDeviceWorkout(path, item.size))) throw new Error('IGP_FIT_CRC');
  const form = new FormData();
  form.append('user_id', String(athleteId));
  // Phones send a file from where it lies, browsers its content.
  const blob =
    platformName === 'web'
      ? new Blob([(await files.readBytes(path)) as Uint8Array<ArrayBuffer>], { type: UNKNOWN_TYPE })
      : undefined;
  appendFile(form, 'fit_file', { path, name: item.filename, type: UNKNOWN_TYPE, blob });
  await check();
  const { data } = await sendHttp<ImportAnswer & { data?: ImportAnswer }>({
    method: 'POST',
    url: `${SERVER_URL}/workout/upload-fit-file`,
    headers: { Accept: 'application/json', Authorization: `Bearer ${token}` },
    form,
    timeout: UPLOAD_TIMEOUT_MS,
    signal,
  });
  await check();
  return receiptOf(data?.data ?? data, item);
}

function receiptOf(
  answer: ImportAnswer | undefined,
  { filename, size }: Pick<DeviceWorkoutItem, 'filename' | 'size'>,
): SyncedFitFile {
  const [row] = answer?.imports ?? [];
  const id = positiveNumber(row?.id);
  const refused = positiveNumber(answer?.failed_count) !== null;
  const isThisFile = row && importName(row) === filename.toLowerCase() && hasSize(row, size);
  if (refused || !isThisFile || id === null) throw new Error('DEVICE_UPLOAD_RECEIPT');
  return { ...row, id };
}

/** What the server has imported for an athlete. */
export async function deviceWorkoutImports(
  athleteId: number,
  active: () => boolean,
): Promise<SyncedFitFile[]> {
  const token = await getStoredAuthToken();
  if (!token || !active()) throw cancelled();
  const rows = await ApiService.getSyncedFitFiles(athleteId);
  if (!active() || (await getStoredAuthToken()) !== token) throw cancelled();
  return rows;
}
