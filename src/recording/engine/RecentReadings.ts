/*
 * Collects heart rate, power and speed for curves limited by count, and timed powers for averages
 * limited by age. Missing readings are skipped, so a curve can span more than a minute.
 */
import { mean } from '#/workout-model/numbers';
import type { LiveReadings } from '../types';

const MOST_VALUES = 60;
const POWER_MS = 30_000;

/** The last minute, for curves and short averages. */
export class RecentReadings {
  readonly hr: number[] = [];
  readonly power: number[] = [];
  readonly speed: number[] = [];
  private last30Power: { value: number; at: number }[] = [];

  add(readings: Pick<LiveReadings, 'hr' | 'power' | 'speed'>, at: number): void {
    for (const key of ['hr', 'power', 'speed'] as const) {
      const value = readings[key];
      if (value === null) continue;
      this[key].push(value);
      if (this[key].length > MOST_VALUES) this[key].shift();
    }
    if (readings.power !== null) this.last30Power.push({ value: readings.power, at });
    // Runs also when power is missing, so old values still leave.
    this.last30Power = this.last30Power.filter((entry) => at - entry.at < POWER_MS);
  }

  /** The mean power of the last seconds in whole watts. */
  averagePower(ms: number, now: number): number | null {
    // With one reading a second, 3000 ms takes those aged 0, 1 and 2 s; one aged exactly 3 s is
    // out.
    const values = this.last30Power.filter(({ at }) => now - at < ms).map(({ value }) => value);
    return values.length > 0 ? Math.round(mean(values)) : null;
  }
}
