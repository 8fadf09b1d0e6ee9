import { t } from '#/locale/translate';
import { monotonicNow, platformName } from '#/platform/device';
import { files } from '#/platform/files';
import { ownNativeModule } from '#/platform/nativeModules';
import { callOtherTabs } from '#/platform/otherTabs';
import { sleep } from '#/platform/sleep';
import { inTabTurn } from '#/platform/tabLock';
import { type FailedResponse, getHttpStatus } from '../http/errors';
import { invalidateReadResources } from '../http/readCache';
import { DebugLogger } from '../services/logger';
import { hideFromLogs } from '../services/logText';
import * as durable from '../storage/durableStore';
import { clearOfflineReads, handOverReads } from '../storage/offlineCopies';
import { createQueue } from '../storage/queue';
import { sealedTexts } from '../storage/sealedTexts';
import { createSessionCopies, type SessionCopies } from './sessionCopies';
import { isValidToken, latestRecord } from './sessionRecord';
import {
  runSignOutStep,
  type SignOut,
  type SignOutDispatch,
  type SignOutStep,
} from './signOutSteps';

export { getHttpStatus } from '../http/errors';
export { isValidToken } from './sessionRecord';

/** Why a session is cleared other than by the user's wish. */
interface SignOutReason {
  source: string;
  error: unknown;
}

export type RevalidationOutcome<T> =
  | { kind: 'valid'; value: T }
  | { kind: 'confirmed-unauthorized'; error: unknown }
  | { kind: 'indeterminate'; error: unknown };

interface AuthSessionParts {
  copies: SessionCopies;
  /** Makes the background sync of cycling computers forget every user. */
  forgetDevices: () => Promise<unknown>;
  clearOfflineReads: () => void;
  /** Leaves the copies of one token to the next one of the same user. */
  handOverReads?: (from: string, to: string) => void;
  runStep: (step: SignOutStep, signOut: SignOut) => Promise<void>;
  /** Told when what was read for the session before is worth nothing any more. */
  onScopeChange: () => void;
  /** Tells the browser's other tabs that somebody signs in or out, or that the same user goes on. */
  onChange?: (sameUser?: boolean) => void;
  /** Reads or changes the copies while no other tab does. */
  alone?: <T>(work: () => Promise<T>) => Promise<T>;
  loadPauses?: number[];
  startupDelays?: number[];
  now?: () => number;
  pause?: (ms: number) => Promise<void>;
}

/** A phone's storage may answer late after a start: how long to wait before looking again. */
const LOAD_PAUSES_MS = [50, 100];
const STARTUP_DELAYS_MS = [200, 400, 800, 1200];
/** No helper may keep a user from signing out. */
const LONGEST_STEP_MS = 3000;

/** What is cleaned up behind a user beside the session's own copies, in this order. */
const CLEANINGS = ['devices', 'push', 'offline', 'files', 'analytics'] as const;
type Cleaning = (typeof CLEANINGS)[number];

interface Clearing {
  generation: number;
  dispatch?: SignOutDispatch;
  done: Promise<void>;
}

