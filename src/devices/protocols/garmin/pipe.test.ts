/*
 * Drives the file pipe with notifications made by hand and looks at what it writes, reports and
 * finally returns. A transfer runs through registration, the request for the file, three zero
 * bytes, the data and the closing of the handle. The tests go that way with plain and with
 * numbered packets, then break it off at various points. Time is faked, so the limit on silence
 * can be tried without waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { GarminMlPipe } from './pipe';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const tag = [2, 0, 0, 0, 0, 0, 0, 0];
/**
 * Bytes 24 and 32 are the file service, 8216 with its low byte first; the tail starts at byte 12
 * with a status or a handle.
 */
const control = (type: number, ...tail: number[]) =>
  Uint8Array.of(0, type, ...tag, 24, 32, ...tail);
const data = (...values: number[]) => Uint8Array.from(values);
/**
 * Handle 5 and the three zero bytes that must come before the file.
 */
const opening = data(5, 0, 0, 0);

function begin() {
  const written: number[][] = [];
  const write = vi.fn(async (packet: Uint8Array) => void written.push([...packet]));
  const pipe = new GarminMlPipe(write);
  const abort = new AbortController();
  const progress = vi.fn();
  const file = pipe.receive(0x1234, abort.signal, progress);
  // Marks the promise as handled, so a transfer that fails before a test looks at it is not
  // reported as an unhandled rejection.
  file.catch(() => undefined);
  const take = async (...notifications: Uint8Array[]) => {
    const taken: boolean[] = [];
    // One after the other, as the pipe's state after one notification decides what the next one
    // means.
    for (const notification of notifications) taken.push(await pipe.message(notification));
    return taken;
  };
  return { pipe, abort, progress, file, written, write, take };
}

it('asks for a file on a handle of its own and joins what comes', async () => {
  const { pipe, progress, file, written, take } = begin();
  await expect(pipe.receive(1, new AbortController().signal, progress)).rejects.toThrow(
    'GARMIN_TRANSFER_BUSY',
  );
  // The registration comes twice with the same handle, yet the file is asked for only once.
  await take(control(1, 0, 5, 0), control(1, 0, 5, 0), opening, data(5, 1, 2));
  expect(written).toEqual([
    [0, 0, ...tag, 24, 32, 2],
    [5, 0, 0, 0x34, 0x12, 0, 0],
  ]);
  // Messages and other channels are for others.
  expect(await take(data(4, 9), Uint8Array.of(0, 1, ...tag, 1, 0, 0, 4, 0))).toEqual([
    false,
    false,
  ]);
  expect(await take(data(5, 3), control(3, 5, 0))).toEqual([true, true]);
  expect(await file).toEqual(data(1, 2, 3));
  // Progress gives the total so far, and the zero bytes before the file do not count.
  expect(progress.mock.calls).toEqual([[2], [3]]);
  expect(await take(data(5, 3))).toEqual([false]);
  // The device closed the handle itself, so the pipe sends no close of its own.
  expect(written).toHaveLength(2);
});

it('takes a file whose packets are numbered', async () => {
  const { file, written, take } = begin();
  await take(control(1, 0, 5, 1));
  // Numbered packets on handle 5 begin with 0x80 + 5 * 16 = 0xd0. The request follows the two
  // header bytes, without the handle byte of the plain form.
  expect(written.at(-1)).toEqual([0xd0, 0, 0, 0, 0x34, 0x12, 0, 0]);
  // The packet with 0x41 comes twice: the second is accepted as the pipe's own but adds nothing to
  // the file.
  const packets = [data(0xd0, 0x40, 0, 0, 0), data(0xd0, 0x41, 8), data(0xd0, 0x41, 8)];
  expect(await take(...packets, data(0xd0, 0x42, 9), control(3, 5, 0))).not.toContain(false);
  expect(await file).toEqual(data(8, 9));
});

it('begins the file again on a new handle', async () => {
  const { file, written, take } = begin();
  // The byte 1 that came on handle 5 is thrown away; had it stayed, the file would read 1, 1, 2.
  await take(control(1, 0, 5, 0), opening, data(5, 1), control(1, 0, 6, 0));
  expect(written.at(-1)).toEqual([6, 0, 0, 0x34, 0x12, 0, 0]);
  await take(data(6, 0, 0, 0), data(6, 1, 2), control(3, 6, 0));
  expect(await file).toEqual(data(1, 2));
});

// In order: a status other than 0, a reply without its last byte, four bytes where three zeros
// belong, a good end without any data, and a bad end after some.
it.each([
  ['GARMIN_PIPE_REGISTRATION', [control(1, 1, 5, 0)]],
  ['GARMIN_PIPE_REGISTRATION', [control(1, 0, 5)]],
  ['GARMIN_PIPE_HEADER', [control(1, 0, 5, 0), data(5, 0, 0, 0, 1)]],
  ['GARMIN_PIPE_TRUNCATED', [control(1, 0, 5, 0), opening, control(3, 5, 0)]],
  ['GARMIN_PIPE_TRUNCATED', [control(1, 0, 5, 0), opening, data(5, 1), control(3, 5, 1)]],
])('fails with %s', async (code, notifications) => {
  const { file, take } = begin();
  await take(...notifications);
  await expect(file).rejects.toThrow(code);
});

it('stops at the size no activity reaches', async () => {
  const { file, progress, take } = begin();
  // One byte more than the limit of (20 * 1024 + 64) * 1024 = 21,037,056, because the first 5 is
  // the handle. The file is then exactly full, and the next byte is too much.
  await take(control(1, 0, 5, 0), opening, new Uint8Array(21_037_057).fill(5));
  expect(progress).toHaveBeenLastCalledWith(21_037_056);
  await take(data(5, 1));
  await expect(file).rejects.toThrow('GARMIN_FILE_SIZE');
});

it('gives the handle back when the transfer is called off', async () => {
  const { abort, file, written, take } = begin();
  await take(control(1, 0, 5, 0));
  abort.abort();
  await expect(file).rejects.toThrow('DEVICE_CANCELLED');
  // Type 2 closes handle 5 on the device.
  expect(written.at(-1)).toEqual([0, 2, ...tag, 24, 32, 5]);

  const early = begin();
  early.abort.abort();
  await expect(early.file).rejects.toThrow('DEVICE_CANCELLED');
  // No handle was given yet, so there is nothing to close and only the registration was written.
  expect(early.written).toHaveLength(1);
});

it('waits as long as something comes', async () => {
  const { file, take } = begin();
  for (const next of [control(1, 0, 5, 0), opening, data(5, 1)]) {
    // Each pause ends a millisecond before the limit. Together they come to almost 90 seconds,
    // which passes only if every step starts the count anew.
    await vi.advanceTimersByTimeAsync(29_999);
    await take(next);
  }
  const failure = expect(file).rejects.toThrow('GARMIN_PIPE_TIMEOUT');
  await vi.advanceTimersByTimeAsync(30_000);
  await failure;
});

it('fails with the error of the link', async () => {
  const pipe = new GarminMlPipe(() => Promise.reject(new Error('lost')));
  await expect(pipe.receive(1, new AbortController().signal, vi.fn())).rejects.toThrow('lost');
  // A failed start must leave the pipe free, or the next transfer would be refused as busy.
  expect(pipe.pending).toBeUndefined();
});
