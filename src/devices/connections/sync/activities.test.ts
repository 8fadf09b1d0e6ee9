/*
 * Runs `bringActivities` against a made-up device, phone and server whose delays pass on a fake
 * clock. `world` sets up the checkpoint, the API spies and the arrays that log what was fetched,
 * uploaded and stored; its `run` does one sync and turns the outcome, or a thrown error, into
 * something easy to compare. Tests change the mocks or the rows first, then call `run`, some of
 * them repeatedly to see what a later sync still does.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import type { SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { sleep } from '#/platform/sleep';
import { prepareFileRides } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import { bringActivities } from './activities';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { FileFaults } from './fileFaults';

const START = Date.UTC(2026, 11, 1);
/**
 * Each record adds one byte, so the size alone tells which ride a file is; the upload mock relies
 * on that.
 */
const content = (timestamp: number) => fitFile(Array.from({ length: timestamp }, () => 1));
const ride = (timestamp: number): DeviceWorkoutItem => ({
  timestamp,
  size: content(timestamp).length,
  filename: `ride-${timestamp}.fit`,
  startedAt: new Date(START + timestamp * 86_400_000).toISOString(),
});

/**
 * As the server lists it: the name is in capitals, and only `normalized_filename` equals the
 * device's name.
 */
const row = (item: DeviceWorkoutItem, changes: Partial<SyncedFitFile> = {}): SyncedFitFile => ({
  id: item.timestamp,
  filename: item.filename.toUpperCase(),
  normalized_filename: item.filename,
  file_size: item.size,
  start_time: null,
  status: 'processed',
  workout_id: 100 + item.timestamp,
  source: 'fit',
  error_message: null,
  ...changes,
});

/** The phone remembers what each of them has. */
let athleteId = 0;

beforeEach(async () => {
  await prepareFileRides();
  // A month after `START`, so the rides, one a day from 2 December, lie in the past.
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) });
  // Rides have the same names and sizes in every test; under the same athlete they would count as
  // saved already.
  athleteId += 1;
});
afterEach(() => {
  outbox.clear();
  vi.useRealTimers();
});

/**
 * Taken from the function because its parameter type isn't exported.
 */
type Parts = Parameters<typeof bringActivities>[0];

/** A device, a phone and a server that take their time. */
function world(count: number, changes: Partial<Parts> = {}) {
  const checkpoint: DeviceSyncCheckpoint = {
    device: { id: 'w', name: 'Watch', kind: 'garmin' },
    items: Array.from({ length: count }, (_, at) => ride(at + 1)),
    processed: [],
  };
  // Both `active` and `signal` come from this controller, so one abort reaches the two together.
  const stop = new AbortController();
  const rows: SyncedFitFile[] = [];
  const fetched: number[] = [];
  const uploaded: number[] = [];
  const saved: string[] = [];
  // Copies are handed out because the upload mock changes its rows in place later.
  const list = vi
    .spyOn(ApiService, 'getSyncedFitFiles')
    .mockImplementation(async () => rows.map((each) => ({ ...each })));
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockImplementation(async (form) => {
      await sleep(500);
      // Reads the ride back from the size: a file three bytes longer than an empty one is ride 3.
      const item = ride(Number(form.get('fit_file_size')) - content(0).length);
      uploaded.push(item.timestamp);
      const waiting = row(item, { status: 'processing', workout_id: null });
      rows.push(waiting);
      void sleep(1500).then(() => Object.assign(waiting, row(item)));
      return { data: { imports: [{ ...waiting }] } };
    });
  // Parts given to `run` win over those given to `world`. It never rejects on a failed sync: an
  // error becomes its stage, a space and its message, so one without a stage begins with the
  // space.
  const run = (own: Partial<Parts> = {}) => {
    const end = bringActivities({
      checkpoint,
      athleteId,
      faults: new FileFaults(),
      active: () => !stop.signal.aborted,
      signal: stop.signal,
      async receive({ timestamp }) {
        await sleep(3000);
        fetched.push(timestamp);
        return content(timestamp);
      },
      save: async (text) => void saved.push(text),
      progress: () => undefined,
      ...changes,
      ...own,
    }).then(
      ({ failure, ...outcome }) => ({
        ...outcome,
        failure: failure && [failure.stage, failure.message],
      }),
      (error) => `${error.stage ?? ''} ${error.message}`,
    );
    // The sync has to be under way before the clock moves, as its sleeps end only while the fake
    // time advances.
    return vi.advanceTimersByTimeAsync(400_000).then(() => end);
  };
  return { checkpoint, run, stop, rows, fetched, uploaded, saved, list, upload };
}

const WHOLE = { isLeft: false, waiting: false, refusals: [], failure: undefined };

test('files become workouts once, and the next sync neither fetches them nor asks or stores anything', async () => {
  const { run, fetched, uploaded, saved, list } = world(3);
  expect(await run()).toEqual(WHOLE);
  expect([fetched, uploaded]).toEqual([
    [1, 2, 3],
    [1, 2, 3],
  ]);
  outbox.clear();
  list.mockClear();
  saved.length = 0;
  expect(await run()).toEqual(WHOLE);
  expect([fetched.length, uploaded.length]).toEqual([3, 3]);
  // With every stage at saved, `bringActivities` returns before it reads the list or stores the
  // checkpoint.
  expect([list.mock.calls.length, saved.length]).toEqual([0, 0]);
});

