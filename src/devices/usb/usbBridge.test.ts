import { expect, test, vi } from 'vitest';
import { usbStorage } from '#/platform/usbStorage';
import {
  copyFitFileToCache,
  ensureSmartTreeAccess,
  isFitnessDeviceConnected,
  listFitFiles,
  writeWorkoutToDevice,
} from './usbBridge';

vi.mock('#/platform/usbStorage');

const plug = (device: object | null) => vi.mocked(usbStorage).mockReturnValue(device as never);

test('a phone that shows no device says so', async () => {
  plug(null);
  expect(await isFitnessDeviceConnected()).toBe(false);
  await expect(listFitFiles('x')).rejects.toThrow('Garmin USB sync is only available on Android');
});

test('older modules and failing ones are asked too', async () => {
  plug({ isGarminConnected: async () => true });
  expect(await isFitnessDeviceConnected()).toBe(true);
  plug({ isFitnessDeviceConnected: () => Promise.reject(new Error('gone')) });
  expect(await isFitnessDeviceConnected()).toBe(false);
});

test('the user is asked for a folder once, or when he wants another one', async () => {
  const requestSmartActivitiesAccess = vi.fn(async () => ({ treeUri: 'new' }));
  plug({
    getPersistedTreeUri: async () => 'kept',
    clearPersistedTreeUri: () => Promise.reject(new Error('no')),
    requestSmartActivitiesAccess,
  });
  expect(await ensureSmartTreeAccess()).toBe('kept');
  expect(requestSmartActivitiesAccess).not.toHaveBeenCalled();
  expect(await ensureSmartTreeAccess(null, true)).toBe('new');
});

test('a name never leads out of the folder that the file is meant for', async () => {
  const copied = vi.fn(async (uri: string, name: string) => ({ uri, name }));
  const writeFitFileToDevice = vi.fn();
  plug({ copyFitFileToCache: copied, writeFitFileToDevice });
  await copyFitFileToCache('x', '../../databases/\u0000a.fit');
  await writeWorkoutToDevice('tree', '..\\..', 'AA==');
  expect(copied).toHaveBeenCalledWith('x', 'a.fit');
  expect(writeFitFileToDevice).toHaveBeenCalledWith('tree', 'activity.fit', 'AA==');
});
