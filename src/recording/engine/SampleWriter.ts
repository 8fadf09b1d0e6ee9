import type { After } from '#/platform/after';
import type { RecordingStorageClass } from '../storage/RecordingStorage';
import type { RecordingLap, RecordingSample, RecordingTotals } from '../types';

const FLUSH_MS = 5000;
const MOST_PENDING = 120;
/** Written without a wait: a ride that ends with the app in its first seconds has begun all the same. */
const FIRST_CHUNKS = 5;

/** Hands samples to the phone every few seconds, and keeps them until it has them. */
export class SampleWriter {
  storageError = false;
  private pendingChunk: RecordingSample[] = [];
  /** The number of the next chunk: one that failed halfway is written over, and no other. */
  private nextChunk = 0;
  private savedLaps = 0;
  private dueAt: number | null = null;
  private cancelTimer: (() => void) | null = null;

  constructor(
    private readonly storage: RecordingStorageClass,
    private readonly sessionId: string,
  ) {}

  add(sample: RecordingSample): void {
    this.pendingChunk.push(sample);
  }

  get hasPending(): boolean {
    return this.pendingChunk.length > 0;
  }

  /** Memory must not be the only place of more than two minutes. */
  get isFull(): boolean {
    return this.pendingChunk.length >= MOST_PENDING;
  }

  /** Phones stop timers behind a locked screen: whoever gets the chance asks `isDue` as well. */
  schedule(now: number, after: After, flush: () => void): void {
    if (this.dueAt !== null) return;
    const wait = this.nextChunk < FIRST_CHUNKS ? 0 : FLUSH_MS;
    this.dueAt = now + wait;
    this.cancelTimer = after(wait, flush);
  }

  isDue(now: number): boolean {
    return this.dueAt !== null && now >= this.dueAt;
  }

  cancel(): void {
    this.cancelTimer?.();
    this.cancelTimer = null;
    this.dueAt = null;
  }

  flush(laps: readonly RecordingLap[], totals: RecordingTotals): void {
    this.cancel();
    const { storage, sessionId, pendingChunk } = this;
    const chunk = storage.appendSampleChunk(sessionId, pendingChunk, this.nextChunk);
    if (chunk >= 0) {
      this.pendingChunk = [];
      this.nextChunk = chunk + 1;
    }
    this.storageError = this.hasPending;
    try {
      if (laps.length > this.savedLaps) {
        storage.replaceLaps(sessionId, laps);
        this.savedLaps = laps.length;
      }
      storage.saveSummary(sessionId, totals);
    } catch {
      this.storageError = true;
    }
  }
}