export function createAuthSession({
  copies,
  forgetDevices,
  clearOfflineReads,
  handOverReads = () => undefined,
  runStep,
  onScopeChange,
  onChange = () => undefined,
  alone = (work) => work(),
  loadPauses = LOAD_PAUSES_MS,
  startupDelays = STARTUP_DELAYS_MS,
  now = Date.now,
  pause = sleep,
}: AuthSessionParts) {
  let current: string | null = null;
  /** Counts sign-ins and sign-outs: a load begun before one of them yields nothing. */
  let generation = 0;
  let scope = 0;
  /** Known to be signed out: no stored copy counts until the next sign-in. */
  let signedOut = false;
  let loading: { began: number; token: Promise<string | null> } | undefined;
  let storing: Promise<void> | undefined;
  const clearings: Clearing[] = [];
  /** Another tab has changed the session. */
  let replaced = false;
  const queue = createQueue();
  /** Only one sign-in, sign-out or repair touches the copies at a time, in the order they began. */
  const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
    queue(() =>
      alone(() => {
        if (replaced) throw new Error('The session was changed elsewhere');
        return work();
      }),
    );

  function invalidateAuthSessionScope(): void {
    scope += 1;
    onScopeChange();
  }

  function captureAuthSessionScope(): () => boolean {
    const captured = scope;
    return () => captured === scope;
  }

  function setCurrent(token: string): void {
    current = token;
    hideFromLogs('session', token);
  }

  async function loadPersistedToken(): Promise<string | null> {
    const began = generation;
    for (const wait of [...loadPauses, null]) {
      const { records, legacy, legacyCopies, leftovers, ended } = await alone(copies.find);
      if (generation !== began) return null;
      const record = latestRecord(records);
      const token = record?.token ?? legacy[0];
      if (token) {
        setCurrent(token);
        if (!record) {
          DebugLogger.error('AuthSession', 'Session recovered from legacy storage', {
            legacyCopies,
          });
        }
        // The copies are repaired behind the start.
        inTurn(() => copies.heal(token, record?.persistedAt ?? now())).catch((error) =>
          DebugLogger.exception('AuthSession', error, { operation: 'self-heal-session-storage' }),
        );
        return token;
      }
      if (ended) {
        signedOut = true;
        const finish = async () => {
          if (leftovers) await copies.remove().catch(() => undefined);
          await finishSignOut();
        };
        inTurn(finish).catch(() => undefined);
        return null;
      }
      if (wait !== null) await pause(wait);
    }
    return null;
  }

  /** The token, once it has been read; null during a sign-out. */
  const knownAuthToken = (): string | null => (clearings.length > 0 ? null : current);

  async function getStoredAuthToken(): Promise<string | null> {
    for (;;) {
      if (clearings.length > 0) return null;
      if (current) return current;
      if (storing) {
        await storing.catch(() => undefined);
        continue;
      }
      if (signedOut) return null;
      loading ??= {
        began: generation,
        token: loadPersistedToken().finally(() => {
          loading = undefined;
        }),
      };
      const { began, token } = loading;
      const found = await token;
      // After a sign-in or sign-out in the meantime the load says nothing about the session.
      if (generation === began) return found;
    }
  }

  /** Whether it is certain that nobody is signed in: storage that can't be read yet proves nothing. */
  async function isSignedOut(): Promise<boolean> {
    // Should the sign-out fail, the user is still signed in.
    await clearings.at(-1)?.done.catch(() => undefined);
    return (await getStoredAuthToken()) === null && signedOut;
  }

  /** With `sameUser`, whoever was signed in goes on: what is under way for that user still counts. */
  async function persistAuthToken(value: unknown, { sameUser = false } = {}): Promise<string> {
    if (!isValidToken(value)) throw new Error(t('auth.tokenInvalid'));
    const token = value.trim();
    if (!sameUser) invalidateAuthSessionScope();
    generation += 1;
    const before = current;
    current = null;
    const started = generation;
    const turn = inTurn(async () => {
      if (!sameUser) {
        onChange();
        // Before there is anything of the new user that this could take along.
        await leaveStoredSession(token).catch(() => undefined);
        await finishSignOut().catch(() => undefined);
        // What was under way at the sign-out may have failed since.
        DebugLogger.clearLogs();
      }
      await copies.replace(token, now());
      await copies.forgetEnded();
      if (sameUser) {
        if (before) handOverReads(before, token);
        onChange(true);
      }
      signedOut = false;
      if (generation === started) setCurrent(token);
    });
    storing = turn;
    try {
      await turn;
    } finally {
      if (storing === turn) storing = undefined;
    }
    return token;
  }

  async function recoverAuthTokenAtStartup(delays = startupDelays): Promise<string | null> {
    const started = monotonicNow();
    let token = await getStoredAuthToken();
    for (const [waits, delay] of delays.entries()) {
      if (token || signedOut) break;
      await pause(delay);
      token = await getStoredAuthToken();
      if (token) {
        DebugLogger.error('AuthSession', 'Session recovered after delayed startup read', {
          attempt: waits + 1,
          elapsedMs: Math.round(monotonicNow() - started),
        });
      }
    }
    return token;
  }

  /** One part of a sign-out; neither its failure nor its slowness stops the rest. */
  async function attempt(operation: string, work: () => Promise<unknown>): Promise<boolean> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const limit = new Promise<false>((resolve) => {
      timer = setTimeout(() => resolve(false), LONGEST_STEP_MS);
    });
    try {
      return await Promise.race([work().then(() => true), limit]);
    } catch (error) {
      DebugLogger.exception('AuthSession', error, { operation });
      return false;
    } finally {
      clearTimeout(timer);
    }
  }

  const clean = (part: Cleaning, signOut: SignOut): Promise<boolean> =>
    attempt(part, async () => {
      if (part === 'devices') await forgetDevices();
      else if (part === 'offline') clearOfflineReads();
      else await runStep(part, signOut);
    });

  /** Somebody may sign in over a session that nobody has ended: a phone may tell of it only now. */
  async function leaveStoredSession(next: string): Promise<void> {
    const { records, legacy } = await copies.find();
    const stored = latestRecord(records)?.token ?? legacy[0];
    if (!stored || stored === next) return;
    await copies.noteEnded(stored);
    await attempt('store', () => runStep('store', { expired: false }));
  }

  /** The app may have ended during the sign-out, or a part of it may have failed. */
  async function finishSignOut(): Promise<void> {
    const done = await copies.cleaned();
    if (!done) return;
    const left = CLEANINGS.filter((part) => !done.includes(part));
    for (const part of left) if (await clean(part, { expired: false })) done.push(part);
    if (left.length > 0) await copies.noteCleaned(done);
  }

  async function signOut(clearing: Clearing, leaving: string | null, reason?: SignOutReason) {
    const expired = reason !== undefined;
    const done: Cleaning[] = [];
    const cleanUp = async (...parts: Cleaning[]) => {
      for (const part of parts) if (await clean(part, { expired })) done.push(part);
    };
    onChange();
    await attempt('note-ended-session', () => copies.noteEnded(leaving));
    if (reason) {
      const { url, message } = (reason.error ?? {}) as { url?: unknown; message?: unknown };
      DebugLogger.error('AuthSession', `Clearing session: ${reason.source}`, {
        status: getHttpStatus(reason.error),
        url,
        message,
      });
    }
    await cleanUp('devices', 'push', 'offline', 'files');
    try {
      await copies.remove();
    } catch (error) {
      // The user is told that he is still signed in, so that must hold after a restart too.
      await copies.forgetEnded();
      throw error;
    }
    signedOut = true;
    await cleanUp('analytics');
    const { dispatch } = clearing;
    if (dispatch) await attempt('store', () => runStep('store', { expired, dispatch }));
    await attempt('note-cleaned', () => copies.noteCleaned(done));
  }

  function clearAuthSession(dispatch?: SignOutDispatch, reason?: SignOutReason): Promise<void> {
    const running = clearings.at(-1);
    if (running?.generation === generation) {
      // Nobody signed in since that sign-out began, so both mean the same session.
      running.dispatch ??= dispatch;
      return running.done;
    }
    invalidateAuthSessionScope();
    generation += 1;
    const leaving = current;
    current = null;
    const clearing: Clearing = { generation, dispatch, done: Promise.resolve() };
    clearings.push(clearing);
    clearing.done = inTurn(() => signOut(clearing, leaving, reason)).finally(() => {
      clearings.splice(clearings.indexOf(clearing), 1);
    });
    return clearing.done;
  }

  /** Ends what this tab knows of the session, and leaves the copies to the tab that has changed them. */
  function leaveToOtherTab(): void {
    invalidateAuthSessionScope();
    generation += 1;
    current = null;
    signedOut = true;
    replaced = true;
  }

  /** The same user has signed in again in another tab: the token is read anew. */
  function goOnFromOtherTab(): void {
    generation += 1;
    current = null;
  }

  async function revalidateAfterUnauthorized<T>(
    failure: unknown,
    retry: () => Promise<T>,
  ): Promise<RevalidationOutcome<T>> {
    if (!isUnauthorizedError(failure)) return { kind: 'indeterminate', error: failure };
    const began = generation;
    const isSameSession = () => began === generation;
    try {
      const value = await retry();
      return isSameSession() ? { kind: 'valid', value } : { kind: 'indeterminate', error: failure };
    } catch (error) {
      const confirmed = isUnauthorizedError(error) && isSameSession();
      return { kind: confirmed ? 'confirmed-unauthorized' : 'indeterminate', error };
    }
  }

  return {
    getStoredAuthToken,
    isSignedOut,
    persistAuthToken,
    recoverAuthTokenAtStartup,
    clearAuthSession,
    leaveToOtherTab,
    goOnFromOtherTab,
    revalidateAfterUnauthorized,
    captureAuthSessionScope,
    invalidateAuthSessionScope,
    knownAuthToken,
  };
}

