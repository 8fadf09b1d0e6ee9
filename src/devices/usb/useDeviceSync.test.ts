import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { usbStorage } from '#/platform/usbStorage';
import { useDeviceSync } from './useDeviceSync';

vi.mock('#/platform/usbStorage');

test('a file that is still going up keeps its copy while another one ends', async () => {
  const cleanCache = vi.fn(async () => undefined);
  const files = ['a.fit', 'b.fit'].map((name) => ({ uri: name, name, size: 9, lastModified: 0 }));
  vi.mocked(usbStorage).mockReturnValue({
    cleanCache,
    getPersistedTreeUri: async () => 'folder',
    listFitFiles: async () => ({ folderName: 'Activity', files }),
    copyFitFileToCache: async (uri: string, name: string) => ({ uri, name, blob: new Blob() }),
  } as never);
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  const ends: (() => void)[] = [];
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockImplementation(
    () => new Promise((_, reject) => ends.push(() => reject(new Error('refused')))),
  );
  const options = { visible: true, userId: 7, autoStartSync: false, onSyncComplete: vi.fn() };
  const { result } = renderHook(() => useDeviceSync(options));
  await vi.waitFor(() => expect(result.current.rows).toHaveLength(2));

  await act(async () => {
    for (const row of result.current.rows) void result.current.retry(row);
  });
  await vi.waitFor(() => expect(ends).toHaveLength(2));
  await act(async () => ends[0]?.());
  expect(result.current.rows[0]?.status).toBe('error');
  expect(cleanCache).not.toHaveBeenCalled();
  await act(async () => ends[1]?.());
  expect(cleanCache).toHaveBeenCalledTimes(1);
});
