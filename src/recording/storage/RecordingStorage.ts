import { RECORDING_LOCK } from '#/backend/services/restartHolds';
import { files } from '#/platform/files';
import { whenIdle } from '#/platform/idle';
import {
  type FormerStore,
  openFormerStore,
  openRecordingStore,
  prepareRecordingStore,
  type RecordingStore,
} from '#/platform/recordingStore';
import { isLockedByOtherTab, takeTabLock } from '#/platform/tabLock';
import { LiveRecordingStats } from '../statistics/LiveRecordingStats';
import { recordingTotals } from '../statistics/recordingTotals';
import type {
  FinishedRecording,
  RecordingLap,
  RecordingSample,
  RecordingSession,
  RecordingTotals,
} from '../types';
import {
  appendChunk,
  chunksAtHand,
  countKey,
  openEmptiness,
  readChunks,
  readSamples,
  salvageSamples,
} from './sampleChunks';
import { addSession, changeSession, readSessions, writeTotals } from './sessionIndex';
import { type Surroundings, takeOver } from './takeOver';

const UNAVAILABLE = 'Local recording storage is unavailable';
const NOT_FOUND = 'Recording session not found';

const lapsKey = (id: string): string => `laps_${id}`;

export interface StorageParts {
  prepare(): Promise<void>;
  /** Throws when there is none to be had. */
  open(): RecordingStore;
  lock(): Promise<(() => void) | null>;
  isLockedElsewhere(): Promise<boolean>;
  former(): FormerStore | null;
  idle: Surroundings['idle'];
  freeSpace: Surroundings['freeSpace'];
}

const onThisDevice: StorageParts = {
  prepare: prepareRecordingStore,
  open: () => openRecordingStore('recording-storage'),
  lock: () => takeTabLock(RECORDING_LOCK),
  isLockedElsewhere: () => isLockedByOtherTab(RECORDING_LOCK),
  former: () => openFormerStore('recording-storage'),
  idle: () => new Promise(whenIdle),
  freeSpace: files.freeSpace,
};

const isUnderWay = ({ status }: RecordingSession): boolean =>
  status === 'recording' || status === 'paused';

/** Where recordings live, from their first second until long after their upload. */
export class RecordingStorageClass {
  private store: RecordingStore | null | undefined;
  private current: string | null = null;
  private unlock: (() => void) | null = null;
  private lockedElsewhere = false;
  private former: FormerStore | null | undefined;
  private takingOver = false;

  constructor(private readonly parts: StorageParts = onThisDevice) {}

  /** To be awaited before recordings are first read: browsers load them here. Never fails. */
  async prepare(): Promise<void> {
    // One that didn't open gets another chance at every visit and with every recording.
    if (this.store === null) this.store = undefined;
    try {
      await this.parts.prepare();
      this.lockedElsewhere = await this.parts.isLockedElsewhere();
    } catch {
      // The store then says that it is unavailable.
    }
    void this.takeOver();
  }

  /** Nobody waits for its end. What fails comes at another visit, and nothing during a ride. */
  private async takeOver(): Promise<void> {
    if (this.takingOver || this.current) return;
    this.takingOver = true;
    try {
      const store = this.opened();
      if (!store) return;
      const openFormer = () => (this.former ??= this.parts.former());
      const { idle, freeSpace } = this.parts;
      const isRecording = () => this.current !== null;
      await takeOver(store, openFormer, { idle, freeSpace, isRecording });
    } catch {
      // One of the stores can't be read now.
    } finally {
      this.takingOver = false;
    }
  }

  /** Makes sure that nothing else on this device records. */
  async claim(): Promise<boolean> {
    await this.prepare();
    this.unlock ??= await this.parts.lock();
    return this.unlock !== null;
  }

  release(): void {
    this.current = null;
    this.unlock?.();
    this.unlock = null;
  }

  createSession(session: RecordingSession): void {
    const store = this.open();
    store.reserve();
    addSession(store, session, { [countKey(session.id)]: '0', [lapsKey(session.id)]: '[]' });
    this.current = session.id;
  }

  saveSummary(id: string, totals: RecordingTotals): void {
    const store = this.opened();
    if (!store || (store.get(countKey(id)) === undefined && !this.getSession(id))) {
      throw new Error(NOT_FOUND);
    }
    writeTotals(store, id, totals);
  }

  /** The server has taken the recording. */
  saveUploadResult(
    id: string,
    result: Pick<RecordingSession, 'uploadJobId' | 'uploadedWorkoutId'>,
  ): void {
    const store = this.opened();
    const saved =
      store &&
      changeSession(store, id, ({ awaitsUpload: _, upload: __, ...session }) => ({
        ...session,
        ...result,
        status: 'uploaded',
      }));
    if (!saved) throw new Error(NOT_FOUND);
  }

  /** Whatever the status, the recording isn't offered for upload any more. */
  updateSessionStatus(id: string, status: RecordingSession['status']): void {
    changeSession(this.open(), id, ({ awaitsUpload: _, upload: __, ...session }) => ({
      ...session,
      status,
    }));
  }

  /** The end of a recording, which from now on waits for its upload, and how that goes. */
  finishSession(id: string, upload?: RecordingSession['upload']): void {
    changeSession(this.open(), id, (session) => ({
      ...session,
      status: 'finished',
      awaitsUpload: true,
      ...(upload && { upload }),
    }));
  }

  /**
   * The number of the new chunk, or -1 when nothing was written. Whoever records knows which number
   * is next, also when the stored count was lost.
   */
  appendSampleChunk(id: string, samples: readonly RecordingSample[], at?: number): number {
    try {
      const store = this.opened();
      return store ? appendChunk(store, id, samples, at) : -1;
    } catch {
      return -1;
    }
  }

