/*
 * Fixes how each kind of chart sample, and a night's sleep, is labelled for the server.
 * `ringHealthRecords` walks the table by its keys, spreads `about` into an observation and adds
 * the value, converted where the units differ. `kind` leads it to when that day was last read.
 */
import type { SampleKind } from './trendPoints';

/** One value as the server takes it. */
export interface Observation {
  metric: string;
  unit: string;
  value: number;
  context: string;
  aggregation: string;
  method: string;
  quality: string;
  metadata?: { scale: [number, number] };
}

interface HealthSeries {
  /** What the ring's records of it are called. */
  kind: string;
  /**
   * Sets the end of a record; without it the record ends at the instant it starts.
   */
  lastsMinutes?: number;
  /** From the unit of charts to that of the server. */
  convert?: (value: number) => number;
  about: Omit<Observation, 'value'>;
}

/**
 * Leaves out `method`, so a series built on it has to name its own.
 */
const sampled = { context: 'unknown', aggregation: 'sample', quality: 'estimated' };
const summed = { context: 'daily', aggregation: 'total', method: 'qring', quality: 'estimated' };
const unverified = { quality: 'unverified' };

/**
 * `about` is spread last, so that calories can replace the method and quality of `summed`.
 */
const activity = (
  about: Partial<Observation> & Pick<Observation, 'metric' | 'unit'>,
): HealthSeries => ({ kind: 'activity', lastsMinutes: 15, about: { ...summed, ...about } });

/** In the order in which they are sent. */
export const HEALTH_SERIES: Record<SampleKind, HealthSeries> = {
  pulse: {
    kind: 'heart_rate',
    about: { ...sampled, metric: 'heart_rate', unit: 'bpm', method: 'ppg' },
  },
  hrvDay: {
    kind: 'hrv_proxy',
    about: {
      ...sampled,
      ...unverified,
      metric: 'hrv.device_index',
      unit: 'index',
      method: 'qring_unverified',
    },
  },
  steps: activity({ metric: 'activity.steps', unit: 'count' }),
  distance: {
    ...activity({ metric: 'activity.distance', unit: 'm' }),
    // Rounding also removes floating-point remainders: 1.005 km gives 1004.9999999999999 and is
    // sent as 1005.
    convert: (kilometres) => Math.round(kilometres * 1000),
  },
  calories: activity({
    ...unverified,
    metric: 'x_qring.energy',
    unit: 'kcal',
    method: 'qring_energy_unverified',
  }),
  oxygen: {
    kind: 'spo2',
    lastsMinutes: 60,
    about: { ...sampled, aggregation: 'min', metric: 'spo2', unit: '%', method: 'qring' },
  },
  temperature: {
    kind: 'temperature',
    about: { ...sampled, metric: 'skin_temperature', unit: 'Cel', method: 'qring' },
  },
  stress: {
    kind: 'stress',
    about: {
      ...sampled,
      metric: 'stress.score',
      unit: 'score',
      method: 'qring_stress',
      metadata: { scale: [0, 100] },
    },
  },
};

/**
 * The value is added in seconds: 420 minutes go out as 25200.
 */
export const HEALTH_SLEEP: Omit<Observation, 'value'> = {
  metric: 'sleep.total_duration',
  unit: 's',
  context: 'sleep',
  aggregation: 'total',
  method: 'qring_sleep',
  quality: 'estimated',
};