test('a file that the server has, or works on, under whatever name, is not sent again', async () => {
  const { checkpoint, run, rows, fetched, uploaded } = world(4);
  const [named, byTime, underWay] = checkpoint.items as [
    DeviceWorkoutItem,
    DeviceWorkoutItem,
    DeviceWorkoutItem,
  ];
  // In seconds, and half a minute off: the two starts needn't be equal for the ride to be
  // recognised.
  const start_time = Date.parse(byTime.startedAt) / 1000 + 30;
  const working = row(underWay, { status: 'queued', workout_id: null });
  rows.push(
    row(named, { file_size: 0 }),
    row(byTime, { normalized_filename: 'x.fit', start_time }),
  );
  rows.push(working);
  // The sync has to wait these 20 seconds for the import under way, or its outcome wouldn't be
  // whole.
  void sleep(20_000).then(() => Object.assign(working, row(underWay)));
  expect(await run()).toEqual(WHOLE);
  expect([fetched, uploaded]).toEqual([[4], [4]]);
});

test('a slow list is waited for before anything is sent, and one that fails is done without', async () => {
  const slow = world(3);
  // The device is waited on for 1.5 seconds at most, so at 8 seconds the first file is on the
  // phone already, yet it must not have been sent.
  slow.list.mockImplementation(async () => {
    await sleep(8000);
    return slow.checkpoint.items.map((item) => row(item));
  });
  expect(await slow.run()).toEqual(WHOLE);
  expect(slow.uploaded).toEqual([]);

  // The second world has the same rides, which this athlete's phone now knows as saved.
  athleteId += 1;
  const broken = world(2);
  broken.list
    .mockRejectedValueOnce(new Error('offline'))
    .mockRejectedValueOnce(new Error('offline'));
  expect(await broken.run()).toEqual(WHOLE);
  expect(broken.uploaded).toEqual([1, 2]);
});

test.each<[string, Uint8Array, string]>([
  ['a size that no activity has', new Uint8Array(13), 'IGP_FILE_SIZE'],
  ['a damaged file', content(1).map((byte, at) => (at === 12 ? byte ^ 2 : byte)), 'IGP_FIT_CRC'],
])('%s keeps no other file away, and is left out of the next syncs', async (_, bytes, code) => {
  const { run, uploaded } = world(3);
  const faults = new FileFaults();
  // 13 bytes fall just below the smallest size allowed. The flipped bit leaves the length as it
  // was, so that file passes the size check and fails at the checksum.
  const fetch = vi.fn(async ({ timestamp }) => (timestamp === 1 ? bytes : content(timestamp)));
  const sync = () => run({ faults, receive: fetch });
  const outcome = { waiting: false, refusals: [code] };
  expect(await sync()).toEqual({ ...outcome, isLeft: true, failure: ['receive', code] });
  expect(uploaded).toEqual([2, 3]);
  expect(await sync()).toEqual({ ...outcome, isLeft: false, failure: ['receive', code] });
  expect(await sync()).toEqual({ ...outcome, isLeft: false, failure: undefined });
  // Three files in the first sync, the faulty one again in the second, none in the third: the
  // shared `faults` has put it aside by then.
  expect(fetch).toHaveBeenCalledTimes(4);
});

test('a lost device is told soon, though earlier files are still on their way, and its file comes last', async () => {
  const { checkpoint, run, uploaded } = world(3);
  const began = Date.now();
  let toldAfter = 0;
  const outcome = await run({
    async receive({ timestamp }) {
      if (timestamp === 1) return content(1);
      toldAfter = Date.now() - began;
      throw new Error('DEVICE_DISCONNECTED');
    },
  });
  expect(outcome).toMatchObject({ isLeft: true, failure: ['receive', 'DEVICE_DISCONNECTED'] });
  // The import of file 1 alone takes 500 + 1500 ms, so the device was asked for file 2 without
  // waiting for it.
  expect(toldAfter).toBeLessThan(2000);
  expect(checkpoint.items.map(({ timestamp }) => timestamp)).toEqual([1, 3, 2]);
  expect(uploaded).toEqual([1]);
});

test('a server that fails lets the files wait on the phone, from where they go without the device', async () => {
  const { run, upload, uploaded } = world(2);
  // Kept now, because the rejection below replaces the implementation.
  const take = upload.getMockImplementation() as typeof ApiService.uploadWorkoutFromCalendar;
  upload.mockRejectedValue(new ApiError('away', '/', { status: 503 }));
  const failure = ['processing', 'DEVICE_HTTP_503'];
  expect(await run()).toMatchObject({ isLeft: true, failure });
  upload.mockImplementation(take);
  const receive = vi.fn();
  outbox.pushAll();
  expect(await run({ receive })).toEqual(WHOLE);
  expect([receive.mock.calls.length, uploaded]).toEqual([0, [1, 2]]);
});

test('an import that takes too long is left to the next look', async () => {
  const { run, upload } = world(1);
  // Nothing gets into `rows` this way, so no later look finds a finished workout.
  upload.mockResolvedValue({ data: { imports: [row(ride(1), { status: 'processing' })] } });
  expect(await run()).toEqual({ ...WHOLE, isLeft: true, waiting: true });
});

test('a stop ends everything at once and keeps what was reached', async () => {
  const { run, stop, saved, fetched } = world(5);
  // At 3 seconds a file, this falls into the third. Its fetch still ends and is logged, but the
  // file isn't taken and the fourth is never asked for.
  void sleep(7000).then(() => stop.abort());
  expect(await run()).toBe(' DEVICE_CANCELLED');
  expect(fetched).toEqual([1, 2, 3]);
  // The last text stored is the one from before the first fetch; the stop skips the later store.
  expect(JSON.parse(saved.at(-1) ?? '')).toMatchObject({ items: { length: 5 } });
});

test('a phone that is full is told, before anything is fetched', async () => {
  const { run, fetched } = world(1);
  const save = async () => {
    throw new Error('No space');
  };
  // The checkpoint is stored before the device is asked for anything, and a failure there gets the
  // stage `archive`.
  expect(await run({ save })).toBe('archive No space');
  expect(fetched).toEqual([]);
});
