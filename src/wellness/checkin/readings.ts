import { t } from '#/locale/translate';

interface TypedReading {
  unit: string;
  isPossible: (value: number) => boolean;
}

/**
 * The readings of the body that the athlete may type, in their order. The texts
 * `dailyCheckin.metrics` and `dailyCheckin.errors.invalid` name them all.
 */
export const typedReadings = {
  hrv: { unit: 'ms', isPossible: (value) => value > 0 && value <= 2000 },
  rhr: { unit: 'bpm', isPossible: (value) => value >= 20 && value <= 250 },
} satisfies Record<string, TypedReading>;

export type MetricKey = keyof typeof typedReadings;

export const metricKeys = Object.keys(typedReadings) as MetricKey[];

/** Those that only devices bring follow. */
export const readingKeys = [...metricKeys, 'sleep_duration'] as const;

export type ReadingKey = (typeof readingKeys)[number];

export const readingName = (key: ReadingKey): string => t(`dailyCheckin.${key}`);
