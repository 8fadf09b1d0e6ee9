/*
 * Looks after one user's ring: recalls it from the phone, scans, connects, reads battery and
 * history, and uploads what was read. The functions share one live state, which also serves as
 * their lock: connecting, syncing and reading keep conflicting steps apart. A connect leads to
 * remember and then to syncHistory, which merges the fresh records with the stored ones, stores
 * them and uploads them. Two tokens guard against late answers: attempt for connections and unsent
 * for uploads. After end() the state no longer changes.
 */
import { holdRestart, isRecordingUnderWay } from '#/backend/services/restartHolds';
import type { Id } from '#/backend/types';
import { syncRingHealth } from '#/devices/protocols/ring/healthUpload';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingLink } from '#/devices/protocols/ring/link';
import { mergeRingHistory } from '#/devices/protocols/ring/mergeHistory';
import { RingError } from '#/devices/protocols/ring/ringError';
import type { RingTransport } from '#/devices/protocols/ring/transport';
import { after } from '#/platform/after';
import { isBluetoothAllowed } from '#/platform/bluetooth';
import type { RingConnectionState, SavedRing } from '#/shell/chrome/deviceConnections';
import { noRing } from '../ring/noRing';
import { createLiveState } from '../sync/liveState';
import { isStepGoal, ringStorage } from './ringStorage';

const SCAN_MS = 12_000;
/** A ring answers within moments; whoever asks it gives up a little later than this. */
const SILENCE_MS = 14_000;
/**
 * Two late steps in a row count as silence; one alone is forgiven, as the next timely step sets
 * the count back to zero.
 */
const MOST_UNANSWERED = 2;

const codeOf = (error: unknown, otherwise: string): string =>
  error instanceof RingError ? error.code : otherwise;

const isNothingToSend = (error: unknown): boolean =>
  error instanceof Error && error.message === 'RING_NO_RECORDS';

export interface RingJob {
  state(): RingConnectionState;
  subscribe(listener: () => void): () => void;
  /** Loads what is remembered. */
  start(): void;
  /** The app is in front again. */
  returned(): void;
  /** The server may be reached again. */
  sendAgain(): void;
  /** For good. */
  end(): void;
}

/**
 * Everything that happens with one user's ring; without a user, nothing. With `reconnects` the job
 * connects it by itself, at the start and whenever the app is in front again.
 */