  /**
   * Every sample in order, of the recording that is under way or of the chunks that were read; fails when
   * any of them is damaged.
   */
  getSamples(id: string, chunks = chunksAtHand(this.open(), id)): RecordingSample[] {
    return readSamples(this.open(), id, chunks);
  }

  replaceLaps(id: string, laps: readonly RecordingLap[]): void {
    this.open().write({ [lapsKey(id)]: JSON.stringify(laps) });
  }

  getLaps(id: string): RecordingLap[] {
    const laps: unknown = JSON.parse(this.open().get(lapsKey(id)) ?? '[]');
    if (!Array.isArray(laps)) throw new Error('Saved laps are damaged');
    return laps;
  }

  /** All that can still be read of a recording, its last lap closed. Fails when no sample can. */
  async readRecording(id: string): Promise<FinishedRecording> {
    const session = this.getSession(id);
    if (!session) throw new Error(NOT_FOUND);
    const { samples, whole } = this.readWhatIsLeft(id, await readChunks(this.open(), id));
    const last = samples.at(-1);
    if (!last) throw new Error('No valid recorded samples');
    let laps: RecordingLap[] | undefined;
    try {
      laps = this.getLaps(id);
    } catch {
      // The samples say more than their division.
    }
    const { userId, startedAt, sportType, workoutTypeId, summary } = session;
    return {
      sessionId: id,
      userId,
      startedAt,
      sportType,
      workoutTypeId,
      samples,
      laps: closeLastLap(laps ?? [], samples),
      summary: summary?.elapsedTime === last.t ? summary : recordingTotals(samples),
      ...(!(whole && laps) && { incomplete: true }),
    };
  }

  /** The same of what can still be read. */
  readWhatIsLeft(
    id: string,
    chunks = chunksAtHand(this.open(), id),
  ): { samples: RecordingSample[]; whole: boolean } {
    try {
      return { samples: this.getSamples(id, chunks), whole: true };
    } catch {
      return { samples: salvageSamples(id, chunks), whole: false };
    }
  }

  getSession(id: string): RecordingSession | null {
    return this.getAllSessions().find((session) => session.id === id) ?? null;
  }

  /**
   * What was cut off isn't offered any more once its athlete has seen it, nor what the server refuses until it
   * has done so again. Never fails.
   */
  reviewSession(id: string): void {
    try {
      const session = this.getSession(id);
      if (session && isUnderWay(session)) this.updateSessionStatus(id, 'finished');
      else if (session?.upload?.refusals) {
        this.finishSession(id, { ...session.upload, isSeen: true });
      }
    } catch {
      // A full phone offers it once more.
    }
  }

  /** The newest recording, of one athlete or of any, that was begun and not finished. */
  getUnfinishedSession(userId?: number): RecordingSession | null {
    return this.find(userId === undefined ? undefined : [userId], isUnderWay)[0] ?? null;
  }

  /** The recordings of some athletes that were cut off or that the server refuses, the newest first. */
  getOfferedSessions(...userIds: number[]): RecordingSession[] {
    const isRefused = ({ upload }: RecordingSession) => !!upload?.refusals && !upload.isSeen;
    return this.find(
      userIds,
      (session) => !this.isRecorded(session) && (isUnderWay(session) || isRefused(session)),
    );
  }

  getAllSessions(): RecordingSession[] {
    const store = this.opened();
    return store ? readSessions(store) : [];
  }

  /** All that hold something, but the one that is being recorded. */
  getStoredRecordings(): RecordingSession[] {
    const store = this.opened();
    if (!store) return [];
    const isEmpty = openEmptiness(store);
    return readSessions(store).filter((each) => !this.isRecorded(each) && !isEmpty(each.id));
  }

  private isRecorded(session: RecordingSession): boolean {
    return session.id === this.current || (this.lockedElsewhere && isUnderWay(session));
  }

  private find(
    userIds: readonly number[] | undefined,
    fits: (session: RecordingSession) => boolean,
  ): RecordingSession[] {
    try {
      return this.getAllSessions()
        .filter((session) => userIds?.includes(session.userId) !== false && fits(session))
        .reverse();
    } catch {
      return [];
    }
  }

  private opened(): RecordingStore | null {
    if (this.store === undefined) {
      try {
        this.store = this.parts.open();
      } catch {
        this.store = null;
      }
    }
    return this.store;
  }

  private open(): RecordingStore {
    const store = this.opened();
    if (!store) throw new Error(UNAVAILABLE);
    return store;
  }
}

/** A recording that was cut off has closed laps only: the rest of its samples are the last one. */
function closeLastLap(laps: RecordingLap[], samples: RecordingSample[]): RecordingLap[] {
  const startT = laps.at(-1)?.endT ?? 0;
  const rest = samples.slice(samples.findLastIndex(({ t }) => t <= startT) + 1);
  const last = rest.at(-1);
  if (!last) return laps;
  const statistics = new LiveRecordingStats();
  let before = startT;
  for (const sample of rest) {
    statistics.add(sample, sample.t - before);
    before = sample.t;
  }
  const begun = samples.at(-rest.length - 1)?.distance ?? 0;
  const summary = {
    distance: Math.max(0, last.distance - begun),
    statistics: statistics.snapshot(),
  };
  return [...laps, { index: laps.length + 1, startT, endT: last.t, trigger: 'manual', summary }];
}

export const RecordingStorage = new RecordingStorageClass();
