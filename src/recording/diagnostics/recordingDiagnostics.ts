import { APP_VERSION } from '#/backend/config';
import { DebugLogger } from '#/backend/services/logger';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { after } from '#/platform/after';
import { subscribeAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';
import { ownNativeModule, type PreviousExit } from '#/platform/nativeModules';
import { subscribeNetwork } from '#/platform/network';
import { parseJson } from '#/platform/parseJson';
import type { RecordingStatus } from '../types';

/** What error reports tell about the recording under way: short, for reports are. */
interface RecordingDiagnosticContext {
  /** The athlete. */
  u: number;
  s: string | null;
  r: RecordingStatus;
  /** The planned workout and its step. */
  w?: number;
  i?: number;
  t: number;
  /** The app's version. */
  v: string;
}

const OLDEST_MS = 7 * 24 * 60 * 60 * 1000;
const TIMEOUT_MS = 10_000;

let lastSent = '';

/** Keeps what is recorded at hand for error reports, and for the phone in case the app is ended. */
export function updateRecordingDiagnostics(context: Omit<RecordingDiagnosticContext, 'v'>): void {
  try {
    const full: RecordingDiagnosticContext = { ...context, v: APP_VERSION };
    // Later reports may be another user's.
    DebugLogger.setRecordingContext(context.r === 'finished' ? null : full);
    const text = JSON.stringify(full);
    if (text === lastSent) return;
    lastSent = text;
    Promise.resolve(ownNativeModule('XeltoRecordingRuntime')?.setContext?.(text)).catch(
      () => undefined,
    );
  } catch {
    // A recording must not fail for its reports.
  }
}

/** Tells the server when Android has ended the app in the middle of a recording. */
export function startRecordingDiagnostics(endpoint: string): () => void {
  const stops = [
    registerSignOutStep('analytics', () => DebugLogger.setRecordingContext(null)),
    ...watchExits(endpoint),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

function watchExits(endpoint: string): (() => void)[] {
  const runtime = ownNativeModule('XeltoRecordingRuntime');
  if (platformName !== 'android' || !runtime?.getPreviousExit) return [];
  let stopped = false;
  let reporting = false;

  async function report(): Promise<void> {
    if (stopped || reporting) return;
    reporting = true;
    try {
      const exit = await runtime?.getPreviousExit?.();
      if (!exit || stopped) return;
      const context = (parseJson(exit.context) ?? {}) as Partial<RecordingDiagnosticContext>;
      const interrupted = context.r === 'recording' || context.r === 'paused';
      const isOld = Date.now() - exit.timestamp > OLDEST_MS;
      if (!interrupted || isOld || (await send(endpoint, context, exit))) {
        await runtime?.acknowledgeExit?.(exit.timestamp);
      }
    } catch {
      // The next occasion tries again.
    } finally {
      reporting = false;
    }
  }

  void report();
  return [
    () => {
      stopped = true;
    },
    subscribeAppActive((active) => active && void report()),
    subscribeNetwork(
      ({ connected, reachable }) => connected && reachable !== false && void report(),
    ),
  ];
}

/** True when the server has kept the report. */
async function send(
  endpoint: string,
  { u, s, r, w, i, t, v }: Partial<RecordingDiagnosticContext>,
  exit: PreviousExit,
): Promise<boolean> {
  const data = {
    user_id: u,
    session_id: s,
    recording_status: r,
    workout_id: w,
    step_index: i,
    elapsed_seconds: t,
    app_version: v,
    apk_version: exit.apkVersion,
    model: exit.model,
    android_api: exit.androidApi,
    reason: exit.reason,
    status: exit.status,
    timestamp: exit.timestamp,
    pss_kb: exit.pssKb,
    rss_kb: exit.rssKb,
  };
  const timeout = new AbortController();
  const cancel = after(TIMEOUT_MS, () => timeout.abort());
  try {
    const { ok, status } = await fetch(endpoint, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
      body: JSON.stringify({
        level: 'error',
        tag: 'RecordingProcessExit',
        message: 'Android process exited during an unfinished workout',
        data: JSON.stringify(data),
        client_ts: new Date(exit.timestamp).toISOString(),
        platform: 'android',
        app_env: 'production',
      }),
      signal: timeout.signal,
    });
    return ok && status !== 202;
  } finally {
    cancel();
  }
}
