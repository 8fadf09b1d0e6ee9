/*
 * Asks a ring for one day of HRV and turns the numbered reply into a log with a value for each
 * slot. The header packet sets the slot length, and once the stream is complete its first byte is
 * checked against the day asked for. A parser serves a single reply, since its packet count is
 * never set back.
 */
import { DAY_MINUTES, RING_MINUTE, ringDate, ringTimestamp } from './clock';
import { NumberedReply, requireDaysAgo } from './numberedReply';
import { makePacket, NO_DATA, type RingPacket, u16le } from './packets';

export const CMD_READ_HRV = 57;

const USUAL_MINUTES = 30;
const MOST_PACKETS = 100;
const LONGEST_SLOT = 240;
/** What the last packet may have after the samples. */
const PADDING = 13;

export interface HrvLog {
  /** One for each slot from midnight on, null where there is no reading. */
  values: (number | null)[];
  slots: number[];
  /** Minutes of a slot. */
  range: number;
  timestamp: string;
  encoding: 'uint8' | 'uint16-le';
}

export function readHrvPacket(daysAgo = 0): RingPacket {
  requireDaysAgo(daysAgo, 'Invalid HRV day');
  return makePacket(CMD_READ_HRV, [daysAgo, 0, 0, 0]);
}

export class HrvLogParser {
  private range = USUAL_MINUTES;
  private readonly reply = new NumberedReply(CMD_READ_HRV, 'HRV', ({ count, minutes }) => {
    if (count > MOST_PACKETS || minutes > LONGEST_SLOT) throw new Error('Unknown HRV layout');
    this.range = minutes || USUAL_MINUTES;
  });

  /** `day` is the ring-clock time of the day that was asked for. */
  constructor(
    private readonly day: number,
    private readonly daysAgo: number,
  ) {}

  parse(packet: RingPacket): HrvLog | typeof NO_DATA | null {
    const stream = this.reply.push(packet);
    if (stream === 'none') return NO_DATA;
    // Null passes through while packets are still to come.
    return stream && this.read(stream);
  }

  private read(stream: Uint8Array): HrvLog {
    if (stream[0] !== this.daysAgo) throw new Error('HRV day mismatch');
    const samples = stream.subarray(1);
    const slots = Math.ceil(DAY_MINUTES / this.range);
    // The reply doesn't say how wide its samples are, so their number decides. With 30-minute
    // slots a day has 48: 96 to 108 bytes are read as pairs, up to 60 as single bytes, and any
    // other length fails.
    const wide = samples.length >= 2 * slots && samples.length < 2 * slots + PADDING;
    if (!wide && samples.length >= slots + PADDING) throw new Error('Unknown HRV sample width');
    const width = wide ? 2 : 1;
    const none = wide ? 0xffff : 0xff;
    // A short reply gives fewer values than the day has slots, and half a pair at the end is
    // dropped.
    const values = Array.from(
      { length: Math.min(slots, Math.floor(samples.length / width)) },
      (_, slot) => {
        const low = samples[slot * width] ?? 0;
        const value = wide ? u16le(low, samples[slot * width + 1] ?? 0) : low;
        return value === 0 || value === none ? null : value;
      },
    );
    return {
      values,
      slots: values.map((_, slot) => slot),
      range: this.range,
      timestamp: `${ringDate(this.day)}T00:00:00Z`,
      encoding: wide ? 'uint16-le' : 'uint8',
    };
  }
}

export const hrvWithTimes = (
  { values, slots, range, timestamp }: HrvLog,
  from = timestamp,
): { hrvMs: number; ts: string }[] =>
  values.flatMap((value, at) => {
    // Slot 3 of 30 minutes lies 90 minutes after the start, at 01:30.
    const minutes = (slots[at] ?? at) * range;
    return value && value > 0
      ? [{ hrvMs: value, ts: ringTimestamp(Date.parse(from) + minutes * RING_MINUTE) }]
      : [];
  });
