import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { files } from '#/platform/files';
import * as nativeModules from '#/platform/nativeModules';
import { runsPackageScript } from '#/platform/restart';
import {
  checkApkUpdateOnce,
  checkManualAppUpdate,
  getInstalledApkVersion,
  refreshApkVersionCheck,
  resetApkVersionCheckCache,
} from './apkVersion';
import { APK_VERSION_NAME } from './otaVersion';

const phone = vi.hoisted(() => ({ platformName: 'android' }));
vi.mock('#/platform/device', () => phone);
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
vi.mock('#/platform/restart', () => ({ runsPackageScript: vi.fn(() => false) }));
vi.mock('#/backend/api/apiService', () => ({ ApiService: { checkVersion: vi.fn() } }));
vi.mock('./otaUpdates', () => ({ checkOtaUpdateStatus: async () => ({ kind: 'up_to_date' }) }));

const ask = vi.mocked(ApiService.checkVersion);
const nativeVersion = `${files.documents}/ota/.native_version`;
const due = { needs_update: true, is_force: false, latest_version: '3.15.0' };

beforeEach(async () => {
  phone.platformName = 'android';
  resetApkVersionCheckCache();
  ask.mockReset();
  await files.remove(nativeVersion);
});
afterAll(() => files.remove(files.documents ?? ''));

test.each([
  ['3.14.80\n', '3.14.78', '3.14.80'],
  ['3.14-beta', '3.14.78', '3.14.78'],
  [null, 'unknown', APK_VERSION_NAME],
  [null, null, APK_VERSION_NAME],
])('the launcher says %j, the package %j: installed is %s', async (launcher, own, version) => {
  if (launcher) await files.writeText(nativeVersion, launcher);
  vi.spyOn(nativeModules, 'ownNativeModule').mockReturnValue(
    own === null ? null : ({ getVersionName: async () => own } as never),
  );
  expect(await getInstalledApkVersion()).toBe(version);
});

test('what an older package has left says nothing of the one whose own script runs', async () => {
  await files.writeText(nativeVersion, '3.12.40');
  vi.mocked(runsPackageScript).mockReturnValueOnce(true);
  expect(await getInstalledApkVersion()).toBe(APK_VERSION_NAME);
});

test('one check serves everyone until it failed or is asked for anew', async () => {
  ask.mockResolvedValueOnce({ ...due, needs_update: 'yes' as never }).mockResolvedValue(due);
  const both = [checkApkUpdateOnce(), checkApkUpdateOnce()];
  expect(await Promise.all(both)).toEqual([null, null]);
  const expected = { result: due, currentVersion: APK_VERSION_NAME };
  expect(await checkApkUpdateOnce()).toEqual(expected);
  expect(await checkApkUpdateOnce()).toEqual(expected);
  expect(ask).toHaveBeenCalledTimes(2);
  ask.mockRejectedValue(new Error('offline'));
  expect(await refreshApkVersionCheck()).toBeNull();
  expect(ask).toHaveBeenCalledTimes(3);
});

test('the user hears of a new package first, then of a new script', async () => {
  ask.mockResolvedValue(due);
  expect(await checkManualAppUpdate()).toMatchObject({ kind: 'apk', check: { result: due } });
  ask.mockRejectedValue(new Error('offline'));
  const otaStatus = { kind: 'up_to_date' };
  expect(await checkManualAppUpdate()).toEqual({ kind: 'ota', apkCheck: null, otaStatus });
});

test('a page has nothing to install', async () => {
  phone.platformName = 'web';
  expect(await checkManualAppUpdate()).toMatchObject({
    kind: 'ota',
    apkCheck: { result: { needs_update: false, is_force: false } },
  });
  expect(ask).not.toHaveBeenCalled();
});
