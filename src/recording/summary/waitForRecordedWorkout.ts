/*
 * Finds the server's imports that belong to an upload and polls their list until one of them has a
 * workout id. One round reads the list, picks the matching imports and draws a result: an id ends
 * the wait, null means another round, and a thrown error says that processing failed. Time running
 * out and cancellation have error texts of their own, so a caller can tell them apart.
 */
import { getHttpStatus } from '#/backend/http/errors';
import type { SyncedFitFile } from '#/backend/types';
import { pause } from '#/platform/after';
import { positiveNumber } from '#/workout-model/numbers';

export interface RecordingUploadTarget {
  jobId?: string;
  importId?: SyncedFitFile['id'];
  filename?: string;
  /** Imports that had failed before this upload, and say nothing about it. */
  failedBefore?: ReadonlySet<SyncedFitFile['id']>;
}

/**
 * Compares names without folders or case: "Rides\A1.FIT" becomes "a1.fit", and a missing name
 * becomes "".
 */
const baseName = (path: unknown): string =>
  String(path ?? '')
    .replaceAll('\\', '/')
    .split('/')
    .at(-1)
    ?.toLowerCase() ?? '';

export function importsOf(
  files: readonly SyncedFitFile[],
  { jobId, importId, filename }: RecordingUploadTarget,
): SyncedFitFile[] {
  // An import id outranks the names, and 0 counts as one too.
  if (importId != null) return files.filter(({ id }) => id === importId);
  const wanted = (jobId ? `${jobId}.fit` : (filename ?? '')).toLowerCase();
  // Without this, an empty name would match each file that has no name.
  if (!wanted) return [];
  return files.filter((file) =>
    [file.filename, file.normalized_filename].some((name) => baseName(name) === wanted),
  );
}

/** The workout that an upload has become; null while that is open, and a failure when it never will. */
export function recordingUploadResult(
  files: readonly SyncedFitFile[],
  target: RecordingUploadTarget,
): number | null {
  const found = importsOf(files, target);
  for (const { status, workout_id } of found) {
    // A processed import without a usable workout id is neither a result nor a failure, so the
    // wait goes on.
    const id = status === 'processed' ? positiveNumber(workout_id) : null;
    if (Number.isSafeInteger(id)) return id;
  }
  const isUnderWay = found.some(({ status }) => status !== 'processed' && status !== 'failed');
  const hasFailed = found.some(
    ({ id, status }) => status === 'failed' && !target.failedBefore?.has(id),
  );
  // With one import failed and another still processing the answer is null, since the second may
  // yet become the workout.
  if (hasFailed && !isUnderWay) throw new Error('recording_processing_failed');
  return null;
}

const isRefused = (error: unknown): boolean => [401, 403].includes(getHttpStatus(error) ?? 0);

/** Follows the server's imports until the recording is a workout. */
export async function waitForRecordedWorkout(
  readList: () => Promise<SyncedFitFile[]>,
  target: RecordingUploadTarget,
  signal: AbortSignal,
  { timeoutMs = 120_000, intervalMs = 3000 } = {},
): Promise<number> {
  if (!target.jobId && target.importId == null && !target.filename) {
    throw new Error('recording_tracking_missing');
  }
  const deadline = Date.now() + timeoutMs;
  while (!signal.aborted) {
    // A failed read counts as an empty list and is tried again next round. A refusal is passed on,
    // as repeating the request wouldn't help.
    const files = await readList().catch((error) => {
      if (isRefused(error)) throw error;
      return [];
    });
    if (signal.aborted) break;
    const id = recordingUploadResult(files, target);
    if (id !== null) return id;
    const left = deadline - Date.now();
    // Checked after the read, so the list is read at least once. With 1 s left the pause is 1 s,
    // not 3, and one last read follows.
    if (left <= 0) throw new Error('recording_processing_pending');
    await pause(Math.min(intervalMs, left), signal);
  }
  throw new Error('recording_wait_cancelled');
}
