/*
 * Reads oxygen payloads made of 49-byte days: one byte for how many days ago, then a highest and a
 * lowest value for each of 24 hours. Both ways in share parseSpo2Payload, but one reports an empty
 * result as a text and the other as an empty list.
 */
import { joinBytes } from '#/platform/joinBytes';
import { makePacket, type RingPacket } from './packets';

export const CMD_READ_SPO2 = 42;
export const NO_SPO2_DATA = 'NO_SPO2_DATA';

export const SPO2_SLOTS_PER_DAY = 24;
export const SPO2_SLOT_MINUTES = 60;
const DAY_LENGTH = 1 + 2 * SPO2_SLOTS_PER_DAY;

export interface Spo2Sample {
  daysAgo: number;
  /** The hour of the day. */
  slot: number;
  /** Percent. */
  spo2Min: number;
  spo2Max: number;
}

export interface Spo2History {
  samples: Spo2Sample[];
}

export function parseSpo2Payload(payload: Uint8Array): Spo2History | typeof NO_SPO2_DATA {
  const samples: Spo2Sample[] = [];
  // A day cut short at the end is left out: of 100 bytes, 98 are read as two days.
  for (let day = 0; day + DAY_LENGTH <= payload.length; day += DAY_LENGTH) {
    for (let slot = 0; slot < SPO2_SLOTS_PER_DAY; slot += 1) {
      const highest = payload[day + 1 + 2 * slot] ?? 0;
      const lowest = payload[day + 2 + 2 * slot] ?? 0;
      if (!highest && !lowest) continue;
      // Where one of the two is zero the other stands for both, so 97 and 0 become 97–97.
      samples.push({
        daysAgo: payload[day] ?? 0,
        slot,
        spo2Min: lowest || highest,
        spo2Max: highest || lowest,
      });
    }
  }
  return samples.length > 0 ? { samples } : NO_SPO2_DATA;
}

export const readSpo2Packet = (daysAgo = 0): RingPacket => makePacket(CMD_READ_SPO2, [daysAgo]);

export function parseSpo2History(replies: readonly Uint8Array[]): Spo2Sample[] {
  if (replies[0]?.[1] === 255) return [];
  const history = parseSpo2Payload(joinBytes(replies));
  return history === NO_SPO2_DATA ? [] : history.samples;
}
