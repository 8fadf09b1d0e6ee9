/*
 * Follows an update from the press on the sheet to the system's installer, and checks the files
 * left behind, the calls made and the states reported. The download, the installer and fetch are
 * mocked, while the code of apkDownload between them runs as it is. Each sheet from openUpdate
 * pushes its states to shown, where the last entry tells how a run ended. The folder is emptied
 * before each test, but the maps inside apkDownload live on from one test to the next.
 */
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { t } from '#/locale/translate';
import type { Download } from '#/platform/download';
import { files } from '#/platform/files';
import { sha256Hex } from '#/platform/hash';
import * as links from '#/platform/links';
import { isUpdateOfThisApp, openPackage } from '#/platform/packageInstaller';
import { downloadApk, formatBytes, removeOldPackages } from './apkDownload';
import { createApkUpdate, idleUpdate, releaseNotes, type UpdateProgress } from './apkUpdate';
import type { ApkVersionReply } from './apkVersion';
import { buildTrustRules } from './releaseTrust';

// Runs ahead of the imports, so a module that reads the variable while loading finds it set. The
// host x is that of the offered address; "elsewhere" is not listed.
vi.hoisted(() => vi.stubEnv('EXPO_PUBLIC_UPDATE_HOSTS', 'x'));
const phone = vi.hoisted(() => ({ platformName: 'android', download: {} as Download }));
vi.mock('#/platform/device', () => phone);
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
// The wrapper looks up phone.download at each call, so a test can replace it after the modules
// have loaded.
vi.mock('#/platform/download', () => ({
  download: (...args: Parameters<Download>) => phone.download(...args),
}));
vi.mock('#/platform/packageInstaller', () => ({
  isUpdateOfThisApp: vi.fn(),
  openPackage: vi.fn(),
}));

const folder = `${files.documents}/apk_updates`;
/**
 * The space and the slash in the version become underscores in the file name, 3.15.0_beta_2, and
 * the spaces around the address have to be trimmed before it is opened.
 */
const offered: ApkVersionReply = {
  needs_update: true,
  is_force: false,
  latest_version: '3.15.0 beta/2',
  download_url: ' https://x/a.apk ',
};

let shown: UpdateProgress[];
const openUpdate = () => createApkUpdate((state) => void shown.push(state));

beforeEach(async () => {
  shown = [];
  phone.platformName = 'android';
  // Answers with the address it was asked for, like a request that was not led on to another one.
  vi.stubGlobal('fetch', async (url: string) => ({ url }));
  // Reports half of 1024 bytes, then writes the seven letters of "package", which is why bytes is
  // 7.
  phone.download = vi.fn<Download>(async (_, path, options) => {
    options?.onProgress?.(512, 1024);
    await files.writeText(path, 'package');
    return { status: 200, bytes: 7 };
  });
  vi.mocked(isUpdateOfThisApp).mockReset().mockResolvedValue(true);
  vi.mocked(openPackage).mockReset().mockResolvedValue();
  await files.remove(folder);
});
afterAll(() => files.remove(files.documents ?? ''));

test('a package is downloaded, handed over once, and those before it are deleted', async () => {
  await files.writeText(`${folder}/xelto-3.14.90.apk`, 'old');
  const [sheet, other] = [openUpdate(), openUpdate()];
  // Two taps on one sheet, and the same update offered by a second one.
  await Promise.all([sheet.start(offered), sheet.start(offered), other.start(offered)]);
  const path = `${folder}/xelto-3.15.0_beta_2.apk`;
  // The second sheet finds the file in the map of transfers and joins that download; at the
  // installer, handingOver lets both share one handover in the same way.
  expect(phone.download).toHaveBeenCalledOnce();
  expect(openPackage).toHaveBeenCalledExactlyOnceWith(path, 'XELTO Update');
  expect(await files.list(folder)).toEqual(['xelto-3.15.0_beta_2.apk']);
  expect(shown.map(({ progress }) => progress.percent)).toContain(50);
  expect(shown.at(-1)).toEqual(idleUpdate);
});

test('what waits to be installed stays until the app is as new', async () => {
  // The first is no newer than the app. The second doesn't end in .apk, so no version is read from
  // it and it goes too, however new it is.
  const names = ['xelto-3.14.76.apk', 'xelto-3.14.80.apk.part', 'xelto-3.15.0_beta_2.apk'];
  for (const name of names) await files.writeText(`${folder}/${name}`, 'package');
  await removeOldPackages('3.14.76');
  expect(await files.list(folder)).toEqual(['xelto-3.15.0_beta_2.apk']);
  // The beta of 3.15.0 doesn't count as newer than 3.15.0 itself, so it goes now.
  await removeOldPackages('3.15.0');
  expect(await files.list(folder)).toEqual([]);
});

