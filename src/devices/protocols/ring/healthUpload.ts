import { textOf } from '#/backend/api/readers';
import { SERVER_URL } from '#/backend/config';
import { sendHttp } from '#/backend/http/client';
import { getHttpStatus } from '#/backend/http/errors';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { DebugLogger } from '#/backend/services/logger';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { createQueue } from '#/backend/storage/queue';
import type { Id } from '#/backend/types';
import { deviceTimezone } from '#/platform/device';
import { ringClockTime } from './clock';
import { changedRecords, confirmDays, digestDays } from './healthChanges';
import { type HealthStore, openHealthStore, type RingHealthJournal } from './healthJournal';
import { type RingHealthRecord, ringHealthRecords } from './healthRecords';
import type { RingHistory } from './history';
import { readElsewhereUntil } from './timeZones';

const BATCH = 100;
const TIMEOUT_MS = 30_000;
/** The server answers so when something in a batch is wrong for it, today and tomorrow. */
const REFUSALS = [400, 413, 422];
/** When so many parts of a batch are refused and none is taken, the fault isn't in the readings. */
const MOST_REFUSED = 8;

const uploads = new Map<string, ReturnType<typeof createQueue>>();

/**
 * Sends the server what a ring has measured since it last confirmed something, and goes on where an
 * earlier call was interrupted. `isCurrent` tells whether its user and ring are still the ones.
 */
export function syncRingHealth(
  owner: Id,
  history: RingHistory,
  isCurrent: () => boolean,
): Promise<void> {
  const store = openHealthStore(owner, history.deviceId);
  const inTurn = uploads.get(store.key) ?? createQueue();
  uploads.set(store.key, inTurn);
  return inTurn(() => upload(owner, history, isCurrent, store));
}

async function upload(
  owner: Id,
  history: RingHistory,
  isCurrent: () => boolean,
  store: HealthStore,
): Promise<void> {
  const token = await getStoredAuthToken();
  const requireSameAccount = async () => {
    if (!token || !isCurrent() || (await getStoredAuthToken()) !== token) {
      throw new Error('RING_ACCOUNT_CHANGED');
    }
  };
  await requireSameAccount();

  const unfinished = await store.journal();
  if (unfinished) {
    const records = await store.records(unfinished);
    // Without them the history is sent anew: it holds the same days.
    if (records) await drain(unfinished, records);
    else await store.drop();
  }
  if ((await store.acknowledged()) === history.syncedAt) return;
  const all = await ringHealthRecords(history);
  if (all.length === 0 && !hasJustMoved(history)) throw new Error('RING_NO_RECORDS');
  const changed = await changedRecords(all, await store.confirmed());
  if (changed.length === 0) return store.acknowledge(history.syncedAt);
  await drain(await store.begin(history.syncedAt, changed), changed);

  async function drain(journal: RingHealthJournal, records: RingHealthRecord[]): Promise<void> {
    for (let cursor = journal.cursor; cursor < records.length; ) {
      const batch = records.slice(cursor, cursor + BATCH);
      await sendBatch(batch);
      cursor += batch.length;
      await store.advance({ ...journal, cursor });
    }
    const days = confirmDays(await store.confirmed(), await digestDays(records), ringClockTime());
    await store.confirm(days);
    await store.acknowledge(journal.revision);
    await store.drop();
    if (isCurrent()) notifyAthleteDataChanged(owner);
  }

  /** Halves what the server refuses until the faulty readings stand alone, and leaves those out. */
  async function sendBatch(batch: RingHealthRecord[]): Promise<void> {
    let anyTaken = false;
    for (let parts = [batch]; parts.length > 0; ) {
      const refused: RingHealthRecord[][] = [];
      let refusal: unknown;
      for (const part of parts) {
        try {
          await post(part);
          anyTaken = true;
        } catch (error) {
          if (!REFUSALS.includes(getHttpStatus(error) ?? 0)) throw error;
          refusal = error;
          refused.push(part);
        }
      }
      if (!anyTaken && refused.length >= MOST_REFUSED) throw refusal;
      parts = refused.flatMap((part) => {
        const half = Math.ceil(part.length / 2);
        if (part.length > 1) return [part.slice(0, half), part.slice(half)];
        DebugLogger.localError('Ring', 'The server refused a reading', part[0]?.external_id);
        return [];
      });
    }
  }

  async function post(records: RingHealthRecord[]): Promise<void> {
    await requireSameAccount();
    const { data } = await sendHttp<{ data?: { accepted?: unknown } } | null>({
      method: 'POST',
      url: `${SERVER_URL}/health/ring/records`,
      headers: { Authorization: `Bearer ${token}` },
      json: { owner_id: owner, device_id: history.deviceId, records },
      timeout: TIMEOUT_MS,
    });
    if (textOf(data?.data?.accepted) !== String(records.length))
      throw new Error('RING_RECEIPT_INVALID');
    await requireSameAccount();
  }
}

/** Whether all that was read here is from before the phone came into this time zone. */
const hasJustMoved = (history: RingHistory): boolean =>
  history.records.some(({ timezone }) => timezone === deviceTimezone()) &&
  readElsewhereUntil(history) > 0;
