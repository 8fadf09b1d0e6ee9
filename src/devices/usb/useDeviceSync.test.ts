import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { usbStorage } from '#/platform/usbStorage';
import { useDeviceSync } from './useDeviceSync';

vi.mock('#/platform/usbStorage');

/** A plugged-in device with these files, none of which the server has. */
function plug(names: string[], cleanCache = async () => undefined) {
  const files = names.map((name) => ({ uri: name, name, size: 9, lastModified: 0 }));
  vi.mocked(usbStorage).mockReturnValue({
    cleanCache,
    getPersistedTreeUri: async () => 'folder',
    listFitFiles: async () => ({ folderName: 'Activity', files }),
    copyFitFileToCache: async (uri: string, name: string) => ({ uri, name, blob: new Blob() }),
  } as never);
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
}

test('a file that is still going up keeps its copy while another one ends', async () => {
  const cleanCache = vi.fn(async () => undefined);
  plug(['a.fit', 'b.fit'], cleanCache);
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

test('the first files of a user go up when he says so, later ones by themselves', async () => {
  plug(['a.fit']);
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({});
  const plugIn = async (userId: number) => {
    const options = { visible: true, userId, autoStartSync: true, onSyncComplete: vi.fn() };
    const { result } = renderHook(() => useDeviceSync(options));
    await vi.waitFor(() => expect(result.current.rows).toHaveLength(1));
    await act(async () => undefined);
    return result;
  };
  const first = await plugIn(7);
  expect(upload).not.toHaveBeenCalled();
  await act(() => first.current.start());
  expect(upload).toHaveBeenCalledTimes(1);
  await plugIn(7);
  await vi.waitFor(() => expect(upload).toHaveBeenCalledTimes(2));
  await plugIn(8);
  expect(upload).toHaveBeenCalledTimes(2);
});

test('the sheet stays open with the files that did not go up', async () => {
  plug(['a.fit', 'b.fit', 'c.fit']);
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({});
  upload.mockRejectedValueOnce(new Error('refused')).mockRejectedValueOnce(new Error('refused'));
  const onSyncComplete = vi.fn();
  const options = { visible: true, userId: 7, autoStartSync: false, onSyncComplete };
  const { result } = renderHook(() => useDeviceSync(options));
  await vi.waitFor(() => expect(result.current.rows).toHaveLength(3));
  await act(() => result.current.start());
  expect(result.current.rows.map(({ status }) => status)).toEqual(['error', 'error', 'queued']);
  expect(onSyncComplete).not.toHaveBeenCalled();
  await act(() => result.current.start());
  expect(onSyncComplete).toHaveBeenCalledWith(2);
});
