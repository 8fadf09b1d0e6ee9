/*
 * Plays whole exchanges between GarminFileTransfer and a scripted watch that answers requests by
 * calling transfer.message. The same helper serves directories and activities, as both are just
 * bytes behind an index. An activity item is got by listing a directory with one entry, and that
 * item is then downloaded from a second watch. Failures are provoked by spoiling a piece, by
 * handing in replies directly or by moving fake timers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { plainCrc, typedFit, u16, u32 } from '../fit/fit.fixture';
import { GarminFileTransfer } from './fileTransfer';
import { answerTo, scriptedWatch } from './watch.fixture';
import { validGarminWorkout } from './workoutItem';

const TIME = 1_000_000_000;
/**
 * Builds 16 bytes with little-endian numbers: index at 0, subtype at 3, file number 7 at 4, size
 * at 8 and time at 12.
 */
const entry = (index: number, size: number, time = TIME, subtype = 4) => [
  ...u16(index),
  ...[128, subtype, ...u16(7), 0, 0],
  ...u32(size),
  ...u32(time),
];
/**
 * The checksum covers the file from its first byte up to the end of this piece, because the
 * receiver carries its CRC on from piece to piece.
 */
const pieceOf = (file: Uint8Array, from: number, to: number) =>
  Uint8Array.from([0, ...u16(plainCrc(file.slice(0, to))), ...u32(from), ...file.slice(from, to)]);

/** A watch with one file behind every index, which it sends in pieces of 20 bytes. */
function watchWith(file: Uint8Array, spoil = (piece: Uint8Array) => piece) {
  const sendFrom = (at: number) => {
    // The answer to the last piece asks from the end of the file, and nothing more may follow it.
    if (at >= file.length) return;
    void transfer.message(5004, spoil(pieceOf(file, at, Math.min(at + 20, file.length))));
  };
  const watch = scriptedWatch(({ id, body }) => {
    if (id === 5007) void transfer.message(5000, answerTo(5007, 0));
    else if (id === 5002) {
      // The size has to be announced first: a piece that comes before it is turned away as
      // unasked.
      void transfer.message(5000, answerTo(5002, 0, 0, ...u32(file.length)));
      sendFrom(0);
    } else if (body[3] === 0) sendFrom((body[4] ?? 0) + (body[5] ?? 0) * 256);
  });
  const transfer = new GarminFileTransfer(watch.send);
  return { transfer, told: watch.told };
}

async function listed(...entries: number[][]) {
  const items = await watchWith(Uint8Array.from(entries.flat())).transfer.list();
  return items.map(({ fileIndex }) => fileIndex);
}

const activity = typedFit(4, 40);
async function activityItem(): Promise<DeviceWorkoutItem> {
  const directory = Uint8Array.from(entry(3, activity.length));
  return (await watchWith(directory).transfer.list())[0] as DeviceWorkoutItem;
}

// The fake clock also moves with real time, so a test that waits on a timer without advancing it
// still goes on.
beforeEach(
  () => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true }),
);
afterEach(() => void vi.useRealTimers());

it('lists activities under names that last', async () => {
  expect(await activityItem()).toEqual({
    fileIndex: 3,
    fileNumber: 7,
    wireTime: TIME,
    size: 65,
    timestamp: 1_631_065_600 * 65_536 + 3,
    startedAt: '2021-09-08T01:46:40.000Z',
    filename: 'garmin-1000000000-3-7-65.fit',
  });
  expect(await watchWith(new Uint8Array()).transfer.list()).toEqual([]);
  // Time 0 gives no start text, yet the timestamp still holds the 631,065,600 seconds between the
  // Unix and FIT epochs, times 65,536, plus index 1.
  expect((await watchWith(Uint8Array.from(entry(1, 99, 0))).transfer.list())[0]).toMatchObject({
    startedAt: '',
    timestamp: 41_357_515_161_600 + 1,
  });
});

it('puts the newest first, and leaves out what is no activity or cannot be fetched', async () => {
  // In turn: another subtype, an empty file, one byte more than 20 MiB, and index 0, which is the
  // directory itself.
  const others = [entry(4, 99, TIME, 5), entry(5, 0), entry(6, 20_971_521), entry(0, 99)];
  const twice = entry(1, 120);
  // Index 3 is a second newer; 1 and 2 share a time, so the higher index leads.
  expect(
    await listed(entry(1, 99), entry(2, 99), ...others, twice, entry(3, 99, TIME + 1)),
  ).toEqual([3, 2, 1]);
  await expect(listed([...entry(1, 99), 0])).rejects.toThrow('GARMIN_DIRECTORY');
});

