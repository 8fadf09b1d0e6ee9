import type { ImportAnswer } from '#/backend/api/workoutCalls';
import { sameId } from '#/backend/store/ids';
import type { Answer, SyncedFitFile } from '#/backend/types';
import { sleep as timer } from '#/platform/sleep';
import { importName, isImported } from '#/rides/importRows';
import { positiveNumber } from '#/workout-model/numbers';

export interface WorkoutImportResult {
  kind: 'processed' | 'pending' | 'failed';
  item?: SyncedFitFile;
  /** The server's words about a failure. */
  message?: string;
}

interface ImportWaitOptions {
  attempts?: number;
  delayMs?: number;
  /** In place of a timer: by failing it ends the wait. */
  sleep?: (milliseconds: number) => Promise<void>;
  /** Before each wait. */
  onProcessing?: () => void;
  /** Nobody waits any more: the file is left to the server. */
  isWanted?: () => boolean;
}

function payloadOf(answer: Answer<ImportAnswer> | null | undefined): ImportAnswer {
  const outer = answer?.data as (ImportAnswer & { data?: ImportAnswer }) | undefined;
  if (Array.isArray(outer?.data?.imports)) return outer.data;
  return outer ?? ((answer ?? {}) as ImportAnswer);
}

/** The same file: by its id and name, or by name and size while it has no id yet. */
const matches = (receipt: SyncedFitFile) => (row: SyncedFitFile) => {
  if (importName(row) !== importName(receipt)) return false;
  if (receipt.id != null) return sameId(row.id, receipt.id);
  return !receipt.file_size || Number(row.file_size) === Number(receipt.file_size);
};

/** Follows an uploaded file in the server's list until it has become a workout. */
export async function waitForWorkoutImport(
  answer: Answer<ImportAnswer>,
  readList: () => Promise<SyncedFitFile[]>,
  {
    attempts = 60,
    delayMs = 2000,
    sleep = timer,
    onProcessing,
    isWanted = () => true,
  }: ImportWaitOptions = {},
): Promise<WorkoutImportResult> {
  const { imports, failed, failed_count } = payloadOf(answer);
  const receipt = imports?.[0];
  const refusal = failed?.[0]?.error || undefined;
  if (refusal || positiveNumber(failed_count) !== null || !receipt) {
    return { kind: 'failed', message: refusal };
  }
  let item = receipt;
  for (let reads = 0; !isImported(item); reads += 1) {
    if (item.status === 'failed') {
      return { kind: 'failed', message: item.error_message || undefined };
    }
    if (reads >= attempts) return { kind: 'pending', item };
    onProcessing?.();
    await sleep(delayMs);
    if (!isWanted()) return { kind: 'pending', item };
    item = (await readList()).find(matches(receipt)) ?? item;
  }
  return { kind: 'processed', item };
}