/** A real 401 of the server, as against a call that found no session on the phone. */
export function isUnauthorizedError(failure: unknown): boolean {
  const { response, code, isLocalAuthError } = (failure ?? {}) as {
    response?: FailedResponse;
    code?: unknown;
    isLocalAuthError?: unknown;
  };
  return response?.status === 401 && code !== 'AUTH_SESSION_MISSING' && isLocalAuthError !== true;
}

export const {
  getStoredAuthToken,
  isSignedOut,
  persistAuthToken,
  recoverAuthTokenAtStartup,
  clearAuthSession,
  leaveToOtherTab,
  goOnFromOtherTab,
  revalidateAfterUnauthorized,
  captureAuthSessionScope,
  invalidateAuthSessionScope,
  knownAuthToken,
} = createAuthSession({
  copies: createSessionCopies({ durable, files, texts: sealedTexts }),
  forgetDevices: async () => ownNativeModule('XeltoDeviceSync')?.clear('*'),
  clearOfflineReads,
  handOverReads,
  runStep: runSignOutStep,
  onScopeChange: () => invalidateReadResources(),
  onChange: callOtherTabs,
  alone: (work) => inTabTurn('xelto-session', work),
  // A browser's storage is open before anything is read from it.
  ...(platformName === 'web' && { loadPauses: [], startupDelays: [] }),
});
