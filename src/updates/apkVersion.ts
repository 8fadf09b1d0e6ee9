import { ApiService } from '#/backend/api/apiService';
import { platformName } from '#/platform/device';
import { files } from '#/platform/files';
import { launcherFiles } from '#/platform/launcher';
import { ownNativeModule } from '#/platform/nativeModules';
import { runsPackageScript } from '#/platform/restart';
import { checkOtaUpdateStatus } from './otaUpdates';
import { APK_VERSION_NAME } from './otaVersion';

export interface ApkVersionReply {
  needs_update: boolean;
  is_force: boolean;
  latest_version: string;
  download_url?: string | null;
  store_url?: string | null;
  /** One change a line. */
  changelog?: string | null;
  sha256?: string | null;
  signature?: string | null;
}

/** Null when the check failed, for whatever reason. */
export type ApkVersionCheck = { result: ApkVersionReply; currentVersion: string } | null;

const isVersionName = (text: string): boolean => /^\d+(\.\d+)+$/.test(text);

/** The installed package's version, which may be another than the running script was made for. */
export async function getInstalledApkVersion(): Promise<string> {
  // The package's own script has its version. What an older one's launcher has left hasn't.
  if (platformName !== 'android' || runsPackageScript()) return APK_VERSION_NAME;
  const sources = [
    async () => {
      const path = `${files.documents}/ota/${launcherFiles.nativeVersion}`;
      return (await files.exists(path)) ? files.readText(path) : '';
    },
    async () => ownNativeModule('XeltoAppInfoModule')?.getVersionName(),
  ];
  for (const read of sources) {
    const version = String((await read().catch(() => '')) ?? '').trim();
    if (isVersionName(version)) return version;
  }
  return APK_VERSION_NAME;
}

function isReply(reply: unknown): reply is ApkVersionReply {
  const { needs_update, is_force, latest_version } = (reply ?? {}) as Record<string, unknown>;
  return (
    typeof needs_update === 'boolean' &&
    typeof is_force === 'boolean' &&
    typeof latest_version === 'string'
  );
}

async function checkApkVersion(): Promise<ApkVersionCheck> {
  const currentVersion = await getInstalledApkVersion();
  if (platformName === 'web') {
    // A page is as new as its server: there is nothing to install.
    const result = { needs_update: false, is_force: false, latest_version: currentVersion };
    return { result, currentVersion };
  }
  try {
    const result: unknown = await ApiService.checkVersion(currentVersion, platformName);
    return isReply(result) ? { result, currentVersion } : null;
  } catch {
    return null;
  }
}

let shared: Promise<ApkVersionCheck> | null = null;

/** The check under way or the last one that succeeded; only else a new one. */
export function checkApkUpdateOnce(): Promise<ApkVersionCheck> {
  if (shared) return shared;
  const check = checkApkVersion().then((outcome) => {
    if (!outcome && shared === check) shared = null;
    return outcome;
  });
  shared = check;
  return check;
}

export function resetApkVersionCheckCache(): void {
  shared = null;
}

export function refreshApkVersionCheck(): Promise<ApkVersionCheck> {
  resetApkVersionCheckCache();
  return checkApkUpdateOnce();
}

export const shouldShowApkUpdate = ({ needs_update, is_force }: ApkVersionReply): boolean =>
  needs_update || is_force;

/** What the user's own check finds: a new package first, then a new script. */
export async function checkManualAppUpdate() {
  const apkCheck = await refreshApkVersionCheck();
  if (apkCheck && shouldShowApkUpdate(apkCheck.result)) {
    return { kind: 'apk' as const, check: apkCheck };
  }
  return { kind: 'ota' as const, apkCheck, otaStatus: await checkOtaUpdateStatus() };
}