test('a whole package is handed over once more, and only then downloaded again', async () => {
  const sheet = openUpdate();
  const downloads: number[] = [];
  // A download grants two turns and each handover takes one. Presses 1 and 2 use the first file;
  // press 3 finds no turn left and downloads again, which also serves press 4.
  for (let press = 1; press <= 4; press += 1) {
    await sheet.start(offered);
    downloads.push(vi.mocked(phone.download).mock.calls.length);
  }
  expect(openPackage).toHaveBeenCalledTimes(4);
  expect(downloads).toEqual([1, 1, 2, 2]);
  // The same version, published anew.
  await sheet.start({ ...offered, sha256: sha256Hex('another') });
  expect(phone.download).toHaveBeenCalledTimes(3);
});

test('what broke off on the way is never taken for a package', async () => {
  const whole = phone.download;
  // The four letters land under the .part name. The move to .apk comes after a complete transfer,
  // so the next start finds no package and downloads from the beginning.
  phone.download = async (_, path) => {
    await files.writeText(path, 'pack');
    throw new Error('The line is down');
  };
  const sheet = openUpdate();
  await sheet.start(offered);
  expect(shown.at(-1)).toMatchObject({ phase: 'error', error: 'The line is down' });
  phone.download = whole;
  await sheet.start(offered);
  expect(phone.download).toHaveBeenCalledOnce();
  expect(await files.readText(`${folder}/xelto-3.15.0_beta_2.apk`)).toBe('package');
});

test('the installer waits until the app is in front, and for nobody who has left', async () => {
  const turn = (state: DocumentVisibilityState) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  turn('hidden');
  const sheet = openUpdate();
  let run = sheet.start(offered);
  // This is the last call before handOver waits for the app to come to the front, so it marks the
  // moment when the installer is being held back.
  await vi.waitFor(() => expect(isUpdateOfThisApp).toHaveBeenCalledOnce());
  expect(openPackage).not.toHaveBeenCalled();
  turn('visible');
  await run;
  expect(openPackage).toHaveBeenCalledOnce();

  turn('hidden');
  // One turn is left from the first handover, so the same file is used again. The reset comes
  // during the wait, and handOver asks isWanted after it, not before.
  run = sheet.start(offered);
  await vi.waitFor(() => expect(isUpdateOfThisApp).toHaveBeenCalledTimes(2));
  sheet.reset();
  turn('visible');
  await run;
  expect(openPackage).toHaveBeenCalledOnce();
});

// Each row holds the reason, the changes to the offer, the expected message and a step that
// prepares the mocks. A 404 arrives as an ordinary result, not as a rejection, so the status
// itself has to stop the package. A wrong hash and a foreign app lead to the same message.
test.each<[string, Partial<ApkVersionReply>, string, () => void]>([
  [
    'the server has no such file',
    {},
    t('native.ne3a96f01fd44', { p0: 404 }),
    () => void (phone.download = async () => ({ status: 404, bytes: 9 })),
  ],
  ['it comes over plain http', { download_url: 'http://x/a' }, t('native.n958a985ac934'), () => {}],
  ['it is another file', { sha256: sha256Hex('other') }, t('native.n40d3f3d51ea6'), () => {}],
  [
    'it is another app',
    {},
    t('native.n40d3f3d51ea6'),
    () => void vi.mocked(isUpdateOfThisApp).mockResolvedValue(false),
  ],
])('nothing is installed when %s', async (_, changes, error, prepare) => {
  prepare();
  const sheet = openUpdate();
  await sheet.start({ ...offered, ...changes });
  // Comparing with idleUpdate also proves that no progress is left standing beside the error.
  expect(shown.at(-1)).toEqual({ ...idleUpdate, phase: 'error', error });
  expect(openPackage).not.toHaveBeenCalled();
  // The button works again.
  const before = shown.length;
  await sheet.start(offered);
  expect(shown.length).toBeGreaterThan(before);
});

