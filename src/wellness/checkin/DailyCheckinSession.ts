import { getHttpStatus } from '#/backend/http/errors';
import { createQueue } from '#/backend/storage/queue';
import { ofEach } from '#/platform/ofEach';
import { randomUuid } from '#/platform/uuid';
import type { DailyCheckinApi, DailyCheckinPayload } from './checkinApi';
import { makeDraft, manualNumber, PROMPT_HOUR, validDraft } from './checkinModel';
import { metricKeys } from './readings';
import {
  type DailyCheckinData,
  type DailyCheckinQueueEntry,
  emptyCheckins,
  readStoredCheckins,
  recentDrafts,
} from './storedCheckins';
import type { DailyCheckinDay, DailyCheckinDraft, DailyCheckinRecord } from './types';
import { dateInZone } from './zoneDay';

export interface CheckinStorage {
  get: (key: string) => Promise<unknown>;
  set: (key: string, value: unknown) => Promise<void>;
  /** What other tabs of a browser may have written since; phones have none. */
  reread?: (key: string) => Promise<unknown>;
}

const LONGEST_WAIT_MS = 300_000;
const PROMPTED_BEFORE = 30;

/**
 * One user's check-ins on the phone: drafts, the queue of what the server hasn't accepted, and the
 * day as it is known. Everything waits until the stored ones were read, so that nothing is written
 * over them.
 */
export class DailyCheckinSession {
  readonly key: string;
  data: DailyCheckinData;
  /** Given up: nothing that comes later changes anything. */
  stopped = false;
  sending = false;
  /** The day that the server named last; a stored one doesn't count. */
  verifiedDate: string | null = null;
  /** The record that the server made last of what was sent from here. */
  accepted?: DailyCheckinRecord;
  /** Answers are in memory alone. */
  unsaved = false;
  #restoring?: Promise<void>;
  #waitingWrite?: Promise<void>;
  /** Is being written to the store, and not sent before it is there. */
  #entering?: DailyCheckinQueueEntry;
  /** Check-ins that were in the queue here, by their requests. */
  readonly #queued = new Set<string>();
  readonly #inTurn = createQueue();

  constructor(
    readonly owner: number,
    readonly api: Pick<DailyCheckinApi, 'today' | 'save' | 'dismiss'>,
    readonly storage: CheckinStorage,
    readonly onAccepted: (record: DailyCheckinRecord) => void = () => undefined,
  ) {
    this.key = `xelto:daily-checkin:v1:${owner}`;
    this.data = emptyCheckins(owner);
  }

