import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { persistAuthToken } from '#/backend/session/authSession';
import { usbStorage } from '#/platform/usbStorage';
import { outbox } from '#/rides/outbox';
import { typedFit } from '../protocols/fit/fit.fixture';
import { useDeviceSync } from './useDeviceSync';

vi.mock('#/platform/usbStorage');

afterEach(() => {
  cleanup();
  outbox.clear();
});

let devices = 0;

/** A plugged-in device with these files, none of which the server has. */
function plug(names: string[]) {
  devices += 1;
  const content = new Blob([new Uint8Array(devices)]);
  const files = names.map((name) => ({ uri: name, name, size: devices, lastModified: 0 }));
  vi.mocked(usbStorage).mockReturnValue({
    getPersistedTreeUri: async () => 'folder',
    listFitFiles: async () => ({ folderName: 'Activity', files }),
    copyFitFileToCache: async (uri: string, name: string) => ({ uri, name, blob: content }),
  } as never);
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
}

test('files leave the device at once, and go up by themselves when its sheet is closed', async () => {
  plug(['a.fit', 'b.fit']);
  const answers: (() => void)[] = [];
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockImplementation(() => new Promise((resolve) => answers.push(() => resolve({}))));
  const options = { visible: true, userId: 6, autoStartSync: false, onSyncComplete: vi.fn() };
  const { result, unmount } = renderHook(() => useDeviceSync(options));
  await waitFor(() => expect(result.current.rows).toHaveLength(2));
  await act(async () => void result.current.start());
  await waitFor(() => expect(answers).toHaveLength(1));
  expect(result.current.rows.map(({ status }) => status)).toEqual(['uploading', 'uploading']);
  unmount();
  answers[0]?.();
  await waitFor(() => expect(upload).toHaveBeenCalledTimes(2));
  // Whoever signs in next waits for it.
  answers[1]?.();
});

test('the first files of a user go up when he says so, later ones by themselves', async () => {
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({});
  const plugIn = async (userId: number, name: string) => {
    plug([name]);
    const options = { visible: true, userId, autoStartSync: true, onSyncComplete: vi.fn() };
    const { result } = renderHook(() => useDeviceSync(options));
    await waitFor(() => expect(result.current.rows).toHaveLength(1));
    await act(async () => undefined);
    return result;
  };
  const first = await plugIn(7, 'a.fit');
  expect(upload).not.toHaveBeenCalled();
  await act(() => first.current.start());
  expect(upload).toHaveBeenCalledTimes(1);
  await plugIn(7, 'b.fit');
  await waitFor(() => expect(upload).toHaveBeenCalledTimes(2));
  await plugIn(8, 'c.fit');
  expect(upload).toHaveBeenCalledTimes(2);
});

test('the sheet stays open with the files that did not go up', async () => {
  plug(['a.fit', 'b.fit', 'c.fit']);
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({});
  upload.mockRejectedValueOnce(new Error('refused')).mockRejectedValueOnce(new Error('refused'));
  const onSyncComplete = vi.fn();
  const options = { visible: true, userId: 7, autoStartSync: false, onSyncComplete };
  const { result } = renderHook(() => useDeviceSync(options));
  await waitFor(() => expect(result.current.rows).toHaveLength(3));
  await act(() => result.current.start());
  expect(result.current.rows.map(({ status }) => status)).toEqual(['error', 'error', 'queued']);
  expect(onSyncComplete).not.toHaveBeenCalled();
  await act(() => result.current.start());
  expect(onSyncComplete).toHaveBeenCalledWith(2);
});

