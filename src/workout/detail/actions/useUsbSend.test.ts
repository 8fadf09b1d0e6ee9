import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { usbStorage } from '#/platform/usbStorage';
import { useToast } from '#/shell/chrome/toastSurface';
import { useUsbSend } from './useUsbSend';

vi.mock('#/platform/usbStorage');
vi.mock('#/backend/files/serverFiles', () => ({
  fetchFile: async () => ({ path: '', blob: new Blob(['steps']) }),
}));

await loadAllTexts();

test('after a folder that takes no workouts, such as that of the rides, another one can be chosen', async () => {
  let folder: string | null = 'Activity';
  const writeFitFileToDevice = vi.fn(async () => ({ fileName: 'intervals.fit' }));
  vi.mocked(usbStorage).mockReturnValue({
    isFitnessDeviceConnected: async () => true,
    getPersistedTreeUri: async () => folder,
    clearPersistedTreeUri: async () => void (folder = null),
    requestSmartActivitiesAccess: async () => ({ treeUri: 'Garmin' }),
    probeStorageLayout: async (uri: string) =>
      uri === 'Garmin' ? { canWrite: true, writeFolderUri: 'NewFiles' } : { canWrite: false },
    writeFitFileToDevice,
  } as never);
  const workout = { id: 7, title: 'Intervals', structure: { structure: [{}] } } as never;
  const { result } = renderHook(() => ({ send: useUsbSend(workout), toast: useToast() }));
  const press = () => act(async () => result.current.send?.onPress());
  await press();
  await vi.waitFor(() => expect(result.current.toast?.text2).toBe(t('native.ne319994f8f3b')));
  await press();
  await vi.waitFor(() => expect(writeFitFileToDevice).toHaveBeenCalledOnce());
  expect(writeFitFileToDevice).toHaveBeenCalledWith('Garmin', 'intervals.fit', btoa('steps'));
});
