/*
 * Runs the upload queue against a simulated device, phone and server, and checks what is fetched,
 * uploaded, retried and reported. `world` builds the three around one checkpoint and records what
 * happens; its `run` stands for one sync, and a second `run` on the same checkpoint for the next
 * one. Time is faked, so delays of minutes pass at once and the order of events is the same in
 * each run. Tests replace single options to make one part slow or let it fail.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import type { SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { sleep } from '#/platform/sleep';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { FileFaults } from './fileFaults';
import { executeDeviceWorkoutQueue, type QueueOptions } from './queue';

beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) }));
afterEach(() => void vi.useRealTimers());

const START = Date.UTC(2026, 11, 1);
/**
 * Small numbers serve as timestamps: ride 2 has 1002 bytes and starts two days after `START`.
 */
const ride = (timestamp: number): DeviceWorkoutItem => ({
  timestamp,
  size: 1000 + timestamp,
  filename: `ride-${timestamp}.fit`,
  startedAt: new Date(START + timestamp * 86_400_000).toISOString(),
});

const begun = (count: number): DeviceSyncCheckpoint => ({
  device: { id: 'w', name: 'Watch', kind: 'garmin' },
  items: Array.from({ length: count }, (_, at) => ride(at + 1)),
  processed: [],
});

/**
 * The raw name is in capitals, so that only the normalized one equals the item's name.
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

/** A device, a phone and a server that take their time. */
function world(checkpoint: DeviceSyncCheckpoint, changes: Partial<QueueOptions> = {}) {
  const stop = new AbortController();
  const rows: SyncedFitFile[] = [];
  const fetched: number[] = [];
  const uploaded: number[] = [];
  const saved: string[] = [];
  const looks: number[] = [];
  const ready = vi.fn();
  const options: QueueOptions = {
    active: () => !stop.signal.aborted,
    signal: stop.signal,
    // A file takes 3 s to arrive, 0.5 s to upload and 1.5 s more to become a workout: the first is
    // received at 3 s, uploaded at 3.5 s and processed at 5 s.
    async receive({ timestamp, size }) {
      await sleep(3000);
      fetched.push(timestamp);
      return size;
    },
    async enqueue(item) {
      await sleep(500);
      uploaded.push(item.timestamp);
      const waiting = row(item, { status: 'processing', workout_id: null });
      rows.push(waiting);
      void sleep(1500).then(() => Object.assign(waiting, row(item)));
      // A copy, as in `imports`: the later change of the row mustn't reach answers that were given
      // out before.
      return { ...waiting };
    },
    async imports() {
      looks.push(Date.now());
      return rows.map((each) => ({ ...each }));
    },
    save: async (text) => void saved.push(text),
    progress: () => undefined,
    ready,
    ...changes,
  };
  // An error becomes the text of its stage and message; without a stage, the text begins with a
  // space.
  const run = (own: Partial<QueueOptions> = {}) => {
    const end = executeDeviceWorkoutQueue(checkpoint, { ...options, ...own }).catch(
      (error) => `${error.stage ?? ''} ${error.message}`,
    );
    // Longer than the 300 s for which the queue follows imports, so that a run which gives up has
    // ended too. The clock moves on by these 400 s in each run.
    return vi.advanceTimersByTimeAsync(400_000).then(() => end);
  };
  return { run, stop, rows, fetched, uploaded, saved, looks, ready };
}

test('files become workouts once, and the next sync leaves them alone', async () => {
  const checkpoint = begun(3);
  const { run, fetched, uploaded, ready } = world(checkpoint);
  expect(await run()).toEqual({ waiting: false });
  expect([fetched, uploaded, checkpoint.processed]).toEqual([
    [1, 2, 3],
    [1, 2, 3],
    [1, 2, 3],
  ]);
  expect(ready).toHaveBeenCalledTimes(3);
  // All files are settled now, so nothing is uploaded, and the queue calls `ready` once by itself.
  expect(await run()).toEqual({ waiting: false });
  expect(uploaded).toHaveLength(3);
});