// The two promises hold the download open: started tells that it has begun, and finished lets it
// end after the reset. Without the first, the reset could come too early to interrupt anything.
test('a sheet that is shown anew hears nothing of the run before', async () => {
  const started = Promise.withResolvers<void>();
  const finished = Promise.withResolvers<void>();
  phone.download = async (_, path) => {
    started.resolve();
    await finished.promise;
    await files.writeText(path, 'package');
    return { status: 200, bytes: 7 };
  };
  const sheet = openUpdate();
  const run = sheet.start(offered);
  await started.promise;
  sheet.reset();
  finished.resolve();
  await run;
  // The download still runs to its end, but its last report of 100 percent no longer reaches the
  // sheet.
  expect(shown.map(({ phase }) => phase)).toEqual(['downloading', 'idle']);
  expect(openPackage).not.toHaveBeenCalled();
});

// Each row holds the platform, the changes to the offer and the address that should be opened, or
// null for a refusal. On iOS even a package on a known host goes to the system. A blank
// download_url gives way to store_url, and a scheme other than https, market or itms-apps is
// refused.
test.each([
  ['ios', { download_url: 'https://x/a' }, 'https://x/a'],
  ['android', { download_url: ' https://elsewhere/a.apk' }, 'https://elsewhere/a.apk'],
  ['ios', { download_url: '', store_url: 'itms-apps://x/id1' }, 'itms-apps://x/id1'],
  ['android', { download_url: ' ', store_url: 'market://details?id=x' }, 'market://details?id=x'],
  ['android', { download_url: null, store_url: 'intent://evil' }, null],
  ['android', { download_url: null }, null],
])('outside the app on %s: %j', async (platform, changes, opened) => {
  phone.platformName = platform;
  const open = vi.spyOn(links, 'openAddress').mockResolvedValue();
  await openUpdate().start({ ...offered, ...changes });
  expect(open.mock.calls).toEqual(opened ? [[opened]] : []);
  expect(shown.at(-1)?.phase).toBe(opened ? 'idle' : 'error');
});

test('a build with a key leaves a package that isn’t signed to the browser', async () => {
  buildTrustRules.publicKey = 'key';
  // The rules are one object shared by the whole module, so a key left behind would change the
  // tests that follow.
  onTestFinished(() => void delete buildTrustRules.publicKey);
  const open = vi.spyOn(links, 'openAddress').mockResolvedValue();
  await openUpdate().start(offered);
  expect(open.mock.calls).toEqual([['https://x/a.apk']]);
  expect(phone.download).not.toHaveBeenCalled();
});

test('a package to which a known host leads on from elsewhere is left to the browser', async () => {
  vi.stubGlobal('fetch', async () => ({ url: 'https://elsewhere/a.apk' }));
  const open = vi.spyOn(links, 'openAddress').mockResolvedValue();
  await openUpdate().start(offered);
  // The browser gets the address that was offered, trimmed, not the one it led to.
  expect(open.mock.calls).toEqual([['https://x/a.apk']]);
  expect(phone.download).not.toHaveBeenCalled();
});

test('a store that the phone can’t open is spoken of in the user’s language', async () => {
  // openExternalUpdateUrl replaces whatever the system throws with its own translated message.
  vi.spyOn(links, 'openAddress').mockRejectedValue(new Error('No Activity found'));
  await openUpdate().start({ ...offered, download_url: null, store_url: 'market://details?id=x' });
  expect(shown.at(-1)).toMatchObject({ phase: 'error', error: t('native.n958a985ac934') });
});

test('without a known size there is no percentage', async () => {
  phone.download = async (_, path, options) => {
    // A length of -1 is not taken over, so the total stays 0 and percent null. The closing report
    // uses the final byte count for both sizes.
    options?.onProgress?.(300, -1);
    await files.writeText(path, 'package');
    return { status: 200, bytes: 7 };
  };
  const reports = vi.fn();
  await downloadApk('https://x/a', '1', reports);
  expect(reports.mock.calls).toEqual([
    [{ bytesWritten: 300, contentLength: 0, percent: null }],
    [{ bytesWritten: 7, contentLength: 7, percent: 100 }],
  ]);
});

test('sizes and release notes', () => {
  // 1536 / 1024 gives 1.5 KB, and 2097152 is exactly 2 × 1024², the first unit above KB. Zero and
  // NaN both become a dash.
  expect([0, Number.NaN, 512, 1536, 2097152].map(formatBytes)).toEqual([
    '—',
    '—',
    '512 B',
    '1.5 KB',
    '2.0 MB',
  ]);
  // Both kinds of line break split the notes, blank lines drop out, and a leading bullet, dash or
  // asterisk is removed with the spaces around it.
  expect(releaseNotes('• one\r\n\n -two\n* three')).toEqual(['one', 'two', 'three']);
  expect(releaseNotes(null)).toEqual([]);
});
