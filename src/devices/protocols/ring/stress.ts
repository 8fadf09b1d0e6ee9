import { DAY_MINUTES, slotInstant } from './clock';
import { NumberedReply, requireDaysAgo } from './numberedReply';
import { makePacket, type RingPacket } from './packets';

export const CMD_READ_STRESS = 55;
export const NO_STRESS_DATA = 'NO_STRESS_DATA';

const LONGEST_SLOT = 240;
const HIGHEST = 100;

export interface StressSample {
  slot: number;
  /** 1 to 100. */
  value: number;
  timestamp: string;
}

export interface StressHistory {
  daysAgo: number;
  intervalMinutes: number;
  samples: StressSample[];
}

export function stressHistoryRequest(daysAgo: number): RingPacket {
  requireDaysAgo(daysAgo, 'Invalid day offset');
  return makePacket(CMD_READ_STRESS, [daysAgo, 15, 0, 95, 1]);
}

export class StressHistoryParser {
  private interval = 0;
  private readonly reply = new NumberedReply(CMD_READ_STRESS, 'stress', ({ minutes }) => {
    if (minutes === 0 || minutes > LONGEST_SLOT) throw new Error('Invalid stress interval');
    this.interval = minutes;
  });

  constructor(
    private readonly daysAgo: number,
    private readonly now: number,
  ) {}

  parse(packet: RingPacket): StressHistory | typeof NO_STRESS_DATA | null {
    const stream = this.reply.push(packet);
    if (stream === 'none') return NO_STRESS_DATA;
    return stream && this.read(stream);
  }

  private read(stream: Uint8Array): StressHistory | typeof NO_STRESS_DATA {
    const { daysAgo, now, interval } = this;
    if (stream[0] !== daysAgo) throw new Error('Unrecognized stress day echo');
    const readings = [...stream.subarray(1, 1 + Math.ceil(DAY_MINUTES / interval))]
      .map((value, slot) => ({ slot, value }))
      .filter(({ value }) => value !== 0 && value !== 255);
    if (readings.length === 0) return NO_STRESS_DATA;
    // One impossible reading says nothing about the others.
    const samples = readings
      .filter(({ value }) => value <= HIGHEST)
      .map((reading) => ({
        ...reading,
        timestamp: slotInstant(now, daysAgo, reading.slot * interval),
      }));
    if (samples.length === 0) throw new Error('Invalid stress value');
    return { daysAgo, intervalMinutes: interval, samples };
  }
}