  /** Reads what the phone keeps, once. A read that failed is repeated by the next call. */
  restore(): Promise<void> {
    this.#restoring ??= this.storage.get(this.key).then(
      (stored) => {
        this.#change(readStoredCheckins(stored, this.owner) ?? {});
      },
      (error) => {
        this.#restoring = undefined;
        throw error;
      },
    );
    return this.#restoring;
  }

  /** Writes the newest state. While one write runs, a single one waits for all who ask. */
  async persist(): Promise<void> {
    await this.restore();
    this.#waitingWrite ??= this.#inTurn(async () => {
      await this.#adoptQueued();
      this.#waitingWrite = undefined;
      await this.storage.set(this.key, this.data);
      this.unsaved = false;
    });
    return this.#waitingWrite;
  }

  /** Takes over what another tab has queued, so that it isn't written over. */
  async #adoptQueued(): Promise<void> {
    const stored = await this.storage.reread?.(this.key).catch(() => null);
    const found = readStoredCheckins(stored, this.owner)?.pending ?? [];
    const foreign = found.filter(({ payload }) => !this.#queued.has(payload.request_id));
    if (foreign.length > 0) this.#change({ pending: [...foreign, ...this.data.pending] });
  }

  #change(change: Partial<DailyCheckinData>): void {
    this.data = { ...this.data, ...change };
    for (const { payload } of this.data.pending) this.#queued.add(payload.request_id);
  }

  async draft(draft: DailyCheckinDraft): Promise<void> {
    try {
      await this.restore();
      const drafts = { ...recentDrafts(this.data.drafts, draft.date), [draft.date]: draft };
      this.#change({ drafts });
      await this.persist();
    } catch (error) {
      this.unsaved = true;
      throw error;
    }
  }

  /** The check-in was offered on this day. */
  async dismiss({ local_date, timezone }: DailyCheckinDay): Promise<void> {
    await this.restore();
    const before = this.data.prompted.slice(-PROMPTED_BEFORE);
    this.#change({ prompted: [...new Set([...before, local_date])] });
    await this.persist();
    if (!this.stopped) await this.api.dismiss(timezone).catch(() => undefined);
  }

  isWaiting = (date: string | undefined): boolean =>
    this.data.pending.some((entry) => entry.date === date);

  /** Whether the check-in may come up by itself. */
  canPrompt(day: DailyCheckinDay, now = new Date()): boolean {
    const date = day.local_date;
    return (
      this.verifiedDate === date &&
      dateInZone(day.timezone, now) === date &&
      day.prompt_due &&
      !day.checkin &&
      !this.data.prompted.includes(date) &&
      !this.isWaiting(date)
    );
  }

  /**
   * Asks the server for the day. The answer never takes back a check-in that was accepted after
   * `known`, the last one before the question.
   */
  async refresh(zone: string, known = this.accepted): Promise<DailyCheckinDay> {
    await this.restore();
    const answer = await this.api.today(zone);
    if (this.stopped) throw new Error('SESSION_CHANGED');
    const sent = this.accepted === known ? undefined : this.accepted;
    const isOlder =
      sent?.local_date === answer.local_date && sent.revision > (answer.checkin?.revision ?? 0);
    const today = isOlder ? { ...answer, checkin: sent, prompt_due: false } : answer;
    this.#change({ today, drafts: recentDrafts(this.data.drafts, today.local_date) });
    this.verifiedDate = today.local_date;
    // A full phone doesn't make the day unknown.
    await this.persist().catch(() => undefined);
    return today;
  }

  currentDraft(day: DailyCheckinDay): DailyCheckinDraft {
    // What an older version has stored may lack a reading.
    return { ...makeDraft(day), ...this.data.drafts[day.local_date], timezone: day.timezone };
  }

  /** The day as far as it can be known without the server. */
  offlineToday(zone: string): DailyCheckinDay {
    const known = this.data.today;
    const local_date = dateInZone(zone);
    const isSameDay = known?.local_date === local_date;
    if (isSameDay && known.timezone === zone) return known;
    const today: DailyCheckinDay = isSameDay
      ? { ...known, timezone: zone }
      : {
          local_date,
          timezone: zone,
          prompt_due: false,
          prompt_hour: known?.prompt_hour ?? PROMPT_HOUR,
          checkin: null,
          metrics: {},
        };
    this.#change({ today });
    return today;
  }

  /** At sign-out only what was not sent yet stays on the phone. */
  async forgetDay(): Promise<void> {
    // An answer that is under way would bring the day back.
    this.stopped = true;
    await this.restore();
    this.#change({ today: undefined });
    await this.persist();
  }

  /** Puts a check-in into the queue. `day` is the one that counts as today for it. */
  async enqueue(
    draft: DailyCheckinDraft,
    now = new Date(),
    day = dateInZone(draft.timezone, now),
  ): Promise<void> {
    if (!this.stopped) await this.restore();
    if (this.stopped) throw new Error('SESSION_CHANGED');
    if (!validDraft(draft)) throw new Error('INVALID_INPUT');
    if (day !== draft.date) throw new Error('DAY_CHANGED');
    if (this.isWaiting(draft.date)) throw new Error('PENDING');
    const entry = { date: draft.date, payload: payloadOf(this.owner, draft, now) };
    this.#entering = entry;
    this.#change({ pending: [...this.data.pending, entry] });
    try {
      await this.persist();
    } catch (error) {
      this.#change({ pending: this.data.pending.filter((each) => each !== entry) });
      this.unsaved = true;
      throw error;
    } finally {
      this.#entering = undefined;
    }
  }

  /** Sends what waits, the oldest first, until one fails. */
  async flush(force = false): Promise<void> {
    if (this.stopped || this.sending) return;
    this.sending = true;
    try {
      await this.restore();
      for (;;) {
        const [head] = this.data.pending;
        if (this.stopped || !head || head === this.#entering) return;
        await this.#send(head, force);
      }
    } finally {
      this.sending = false;
    }
  }

  async #send(entry: DailyCheckinQueueEntry, force: boolean): Promise<void> {
    const { date, payload, blockedStatus, nextAttempt = 0 } = entry;
    if (blockedStatus) {
      throw Object.assign(new Error('RESOLUTION_REQUIRED'), { status: blockedStatus });
    }
    // A longer wait than there are was noted while the clock ran ahead.
    const wait = nextAttempt - Date.now();
    if (!force && wait > 0 && wait <= LONGEST_WAIT_MS) throw new Error('RETRY_WAIT');
    let record: DailyCheckinRecord;
    try {
      record = await this.api.save(date, payload);
    } catch (error) {
      if (!this.stopped) await this.#noteFailure(entry, getHttpStatus(error));
      throw error;
    }
    if (this.stopped) return;
    const { [date]: _, ...drafts } = this.data.drafts;
    const { today } = this.data;
    this.accepted = record;
    this.#change({
      // Another one may stand at the head by now.
      pending: this.data.pending.filter((each) => each.payload.request_id !== payload.request_id),
      drafts,
      today: today?.local_date === date ? { ...today, checkin: record, prompt_due: false } : today,
    });
    this.onAccepted(record);
    // What is left in the store is sent once more, and known to the server by its name.
    await this.persist().catch(() => undefined);
  }

  async #noteFailure(entry: DailyCheckinQueueEntry, status: number | undefined): Promise<void> {
    const attempts = (entry.attempts ?? 0) + 1;
    const wait = Math.min(LONGEST_WAIT_MS, 1000 * 2 ** attempts);
    const noted: DailyCheckinQueueEntry =
      status === 409 || status === 422
        ? { ...entry, blockedStatus: status }
        : { ...entry, attempts, nextAttempt: Date.now() + wait };
    this.#change({ pending: this.data.pending.map((each) => (each === entry ? noted : each)) });
    await this.persist().catch(() => undefined);
  }

  async discardPending(date: string): Promise<void> {
    await this.restore();
    this.#change({ pending: this.data.pending.filter((entry) => entry.date !== date) });
    await this.persist();
  }
}

function payloadOf(owner: number, draft: DailyCheckinDraft, now: Date): DailyCheckinPayload {
  return {
    owner_id: owner,
    request_id: randomUuid(),
    expected_revision: draft.revision,
    timezone: draft.timezone,
    completed_at: now.toISOString(),
    answers: { ...draft.answers },
    manual_metrics: {
      ...ofEach(metricKeys, (key) => manualNumber(draft[key])),
      measurement_type: draft.method,
      device: draft.device || undefined,
      observed_at: draft.observedAt || null,
    },
  };
}
