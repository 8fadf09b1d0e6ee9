/*
 * Checks the packets sent to a ring and the parsers for its replies against bytes built by hand.
 * Most replies come from small builders and are fed in one packet at a time through answer, which
 * also checks that no parser finishes early. Expected times are worked out from the slot numbers,
 * so a change of slot length or day start shows up here.
 */
import { expect, it } from 'vitest';
import { readStepsPacket, SportDetailParser, sportDetailTimestamp } from './activity';
import { ringClockTime } from './clock';
import { HeartRateLogParser, heartRatesWithTimes, readHeartRatePacket } from './heartRate';
import { HrvLogParser, hrvWithTimes, readHrvPacket } from './hrv';
import {
  batteryRequest,
  bcdToDecimal,
  byteToBcd,
  makePacket,
  PacketStream,
  parseRingBattery,
  type RingPacket,
} from './packets';
import { StressHistoryParser, stressHistoryRequest } from './stress';

/**
 * Months count from 0 in Date.UTC, so 4 is May.
 */
const DAY = Date.UTC(2024, 4, 10);
const HOUR = 3_600_000;

/** What the parser makes of the reply; the packets before the last must not end it. */
function answer<Result>(parser: { parse(packet: RingPacket): Result | null }, reply: RingPacket[]) {
  for (const packet of reply.slice(0, -1)) expect(parser.parse(packet)).toBeNull();
  return parser.parse(reply.at(-1) as RingPacket);
}

/** A header and the stream behind it, 13 bytes a packet. */
function numbered(command: number, minutes: number, stream: number[]): RingPacket[] {
  // A stream of 49 bytes needs 4 pieces, and the count of 5 includes the header, as NumberedReply
  // expects.
  const count = 1 + Math.ceil(stream.length / 13);
  const pieces = Array.from({ length: count - 1 }, (_, at) =>
    makePacket(command, [at + 1, ...stream.slice(13 * at, 13 * at + 13)]),
  );
  return [makePacket(command, [0, count, minutes]), ...pieces];
}

it('makes the packets that rings know', () => {
  // The last byte is the sum of those before it: 21 + 1 + 2 + 3 + 4 = 31.
  expect([...makePacket(21, [1, 2, 3, 4])]).toEqual([21, 1, 2, 3, 4, ...Array(10).fill(0), 31]);
  expect([...batteryRequest()]).toEqual([3, ...Array(14).fill(0), 3]);
  // 1,715,299,200 seconds, the lowest byte first.
  expect([...readHeartRatePacket(DAY).subarray(0, 5)]).toEqual([21, 0x80, 0x63, 0x3d, 0x66]);
  expect([...readStepsPacket(2).subarray(0, 6)]).toEqual([67, 2, 15, 0, 95, 1]);
  expect(() => makePacket(256)).toThrow('Invalid command, must be between 0 and 255: 256');
  expect(() => makePacket(1, Array(15).fill(0))).toThrow(
    'Sub data must be at most 14 bytes, got 15',
  );
  // 30 is the highest offset that requireDaysAgo lets through.
  expect(() => readHrvPacket(31)).toThrow('Invalid HRV day');
  expect(() => stressHistoryRequest(0.5)).toThrow('Invalid day offset');
  expect([byteToBcd(59), bcdToDecimal(0x59)]).toEqual([0x59, 59]);
});

it('finds whole packets in whatever pieces they come, and drops damaged ones', () => {
  const [first, second, third] = [[1], [2], [3]].map((data) => makePacket(57, data));
  const damaged = Uint8Array.from(second as RingPacket);
  // The data changes but the checksum doesn't, which is what marks the packet as damaged.
  damaged[5] = 9;
  const bytes = [...(first as RingPacket), ...damaged, ...(third as RingPacket)];
  const stream = new PacketStream();
  // The cuts at 20 and 40 fall inside the second and third packets of 16 bytes, so the stream has
  // to keep a remainder from one push to the next.
  const packets = [bytes.slice(0, 20), bytes.slice(20, 40), bytes.slice(40)].flatMap((piece) =>
    stream.push(Uint8Array.from(piece)),
  );
  expect(packets).toEqual([first, third]);
});

