/*
 * Drives a GarminReliable by hand: a helper builds it over a write function that records, and the
 * tests feed packets to receive, move a fake clock and compare what was written, returned or
 * reported as failed. The last test joins two channels over a link that loses packets, so that
 * sending, acknowledging and repeating have to work together.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { GarminReliable } from './reliable';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function open(size = 20, handle = 1) {
  const written: number[][] = [];
  const failed = vi.fn();
  const write = vi.fn(async (packet: Uint8Array) => void written.push([...packet]));
  return { channel: new GarminReliable(handle, size, write, failed), written, failed, write };
}

/** A packet from the device on handle 1. */
const packet = (acknowledged: number, number: number, ...payload: number[]) =>
  Uint8Array.of(0x90 | (acknowledged >> 2), ((acknowledged & 3) << 6) | number, ...payload);

it('cuts what it sends into numbered packets', () => {
  const { channel, written } = open(20, 9);
  // No bytes make no packet, so number 0 is left for the first 18 of the 37 bytes. Handle 9 shows
  // as 0x90 because only its lowest three bits are sent.
  channel.send(new Uint8Array());
  channel.send(new Uint8Array(37).fill(5));
  expect(written.map(([first, second, ...payload]) => [first, second, payload.length])).toEqual([
    [0x90, 0, 18],
    [0x90, 1, 18],
    [0x90, 2, 1],
  ]);
});

it('keeps 32 packets on their way, and no acknowledgement of others moves that', () => {
  const { channel, written } = open(3);
  channel.send(new Uint8Array(33));
  expect(written).toHaveLength(32);
  // Expecting 40 would settle 40 packets while only 32 are out, so it is ignored. Expecting 1
  // settles number 0 and makes room for the 33rd.
  channel.receive(packet(40, 0));
  expect(written).toHaveLength(32);
  channel.receive(packet(1, 0));
  expect(written.at(-1)).toEqual([0x90, 32, 0]);
});

it('hands out each payload once and in order', () => {
  const { channel, written } = open();
  expect(channel.receive(packet(0, 0, 7))).toEqual(Uint8Array.of(7));
  expect(channel.receive(packet(0, 0, 7))).toBeUndefined();
  expect(channel.receive(packet(0, 2, 9))).toBeUndefined();
  expect(written).toEqual([
    [0x90, 0x40],
    [0x90, 0x40],
  ]);
  expect(channel.receive(packet(0, 1, 8))).toEqual(Uint8Array.of(8));
  // Number 2 is due here, so only the handle, 2 instead of 1, keeps this packet out.
  expect(channel.receive(Uint8Array.of(0xa0, 2, 8))).toBeUndefined();
});

it('acknowledges after a moment, or at once when much has come', () => {
  const { channel, written } = open();
  for (let number = 0; number < 4; number += 1) channel.receive(packet(0, number, 1));
  vi.advanceTimersByTime(19);
  expect(written).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(written).toEqual([[0x91, 0]]);
  // Number 8 is the fifth since the last acknowledgement, so the answer does not wait for the
  // timer. Expecting 9 puts 2 into the first byte and 1 into the top bits of the second.
  for (let number = 4; number < 9; number += 1) channel.receive(packet(0, number, 1));
  expect(written).toEqual([
    [0x91, 0],
    [0x92, 0x40],
  ]);
  vi.advanceTimersByTime(1000);
  expect(written).toHaveLength(2);
});

it('repeats what is not acknowledged, more and more rarely, and gives up', () => {
  const { channel, written, failed } = open();
  const times: number[] = [];
  const start = Date.now();
  channel.send(Uint8Array.of(1));
  // The waits are 1, 2, 4, 8 and three times 16 seconds, so the last one ends at 63, just after
  // the final check in this loop.
  for (let second = 0; second < 63; second += 1) {
    while (times.length < written.length) times.push((Date.now() - start) / 1000);
    expect(failed).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1000);
  }
  expect(times).toEqual([0, 1, 3, 7, 15, 31, 47]);
  expect(failed).toHaveBeenCalledExactlyOnceWith(new Error('GARMIN_RELIABLE_TIMEOUT'));
  expect(() => channel.send(Uint8Array.of(1))).toThrow('DEVICE_DISCONNECTED');
});

it('fails once with the error of a write, and not after its end', async () => {
  const { channel, failed, write } = open();
  const lost = new Error('lost');
  write.mockRejectedValue(lost);
  channel.send(new Uint8Array(40));
  await vi.advanceTimersByTimeAsync(0);
  expect(failed).toHaveBeenCalledExactlyOnceWith(lost);

  const other = open();
  other.write.mockRejectedValue(lost);
  other.channel.send(Uint8Array.of(1));
  // The rejection reaches its handler only after this call, and finds the channel closed.
  other.channel.close();
  await vi.advanceTimersByTimeAsync(100_000);
  expect(other.failed).not.toHaveBeenCalled();
});

it('refuses more than it can hold', () => {
  const { channel } = open();
  expect(() => channel.send(new Uint8Array(1024 * 1024 + 1))).toThrow('GARMIN_RELIABLE_SIZE');
});

it('brings everything over a link that loses packets both ways', async () => {
  const received: number[] = [];
  let chance = 1;
  // The target is a function because near is built before far exists. A lost packet still counts
  // as written, so only the missing acknowledgement reveals it. The fixed start value makes the
  // losses the same in each run.
  const carry = (to: () => GarminReliable) => async (sent: Uint8Array) => {
    chance = (chance * 16807) % 2147483647;
    if (chance % 7 === 0) return;
    setTimeout(() => received.push(...(to().receive(sent) ?? [])), 5);
  };
  const failed = vi.fn();
  const near: GarminReliable = new GarminReliable(
    3,
    20,
    carry(() => far),
    failed,
  );
  const far: GarminReliable = new GarminReliable(
    3,
    20,
    carry(() => near),
    failed,
  );
  const sent = Array.from({ length: 5000 }, (_, at) => (at * 31) % 251);
  // At 18 bytes each this takes 278 packets, so the numbers start again from 0 four times.
  near.send(Uint8Array.from(sent));
  await vi.advanceTimersByTimeAsync(300_000);
  expect(failed).not.toHaveBeenCalled();
  expect(received).toEqual(sent);
});
