import { RING_DAY, RING_MINUTE, ringDate, ringMidnight, ringTimestamp } from './clock';
import { makePacket, NO_DATA, type RingPacket, u32le } from './packets';

export const CMD_READ_HEART_RATE = 21;

export const HEART_RATE_MINUTES = 5;
const SLOTS = RING_DAY / RING_MINUTE / HEART_RATE_MINUTES;
/** The packet with the day has fewer values than those after it. */
const FIRST_VALUES = 9;
const VALUES = 13;

export interface HeartRateLog {
  /** One for every five minutes of the day, 0 where there is no reading. */
  heartRates: number[];
  timestamp: string;
  /** How many packets the ring announced. */
  size: number;
  /** How many values came. */
  index: number;
  /** Minutes of a slot, as the ring announced them. */
  range: number;
}

/** Asks for the day that begins at this ring-clock midnight. */
export function readHeartRatePacket(day: number): RingPacket {
  const seconds = new Uint8Array(4);
  new DataView(seconds.buffer).setUint32(0, Math.floor(day / 1000), true);
  return makePacket(CMD_READ_HEART_RATE, seconds);
}

export class HeartRateLogParser {
  private heartRates: number[] = new Array(SLOTS).fill(0);
  private day: number | null = null;
  private size = 0;
  private range = HEART_RATE_MINUTES;
  private received = 0;

  /** `now` is a ring-clock time. */
  constructor(private readonly now: number) {}

  parse(packet: RingPacket): HeartRateLog | typeof NO_DATA | null {
    const [, index = 0, size = 0, range = 0] = packet;
    if (index === 255) return NO_DATA;
    if (index === 0) {
      this.size = size;
      this.range = range;
      return size <= 1 ? NO_DATA : null;
    }
    if (index === 1) {
      this.day = u32le(packet, 2) * 1000;
      this.place(0, packet.subarray(6, 15));
    } else {
      // By its number: a packet that was lost must not move what follows.
      this.place(FIRST_VALUES + VALUES * (index - 2), packet.subarray(2, 15));
    }
    return index === this.size - 1 ? this.finish() : null;
  }

  private place(first: number, values: Uint8Array): void {
    this.received += values.length;
    for (const [at, value] of values.entries()) {
      if (first + at < SLOTS) this.heartRates[first + at] = value;
    }
  }

  private finish(): HeartRateLog {
    const { day, now } = this;
    if (day !== null && ringMidnight(day) === ringMidnight(now)) {
      const minutes = Math.round((now - ringMidnight(now)) / RING_MINUTE) + 1;
      // The slot under way is not complete, and what the ring has after it is of another day.
      this.heartRates.fill(0, Math.floor(minutes / HEART_RATE_MINUTES));
    }
    return {
      heartRates: this.heartRates,
      timestamp: day === null ? '' : `${ringDate(day)}T00:00:00Z`,
      size: this.size,
      index: this.received,
      range: this.range,
    };
  }
}

export const heartRatesWithTimes = (
  heartRates: readonly number[],
  timestamp: string,
): { bpm: number; ts: string }[] =>
  heartRates.map((bpm, slot) => ({
    bpm,
    ts: ringTimestamp(
      ringMidnight(Date.parse(timestamp)) + slot * HEART_RATE_MINUTES * RING_MINUTE,
    ),
  }));