test('what a watch keeps beside its rides stays there, and is not looked at again', async () => {
  const kinds = { 'ride.fit': 4, 'settings.fit': 2, 'unsaid.fit': 255 };
  plug(Object.keys(kinds));
  const contents = new Map(
    Object.entries(kinds).map(([name, type]) => [name, new Blob([typedFit(type)])]),
  );
  const copy = vi.fn(async (uri: string, name: string) => ({
    uri,
    name,
    blob: contents.get(name),
  }));
  Object.assign(usbStorage() ?? {}, { copyFitFileToCache: copy });
  const answer = Promise.withResolvers<object>();
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockReturnValue(answer.promise);
  const onSyncComplete = vi.fn();
  const options = { visible: true, userId: 7, autoStartSync: false, onSyncComplete };
  const { result } = renderHook(() => useDeviceSync(options));
  const names = () => result.current.rows.map(({ name }) => name);
  await waitFor(() => expect(names()).toEqual(Object.keys(kinds)));
  await act(async () => void result.current.start());
  await waitFor(() => expect(result.current.run).toEqual({ total: 2, uploaded: 0 }));
  answer.resolve({});
  await waitFor(() => expect(onSyncComplete).toHaveBeenCalledWith(2));
  expect(names()).toEqual(['ride.fit', 'unsaid.fit']);
  expect(upload).toHaveBeenCalledTimes(2);
  await act(() => result.current.list());
  expect(names()).toEqual(['ride.fit', 'unsaid.fit']);
});

test('files that are still on the device when somebody else signs in stay there', async () => {
  plug(['a.fit', 'b.fit']);
  const usb = usbStorage();
  const copied = Promise.withResolvers<never>();
  const copy = vi.fn(() => copied.promise);
  Object.assign(usb ?? {}, { copyFitFileToCache: copy });
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({});
  const options = { visible: true, userId: 7, autoStartSync: false, onSyncComplete: vi.fn() };
  const { result } = renderHook(() => useDeviceSync(options));
  await waitFor(() => expect(result.current.rows).toHaveLength(2));
  await act(async () => {
    const run = result.current.start();
    await persistAuthToken('token-of-the-next-user');
    copied.resolve({ uri: 'a.fit', name: 'a.fit', blob: new Blob(['ride']) } as never);
    await run;
  });
  expect(copy).toHaveBeenCalledOnce();
  expect(upload).not.toHaveBeenCalled();
});

test('a ride that was deleted from the calendar can be brought there again, by a press', async () => {
  plug(['a.fit']);
  const done = { id: 1, filename: 'a.fit', status: 'processed', workout_id: 5 };
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockResolvedValue({ data: { imports: [done] } } as never);
  const options = { visible: true, userId: 7, autoStartSync: true, onSyncComplete: vi.fn() };
  const { result } = renderHook(() => useDeviceSync(options));
  const row = () => result.current.rows[0];
  await waitFor(() => expect(row()).toBeDefined());
  await act(() => result.current.start());
  expect(row()?.status).toBe('already_synced');

  outbox.clear();
  await act(() => result.current.list());
  expect(row()).toMatchObject({ status: 'pending', selected: false });
  act(() => result.current.toggle('a.fit'));
  await act(() => result.current.start());
  expect([upload.mock.calls.length, row()?.status]).toEqual([2, 'already_synced']);

  vi.spyOn(ApiService, 'getSyncedFitFiles').mockRejectedValue(new Error('away'));
  outbox.clear();
  await act(() => result.current.list());
  expect(row()?.status).toBe('already_synced');
});

test('the end of the session asks for no folder', async () => {
  const requestSmartActivitiesAccess = vi.fn(async () => null);
  vi.mocked(usbStorage).mockReturnValue({
    getPersistedTreeUri: async () => null,
    requestSmartActivitiesAccess,
  } as never);
  const options = { visible: true, autoStartSync: false, onSyncComplete: vi.fn() };
  const { rerender } = renderHook(
    ({ userId }: { userId?: number }) => useDeviceSync({ ...options, userId }),
    { initialProps: { userId: 7 } as { userId?: number } },
  );
  await waitFor(() => expect(requestSmartActivitiesAccess).toHaveBeenCalledTimes(1));
  rerender({});
  await act(async () => undefined);
  expect(requestSmartActivitiesAccess).toHaveBeenCalledTimes(1);
});
