import type { LiveReadings } from '../types';

interface SensorReading {
  /** When it came, in milliseconds. */
  at: number;
  /** Null: there is none from then on. */
  value: number | null;
}

interface SpeedInterval {
  from: number;
  to: number;
  value: number;
}

type ReadingKey = keyof LiveReadings | 'distance';

const MOST_READINGS = 256;
const SPEED_LASTS_MS = 3000;
const OTHERS_LAST_MS = 10_000;
const LASTS_MS: Partial<Record<ReadingKey, number>> = {
  power: SPEED_LASTS_MS,
  cadence: SPEED_LASTS_MS,
  speed: SPEED_LASTS_MS,
  distance: Number.POSITIVE_INFINITY,
};

/** The latest readings, and which of them hold at a given time. */
export class RecordingSensorTimeline {
  private readonly history = new Map<ReadingKey, SensorReading[]>();

  set(key: ReadingKey, value: number | null, at: number): void {
    const readings = this.history.get(key) ?? [];
    readings.push({ at, value });
    if (readings.length > MOST_READINGS) readings.shift();
    this.history.set(key, readings);
  }

  /** The newest reading up to then, unless it is too old. */
  reading(key: ReadingKey, time: number): SensorReading | undefined {
    const reading = this.history.get(key)?.findLast(({ at }) => at <= time);
    const lasts = LASTS_MS[key] ?? OTHERS_LAST_MS;
    return reading && time - reading.at <= lasts ? reading : undefined;
  }

  value = (key: ReadingKey, time: number): number | null => this.reading(key, time)?.value ?? null;

  /** The stretches of a span in which a speed holds, each with its own. */
  speedIntervals(from: number, to: number): SpeedInterval[] {
    const edges = new Set([from, to]);
    for (const { at } of this.history.get('speed') ?? []) {
      for (const edge of [at, at + SPEED_LASTS_MS]) if (edge > from && edge < to) edges.add(edge);
    }
    const sorted = [...edges].sort((a, b) => a - b);
    return sorted.slice(1).flatMap((end, index) => {
      const start = sorted[index] ?? from;
      const value = this.value('speed', (start + end) / 2);
      return value === null ? [] : [{ from: start, to: end, value }];
    });
  }
}
