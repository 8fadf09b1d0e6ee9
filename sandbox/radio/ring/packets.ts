/*
 * Answers the ring's short requests, in which every packet has 16 bytes and ends in a checksum. A
 * request is checked first, then its command picks a report, and the day it asks for is looked up
 * in memory. Reports are either a numbered series of evenly spaced values or, for steps, one
 * packet per quarter of an hour.
 */
import { readU32, u16, u32 } from '../numbers.ts';
import { measured, type RingDay, type RingMemory, ringClock } from './week.ts';

const PACKET = 16;
const CONTENT = 13;
const NOTHING = 255;
const UNSUPPORTED = 0x80;
const DAY_S = 86_400;
const Command = { battery: 3, pulse: 21, stress: 55, variability: 57, steps: 67 };

const sum = (bytes: Uint8Array) => bytes.reduce((total, byte) => total + byte, 0) % 256;

/**
 * There is room for 14 bytes of content; a fifteenth would be overwritten by the checksum. The sum
 * is taken while the last byte is still 0.
 */
function packet(command: number, ...content: number[]): Uint8Array {
  const bytes = new Uint8Array(PACKET);
  bytes.set([command, ...content]);
  bytes[PACKET - 1] = sum(bytes);
  return bytes;
}

/** A header, then the content in packets that count up. */
function series(command: number, minutes: number, content: number[]): Uint8Array[] {
  const count = Math.ceil(content.length / CONTENT);
  const packets = Array.from({ length: count }, (_, at) =>
    packet(command, at + 1, ...content.slice(at * CONTENT, (at + 1) * CONTENT)),
  );
  // The count includes the header: a day of pulse has 4 + 288 bytes, which fill 23 packets, so it
  // says 24.
  return [packet(command, 0, count + 1, minutes), ...packets];
}

/**
 * Decimal digits in half a byte each: 26 becomes 38, which is 0x26.
 */
const bcd = (value: number) => Math.floor(value / 10) * 16 + (value % 10);

/** One packet for each quarter of an hour with steps in it. */
function walked(steps: readonly number[], day: number): Uint8Array[] {
  const date = new Date(day * DAY_S * 1000);
  const stamp = [date.getUTCFullYear() % 100, date.getUTCMonth() + 1, date.getUTCDate()].map(bcd);
  const quarters = [...steps.entries()].filter(([, count]) => count > 0);
  if (quarters.length === 0) return [packet(Command.steps, NOTHING)];
  const entries = quarters.map(([quarter, count], at) => {
    // Each takes two bytes and loses its fraction: 100 steps give 4, 100 and 75.
    const numbers = [count * 0.04, count, count * 0.75].flatMap((value) => [...u16(value)]);
    return packet(Command.steps, ...stamp, quarter, at, quarters.length, ...numbers);
  });
  return [packet(Command.steps, 240, quarters.length), ...entries];
}

const reports: Record<number, (held: RingDay, day: number, ago: number) => Uint8Array[]> = {
  [Command.pulse]: ({ pulse }, day) =>
    series(Command.pulse, 5, [...u32(day * DAY_S), ...measured(pulse, day)]),
  [Command.steps]: ({ steps }, day) => walked(measured(steps, day), day),
  [Command.variability]: ({ variability }, day, ago) =>
    series(Command.variability, 30, [ago, ...measured(variability, day)]),
  [Command.stress]: ({ stress }, day, ago) =>
    series(Command.stress, 30, [ago, ...measured(stress, day)]),
};

/** All that the ring says to a request of 16 bytes, and nothing to a damaged one. */
export function shortAnswer(memory: RingMemory, request: Uint8Array): Uint8Array[] {
  if (request.length !== PACKET || sum(request.subarray(0, -1)) !== request.at(-1)) return [];
  const [command = 0, ago = 0] = request;
  const report = reports[command];
  if (command === Command.battery) {
    return [packet(command, memory.battery, memory.charging ? 1 : 0)];
  }
  // The command comes back with its top bit set, so 57 is refused as 185.
  if (!report || memory.unknown.has(command)) return [packet(command | UNSUPPORTED)];
  const isPulse = command === Command.pulse;
  // Pulse is asked for by a time in seconds, everything else by the number of days ago.
  const day = isPulse ? Math.floor(readU32(request, 1) / DAY_S) : ringClock().day - ago;
  const held = memory.days.get(day);
  return held ? report(held, day, ago) : [packet(command, NOTHING)];
}
