/*
 * Feeds hand-made bytes to the reader of long ring replies and to the parsers of nights, oxygen
 * and temperature. The first tests cover how notifications become frames and where that must stop.
 * The rest check what the payloads of such frames mean, including damaged and half-filled ones.
 */
import { expect, it } from 'vitest';
import { BigDataReply, sleepRequest } from './bigData';
import { parseSpo2History, parseSpo2Payload } from './oxygen';
import { parseSleepFrames } from './sleep';
import { parseTemperatureHistory } from './temperature';

/**
 * The length is little-endian, so 300 is written as 44, 1. The reader skips the 1 and 2 after it
 * without checking them.
 */
const frame = (id: number, payload: number[]) => [
  0xbc,
  id,
  payload.length & 255,
  payload.length >> 8,
  1,
  2,
  ...payload,
];

// The three frames take 306, 6 and 8 bytes. Pieces of 1 and 5 split even a header, while 1000
// brings everything at once.
it.each([1, 5, 20, 1000])('puts frames together from pieces of %i bytes', (size) => {
  const payloads = [Array.from({ length: 300 }, (_, at) => at % 256), [], [7, 8]];
  const bytes = payloads.flatMap((payload) => frame(39, payload));
  const reply = new BigDataReply(39);
  const complete: number[] = [];
  for (let at = 0; at < bytes.length; at += size) {
    const end = Math.min(bytes.length, at + size);
    if (reply.push(Uint8Array.from(bytes.slice(at, end)))) complete.push(end);
  }
  expect(reply.payloads.map((payload) => [...payload])).toEqual(payloads);
  expect(complete.at(-1)).toBe(bytes.length);
  // Only between two frames can the reply seem to be over.
  expect([306, 312, bytes.length]).toEqual(expect.arrayContaining(complete));
});

it('takes no other reply, and none without end', () => {
  const push = (bytes: number[]) => new BigDataReply(39).push(Uint8Array.from(bytes));
  expect(() => push(frame(42, [1]))).toThrow('Unexpected Big Data response');
  // The first frame is sound; the bytes after it fail because they don't begin with 0xbc.
  expect(() => push([...frame(39, [1]), 0, 39, 0, 0, 0, 0])).toThrow(
    'Unexpected Big Data response',
  );
  const reply = new BigDataReply(39);
  const longest = Uint8Array.from(frame(39, Array(0xffff).fill(0)));
  // Four payloads of 65,535 bytes make 262,140, just under the limit of 262,144, so the fifth is
  // the one that throws.
  for (let count = 0; count < 4; count += 1) reply.push(longest);
  expect(() => reply.push(longest)).toThrow('History exceeds bounded archive');
});

// R20 has to end the name or be followed by a space, underscore or hyphen. That is why R201 gets
// the common request of 7 bytes.
it.each([
  ['COLMI R20', 8],
  ['r20_1A2B', 8],
  ['R201', 7],
  ['', 7],
])('asks the ring "%s" for its nights in %i bytes', (name, length) => {
  expect(sleepRequest(name)).toHaveLength(length);
});

// In a night, 12 counts the bytes after it, and 0xc4 0xff is -60, the minutes before midnight. A
// payload begins with its number of nights; the night of day 1 has length 0 and is skipped.
it('reads the nights of all frames', () => {
  // From 23:00 to 07:00, with a stage of no length that rings fill up with.
  const night = [0, 12, 0xc4, 0xff, 0xa4, 0x01, 2, 200, 3, 160, 5, 20, 0, 0];
  const reply = [
    [2, 1, 0, ...night],
    [0],
    // A night without stages is none.
    [2, ...night.with(0, 3), 4, 4, 0, 0, 60, 0],
  ];
  const stages = [
    { stage: 'light', durationMin: 200 },
    { stage: 'deep', durationMin: 160 },
    { stage: 'awake', durationMin: 20 },
  ];
  expect(parseSleepFrames(reply.map((payload) => Uint8Array.from(payload)))).toEqual({
    nights: [0, 3].map((daysAgo) => ({ daysAgo, sleepStartMin: -60, sleepEndMin: 420, stages })),
  });
  expect(parseSleepFrames([Uint8Array.of(1, 0, 0)])).toBe('NO_SLEEP_DATA');
});

// The second record promises 6 bytes and has 5. The third has the 5 it promises, but stages come
// in pairs after the four bytes of start and end.
it.each([
  [[1, 0], 'Truncated sleep header'],
  [[1, 0, 6, 0, 0, 0, 0, 2], 'Truncated sleep record'],
  [[1, 0, 5, 0, 0, 0, 0, 2], 'Invalid sleep record length'],
  [[1, 0, 6, 0, 0, 0, 0, 9, 1], 'Unknown sleep stage'],
])('does not guess at damaged nights: %j', (payload, message) => {
  expect(() => parseSleepFrames([Uint8Array.from(payload)])).toThrow(message);
});

it('reads the oxygen of each hour', () => {
  // One byte for the day and 24 pairs make 49 bytes. Where one half of a pair is zero, the other
  // serves as both minimum and maximum.
  const day = [2, 98, 95, 0, 0, 97, 0, 0, 96, ...Array(40).fill(0)];
  const samples = [
    [0, 95, 98],
    [2, 97, 97],
    [3, 96, 96],
  ].map(([slot, spo2Min, spo2Max]) => ({ daysAgo: 2, slot, spo2Min, spo2Max }));
  // These 11 bytes are too few for another day and are ignored.
  const payload = Uint8Array.from([...day, ...Array(11).fill(99)]);
  expect(parseSpo2Payload(payload)).toEqual({ samples });
  // The cut falls inside the day, so the frames have to be joined before they are read.
  expect(parseSpo2History([payload.slice(0, 16), payload.slice(16)])).toEqual(samples);
  expect(parseSpo2Payload(payload.slice(0, 48))).toBe('NO_SPO2_DATA');
});

it('reads the temperature of each half-hour without what cannot be', () => {
  const now = new Date(2024, 4, 12, 15).getTime();
  const read = (...values: number[]) =>
    parseTemperatureHistory(Uint8Array.from([1, 0, ...values, ...Array(48 - values.length)]), now);
  // A raw value is tenths of a degree above 20, so 150 means 35 and 220 means 42.
  const sample = (slot: number, raw: number, celsius: number) => {
    const timestamp = new Date(2024, 4, 11, 0, 30 * slot).toISOString();
    return { daysAgo: 1, slot, intervalMinutes: 30, timestamp, raw, celsius };
  };
  // 50 would be 25 degrees and 221 would be 42.1; both are dropped, yet the later slot keeps its
  // number.
  expect(read(150, 50, 255, 221, 220)).toEqual({
    samples: [sample(0, 150, 35), sample(4, 220, 42)],
  });
  expect(read(0, 255)).toBe('NO_TEMPERATURE_DATA');
  // With no believable value beside it, an impossible one is an error and not an empty day.
  expect(() => read(50)).toThrow('Invalid temperature value');
  expect(() => parseTemperatureHistory(new Uint8Array(49))).toThrow('Truncated');
  expect(() => parseTemperatureHistory(new Uint8Array(50).fill(31, 0, 1))).toThrow('Unknown');
});
