import { slotInstant } from './clock';

export const NO_TEMPERATURE_DATA = 'NO_TEMPERATURE_DATA';

const SLOTS = 48;
const SLOT_MINUTES = 30;
const DAY_LENGTH = 2 + SLOTS;
const MOST_DAYS_AGO = 30;
/** 35.0 and 42.0 °C. */
const LOWEST = 150;
const HIGHEST = 220;

export interface TemperatureSample {
  daysAgo: number;
  slot: number;
  intervalMinutes: number;
  timestamp: string;
  raw: number;
  celsius: number;
}

export interface TemperatureHistory {
  samples: TemperatureSample[];
}

export function parseTemperatureHistory(
  payload: Uint8Array,
  now: number = Date.now(),
): TemperatureHistory | typeof NO_TEMPERATURE_DATA {
  if (payload.length % DAY_LENGTH !== 0) throw new Error('Truncated temperature history');
  const samples: TemperatureSample[] = [];
  let impossible = false;
  for (let day = 0; day < payload.length; day += DAY_LENGTH) {
    const [daysAgo = 0, minutes = 0] = payload.subarray(day);
    if (daysAgo > MOST_DAYS_AGO || (minutes || SLOT_MINUTES) !== SLOT_MINUTES) {
      throw new Error('Unknown temperature record layout');
    }
    for (const [slot, raw] of payload.subarray(day + 2, day + DAY_LENGTH).entries()) {
      if (raw === 0 || raw === 255) continue;
      // As when the ring lies on a table for a while.
      if (raw < LOWEST || raw > HIGHEST) impossible = true;
      else {
        samples.push({
          daysAgo,
          slot,
          intervalMinutes: SLOT_MINUTES,
          timestamp: slotInstant(now, daysAgo, slot * SLOT_MINUTES),
          raw,
          celsius: raw / 10 + 20,
        });
      }
    }
  }
  if (samples.length > 0) return { samples };
  if (impossible) throw new Error('Invalid temperature value');
  return NO_TEMPERATURE_DATA;
}
