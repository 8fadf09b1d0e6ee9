// @vitest-environment node
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { sendHttp } from '#/backend/http/client';
import { persistAuthToken } from '#/backend/session/authSession';
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import type { openNodeFiles } from '#/platform/nodeFiles';
import { archivedDeviceWorkoutSize, deviceWorkoutPath, saveDeviceWorkout } from './archive';
import { enqueueDeviceWorkout } from './upload';

vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles')).openNodeFiles(),
}));
vi.mock('#/backend/http/client', async (load) => ({
  ...(await load<object>()),
  sendHttp: vi.fn(),
}));

const files = (await import('#/platform/files')).files as ReturnType<typeof openNodeFiles>;
afterAll(() => files.dispose());

const ride = fitFile([1, 2, 3, 4]);
const path = deviceWorkoutPath(7, 'garmin/../x/a.fit', 0);
const item = { filename: 'Ride.fit', size: ride.length };
const row = { id: '5', filename: 'RIDE.FIT', file_size: ride.length, status: 'processing' };
const answer = (data: unknown) => vi.mocked(sendHttp).mockResolvedValue({ data } as never);
const send = () => enqueueDeviceWorkout(7, path, item, () => true);

beforeEach(async () => {
  await persistAuthToken('token-of-a-user');
  await saveDeviceWorkout(path, ride);
});

test('a file is kept whole or not at all, whatever a device is called', async () => {
  expect(path).toMatch(/\/device-workouts\/7\/ble-[0-9a-f]+\/0\.fit$/);
  await files.writeBytes(`${path}.partial`, Uint8Array.of(9));
  const longer = fitFile([1, 2, 3, 4, 5]);
  await expect(saveDeviceWorkout(path, longer.slice(1))).rejects.toThrow('IGP_FIT_HEADER');
  expect(await archivedDeviceWorkoutSize(path, ride.length)).toBe(ride.length);
  expect(await archivedDeviceWorkoutSize(path, 99)).toBeNull();
  await saveDeviceWorkout(path, longer);
  expect([await archivedDeviceWorkoutSize(path), await files.exists(`${path}.partial`)]).toEqual([
    longer.length,
    false,
  ]);
  await files.writeBytes(
    path,
    longer.map((byte, at) => (at === 15 ? byte ^ 1 : byte)),
  );
  expect(await archivedDeviceWorkoutSize(path)).toBeNull();
});

test.each<[string, unknown, boolean]>([
  ['a row in the answer', { imports: [row] }, true],
  ['a row in its data', { data: { imports: [row] } }, true],
  ['a row without a size', { imports: [{ ...row, file_size: null }] }, true],
  ['no row', { imports: [] }, false],
  ['a row without an id', { imports: [{ ...row, id: 0 }] }, false],
  ['a failure beside the row', { imports: [row], failed_count: 1 }, false],
  ['another file', { imports: [{ ...row, filename: 'other.fit' }] }, false],
  ['another size', { imports: [{ ...row, file_size: 1 }] }, false],
])('an upload is judged by %s', async (_, data, confirmed) => {
  answer(data);
  if (confirmed) expect(await send()).toMatchObject({ id: 5, status: 'processing' });
  else await expect(send()).rejects.toThrow('DEVICE_UPLOAD_RECEIPT');
});

test('an upload that ends under another session counts for nothing', async () => {
  vi.mocked(sendHttp).mockImplementation(async () => {
    await persistAuthToken('token-of-another');
    return { data: { imports: [row] } } as never;
  });
  await expect(send()).rejects.toThrow('DEVICE_CANCELLED');
});

test('a file that was lost from the phone is not uploaded', async () => {
  await files.remove(path);
  await expect(send()).rejects.toThrow('IGP_FIT_CRC');
});
