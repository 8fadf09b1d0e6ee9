import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { after } from '#/platform/after';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { subscribeNetwork } from '#/platform/network';
import {
  type ApkVersionCheck,
  type ApkVersionReply,
  checkApkUpdateOnce,
  refreshApkVersionCheck,
  shouldShowApkUpdate,
} from './apkVersion';

export const APK_CHECK_INTERVAL_MS = 60_000;
const FIRST_RETRY_MS = 10_000;
const LONGEST_RETRY_MS = 60_000;

export interface GateState {
  /** The update that is due; what was dismissed stays here, hidden. */
  reply: ApkVersionReply | null;
  currentVersion: string;
  visible: boolean;
}

type FoundUpdate = NonNullable<ApkVersionCheck>;

/** Of the gate that is at work. */
let offer: ((found: FoundUpdate) => boolean) | undefined;

/**
 * Shows an update that the user has looked for, also one that was dismissed before. Answers false
 * where it has to wait.
 */
export const offerApkUpdate = (found: FoundUpdate): boolean => offer?.(found) ?? false;

export const closedGate: GateState = { reply: null, currentVersion: '', visible: false };

/** Looks for a newer installer package as long as the app runs, and says when to offer it. */
export function startApkGate(show: (state: GateState) => void) {
  let state = closedGate;
  let dismissed: string | null = null;
  let active = isAppActive();
  let online: boolean | null = null;
  let running = false;
  let stopped = false;
  let retryDelay = FIRST_RETRY_MS;
  let stopRetry: (() => void) | null = null;

  /** The sheet can't be closed when forced, so it must not cover a recording. */
  function update(next: GateState): void {
    const { reply } = next;
    const wanted = reply !== null && (reply.is_force || reply.latest_version !== dismissed);
    const visible = wanted && !isRecordingUnderWay();
    if (next === state && visible === state.visible) return;
    state = { ...next, visible };
    show(state);
  }

  function retryLater(): void {
    stopRetry?.();
    stopRetry = after(retryDelay, () => {
      stopRetry = null;
      checkWhenActive();
    });
    retryDelay = Math.min(LONGEST_RETRY_MS, retryDelay * 2);
  }

  async function check(force: boolean): Promise<void> {
    if (running) return;
    running = true;
    const outcome = await (force ? refreshApkVersionCheck() : checkApkUpdateOnce());
    running = false;
    if (stopped) return;
    if (!outcome) return retryLater();
    stopRetry?.();
    stopRetry = null;
    retryDelay = FIRST_RETRY_MS;
    const { result, currentVersion } = outcome;
    if (shouldShowApkUpdate(result)) return update({ ...state, reply: result, currentVersion });
    dismissed = null;
    update({ ...state, reply: null });
  }

  function checkWhenActive(): void {
    if (active) void check(true);
  }

  const ownOffer = ({ result, currentVersion }: FoundUpdate): boolean => {
    dismissed = null;
    update({ ...state, reply: result, currentVersion });
    return state.visible;
  };
  offer = ownOffer;

  void check(false);
  const poll = setInterval(() => {
    update(state);
    checkWhenActive();
  }, APK_CHECK_INTERVAL_MS);
  const stopListening = [
    subscribeAppActive((isActive) => {
      const returned = isActive && !active;
      active = isActive;
      if (returned) checkWhenActive();
    }),
    subscribeNetwork(({ connected, reachable }) => {
      const isOnline = connected && reachable !== false;
      const returned = isOnline && online === false;
      online = isOnline;
      if (returned) checkWhenActive();
    }),
  ];

  return {
    /** Hides the update until a newer one comes. */
    dismiss(): void {
      dismissed = state.reply?.latest_version ?? null;
      update(state);
    },
    stop(): void {
      stopped = true;
      if (offer === ownOffer) offer = undefined;
      clearInterval(poll);
      stopRetry?.();
      for (const stop of stopListening) stop();
    },
  };
}
