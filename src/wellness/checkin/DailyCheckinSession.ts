import { getHttpStatus } from '#/backend/http/errors';
import { createQueue } from '#/backend/storage/queue';
import type { DailyCheckinApi } from './checkinApi';
import { emptyDay, makeDraft, PROMPT_HOUR, validDraft } from './checkinModel';
import { draftOf, payloadOf } from './checkinPayload';
import { refusedReadings } from './errorCodes';
import {
  checkinKey,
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
/** What is wrong with the line or the account concerns every day; other answers only the one sent. */
const GENERAL_FAILURES: readonly unknown[] = [undefined, 401, 429];
const PROMPTED_BEFORE = 30;

/**
 * One user's check-ins on the phone: drafts, what the server hasn't accepted, each day for itself,
 * and today as it is known. Everything waits until the stored ones were read, so that nothing is
 * written over them.
 */
export class DailyCheckinSession {
  readonly key: string;
  data: DailyCheckinData;
  /** Given up: nothing that comes later changes anything. */
  stopped = false;
  sending = false;
  /** The day that the server named last; a stored one doesn't count. */
  verifiedDate: string | null = null;
  /** The records that the server made of what was sent from here, by day. */
  accepted: ReadonlyMap<string, DailyCheckinRecord> = new Map();
  /** Answers are in memory alone. */
  unsaved = false;
  #restoring?: Promise<void>;
  #waitingWrite?: Promise<void>;
  /** Is being written to the store, and not sent before it is there. */
  #entering?: DailyCheckinQueueEntry;
  /** By day, what the last attempt to send its answers met with. */
  readonly #failures = new Map<string, unknown>();
  /** Check-ins that were in the queue here, by their requests. */
  readonly #queued = new Set<string>();
  readonly #inTurn = createQueue();

  constructor(
    readonly owner: number,
    readonly api: Pick<DailyCheckinApi, 'today' | 'save' | 'dismiss'>,
    readonly storage: CheckinStorage,
    readonly onAccepted: (record: DailyCheckinRecord) => void = () => undefined,
  ) {
    this.key = checkinKey(owner);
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
    if (foreign.length === 0) return;
    // There, answers that were refused may have been corrected.
    const own = this.data.pending.filter(
      (each) => !(each.blockedStatus && foreign.some(({ date }) => date === each.date)),
    );
    this.#change({ pending: [...foreign, ...own] });
  }

  #change(change: Partial<DailyCheckinData>): void {
    this.data = { ...this.data, ...change };
    for (const { payload } of this.data.pending) this.#queued.add(payload.request_id);
  }

  async draft(draft: DailyCheckinDraft): Promise<void> {
    try {
      await this.restore();
      this.#change({ drafts: { ...this.#recentDrafts(draft.date), [draft.date]: draft } });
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

  /** A draft that corrects refused answers stays as long as they do. */
  #recentDrafts(day: string): DailyCheckinData['drafts'] {
    const { drafts, today } = this.data;
    const last = today && today.local_date > day ? today.local_date : day;
    return recentDrafts(drafts, last, (date) => this.isRefused(date));
  }

  entryOf = (date: string | undefined): DailyCheckinQueueEntry | undefined =>
    this.data.pending.find((entry) => entry.date === date);

  /** The server didn't take what the answers say: they can be corrected. */
  isRefused = (date: string | undefined): boolean => this.entryOf(date)?.blockedStatus === 422;

  /** The answers of a day are on their way, or stand against newer ones: they are locked. */
  isWaiting = (date: string | undefined): boolean =>
    this.entryOf(date) !== undefined && !this.isRefused(date);

  /** Something is left that can be sent as it is. */
  get isUnsent(): boolean {
    return this.data.pending.some(({ blockedStatus }) => !blockedStatus);
  }

  /** Why the answers of a day, which still wait, didn't reach the server. */
  failureOf(date: string | undefined): unknown {
    const entry = this.entryOf(date);
    const status = entry?.blockedStatus;
    return status ? { status } : entry && this.#failures.get(entry.date);
  }

  /** Whether the check-in may come up by itself. */
  canPrompt(day: DailyCheckinDay, now = new Date()): boolean {
    const date = day.local_date;
    return (
      this.verifiedDate === date &&
      dateInZone(day.timezone, now) === date &&
      day.prompt_due &&
      !day.checkin &&
      !this.data.prompted.includes(date) &&
      !this.entryOf(date)
    );
  }

  /**
   * Asks the server for the day. The answer never takes back a check-in that was accepted after
   * `known`, those before the question.
   */
  async refresh(zone: string, known = this.accepted): Promise<DailyCheckinDay> {
    await this.restore();
    const answer = await this.api.today(zone);
    if (this.stopped) throw new Error('SESSION_CHANGED');
    const sent = this.accepted.get(answer.local_date);
    const isOlder =
      sent !== undefined &&
      sent !== known.get(answer.local_date) &&
      sent.revision > (answer.checkin?.revision ?? 0);
    const today = isOlder ? { ...answer, checkin: sent, prompt_due: false } : answer;
    this.#change({ today });
    this.#change({ drafts: this.#recentDrafts(today.local_date) });
    this.verifiedDate = today.local_date;
    // A full phone doesn't make the day unknown.
    await this.persist().catch(() => undefined);
    return today;
  }

  /** What the form begins with: what was written here, unless the server has something newer. */
  currentDraft(day: DailyCheckinDay): DailyCheckinDraft {
    const saved = makeDraft(day);
    const entry = this.entryOf(day.local_date);
    const written = this.data.drafts[day.local_date];
    const isOutdated = !entry && written !== undefined && written.revision < saved.revision;
    return {
      // What an older version has stored may lack a reading.
      ...saved,
      ...(entry && draftOf(entry.date, entry.payload)),
      ...(!isOutdated && written),
      timezone: day.timezone,
    };
  }

  /** The day as far as it can be known without the server. */
  offlineToday(zone: string): DailyCheckinDay {
    const known = this.data.today;
    const local_date = dateInZone(zone);
    const isSameDay = known?.local_date === local_date;
    if (isSameDay && known.timezone === zone) return known;
    const today: DailyCheckinDay = isSameDay
      ? { ...known, timezone: zone }
      : { ...emptyDay(local_date, zone), prompt_hour: known?.prompt_hour ?? PROMPT_HOUR };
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

  /**
   * Puts a check-in into the queue, in place of one that was refused. `day` is the one that counts as
   * today for it.
   */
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
    const refused = this.entryOf(draft.date);
    // Whoever corrects a day had answered it before.
    const completedAt = refused?.payload.completed_at ?? now.toISOString();
    const entry = { date: draft.date, payload: payloadOf(this.owner, draft, completedAt) };
    this.#entering = entry;
    this.#failures.delete(draft.date);
    this.#replace(refused, entry);
    try {
      await this.persist();
    } catch (error) {
      this.#replace(entry, refused);
      this.unsaved = true;
      throw error;
    } finally {
      this.#entering = undefined;
    }
  }

  #replace(before: DailyCheckinQueueEntry | undefined, entry?: DailyCheckinQueueEntry): void {
    const others = this.data.pending.filter((each) => each !== before);
    this.#change({ pending: entry ? [...others, entry] : others });
  }

  /** Sends what waits, the oldest first. What is refused holds up no other day. */
  async flush(force = false): Promise<void> {
    if (this.stopped || this.sending) return;
    this.sending = true;
    const tried = new Set<string>();
    try {
      await this.restore();
      for (;;) {
        const next = this.data.pending.find(
          (each) =>
            each !== this.#entering && isDue(each, force) && !tried.has(each.payload.request_id),
        );
        if (this.stopped || !next) return;
        tried.add(next.payload.request_id);
        if (!(await this.#send(next))) return;
      }
    } finally {
      this.sending = false;
    }
  }

  /** Answers whether other days can be sent after this one. */
  async #send(entry: DailyCheckinQueueEntry): Promise<boolean> {
    const { date, payload } = entry;
    let record: DailyCheckinRecord;
    try {
      record = await this.api.save(date, payload);
    } catch (error) {
      if (!this.stopped) await this.#noteFailure(entry, error);
      return !GENERAL_FAILURES.includes(getHttpStatus(error));
    }
    if (this.stopped) return false;
    const { [date]: _, ...drafts } = this.data.drafts;
    const { today } = this.data;
    this.accepted = new Map([...this.accepted, [date, record]]);
    this.#failures.delete(date);
    this.#change({
      // Another one may stand in its place by now.
      pending: this.data.pending.filter((each) => each.payload.request_id !== payload.request_id),
      drafts,
      today: today?.local_date === date ? { ...today, checkin: record, prompt_due: false } : today,
    });
    this.onAccepted(record);
    // What is left in the store is sent once more, and known to the server by its name.
    await this.persist().catch(() => undefined);
    return true;
  }

  async #noteFailure(entry: DailyCheckinQueueEntry, error: unknown): Promise<void> {
    const status = getHttpStatus(error);
    const attempts = (entry.attempts ?? 0) + 1;
    const wait = Math.min(LONGEST_WAIT_MS, 1000 * 2 ** attempts);
    const refused = refusedReadings(error, entry.payload.manual_metrics);
    const noted: DailyCheckinQueueEntry =
      status === 409 || status === 422
        ? { ...entry, blockedStatus: status, refusedReadings: refused }
        : { ...entry, attempts, nextAttempt: Date.now() + wait };
    this.#failures.set(entry.date, error);
    this.#change({ pending: this.data.pending.map((each) => (each === entry ? noted : each)) });
    await this.persist().catch(() => undefined);
  }

  async discardPending(date: string): Promise<void> {
    await this.restore();
    this.#change({ pending: this.data.pending.filter((entry) => entry.date !== date) });
    await this.persist();
  }
}

function isDue({ blockedStatus, nextAttempt = 0 }: DailyCheckinQueueEntry, force: boolean) {
  // A longer wait than there are was noted while the clock ran ahead.
  const wait = nextAttempt - Date.now();
  return !blockedStatus && (force || wait <= 0 || wait > LONGEST_WAIT_MS);
}
