import type { DebugLogger } from '#/backend/services/logger';
import type * as durableStore from '#/backend/storage/durableStore';
import type { FileSystem } from '#/platform/files';
import { launcherFiles } from '#/platform/launcher';
import { unzipFile } from '#/platform/zip';
import {
  APK_VERSION_NAME,
  encodeAppVersion,
  getVersionBaseline,
  isOtaBaselineCompatible,
} from './otaVersion';

export type OtaStore = Pick<
  typeof durableStore,
  'addToStorage' | 'getFromStorage' | 'removeFromStorage' | 'getStorageCopies'
>;

export type OtaLog = Pick<typeof DebugLogger, 'log' | 'error' | 'exception'>;

/** The running build: an installed bundle must fit its baseline and not be older than it. */
export const RUNNING_BASELINE = getVersionBaseline(APK_VERSION_NAME) ?? '';
export const RUNNING_VERSION = encodeAppVersion(APK_VERSION_NAME) ?? 0;

const LIMITS = { entries: 10_000, bytes: 400 * 1024 * 1024 };
const VERSION_KEY = 'ota_bundle_version';
const BASELINE_KEY = 'ota_native_baseline';
const PENDING_KEY = 'ota_pending_restart_version';

interface Facilities {
  files: FileSystem;
  store: OtaStore;
  log: OtaLog;
  runsPackageScript(): boolean;
  /** Told of a bundle that the launcher gave up on, before it is deleted. */
  onRejected(version: number): Promise<void>;
  /** Told when a restart for a new bundle didn't start it, before that is deleted. */
  onIgnored(): Promise<unknown>;
}

/**
 * The bundle folders and the stored keys that go with them. The app can be killed between any two
 * steps: whatever it leaves behind is either whole or put right by the next `reconcile`.
 */