export function createRingJob(
  owner: Id | null,
  createTransport: () => RingTransport,
  reconnects: boolean,
): RingJob {
  const storage = ringStorage(owner ?? '');
  let ended = false;
  let transport: RingTransport | null = null;
  // Set only after the battery has been read, so it stands for a ring that has answered.
  let link: RingLink | null = null;
  /** The attempt to connect that counts; another one has taken the place of all before it. */
  let attempt: object | null = null;
  let forgetting = false;
  /** What the last sync has read, until the server has it. */
  let unsent: RingHistory | null = null;
  let stopScanTimer = () => {};

  const live = createLiveState<RingConnectionState>({
    ...noRing,
    recalled: owner === null,
    scan,
    stopScan,
    connect,
    readBattery,
    syncHistory: async () => {
      const { saved } = state();
      if (saved) await syncHistory(saved);
    },
    forget,
    saveStepGoal,
  });
  const state = live.get;

  // Work that is still under way at the end may finish, but changes nothing here.
  function show(changes: Partial<RingConnectionState>): void {
    if (!ended) live.set(changes);
  }

  const theTransport = (): RingTransport => {
    transport ??= createTransport();
    return transport;
  };

  async function dropTransport(): Promise<void> {
    const dropped = transport;
    transport = null;
    link = null;
    await dropped?.dispose();
  }

  async function upload(history: RingHistory): Promise<void> {
    await syncRingHealth(Number(owner), history, () => !ended).catch((error) => {
      if (!isNothingToSend(error)) throw error;
    });
    // Only what the last sync read may clear its failure. A recalled or earlier history is
    // uploaded too, but leaves the state as it is.
    if (unsent !== history) return;
    unsent = null;
    show({ syncFailed: false, processedAt: new Date().toISOString() });
  }

  async function load(): Promise<void> {
    const stepGoal = await storage.stepGoal().catch(() => null);
    // A goal that the user saved while this was read is newer and stays.
    if (state().stepGoal === null) show({ stepGoal });
    const saved = await storage.ring().catch(() => null);
    // A ring that was connected in the meantime takes precedence over the stored one.
    if (ended || !saved || state().saved) {
      show({ recalled: true });
      return;
    }
    show({ saved });
    // Not awaited, so a slow upload doesn't hold up the connecting.
    void loadHistory(saved.id);
    if (reconnects) await connect(saved, { automatic: true });
  }

  async function loadHistory(ring: string): Promise<void> {
    const history = await storage.history(ring).catch(() => null);
    const isWanted = history && !state().history && state().saved?.id === ring;
    // Shown in one step, so nobody sees the ring as recalled with its stored history still absent.
    show({ recalled: true, ...(isWanted && { history }) });
    if (ended || !isWanted) return;
    await upload(history).catch(() => undefined);
  }

  function remember(ring: SavedRing): void {
    const isOther = state().saved?.id !== ring.id;
    // The history of another ring mustn't stand under this one's name while its own is loaded.
    show({ saved: ring, ...(isOther && { history: null }) });
    if (isOther) void loadHistory(ring.id);
  }

  async function scan(): Promise<void> {
    if (!owner || state().scanning || state().connecting) return;
    show({ error: null, devices: [], scanning: true });
    const failed = (error: unknown) => {
      stopScanTimer();
      show({ scanning: false, error: codeOf(error, 'scan') });
    };
    try {
      await theTransport().scan(
        (ring) => show({ devices: [...state().devices.filter(({ id }) => id !== ring.id), ring] }),
        failed,
      );
      // The scan may have failed or been stopped while it was starting; then there is nothing left
      // to time.
      if (state().scanning) stopScanTimer = after(SCAN_MS, endScan);
    } catch (error) {
      failed(error);
    }
  }

  function endScan(): void {
    stopScanTimer();
    transport?.stopScan();
    if (state().scanning) show({ scanning: false });
  }

  function stopScan(): void {
    endScan();
    if (state().reaching) void giveUpReaching();
  }

  async function giveUpReaching(): Promise<void> {
    // Comes first, so that whatever the old attempt still receives finds that it no longer counts.
    attempt = null;
    show({ reaching: false, connecting: null });
    await dropTransport();
  }

  async function connect(
    ring: SavedRing,
    { sync = true, automatic = false }: { sync?: boolean; automatic?: boolean } = {},
  ): Promise<void> {
    const { syncing, connecting, reaching } = state();
    if (!owner || syncing || forgetting) return;
    // An automatic attempt doesn't displace another, and the user's displaces only an automatic
    // one.
    if (connecting && (automatic || !reaching)) return;
    if (automatic && isRecordingUnderWay()) return;
    // An object is equal only to itself, so it marks this very call; after a wait, isOwn tells
    // whether another has taken over or the job has ended.
    const own = {};
    const isOwn = () => attempt === own && !ended;
    if (reaching) await giveUpReaching();
    attempt = own;
    const release = holdRestart();
    endScan();
    show({
      ...(!automatic && { error: null }),
      processedAt: null,
      connecting: ring.id,
      reaching: automatic,
      connected: false,
      battery: null,
      checkedAt: null,
    });
    let opened: RingLink | undefined;
    try {
      await link?.disconnect();
      link = null;
      // A question that the user hasn't asked for would come back with each return to the app.
      if (automatic && !(await isBluetoothAllowed())) throw new RingError('permission');
      if (!isOwn()) return;
      let isLost = false;
      opened = await theTransport().connect(ring.id, () => {
        // The link can be lost before it is kept, while the battery is read; the flag carries that
        // to the check below.
        isLost = true;
        if (!isOwn()) return;
        link = null;
        show({ connected: false, battery: null });
      });
      // Nobody waits for this link any longer, so it is closed rather than kept.
      if (!isOwn()) return void opened.disconnect();
      const battery = await opened.readBattery();
      if (!isOwn()) return;
      if (isLost) throw new RingError('connection');
      link = opened;
      show({ battery, checkedAt: new Date().toISOString(), connected: true, error: null });
      remember(ring);
      await storage.keepRing(ring);
      // Not awaited, so connect resolves while the history is read. syncHistory sets syncing
      // before its first wait, thus before connecting is cleared below, and the ring doesn't look
      // idle in between.
      if (isOwn() && !isLost && sync) void syncHistory(ring);
    } catch (error) {
      if (!isOwn()) return;
      void opened?.disconnect();
      show({ connected: false, ...(!automatic && { error: codeOf(error, 'connection') }) });
    } finally {
      release();
      // An attempt that was displaced must leave alone what the newer one shows.
      if (isOwn()) show({ connecting: null, reaching: false });
    }
  }

  async function readBattery(): Promise<void> {
    if (!link || state().reading || state().syncing) return;
    show({ reading: true, error: null });
    try {
      const battery = await link.readBattery();
      show({ battery, checkedAt: new Date().toISOString() });
    } catch (error) {
      show({ error: codeOf(error, 'connection') });
    } finally {
      show({ reading: false });
    }
  }

  /** Reads what the ring has, and lets a ring go that has fallen silent: all questions take minutes. */
  function readHistory(open: RingLink): Promise<RingHistory> {
    let unanswered = 0;
    let askedAt = Date.now();
    return open.readHistory((done, total) => {
      show({ syncProgress: Math.round((100 * done) / total) });
      const now = Date.now();
      // With steps after 15 and 15 seconds the count goes 1, 2 and the ring is let go; after 15, 3
      // and 15 it goes 1, 0, 1 and the reading goes on.
      unanswered = now - askedAt < SILENCE_MS ? 0 : unanswered + 1;
      askedAt = now;
      if (unanswered !== MOST_UNANSWERED) return;
      if (link === open) link = null;
      show({ connected: false, battery: null });
      void open.disconnect();
    });
  }

  async function syncHistory(ring: SavedRing): Promise<void> {
    if (!link || !owner || state().syncing || state().reading) return;
    const release = holdRestart();
    // An upload of earlier readings that is still running can no longer clear a failure of this
    // sync.
    unsent = null;
    show({ syncing: true, syncProgress: 0, syncFailed: false, processedAt: null });
    try {
      const fresh = await readHistory(link);
      if (ended) return;
      // Neither records nor failures is a ring that was never worn, which is fine; failures alone
      // mean that it gave nothing.
      if (fresh.records.length === 0 && fresh.failures.length > 0) throw new RingError('timeout');
      const history = mergeRingHistory(await storage.history(ring.id), fresh);
      // Stored before the upload, so the readings outlast a refused or broken one.
      await storage.keepHistory(ring.id, history);
      if (ended) return;
      show({ history, processing: true });
      // Must come before the upload, which reports success only for this very object.
      unsent = history;
      await upload(history);
    } catch {
      show({ syncFailed: true });
    } finally {
      release();
      show({ syncing: false, processing: false });
    }
  }

  async function forget(): Promise<boolean> {
    if (state().reaching) await giveUpReaching();
    const { syncing, connecting, reading } = state();
    if (!owner || forgetting || syncing || connecting || reading) return false;
    forgetting = true;
    try {
      await link?.disconnect();
      link = null;
      await storage.dropRing();
      unsent = null;
      show({
        saved: null,
        history: null,
        battery: null,
        connected: false,
        checkedAt: null,
        processedAt: null,
        syncFailed: false,
        error: null,
      });
      return !ended;
    } catch {
      show({ error: 'connection' });
      return false;
    } finally {
      forgetting = false;
    }
  }

  async function saveStepGoal(steps: number): Promise<boolean> {
    if (!owner || !isStepGoal(steps)) return false;
    try {
      await storage.keepStepGoal(steps);
    } catch {
      return false;
    }
    show({ stepGoal: steps });
    return !ended;
  }

  return {
    state,
    subscribe: live.subscribe,
    start() {
      if (owner) void load();
    },
    returned() {
      const { saved, connected, connecting, syncing } = state();
      const isFree = !connected && !connecting && !syncing;
      if (reconnects && saved && isFree) void connect(saved, { automatic: true });
    },
    sendAgain() {
      const { history } = state();
      if (history) void upload(history).catch(() => undefined);
    },
    end() {
      // Set before the transport goes, so a loss reported during its disposal no longer reaches
      // the state.
      ended = true;
      stopScanTimer();
      void dropTransport();
    },
  };
}
