import { t } from '#/locale/translate';
import { platformName } from '#/platform/device';
import { files } from '#/platform/files';
import {
  type DownloadProgress,
  downloadApk,
  findPackage,
  installApk,
  openExternalUpdateUrl,
  resolveUpdateDownloadUrl,
} from './apkDownload';
import type { ApkVersionReply } from './apkVersion';
import { getVersionBaseline } from './otaVersion';
import {
  buildTrustRules,
  isKnownSource,
  optionalText,
  refuseRelease,
  sourceOf,
} from './releaseTrust';

export interface UpdateProgress {
  phase: 'idle' | 'downloading' | 'installing' | 'error';
  progress: DownloadProgress;
  error: string | null;
}

export const idleUpdate: UpdateProgress = {
  phase: 'idle',
  progress: { bytesWritten: 0, contentLength: 0, percent: null },
  error: null,
};

/**
 * Whether the app downloads the package itself; else it opens a page or a store, or leaves a package that
 * nobody vouches for to the browser: Android installs it over the app only if it has the same publisher.
 */
export function installsInApp({ download_url, signature }: ApkVersionReply): boolean {
  const url = download_url?.trim();
  if (platformName !== 'android' || !url) return false;
  return buildTrustRules.publicKey ? Boolean(optionalText(signature)) : isKnownSource(url);
}

/** What the update sheet's main button does, one run at a time. */
export function createApkUpdate(show: (state: UpdateProgress) => void) {
  let run = {};
  let busy = false;

  async function update(data: ApkVersionReply, report: typeof show, isCurrent: () => boolean) {
    if (!installsInApp(data)) {
      report(idleUpdate);
      const url = resolveUpdateDownloadUrl(data.download_url, data.store_url);
      if (!url) throw new Error(t('native.n991e16ece9b4'));
      return openExternalUpdateUrl(url);
    }
    const url = data.download_url?.trim() ?? '';
    const version = data.latest_version;
    const sha256 = optionalText(data.sha256);
    const release = { url, version, baseline: getVersionBaseline(version) ?? '', sha256 };
    if (refuseRelease({ ...release, signature: optionalText(data.signature) })) {
      throw new Error(t('native.n958a985ac934'));
    }

    const isOffered = async (file: string) =>
      !sha256 || (await files.sha256(file)) === sha256.toLowerCase();
    let path = await findPackage(version);
    if (path) report({ ...idleUpdate, phase: 'installing' });
    if (!path || !(await isOffered(path))) {
      report({ ...idleUpdate, phase: 'downloading' });
      const source = await sourceOf(url).catch(() => {
        throw new Error(t('native.n40d3f3d51ea6'));
      });
      if (!isKnownSource(source)) {
        report(idleUpdate);
        return openExternalUpdateUrl(url);
      }
      path = await downloadApk(url, version, (progress) =>
        report({ ...idleUpdate, phase: 'downloading', progress }),
      );
      report({ ...idleUpdate, phase: 'installing' });
      if (!(await isOffered(path))) throw new Error(t('native.n40d3f3d51ea6'));
    }
    await installApk(path, isCurrent);
    report(idleUpdate);
  }

  return {
    /** Begins anew, for a sheet that is shown again; whatever still runs is no longer heard of. */
    reset(): void {
      run = {};
      busy = false;
      show(idleUpdate);
    },
    async start(data: ApkVersionReply): Promise<void> {
      if (busy) return;
      busy = true;
      const current = run;
      const isCurrent = () => run === current;
      const report = (state: UpdateProgress) => {
        if (isCurrent()) show(state);
      };
      try {
        await update(data, report, isCurrent);
      } catch (error) {
        const text = error instanceof Error ? error.message : t('native.n40d3f3d51ea6');
        report({ ...idleUpdate, phase: 'error', error: text });
      } finally {
        if (isCurrent()) busy = false;
      }
    },
  };
}

/** One change a line, without the marks that its author may have put before it. */
export const releaseNotes = (changelog: ApkVersionReply['changelog']): string[] =>
  (changelog ?? '')
    .split(/\r?\n/)
    .map((line) => line.trim().replace(/^[•*-]\s*/, ''))
    .filter(Boolean);
