/*
 * Requests a day's steps from the ring and gathers the reply, one quarter of an hour per packet.
 * The parser returns null until the last packet has come, then all details together. It keeps its
 * state from packet to packet, so each reply needs a new parser.
 */
import { twoDigits } from '#/locale/digits';
import { bcdToDecimal, makePacket, NO_DATA, type RingPacket, u16le } from './packets';

export const CMD_GET_STEP_SOMEDAY = 67;

const NEW_CALORIES = 0xf0;

/** What was done in a quarter of an hour. */
export interface SportDetail {
  year: number;
  month: number;
  day: number;
  /** The quarter of the day, 0 to 95. */
  timeIndex: number;
  calories: number;
  steps: number;
  /** Metres. */
  distance: number;
}

export const readStepsPacket = (daysAgo = 0): RingPacket =>
  makePacket(CMD_GET_STEP_SOMEDAY, [daysAgo, 15, 0, 95, 1]);

export class SportDetailParser {
  private details: SportDetail[] = [];
  private begun = false;
  private calorieUnit = 1;

  parse(packet: RingPacket): SportDetail[] | typeof NO_DATA | null {
    const [, first = 0, month = 0, day = 0, timeIndex = 0, number = 0, count = 0] = packet;
    const begins = !this.begun;
    this.begun = true;
    // Just the first packet can say this; later the same byte is read as a year.
    if (begins && first === 255) return NO_DATA;
    if (begins && first === NEW_CALORIES) {
      // Calories then come in tens, so a raw 12 is stored as 120.
      if (packet[3] === 1) this.calorieUnit = 10;
      return null;
    }
    const sum = (at: number) => u16le(packet[at] ?? 0, packet[at + 1] ?? 0);
    this.details.push({
      year: 2000 + bcdToDecimal(first),
      month: bcdToDecimal(month),
      day: bcdToDecimal(day),
      timeIndex,
      calories: sum(7) * this.calorieUnit,
      steps: sum(9),
      distance: sum(11),
    });
    // Packets are numbered from zero: of 3, the one numbered 2 ends the reply.
    return number === count - 1 ? this.details : null;
  }
}

/**
 * Index 33 gives 08:15. The Z marks no real UTC time: the date and quarter are written just as the
 * ring gave them.
 */
export function sportDetailTimestamp({ year, month, day, timeIndex }: SportDetail): string {
  const time = [Math.floor(timeIndex / 4), (timeIndex % 4) * 15].map(twoDigits).join(':');
  return `${year}-${twoDigits(month)}-${twoDigits(day)}T${time}:00Z`;
}
