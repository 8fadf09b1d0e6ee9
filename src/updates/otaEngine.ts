import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import type { After } from '#/platform/after';
import { untilAppActive } from '#/platform/appState';
import type { Download } from '#/platform/download';
import type { FileSystem } from '#/platform/files';
import type { NetworkState } from '#/platform/network';
import { steadyDownload } from '#/platform/steadyDownload';
import { createOtaFailures } from './otaFailures';
import {
  createOtaInstallation,
  type OtaLog,
  type OtaStore,
  RUNNING_BASELINE,
  RUNNING_VERSION,
} from './otaInstallation';
import {
  APK_VERSION_NAME,
  decodeOtaVersion,
  formatSemVer,
  isOtaBaselineCompatible,
} from './otaVersion';
import { hostOf, optionalText, refuseRelease, sourceOf, type TrustRules } from './releaseTrust';

interface OtaPayload {
  bundle_version: number;
  url: string;
  mandatory: boolean;
  sha256?: string;
  signature?: string;
}

export type OtaStatus =
  | { kind: 'skipped'; reason: 'ios' | 'busy' }
  | { kind: 'unavailable'; reason: 'network' }
  | { kind: 'baseline_mismatch'; serverVersion: number }
  | { kind: 'pending_restart'; serverVersion: number }
  | { kind: 'up_to_date'; currentVersion: number; serverVersion: number }
  | {
      kind: 'update_available';
      currentVersion: number;
      serverVersion: number;
      url: string;
      mandatory: boolean;
    };

export type OtaInstallResult =
  | { ok: true; action: 'restarted' | 'installed' }
  | { ok: false; reason: 'skipped' | 'busy' | 'commit' | 'download' };

export interface OtaFacilities {
  /** Only Android lets an app replace its script. */
  android: boolean;
  /** Where the server tells of the newest bundle. */
  address: string;
  files: FileSystem;
  store: OtaStore;
  log: OtaLog;
  trust: TrustRules;
  download: Download;
  restart(): Promise<void>;
  runsPackageScript(): boolean;
  now(): number;
  after: After;
  isActive(): boolean;
  subscribeActive(listener: (active: boolean) => void): () => void;
  subscribeNetwork(listener: (state: NetworkState) => void): () => void;
}

const REQUEST_TIMEOUT_MS = 15_000;
const FIRST_RETRY_MS = 15_000;
const RETRY_PAUSE_MS = 60_000;
/** So long a screen must stand before the running script counts as working. */
const PROOF_MS = 10_000;

export const formatOtaVersionLabel = (packed: number): string =>
  packed > 0 ? formatSemVer(decodeOtaVersion(packed)) : '—';

const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error);