test('a file that the server has, or works on, under whatever name, is not sent again', async () => {
  const checkpoint = begun(4);
  const [named, byTime, underWay] = checkpoint.items as [
    DeviceWorkoutItem,
    DeviceWorkoutItem,
    DeviceWorkoutItem,
  ];
  const { run, rows, fetched, uploaded, ready } = world(checkpoint);
  // In seconds, and half a minute off: the second file is to be recognised by its time and size
  // under another name.
  const start_time = Date.parse(byTime.startedAt) / 1000 + 30;
  const working = row(underWay, { status: 'queued', workout_id: null });
  rows.push(
    row(named, { file_size: 0 }),
    row(byTime, { normalized_filename: 'x.fit', start_time }),
  );
  rows.push(working);
  void sleep(20_000).then(() => Object.assign(working, row(underWay)));
  expect(await run()).toEqual({ waiting: false });
  // The first two are known and the third is under way on the server, so the fourth alone is
  // fetched.
  expect([fetched, uploaded]).toEqual([[4], [4]]);
  // Only what has become a workout meanwhile is news.
  expect(ready).toHaveBeenCalledTimes(2);
});

test('uploads wait for a slow list, and go on without one that fails', async () => {
  const slow = world(begun(3));
  const imports = async () => {
    // Receiving begins after 1.5 s without the list, but uploads wait for it. When it comes at 8 s
    // it names all three files, so none is sent.
    await sleep(8000);
    return begun(3).items.map((item) => row(item));
  };
  expect(await slow.run({ imports })).toEqual({ waiting: false });
  expect(slow.uploaded).toEqual([]);

  // Fails the given number of times, then gives the rows. The queue reads the list up to three
  // times at first: after three failures it uploads without it, after two the third read still
  // prevents the uploads.
  const failing = (times: number, rows: SyncedFitFile[]) => async () => {
    times -= 1;
    if (times >= 0) throw new Error('offline');
    return rows;
  };
  const broken = world(begun(2));
  expect(await broken.run({ imports: failing(3, broken.rows) })).toEqual({ waiting: false });
  expect(broken.uploaded).toEqual([1, 2]);
  const disturbed = world(begun(2));
  const rows = begun(2).items.map((item) => row(item));
  expect(await disturbed.run({ imports: failing(2, rows) })).toEqual({ waiting: false });
  expect(disturbed.uploaded).toEqual([]);
});

const refusal = (status: number) => new ApiError('Refused', '/upload', { status });

// 13 bytes is one below the smallest size that is accepted. Both faults belong to the file itself,
// so receiving goes on with the next.
test.each<[string, Partial<QueueOptions>, string, number[]]>([
  [
    'a size that no activity has',
    { receive: async ({ timestamp, size }) => (timestamp === 1 ? 13 : size) },
    'receive IGP_FILE_SIZE',
    [2, 3],
  ],
  [
    'a damaged file',
    {
      async receive({ timestamp, size }) {
        if (timestamp === 1) throw new Error('IGP_FIT_CRC');
        return size;
      },
    },
    'receive IGP_FIT_CRC',
    [2, 3],
  ],
])('%s keeps no other file away', async (_, changes, message, others) => {
  const { run, uploaded } = world(begun(3), changes);
  expect(await run()).toBe(message);
  expect(uploaded).toEqual(others);
});

test('a file that the server refuses twice is set aside, and tried ever less often, but at every press', async () => {
  const checkpoint = begun(3);
  // Shared by the runs below; without it, each run would begin with an empty record of faults.
  const faults = new FileFaults();
  const tries: number[] = [];
  const { run, rows } = world(checkpoint);
  const enqueue: QueueOptions['enqueue'] = async (item) => {
    tries.push(item.timestamp);
    if (item.timestamp === 1) throw refusal(422);
    rows.push(row(item));
    return row(item);
  };
  const again = (by = faults) => run({ enqueue, faults: by });
  expect(await again()).toBe('processing Refused');
  expect(checkpoint.processed).toEqual([2, 3]);
  expect(await again()).toBe('processing Refused');
  expect(await again()).toEqual({ waiting: false });
  // All three in the first sync, the refused one again in the second, and none in the third.
  expect(tries).toEqual([1, 2, 3, 1]);
  const triesAfter = async (hours: number) => {
    vi.setSystemTime(Date.now() + hours * 3_600_000);
    await again();
    return tries.length;
  };
  // Two hours are enough after the second refusal but not after the third, when it takes the long
  // wait to bring a sixth try.
  expect([await triesAfter(2), await triesAfter(2), await triesAfter(200)]).toEqual([5, 5, 6]);
  const press = new FileFaults(true);
  // The press starts from the same record, with the last refusal only minutes old, and still tries
  // the file.
  Object.assign(press.record, faults.record);
  expect(await again(press)).toBe('processing Refused');
  expect(tries).toHaveLength(7);
});

