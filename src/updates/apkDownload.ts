import { t } from '#/locale/translate';
import { untilAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';
import { download } from '#/platform/download';
import { files } from '#/platform/files';
import { keepScreenOn } from '#/platform/keepAwake';
import { openAddress } from '#/platform/links';
import { isUpdateOfThisApp, openPackage } from '#/platform/packageInstaller';
import { steadyDownload } from '#/platform/steadyDownload';
import { isNewerVersion } from './otaVersion';

export interface DownloadProgress {
  bytesWritten: number;
  /** 0 as long as nobody knows it. */
  contentLength: number;
  percent: number | null;
}

type OnProgress = (progress: DownloadProgress) => void;

const REPORT_EVERY_MS = 250;

const folder = () => `${files.documents}/apk_updates`;

export const sanitizeVersionLabel = (label: string): string => label.replace(/[^\w.-]/g, '_');

const packageOf = (version: string): string =>
  `${folder()}/xelto-${sanitizeVersionLabel(version)}.apk`;

/** What isn't whole yet has a name of its own. */
const partOf = (path: string): string => `${path}.part`;

interface Transfer {
  result: Promise<string>;
  listeners: Set<OnProgress>;
}
/** By file: two sheets that offer the same version share one download. */
const transfers = new Map<string, Transfer>();

async function removePackages(isNeeded: (name: string) => boolean): Promise<void> {
  const names = await files.list(folder()).catch(() => []);
  for (const name of names) {
    const path = `${folder()}/${name}`;
    const isUnderWay = transfers.has(path.replace(/\.part$/, ''));
    if (!isUnderWay && !isNeeded(name)) await files.remove(path).catch(() => undefined);
  }
}

/** Deletes the packages that are no newer than the app; each is as large as the app itself. */
export const removeOldPackages = (installed: string): Promise<void> =>
  removePackages((name) => {
    const version = /^xelto-(.*)\.apk$/.exec(name)?.[1];
    return version !== undefined && isNewerVersion(version, installed);
  });

/** How often a package may still be handed over before it is fetched anew; once after a restart. */
const turnsLeft = new Map<string, number>();

/** The package of this version, if it lies here whole and is worth another try. */
export async function findPackage(version: string): Promise<string | null> {
  const path = packageOf(version);
  if (transfers.has(path) || turnsLeft.get(path) === 0) return null;
  return (await files.exists(path)) ? path : null;
}

/** Resolves with the path of the downloaded package. */
export function downloadApk(url: string, version: string, onProgress: OnProgress): Promise<string> {
  const path = packageOf(version);
  const running = transfers.get(path);
  if (running) {
    running.listeners.add(onProgress);
    return running.result;
  }
  const listeners = new Set([onProgress]);
  const report: OnProgress = (progress) => {
    for (const listener of listeners) listener(progress);
  };
  const letSleep = keepScreenOn();
  const result = transferPackage(url, path, report).finally(() => {
    transfers.delete(path);
    letSleep();
  });
  transfers.set(path, { result, listeners });
  return result;
}

async function transferPackage(url: string, path: string, report: OnProgress): Promise<string> {
  await files.makeDirectory(folder()).catch(() => undefined);
  await removePackages(() => false);
  await files.remove(path).catch(() => undefined);

  let total = 0;
  let reportedAt = Number.NEGATIVE_INFINITY;
  let complete = false;
  const { status, bytes } = await steadyDownload(download, url, partOf(path), {
    headers: { 'Accept-Encoding': 'identity' },
    onProgress(received, length) {
      if (Number.isFinite(length) && length > 0) total = length;
      if (complete || performance.now() - reportedAt < REPORT_EVERY_MS) return;
      reportedAt = performance.now();
      const bytesWritten = Number.isFinite(received) ? Math.max(0, received) : 0;
      const percent = total > 0 ? Math.min(99, Math.floor((bytesWritten / total) * 100)) : null;
      report({ bytesWritten, contentLength: total, percent });
    },
  });
  complete = true;
  if (status < 200 || status > 299) throw new Error(t('native.ne3a96f01fd44', { p0: status }));
  await files.move(partOf(path), path);
  turnsLeft.set(path, 2);
  report({ bytesWritten: bytes, contentLength: bytes, percent: 100 });
  return path;
}

let handingOver: Promise<void> | null = null;

/** Hands the package to the system's installer, one at a time. */
export function installApk(path: string, isWanted = () => true): Promise<void> {
  handingOver ??= handOver(path, isWanted).finally(() => {
    handingOver = null;
  });
  return handingOver;
}

async function handOver(path: string, isWanted: () => boolean): Promise<void> {
  if (platformName !== 'android') return;
  if (!(await files.exists(path))) throw new Error(t('native.na63f07ea5442'));
  if (!(await isUpdateOfThisApp(path))) {
    turnsLeft.set(path, 0);
    throw new Error(t('native.n40d3f3d51ea6'));
  }
  // Android opens nothing for an app that is away, and doesn't say so.
  await untilAppActive();
  if (!isWanted()) return;
  turnsLeft.set(path, (turnsLeft.get(path) ?? 1) - 1);
  await openPackage(path, 'XELTO Update');
}

/** The server names these addresses: nothing but a page or a store may come of them. */
const isPageOrStore = (url: string): boolean => /^(https|market|itms-apps):\/\//i.test(url);

export async function openExternalUpdateUrl(url: string): Promise<void> {
  const refuse = () => {
    throw new Error(t('native.n958a985ac934'));
  };
  if (!isPageOrStore(url)) refuse();
  // Phones that are asked beforehand deny stores that they do open.
  await openAddress(url).catch(refuse);
}

export const resolveUpdateDownloadUrl = (
  downloadUrl?: string | null,
  storeUrl?: string | null,
): string | null => downloadUrl?.trim() || storeUrl?.trim() || null;

export function formatBytes(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes <= 0) return '—';
  if (bytes < 1024) return `${bytes} B`;
  if (bytes < 1024 ** 2) return `${(bytes / 1024).toFixed(1)} KB`;
  return `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}
