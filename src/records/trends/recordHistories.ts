import { ApiService } from '#/backend/api/apiService';
import { get } from '#/backend/api/calls';
import { isRecord } from '#/backend/api/readers';
import { serverUrl, withQuery } from '#/backend/api/urls';
import { askedPause, getHttpStatus } from '#/backend/http/errors';
import { abortedRead, readResource } from '#/backend/http/readCache';
import { captureAuthSessionScope, getStoredAuthToken } from '#/backend/session/authSession';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import type { Answer, PeakRecord } from '#/backend/types';
import { getLocale } from '#/locale/translate';
import { pause } from '#/platform/after';
import type { RecordHistoryQuery } from '../query/historyQuery';
import { createStartQueue } from './startQueue';

type Histories = Record<number, Answer<PeakRecord[]>>;

interface ReadOptions {
  signal?: AbortSignal;
  /** Asks the server also where a kept answer is fresh. */
  force?: boolean;
}

const FRESH_MS = 180_000;
const BATCH = 20;
const BATCH_LIMIT = 10;
const RETRIES = 4;
const FIRST_PAUSE_MS = 1500;
/** Whoever is told to wait longer is told so; the coach may try again. */
const LONGEST_PAUSE_MS = 60_000;

const queue = createStartQueue();
let batchesWork = true;

// What still waits would go out in the name of the next user.
registerSignOutStep('files', () => {
  queue.empty();
  batchesWork = true;
});

/** One request, and again as often as the server only wants it later. */
async function readPatiently(
  athleteId: number,
  query: Partial<RecordHistoryQuery>,
  signal: AbortSignal,
  force: boolean | undefined,
): Promise<Answer<PeakRecord[]>> {
  const isSameSession = captureAuthSessionScope();
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await ApiService.getRecordHistory(athleteId, query, { signal, force });
    } catch (failure) {
      if (signal.aborted) throw abortedRead();
      const asked = askedPause(failure);
      const wait = asked ? asked * 1000 : FIRST_PAUSE_MS * 2 ** attempt;
      const isLater = getHttpStatus(failure) === 429 && attempt < RETRIES;
      if (!isLater || wait > LONGEST_PAUSE_MS) throw failure;
      queue.holdBack(wait);
      await pause(wait, signal);
      if (signal.aborted || !isSameSession()) throw abortedRead();
    }
  }
}

/** One athlete's records, when it is their turn. */
export async function fetchRecordHistoryQueued(
  athleteId: number,
  query: Partial<RecordHistoryQuery> = {},
  { signal, force }: ReadOptions = {},
): Promise<Answer<PeakRecord[]>> {
  const token = await getStoredAuthToken();
  if (!token) throw new Error('AUTH_REQUIRED');
  const asked = JSON.stringify(Object.entries(query).sort(([a], [b]) => (a < b ? -1 : 1)));
  // Between colons the athlete's id is found when the athlete's data change.
  const key = ['record-queue', token, getLocale(), athleteId, asked].join(':');
  return readResource(
    key,
    (shared) => queue.schedule(shared, () => readPatiently(athleteId, query, shared, force)),
    { signal, force, staleTime: FRESH_MS },
  );
}

async function fetchBatch(
  ids: readonly number[],
  query: RecordHistoryQuery,
  options: ReadOptions,
): Promise<Histories> {
  const marks = Object.entries({ ...query, limit: BATCH_LIMIT, athlete_ids: ids.join(',') }).map(
    ([name, value]) => [name, typeof value === 'boolean' ? Number(value) : value],
  );
  const url = withQuery(serverUrl`/records/history-batch`, Object.fromEntries(marks));
  const { data } = await get<Record<string, PeakRecord[]>>(url, {
    ...options,
    staleTime: FRESH_MS,
  });
  if (!isRecord(data)) throw new Error('INVALID_BATCH_RESPONSE');
  const found = data as Record<number, PeakRecord[] | undefined>;
  return Object.fromEntries(ids.map((id) => [id, { data: found[id] ?? [] }]));
}

/** Whoever can't be read is left out, unless that is everybody. */
async function fetchOneByOne(
  ids: readonly number[],
  query: RecordHistoryQuery,
  options: ReadOptions,
): Promise<Histories> {
  const reads = await Promise.allSettled(
    ids.map((id) => fetchRecordHistoryQueued(id, query, options)),
  );
  if (options.signal?.aborted) throw abortedRead();
  const histories: Histories = {};
  for (const [at, read] of reads.entries()) {
    if (read.status === 'fulfilled') histories[ids[at] as number] = read.value;
  }
  const [first] = reads;
  if (first?.status === 'rejected' && Object.keys(histories).length === 0) throw first.reason;
  return histories;
}

/** The server knows no batches, or refuses one because of one of its athletes. */
const REFUSED = [403, 404, 405];

/**
 * The best records of several athletes, by their ids, in as few requests as the server allows. Who is
 * missing among them couldn't be read.
 */
export async function fetchRecordHistories(
  athleteIds: readonly number[],
  query: RecordHistoryQuery,
  options: ReadOptions = {},
): Promise<Histories> {
  const isSameSession = captureAuthSessionScope();
  const ids = [...new Set(athleteIds)].sort((a, b) => a - b);
  const histories: Histories = {};
  for (let at = 0; at < ids.length; at += BATCH) {
    if (options.signal?.aborted || !isSameSession()) throw abortedRead();
    const chunk = ids.slice(at, at + BATCH);
    const batch = batchesWork
      ? await fetchBatch(chunk, query, options).catch((failure) => {
          if (REFUSED.includes(getHttpStatus(failure) ?? 0)) return undefined;
          throw failure;
        })
      : undefined;
    const found = batch ?? (await fetchOneByOne(chunk, query, options));
    // Each athlete alone can be read: it is the batches that can't.
    if (!batch && chunk.every((id) => found[id]) && isSameSession()) batchesWork = false;
    Object.assign(histories, found);
  }
  return histories;
}