it.each([
  ['a full one', [3, 100, 1], { level: 100, charging: true }],
  ['one at rest', [3, 7, 0], { level: 7, charging: false }],
  ['a level above 100', [3, 101, 0], null],
  ['an odd charging byte', [3, 50, 2], null],
  ['another command', [4, 50, 0], null],
])('reads the battery: %s', (_, [command = 0, ...data], battery) => {
  const packet = makePacket(command, data);
  expect(parseRingBattery(packet)).toEqual(battery);
  // Flipping one bit of the checksum must be enough to have even a valid level refused.
  packet[15] = (packet[15] ?? 0) ^ 1;
  expect(parseRingBattery(packet)).toBeNull();
});

/** A day in which every slot has its own number, as far as a byte goes. */
function heartRateReply(): RingPacket[] {
  // The first data packet has room for 9 values beside the day and the 22 later ones for 13 each,
  // which makes 295. With the header that is 24 packets.
  const values = Array.from({ length: 295 }, (_, slot) => 1 + (slot % 200));
  const later = Array.from({ length: 22 }, (_, at) =>
    makePacket(21, [at + 2, ...values.slice(9 + 13 * at, 22 + 13 * at)]),
  );
  const day = readHeartRatePacket(DAY).subarray(1, 5);
  return [makePacket(21, [0, 24, 5]), makePacket(21, [1, ...day, ...values.slice(0, 9)]), ...later];
}

it('keeps every heart rate in its slot, also behind a lost packet', () => {
  const reply = heartRateReply();
  const whole = answer(new HeartRateLogParser(DAY + 30 * HOUR), reply);
  if (!whole || whole === 'NO_DATA') throw new Error('no day');
  // A day has 288 slots of 5 minutes, so the last 7 of the 295 values must be cut off.
  expect(whole.heartRates).toEqual(Array.from({ length: 288 }, (_, slot) => 1 + (slot % 200)));
  expect(whole).toMatchObject({ timestamp: '2024-05-10T00:00:00Z', size: 24, index: 295 });
  // Slot 13 begins 65 minutes after midnight and holds 14, since the values start from 1.
  expect(heartRatesWithTimes(whole.heartRates, whole.timestamp)[13]).toEqual({
    bpm: 14,
    ts: '2024-05-10T01:05:00Z',
  });

  // The thirteenth packet has the slots from 139 on.
  const broken = answer(new HeartRateLogParser(DAY + 30 * HOUR), reply.toSpliced(12, 1));
  if (!broken || broken === 'NO_DATA') throw new Error('no day');
  // Only the 13 slots of the lost packet turn to 0, and what follows keeps its place. The call of
  // with makes a copy, so fill leaves the whole day untouched.
  expect(broken.heartRates).toEqual(whole.heartRates.with(139, 0).fill(0, 139, 152));
});

it('leaves today empty from the slot under way on', () => {
  // At 10:00 slot 120 has just begun. Slot 119 is the last finished one and holds 120.
  const today = answer(new HeartRateLogParser(DAY + 10 * HOUR), heartRateReply());
  expect(today).toHaveProperty('heartRates.119', 120);
  expect(today).toHaveProperty('heartRates.120', 0);
});

it('adds up what was done in quarters of an hour', () => {
  // The date is written in BCD, and the numbers have their low byte first: 0x2c, 0x01 is 300,
  // 0xe8, 0x03 is 1000 and 0xf4, 0x01 is 500. The 300 is expected back as 3000 calories.
  const entry = (time: number, number: number) =>
    makePacket(67, [0x24, 0x05, 0x10, time, number, 2, 0x2c, 0x01, 0xe8, 0x03, 0xf4, 0x01]);
  const reply = [makePacket(67, [0xf0, 2, 1]), entry(30, 0), entry(95, 1)];
  const details = answer(new SportDetailParser(), reply);
  if (!details || details === 'NO_DATA') throw new Error('no day');
  const done = { year: 2024, month: 5, day: 10, calories: 3000, steps: 1000, distance: 500 };
  expect(details).toEqual([
    { ...done, timeIndex: 30 },
    { ...done, timeIndex: 95 },
  ]);
  // The time index counts quarters of an hour, so 30 is 07:30 and 95 is 23:45, the last of the
  // day.
  expect(details.map(sportDetailTimestamp)).toEqual([
    '2024-05-10T07:30:00Z',
    '2024-05-10T23:45:00Z',
  ]);
  expect(new SportDetailParser().parse(makePacket(67, [255]))).toBe('NO_DATA');
});