test('what failed for another reason ends the uploads, and comes last in the next sync', async () => {
  const checkpoint = begun(3);
  const { run, uploaded } = world(checkpoint);
  const enqueue = async () => {
    // Unlike the 422 above, a 500 isn't held against the file: the uploads stop at the first one,
    // and that file is put behind the others.
    throw refusal(500);
  };
  expect(await run({ enqueue })).toBe('processing Refused');
  expect(await run()).toEqual({ waiting: false });
  expect(uploaded).toEqual([2, 3, 1]);
});

test('an import that fails later is told, and sent once more by the next sync', async () => {
  const checkpoint = begun(1);
  const { run, rows, uploaded } = world(checkpoint);
  const enqueue: QueueOptions['enqueue'] = async (item) => {
    uploaded.push(item.timestamp);
    // The upload is answered with `processing`, and the failure shows only in the list, so the
    // queue learns of it while following the import.
    rows.push(row(item, { status: 'failed', workout_id: null }));
    return row(item, { status: 'processing', workout_id: null });
  };
  expect(await run({ enqueue })).toBe('processing DEVICE_PROCESSING_FAILED');
  rows.length = 0;
  expect(await run()).toEqual({ waiting: false });
  expect(uploaded).toEqual([1, 1]);
});

test('a lost device is told soon, though the server still works on earlier files', async () => {
  const checkpoint = begun(3);
  const { run, looks } = world(checkpoint);
  const began = Date.now();
  const result = await run({
    async receive({ timestamp, size }) {
      if (timestamp === 2) throw new Error('DEVICE_DISCONNECTED');
      return size;
    },
    enqueue: async (item) => row(item, { status: 'processing', workout_id: null }),
  });
  expect(result).toBe('receive DEVICE_DISCONNECTED');
  // The first file's import never ends here. Waiting for it would take the full 300 s, but a lost
  // device cuts that short.
  expect((looks.at(-1) ?? 0) - began).toBeLessThan(5000);
});

test('an import that takes too long is left to the next sync, and is asked for ever less often', async () => {
  const { run, looks } = world(begun(1));
  const enqueue: QueueOptions['enqueue'] = async (item) =>
    row(item, { status: 'processing', workout_id: null });
  expect(await run({ enqueue })).toEqual({ waiting: true });
  // Looks come every 2 s, then every 5 s and at last every 10 s, which makes fewer than forty in
  // 300 s; a steady 2 s would make about 150.
  expect(looks.length).toBeLessThan(45);
});

test('a stop ends everything at once and keeps what was reached', async () => {
  const checkpoint = begun(5);
  const { run, stop, saved } = world(checkpoint);
  // At 7 s the second file has been uploaded at 6.5 s but isn't a workout yet, and the third is
  // still on its way.
  void sleep(7000).then(() => stop.abort());
  expect(await run()).toBe(' DEVICE_CANCELLED');
  expect(JSON.parse(saved.at(-1) ?? '')).toMatchObject({ received: [1, 2], processed: [1] });
});

test('a phone that is full is told, before anything is fetched', async () => {
  const { run, fetched } = world(begun(1));
  // The checkpoint is stored once before the loops begin, so a failure to store it ends the sync
  // at the `archive` stage.
  const save = async () => {
    throw new Error('No space');
  };
  expect(await run({ save })).toBe('archive No space');
  expect(fetched).toEqual([]);
});