export function createOtaInstallation(facilities: Facilities) {
  const { files, store, log } = facilities;
  const active = `${files.documents}/ota`;
  const staging = `${files.documents}/ota-staging`;
  const backup = `${files.documents}/ota-backup`;
  const archive = `${files.documents}/ota_update.zip`;

  // Two checks may run at once; their work on the folders may not.
  let lastWork: Promise<unknown> = Promise.resolve();
  function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = lastWork.then(work);
    lastWork = result.catch(() => undefined);
    return result;
  }

  const discard = (path: string) => files.remove(path).catch(() => undefined);
  /** The bundle goes first, so that a folder whose deletion was cut short never counts as one. */
  async function discardFolder(folder: string): Promise<void> {
    await discard(`${folder}/${launcherFiles.bundle}`);
    await discard(folder);
  }

  const holdsBundle = (folder: string) => files.exists(`${folder}/${launcherFiles.bundle}`);

  async function readMarker(name: string): Promise<string> {
    const path = `${active}/${name}`;
    return (await files.exists(path)) ? (await files.readText(path)).trim() : '';
  }
  async function readVersionMarker(): Promise<number> {
    const version = Number(await readMarker(launcherFiles.version));
    return Number.isFinite(version) && version > 0 ? version : 0;
  }

  /** The largest copy counts: one of the two stores may have missed the last change. */
  async function storedNumber(key: string): Promise<number> {
    const copies = await store.getStorageCopies({ key });
    return Math.max(0, ...copies.map(({ value }) => Number(value ?? 0)).filter(Number.isFinite));
  }
  const storedVersion = () => storedNumber(VERSION_KEY);

  async function clearOtaInstallation(): Promise<void> {
    await Promise.all([...[active, staging, backup].map(discardFolder), discard(archive)]);
    for (const key of [VERSION_KEY, BASELINE_KEY, PENDING_KEY]) {
      await store.removeFromStorage({ key });
    }
  }

  async function recoverInterruptedOtaSwap(): Promise<void> {
    if (!(await holdsBundle(active)) && (await holdsBundle(backup))) {
      await discard(active);
      await files.move(backup, active);
    }
    if (await files.exists(staging)) await discard(staging);
  }

  let looked = false;
  /** Only the first look finds the bundle that the launcher has found. */
  async function wasPassedOver(): Promise<boolean> {
    if (looked) return false;
    looked = true;
    return facilities.runsPackageScript() && holdsBundle(active);
  }

  async function reconcileInstalledOta(): Promise<void> {
    const passedOver = await wasPassedOver();
    await recoverInterruptedOtaSwap();
    const stored = await storedVersion();
    const storedBaseline = await store.getFromStorage<string>({ key: BASELINE_KEY });
    if (!(await holdsBundle(active))) {
      if (stored > 0 || storedBaseline) await clearOtaInstallation();
      return;
    }

    const baseline = await readMarker(launcherFiles.baseline);
    const version = await readVersionMarker();
    const installed = version || stored;
    if (await files.exists(`${active}/${launcherFiles.rejected}`)) {
      await facilities.onRejected(installed);
      return clearOtaInstallation();
    }
    // Bundles from before the baseline was written down are judged by their version.
    const fits = baseline
      ? baseline === RUNNING_BASELINE
      : installed > 0
        ? isOtaBaselineCompatible(installed, APK_VERSION_NAME)
        : storedBaseline === RUNNING_BASELINE;
    const outdated = installed > 0 && installed < RUNNING_VERSION;
    if (!fits || outdated) return clearOtaInstallation();
    if (passedOver) {
      const isAwaited = (await storedNumber(PENDING_KEY)) === installed;
      if (isAwaited && installed > RUNNING_VERSION) await facilities.onIgnored();
      return clearOtaInstallation();
    }

    if (!baseline) await files.writeText(`${active}/${launcherFiles.baseline}`, RUNNING_BASELINE);
    if (storedBaseline !== RUNNING_BASELINE) {
      await store.addToStorage({ key: BASELINE_KEY, value: RUNNING_BASELINE });
    }
    if (version > 0 && version !== stored) {
      await store.addToStorage({ key: VERSION_KEY, value: version });
    }
    if (await files.exists(backup)) await discardFolder(backup);
  }

  async function prepareStagedOta(version: number, signature?: object): Promise<boolean> {
    await discard(staging);
    await unzipFile(files, archive, staging, LIMITS);
    if (!(await holdsBundle(staging))) {
      log.error('OTA', `${launcherFiles.bundle} is missing after the staging unzip`);
      return false;
    }
    // What the launcher goes by is never taken from an archive.
    const { bundle: _, ...markers } = launcherFiles;
    for (const name of Object.values(markers)) await files.remove(`${staging}/${name}`);
    const write = (name: string, text: string) => files.writeText(`${staging}/${name}`, text);
    await write(launcherFiles.baseline, RUNNING_BASELINE);
    await write(launcherFiles.version, String(version));
    if (signature) await write(launcherFiles.signature, JSON.stringify(signature));
    const nativeVersion = await readMarker(launcherFiles.nativeVersion);
    if (nativeVersion) await write(launcherFiles.nativeVersion, nativeVersion);
    return true;
  }

  async function activateStagedOta(): Promise<boolean> {
    await discardFolder(backup);
    const replaces = await files.exists(active);
    if (replaces) await files.move(active, backup);
    try {
      await files.move(staging, active);
      if (await holdsBundle(active)) return true;
      throw new Error('Activated OTA bundle is missing');
    } catch (error) {
      await discardFolder(active);
      if (replaces) await files.move(backup, active).catch(() => undefined);
      log.exception('OTA', error, { operation: 'activate-staged-ota' });
      return false;
    }
  }

  async function commitOtaInstallation(version: number): Promise<boolean> {
    try {
      await store.addToStorage({ key: VERSION_KEY, value: version });
      await store.addToStorage({ key: BASELINE_KEY, value: RUNNING_BASELINE });
      const markerOk = (await readMarker(launcherFiles.baseline)) === RUNNING_BASELINE;
      const diskVersion = await readVersionMarker();
      const stored = await storedVersion();
      if (markerOk && diskVersion === version && stored === version) {
        await files.writeText(`${active}/${launcherFiles.committed}`, String(version));
        return true;
      }
      log.error('OTA', 'OTA commit verification mismatch', {
        expectedVersion: version,
        markerOk,
        diskVersion,
        storedVersion: stored,
      });
    } catch (error) {
      log.exception('OTA', error, { operation: 'commit-ota' });
    }
    return false;
  }

  async function rollbackStagedOtaActivation(previous: number): Promise<void> {
    await discardFolder(active);
    if (await files.exists(backup)) {
      await files.move(backup, active).catch((error) => {
        log.exception('OTA', error, { operation: 'rollback-staged-ota' });
      });
    }
    if (previous > 0) await store.addToStorage({ key: VERSION_KEY, value: previous });
    else await store.removeFromStorage({ key: VERSION_KEY });
  }

  return {
    archive,
    version: storedVersion,
    pendingVersion: () => storedNumber(PENDING_KEY),
    forgetPending: () => store.removeFromStorage({ key: PENDING_KEY }),
    hasBundle: () => holdsBundle(active),

    /** Repairs what an interrupted run left, and clears what the running build can't use. */
    reconcile: () => inTurn(reconcileInstalledOta),

    /** Puts the downloaded archive in the place of the active bundle; false leaves that as it was. */
    install: (version: number, signature?: object) =>
      inTurn(async () => {
        const staged = await prepareStagedOta(version, signature).finally(() => discard(archive));
        if (!staged) return false;
        const previous = await storedVersion();
        if (!(await activateStagedOta())) return false;
        if (!(await commitOtaInstallation(version))) {
          log.error('OTA', 'commitOtaInstallation failed; restored previous bundle');
          await rollbackStagedOtaActivation(previous);
          return false;
        }
        await store.addToStorage({ key: PENDING_KEY, value: version });
        await discardFolder(backup);
        return true;
      }),

    /** The running script has shown that it works: the launcher counts its starts anew. */
    confirmStart: () => inTurn(() => discard(`${active}/${launcherFiles.starts}`)),
  };
}
