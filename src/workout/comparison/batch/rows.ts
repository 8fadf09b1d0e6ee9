/*
 * Turns the peak tables of one workout into a flat row for the comparison table. buildBatchRow
 * looks up each effort with peakValue and divides the power figures by the weight it is given. A
 * missing figure is null from the lookup to the row, so it is never mistaken for 0.
 */
import { isRecord } from '#/backend/api/readers';
import { serverNumber } from '#/workout-model/numbers';
import { annualPeakParts } from '#/workout-model/recordValues';
import type { PeakMaps } from '../pdc/peaks';
import type { BatchCandidate } from './candidates';

type PowerKey = 'p5s' | 'p30s' | 'p1m' | 'p5m' | 'p20m';
/**
 * Each power key has a twin ending in "kg", and formatMetricCell relies on that ending to choose
 * the format.
 */
export type MetricKey = 'weightKg' | PowerKey | `${PowerKey}kg` | 'mhr' | 'avgHr';

/** A workout in the table: its best efforts, null where it has none. */
export interface BatchRow extends Record<MetricKey, number | null> {
  workoutId: number;
  athleteName: string;
  workoutDay: string;
}

/** A best effort by its name, such as "power5sec"; some tables have them under their seconds. */
export function peakValue(map: unknown, key: string): number | null {
  if (!isRecord(map)) return null;
  const { seconds } = annualPeakParts(key);
  // The name is tried first. If a table has its entries under seconds, "power20min" matches none,
  // and the entry whose interval is 1200 is taken instead.
  const entry = map[key] ?? Object.values(map).find((each) => intervalOf(each) === seconds);
  return isRecord(entry) ? serverNumber(entry.value) : null;
}

const intervalOf = (entry: unknown): number | null =>
  isRecord(entry) ? serverNumber(entry.interval) : null;

/**
 * 300 W at 75 kg gives 4. A weight of 0 gives null rather than a division by zero.
 */
export const powerPerKg = (watts: number | null, weight: number | null): number | null =>
  watts !== null && weight !== null && weight > 0 ? watts / weight : null;

/**
 * With empty peak tables, as for a workout whose details failed to load, the row still has its
 * name, day and weight, and all efforts are null.
 */
export function buildBatchRow(
  { id, athleteName, workout_day }: BatchCandidate,
  { pw_peak, hr_peak }: PeakMaps,
  weightKg: number | null,
): BatchRow {
  const power = {
    p5s: peakValue(pw_peak, 'power5sec'),
    p30s: peakValue(pw_peak, 'power30sec'),
    p1m: peakValue(pw_peak, 'power1min'),
    p5m: peakValue(pw_peak, 'power5min'),
    p20m: peakValue(pw_peak, 'power20min'),
  };
  return {
    workoutId: id,
    athleteName,
    workoutDay: workout_day,
    weightKg,
    ...power,
    p5skg: powerPerKg(power.p5s, weightKg),
    p30skg: powerPerKg(power.p30s, weightKg),
    p1mkg: powerPerKg(power.p1m, weightKg),
    p5mkg: powerPerKg(power.p5m, weightKg),
    p20mkg: powerPerKg(power.p20m, weightKg),
    mhr: peakValue(hr_peak, 'heart_rate5sec'),
    avgHr: peakValue(hr_peak, 'heart_rate20min'),
  };
}
