/*
 * Mirrors, for one user, a sync that runs in a native module, by asking for its status each second
 * while the app is active. `watch` sets up this polling for one device, optionally with triggers
 * that start the sync, and undoes what the previous call set up. What `look` accepts goes through
 * `follow` to `show`, which keeps the snapshot and calls `changed`. `awaitStart` compares with the
 * device last given to `watch`, so `watch` has to come first. After `end`, late answers change
 * nothing.
 */
import { subscribeSignedInAgain } from '#/backend/services/appReturn';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { bluetooth } from '#/platform/bluetooth';
import { ownNativeModule } from '#/platform/nativeModules';
import { parseJson } from '#/platform/parseJson';
import { sleep } from '#/platform/sleep';
import type { DeviceSyncJob, NearbyDevice } from '#/shell/chrome/deviceConnections';
import { IDLE_JOB } from './checkpoint';
import { hasNativeIgp, startNativeIgp } from './nativeIgp';

/** How far the background sync is. It tells more of a job where it knows more. */
export interface NativeIgpSnapshot extends DeviceSyncJob {
  owner?: string;
  device?: string;
  auto?: boolean;
  /** In milliseconds. */
  startedAt?: number;
  recipient?: number | string;
  recipientName?: string;
}

const LOOK_EVERY_MS = 1000;
const START_LOOKS = 20;
const START_PAUSE_MS = 250;

/** What the app sees and asks of a user's background sync. */
export function createNativeIgpSync(owner: number, changed: () => void) {
  // Looked up anew at each call; where there is no module, the calls on it do nothing.
  const module = () => ownNativeModule('XeltoDeviceSync');
  let device: NearbyDevice | undefined;
  let snapshot: NativeIgpSnapshot | null = null;
  let done = 0;
  let ended = false;
  let stopFollowing = () => {};

  function show(next: NativeIgpSnapshot | null): void {
    if (ended) return;
    snapshot = next;
    changed();
  }

  // A status of another user or another device counts as none.
  async function look(): Promise<NativeIgpSnapshot | null> {
    const text = (await module()?.status(String(owner))) ?? null;
    const found = parseJson(text) as NativeIgpSnapshot | null;
    const isOurs = found?.owner === String(owner) && found.device === device?.id;
    return isOurs ? found : null;
  }

  function follow(next: NativeIgpSnapshot): void {
    show(next);
    // A rise from 2 to 3 is news, a second 3 isn't. When a new job starts at 0, `done` goes down
    // with it, so that its first file counts again.
    const isNews = next.done > done;
    done = next.done;
    if (!isNews || ended) return;
    notifyAthleteDataChanged(owner);
    // A missing recipient becomes NaN, which isn't above 0: then the owner's data alone is
    // announced.
    const recipient = Number(next.recipient);
    if (recipient > 0 && recipient !== owner) notifyAthleteDataChanged(recipient);
  }

  /** Follows the sync of a device, and begins it by itself whenever the app comes to the front. */
  function watch(next: NearbyDevice | undefined, selfStart: boolean): void {
    stopFollowing();
    stopFollowing = () => {};
    device = next;
    if (!next || !hasNativeIgp(next.name)) return;
    // These flags belong to this call of `watch`. An answer that comes after another device was
    // chosen finds `isWanted` false and is dropped.
    let isWanted = true;
    // While one status call is slow, the timer's next ticks pass instead of piling up.
    let isLooking = false;
    let isStarting = false;
    const refresh = async () => {
      if (!isWanted || isLooking || !isAppActive()) return;
      isLooking = true;
      const found = await look().catch(() => null);
      isLooking = false;
      if (found && isWanted) follow(found);
    };
    const start = async () => {
      if (!isWanted || isStarting || !isAppActive()) return;
      isStarting = true;
      // A failed start is swallowed, and the next trigger tries again.
      await startNativeIgp(owner, next, true, () => isWanted).catch(() => undefined);
      isStarting = false;
      await refresh();
    };
    const timer = setInterval(() => void refresh(), LOOK_EVERY_MS);
    const stops = [() => clearInterval(timer)];
    if (selfStart) {
      let isFirst = true;
      stops.push(
        subscribeAppActive((active) => active && void start()),
        // It still has the token that has ended.
        subscribeSignedInAgain(() => void start()),
        // The first report is no change.
        bluetooth().watchState((state) => {
          if (!isFirst && state === 'on') void start();
          isFirst = false;
        }),
      );
      void start();
    }
    stopFollowing = () => {
      isWanted = false;
      for (const stop of stops) stop();
    };
  }

  /** Until the sync that was just asked for has begun. */
  async function awaitStart(): Promise<void> {
    show({ ...IDLE_JOB, phase: 'connecting', auto: true });
    const failed = {
      ...IDLE_JOB,
      phase: 'error',
      auto: true,
      error: 'DEVICE_SYNC_FAILED',
    } as const;
    try {
      // Twenty looks with pauses of 250 ms: about five seconds, plus the time that the looks take.
      for (let looks = 0; looks < START_LOOKS && !ended; looks += 1) {
        const found = await look();
        if (found && found.phase !== 'idle') return show(found);
        await sleep(START_PAUSE_MS);
      }
      show(failed);
    } catch (error) {
      show(failed);
      throw error;
    }
  }

  return {
    get snapshot() {
      return snapshot;
    },
    // No snapshot counts as idle, whereas an error counts as unfinished.
    isUnfinished: (): boolean => !['idle', 'complete'].includes(snapshot?.phase ?? 'idle'),
    watch,
    awaitStart,
    pause: async () => module()?.pause(),
    forget: async () => module()?.clear(String(owner)),
    end(): void {
      // Set first, so that nothing below can still reach `changed`.
      ended = true;
      stopFollowing();
      module()
        ?.clear(String(owner))
        .catch(() => undefined);
    },
  };
}