it('fetches a file piece by piece and says how far it is', async () => {
  const { transfer, told } = watchWith(activity);
  const progress = vi.fn();
  const item = await activityItem();
  expect(await transfer.download(item, undefined, progress)).toEqual(activity);
  expect(progress.mock.calls.flat()).toEqual([20, 40, 60, 65]);
  expect(told[0]).toEqual({ id: 5002, body: [3, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0] });
  expect(told.at(-1)).toEqual({ id: 5000, body: [...u16(5004), 0, 0, ...u32(65)] });
});

// The piece that goes past the end has a right checksum and offset, but its 46 bytes from 20 reach
// 66 in a file of 65.
it.each([
  ['is damaged', (piece: Uint8Array) => piece.fill(1, 10, 11), 3, 'GARMIN_TRANSFER_CRC'],
  ['comes twice', () => pieceOf(activity, 0, 20), 4, 'GARMIN_TRANSFER_OFFSET'],
  ['is empty', () => pieceOf(activity, 20, 20), 4, 'GARMIN_TRANSFER_OFFSET'],
  [
    'goes on past the end',
    () => pieceOf(Uint8Array.of(...activity, 1), 20, 66),
    4,
    'GARMIN_TRANSFER_OFFSET',
  ],
])('fails when a piece %s, and tells the watch', async (_, spoil, status, code) => {
  // Byte 3 is the low byte of the offset, so only the piece at 20 is spoilt.
  const { transfer, told } = watchWith(activity, (piece) =>
    piece[3] === 20 ? spoil(piece) : piece,
  );
  await expect(transfer.download(await activityItem())).rejects.toThrow(code);
  expect(told.at(-1)?.body).toEqual([...u16(5004), 0, status, ...u32(20)]);
  // What still comes is turned away and harms nothing.
  await transfer.message(5004, pieceOf(activity, 20, 40));
  expect(told.at(-1)?.body).toEqual([...u16(5004), 0, 2, ...u32(0)]);
});

it('fails for a refusal, another size than listed, silence and a cancelled wish', async () => {
  const item = await activityItem();
  const transfer = new GarminFileTransfer(scriptedWatch().send);
  const refused = transfer.download(item);
  await expect(transfer.list()).rejects.toThrow('GARMIN_TRANSFER_BUSY');
  void transfer.message(5000, answerTo(5002, 0, 1, 0, 0, 0, 0));
  await expect(refused).rejects.toThrow('GARMIN_DOWNLOAD_REJECTED');

  const resized = transfer.download(item);
  void transfer.message(5000, answerTo(5002, 0, 0, ...u32(0)));
  await expect(resized).rejects.toThrow('GARMIN_FILE_SIZE');

  const unfiltered = transfer.list();
  void transfer.message(5000, answerTo(5007, 1));
  await expect(unfiltered).rejects.toThrow('GARMIN_FILTER_REJECTED');

  // The expectation is attached before the clock moves, so the rejection finds a handler waiting.
  const silent = expect(transfer.download(item)).rejects.toThrow('GARMIN_TRANSFER_TIMEOUT');
  await vi.advanceTimersByTimeAsync(30_000);
  await silent;

  const user = new AbortController();
  const cancelled = transfer.download(item, user.signal);
  user.abort();
  await expect(cancelled).rejects.toThrow('DEVICE_CANCELLED');
  await expect(transfer.download({ ...item, filename: 'other.fit' })).rejects.toThrow(
    'GARMIN_DIRECTORY',
  );
});

it('knows items that came back from storage changed', async () => {
  const item = await activityItem();
  expect(validGarminWorkout(JSON.parse(JSON.stringify(item)))).toBe(true);
  // Size 66 is plausible alone, but contradicts the 65 in the filename.
  for (const change of [{ fileIndex: 0 }, { size: 66 }, { wireTime: 1.5 }, { uuid: 'x' }]) {
    expect(validGarminWorkout({ ...item, ...change })).toBe(false);
  }
  expect(validGarminWorkout(null)).toBe(false);
});