it.each([
  ['bytes', 48, 'uint8', [null, 1, 2, 3]],
  ['pairs of bytes', 96, 'uint16-le', [256, 770, 1284, 1798]],
])('reads HRV from %s', (_, length, encoding, values) => {
  // Each byte holds its own position. Read singly, the first is 0 and becomes null; read in pairs,
  // 0 and 1 give 256, and 2 and 3 give 770.
  const samples = Array.from({ length }, (_, at) => at);
  const log = answer(new HrvLogParser(DAY, 3), numbered(57, 0, [3, ...samples]));
  if (!log || log === 'NO_DATA') throw new Error('no day');
  // The header gave 0 minutes, so the range of 30 is the parser's default.
  expect(log).toMatchObject({ encoding, range: 30, timestamp: '2024-05-10T00:00:00Z' });
  expect(log.values).toHaveLength(48);
  expect(log.values.slice(0, 4)).toEqual(values);
  // Slots without a reading are left out, so the single bytes begin with slot 1 at 00:30.
  expect(hrvWithTimes(log)[0]).toEqual({
    hrvMs: values.find(Boolean),
    ts: values[0] ? '2024-05-10T00:00:00Z' : '2024-05-10T00:30:00Z',
  });
});

it('reads stress without what cannot be', () => {
  // The clock and the expected timestamp are both built in local time, as two days before 12 May
  // is a day of the phone's calendar.
  const now = new Date(2024, 4, 12, 15).getTime();
  const read = (stream: number[]) =>
    answer(new StressHistoryParser(2, now), numbered(55, 30, stream));
  const timestamp = new Date(2024, 4, 10, 1, 30).toISOString();
  const samples = [{ slot: 3, value: 40, timestamp }];
  // The last value lies behind the end of the day.
  const day = [2, 0, 255, 101, 40, ...Array(44).fill(0), 50];
  // Of the first four slots 0, 255 and 101 are passed over, and 40 keeps slot 3, which is 01:30.
  expect(read(day)).toEqual({ daysAgo: 2, intervalMinutes: 30, samples });
  expect(read([2, 0, 255])).toBe('NO_STRESS_DATA');
  // Beside a good reading 101 is merely skipped, but as the only value it must make the read fail.
  expect(() => read([2, 101])).toThrow('Invalid stress value');
});

const hrv = () => new HrvLogParser(DAY, 0);
const stress = () => new StressHistoryParser(0, DAY);

// Lengths are rounded up to whole packets. 62 bytes arrive as 65, which leaves 64 samples, too
// many for bytes and too few for pairs; 110 arrive as 117, which leaves 116, beyond the 108 that
// pairs allow.
it.each([
  ['a lost packet', hrv, numbered(57, 30, Array(49).fill(0)).toSpliced(2, 1), 'Missing or'],
  ['another day', hrv, numbered(57, 30, [1]), 'HRV day mismatch'],
  ['too much for bytes', hrv, numbered(57, 30, Array(62).fill(0)), 'Unknown HRV sample width'],
  ['too much for pairs', hrv, numbered(57, 30, Array(110).fill(0)), 'Unknown HRV sample width'],
  ['too long slots', hrv, [makePacket(57, [0, 5, 241])], 'Unknown HRV layout'],
  [
    'a repeated packet',
    stress,
    [makePacket(55, [0, 5, 30]), makePacket(55, [0, 5, 30])],
    'Missing',
  ],
  ['another day', stress, numbered(55, 30, [1]), 'Unrecognized stress day echo'],
  ['no slots', stress, [makePacket(55, [0, 5, 0])], 'Invalid stress interval'],
])('fails for a reply with %s', (_, parser, reply, message) => {
  expect(() => answer<unknown>(parser(), reply)).toThrow(message);
});

it('counts in the clock of the phone', () => {
  // The local time of day is taken as if it were UTC, so 07:05 on the phone is 07:05 in ring time,
  // whatever the offset.
  expect(ringClockTime(new Date(2024, 4, 10, 7, 5, 6, 7))).toBe(Date.UTC(2024, 4, 10, 7, 5, 6, 7));
});