/** Replaces the app's script over the air: looks for a newer one, installs it, restarts into it. */
export function createOtaEngine(facilities: OtaFacilities) {
  const { android, files, log, now, after } = facilities;
  const failures = createOtaFailures(facilities.store, now);
  const installation = createOtaInstallation({
    files,
    store: facilities.store,
    log,
    runsPackageScript: facilities.runsPackageScript,
    onRejected: failures.reject,
    onIgnored: failures.rejectAll,
  });

  let busy = false;
  /** Installed by this process, whose own script is still the one from before. */
  let installedVersion = 0;
  let lastCheckAt = Number.NEGATIVE_INFINITY;
  let serverAnswered = false;

  const wait = (ms: number) => new Promise<void>((resolve) => void after(ms, resolve));

  // Checks are frequent and a fault lasts: each is worth one report.
  const reported = new Set<string>();
  function reportOnce(message: string, data?: unknown, about: unknown = ''): void {
    const key = `${message} ${about}`;
    if (reported.has(key)) return;
    reported.add(key);
    log.error('OTA', message, data);
  }

  async function requestVersion(): Promise<{ ok: boolean; status: number; text: string } | null> {
    const timeout = new AbortController();
    const stopTimer = after(REQUEST_TIMEOUT_MS, () => timeout.abort());
    try {
      const response = await fetch(`${facilities.address}?ts=${now()}`, {
        headers: { Accept: 'application/json', 'Cache-Control': 'no-cache' },
        signal: timeout.signal,
      });
      return { ok: response.ok, status: response.status, text: await response.text() };
    } catch (error) {
      reportOnce('Version request failed', messageOf(error));
      return null;
    } finally {
      stopTimer();
    }
  }

  async function fetchServerOtaPayload(): Promise<OtaPayload | null> {
    const response = await requestVersion();
    if (!response?.ok) {
      reportOnce(`Version request HTTP ${response?.status ?? 'network'}`);
      return null;
    }
    const reply = JSON.parse(response.text);
    const version = Number(reply?.bundle_version);
    const url = reply?.url;
    if (typeof url !== 'string' || !url || !Number.isFinite(version) || version <= 0) {
      reportOnce('Invalid version payload', JSON.stringify(reply));
      return null;
    }
    return {
      bundle_version: version,
      url,
      mandatory: Boolean(reply.mandatory),
      sha256: optionalText(reply.sha256),
      signature: optionalText(reply.signature),
    };
  }

  async function examine(): Promise<{ status: OtaStatus; payload?: OtaPayload }> {
    await installation.reconcile();
    const payload = await fetchServerOtaPayload();
    if (!payload) return { status: { kind: 'unavailable', reason: 'network' } };
    const { bundle_version: serverVersion, url, mandatory } = payload;
    if (!isOtaBaselineCompatible(serverVersion, APK_VERSION_NAME)) {
      const label = formatOtaVersionLabel(serverVersion);
      reportOnce(`Baseline mismatch: APK ${APK_VERSION_NAME}, server ${label}`);
      return { status: { kind: 'baseline_mismatch', serverVersion } };
    }

    const stored = await installation.version();
    const pending = (await installation.pendingVersion()) === serverVersion;
    if (pending && (await installation.hasBundle())) {
      if (stored < serverVersion) return { status: { kind: 'pending_restart', serverVersion } };
      await installation.forgetPending();
    }
    const currentVersion = Math.max(stored, RUNNING_VERSION);
    if (serverVersion <= currentVersion || (await failures.isRejected(serverVersion))) {
      return { status: { kind: 'up_to_date', currentVersion, serverVersion } };
    }
    if (pending) await installation.forgetPending();
    return {
      status: { kind: 'update_available', currentVersion, serverVersion, url, mandatory },
      payload,
    };
  }

  /** What the user is told: a new script that still waits for its restart is not "up to date". */
  async function examineForUser(): ReturnType<typeof examine> {
    const examined = await examine();
    const { status } = examined;
    if (status.kind !== 'up_to_date' || installedVersion < status.serverVersion) return examined;
    return { status: { kind: 'pending_restart', serverVersion: status.serverVersion } };
  }

  async function checkOtaUpdateStatus({ ignoreBusy = false } = {}): Promise<OtaStatus> {
    if (!android) return { kind: 'skipped', reason: 'ios' };
    if (busy && !ignoreBusy) return { kind: 'skipped', reason: 'busy' };
    return (await examineForUser()).status;
  }

  async function downloadArchive(url: string): Promise<boolean> {
    for (const attempt of [1, 2]) {
      await files.remove(installation.archive).catch(() => undefined);
      try {
        const headers = { Accept: 'application/zip' };
        const { status, bytes } = await steadyDownload(
          facilities.download,
          url,
          installation.archive,
          { headers },
          after,
        );
        if (status === 200 && bytes > 0) return true;
        log.error('OTA', `Download attempt ${attempt} failed: HTTP ${status}, ${bytes} bytes`);
      } catch (error) {
        log.error('OTA', `Download attempt ${attempt} failed`, messageOf(error));
      }
      await wait(1500);
    }
    await files.remove(installation.archive).catch(() => undefined);
    return false;
  }

  async function downloadAndCommitOta(payload: OtaPayload): Promise<boolean> {
    const { bundle_version: version, url, sha256, signature } = payload;
    const signed = { version: String(version), baseline: RUNNING_BASELINE, sha256, signature };
    const isRefused = (source: string) => {
      const refusal = refuseRelease({ url: source, ...signed }, facilities.trust);
      if (refusal) reportOnce(`Bundle refused: ${refusal}`, hostOf(source), version);
      return refusal !== null;
    };
    if (isRefused(url) || isRefused(await sourceOf(url, facilities.trust, after))) return false;
    log.log('OTA', `Downloading bundle v${version}`, url);
    if (!(await downloadArchive(url))) return false;

    let installed = false;
    try {
      if (sha256 && (await files.sha256(installation.archive)) !== sha256.toLowerCase()) {
        throw new Error('The downloaded bundle is not the one that was announced');
      }
      installed = await installation.install(version, signature ? signed : undefined);
    } finally {
      if (!installed) await failures.add(version);
    }
    if (!installed) return false;
    installedVersion = version;
    log.log('OTA', `Bundle v${version} committed — restart pending`);
    await wait(500);
    return true;
  }

  async function restartForPendingOta(): Promise<boolean> {
    const { isActive, subscribeActive: subscribe } = facilities;
    await untilAppActive({ isActive, subscribe });
    if (isRecordingUnderWay() || isRestartHeld()) return false;
    await facilities.restart();
    return true;
  }

  /**
   * For a bundle that is awaited but isn't there after all: forgotten first, or every start would
   * restart the app once more.
   */
  async function restartOnce(): Promise<boolean> {
    await installation.forgetPending();
    return restartForPendingOta();
  }

  /** At most one automatic check or installation, or one asked for by the user, at a time. */
  async function checkForUpdates(): Promise<void> {
    if (!android || busy || isRecordingUnderWay()) return;
    busy = true;
    lastCheckAt = now();
    serverAnswered = false;
    try {
      const { status, payload } = await examine();
      serverAnswered = status.kind !== 'unavailable';
      log.log('OTA', `Launch check → ${status.kind}`);
      if (status.kind === 'pending_restart') await restartOnce();
      if (payload && (await failures.mayTry(payload.bundle_version))) {
        if (await downloadAndCommitOta(payload)) await restartForPendingOta();
      }
    } catch (error) {
      const message = messageOf(error);
      reportOnce('checkForUpdates failed', message, message);
    } finally {
      busy = false;
    }
  }

  async function installOtaUpdate({ restartImmediately = true } = {}): Promise<OtaInstallResult> {
    if (!android) return { ok: false, reason: 'skipped' };
    if (busy || isRecordingUnderWay()) return { ok: false, reason: 'busy' };
    busy = true;
    try {
      const { status, payload } = await examineForUser();
      if (!payload && status.kind !== 'pending_restart') return { ok: false, reason: 'skipped' };
      if (payload && !(await downloadAndCommitOta(payload))) return { ok: false, reason: 'commit' };
      if (!restartImmediately) return { ok: true, action: 'installed' };
      const restarted = await (payload ? restartForPendingOta() : restartOnce());
      return { ok: true, action: restarted ? 'restarted' : 'installed' };
    } catch {
      return { ok: false, reason: 'download' };
    } finally {
      busy = false;
    }
  }

  /** Checks again when it is worth it: after the start, on return to the app, with a network. */
  function startOtaUpdateResilience(): () => void {
    if (!android) return () => undefined;
    let stopped = false;
    let stopDelayed: (() => void) | null = null;

    function retry(): void {
      if (stopped || !facilities.isActive()) return;
      const pause = lastCheckAt + RETRY_PAUSE_MS - now();
      if (pause <= 0 || pause > RETRY_PAUSE_MS) void checkForUpdates();
      else if (!serverAnswered) {
        stopDelayed ??= after(pause, () => {
          stopDelayed = null;
          if (!serverAnswered) retry();
        });
      }
    }

    const stops = [
      after(FIRST_RETRY_MS, retry),
      after(PROOF_MS, installation.confirmStart),
      facilities.subscribeActive((active) => {
        if (active) retry();
        // Whoever leaves the app was not thrown out by a script that can't run.
        else void installation.confirmStart();
      }),
      facilities.subscribeNetwork(({ connected, reachable }) => {
        if (connected && reachable !== false) retry();
      }),
    ];
    return () => {
      stopped = true;
      stopDelayed?.();
      for (const stop of stops) stop();
    };
  }

  return {
    checkForUpdates,
    startOtaUpdateResilience,
    checkOtaUpdateStatus,
    installOtaUpdate,
    restartForPendingOta,
    async getInstalledOtaLabel(): Promise<string> {
      const version = await installation.version();
      return version > 0 ? formatOtaVersionLabel(version) : APK_VERSION_NAME;
    },
  };
}
