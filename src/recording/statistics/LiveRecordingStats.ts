const KEYS = ['hr', 'power', 'cadence', 'speed'] as const;
type Key = (typeof KEYS)[number];

export type RecordingStatistics = Record<Key, { average: number | null; maximum: number | null }>;

type Readings = { [key in Key]?: number | null };

/** A reading that counts: sensors and stored samples may hold anything. */
export const isReading = (value: number | null | undefined): value is number =>
  Number.isFinite(value) && (value as number) >= 0;

/** For how long readings stand when the clock skipped some seconds. */
export const READINGS_LAST_SECONDS = 3;

/** Averages over time and the highest values. */
export class LiveRecordingStats {
  private readonly totals = Object.fromEntries(
    KEYS.map((key) => [key, { sum: 0, seconds: 0, maximum: null as number | null }]),
  ) as Record<Key, { sum: number; seconds: number; maximum: number | null }>;

  add(sample: Readings, seconds: number): void {
    if (seconds <= 0) return;
    const lasted = Math.min(seconds, READINGS_LAST_SECONDS);
    for (const key of KEYS) {
      const value = sample[key];
      if (!isReading(value)) continue;
      const total = this.totals[key];
      total.sum += value * lasted;
      total.seconds += lasted;
      total.maximum = Math.max(total.maximum ?? 0, value);
    }
  }

  snapshot(): RecordingStatistics {
    return Object.fromEntries(
      KEYS.map((key) => {
        const { sum, seconds, maximum } = this.totals[key];
        return [key, { average: seconds > 0 ? sum / seconds : null, maximum }];
      }),
    ) as RecordingStatistics;
  }
}
