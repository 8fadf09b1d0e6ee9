/*
 * Brings the figures of a server calculation or of sample statistics into one shape,
 * ComparisonMetrics, and turns two of those into table rows. A figure there may be a number, null
 * or absent, and the last two mean the same. computeComparisonDeltas walks through ROWS, reads one
 * field on both sides and lets the row's format write the value and the difference, which is A
 * minus B.
 */
import { answerPart } from '#/backend/api/readers';
import type { Answer, MetricRanges, RangeCalculation } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { formatMeasure, kilometresText } from '#/locale/formatMeasure';
import { hourClock } from '#/workout-model/clock';
import { serverNumber } from '#/workout-model/numbers';
import type { RangeStats } from '#/workout-model/streams/ranges';

/** What is known of one side of a comparison. */
export interface ComparisonMetrics {
  /** Seconds. */
  durationSec?: number | null;
  /**
   * Metres, though it is written in kilometres.
   */
  distanceM?: number | null;
  avgPower?: number | null;
  maxPower?: number | null;
  np?: number | null;
  tss?: number | null;
  vi?: number | null;
  avgHr?: number | null;
  maxHr?: number | null;
  avgCadence?: number | null;
  /** A runner's, which count twice as much as a rider's turns. */
  avgSteps?: number | null;
  /** km/h. */
  avgSpeed?: number | null;
  elevationGain?: number | null;
}

export interface ComparisonDeltaRow {
  key: RowKey;
  label: string;
  unit: string;
  /**
   * Null where this side is unknown; a row has a number on at least one side.
   */
  valueA: number | null;
  valueB: number | null;
  valueAFormatted: string;
  /** How much more A has. */
  delta: number | null;
  deltaFormatted: string;
  /**
   * False also where the row's style leaves it out, as for duration or heart rate.
   */
  higherIsBetter: boolean;
}

/**
 * Drops the sign, as sized writes it in front: 3725 s against 3786 s is -61, shown as "-0:01:01".
 */
const formatDurationHMS = (seconds: number): string => hourClock(Math.round(Math.abs(seconds)));

/**
 * The limit is tested before rounding, so 99,999 m keeps two decimals ("100.00 km") and 150,000 m
 * gets one ("150.0 km"). A difference picks its decimals by its own size, not by that of the
 * values.
 */
export const formatDistanceKm = (metres: number): string =>
  kilometresText(metres, metres >= 100_000 ? 1 : 2);

interface RowFormat {
  value: (value: number) => string;
  delta: (delta: number) => string;
}

/** Halves go up, and no whole number is written as "-0". */
function deltaText(value: number, decimals?: number): string {
  // Math.round takes -5.5 to -5 and -0.4 to -0. As -0 is not below zero, the next line writes a
  // plain "0". Rounding after the sign was chosen would bring "-0" back. With decimals given
  // nothing is rounded here, so -0.004 at two decimals keeps its minus: "-0.00".
  const delta = decimals === undefined ? Math.round(value) : value;
  return `${delta < 0 ? '-' : ''}${formatMeasure(Math.abs(delta), decimals, decimals)}`;
}

const numbers = (unit = '', decimals?: number): RowFormat => ({
  value: (value) => formatMeasure(value, decimals, decimals),
  // The plus follows the unrounded difference and the minus comes from deltaText, so 0.4 W reads
  // "+0 W" and -0.4 W reads "0 W". An empty unit adds no trailing space.
  delta: (delta) => `${delta >= 0 ? '+' : ''}${deltaText(delta, decimals)}${unit && ` ${unit}`}`,
});

/**
 * For figures whose writer brings its own unit or takes no negative number: it gets the bare size,
 * and the sign goes before the result. Equal sides read "+0.00 km".
 */
const sized = (write: (size: number) => string): RowFormat => ({
  value: write,
  delta: (delta) => `${delta >= 0 ? '+' : '-'}${write(Math.abs(delta))}`,
});

interface RowStyle {
  label: string;
  field: keyof ComparisonMetrics;
  unit?: string;
  format: RowFormat;
  /** Else less is better. */
  higherIsBetter?: boolean;
}

const watts = { unit: 'W', format: numbers('W'), higherIsBetter: true };
const beats = { unit: 'bpm', format: numbers('bpm') };

/**
 * The order here is the order of the rows on screen. With satisfies each entry is checked against
 * RowStyle while the keys stay literal, and RowKey is made of them. A new row needs its field in
 * ComparisonMetrics and in the functions that fill it.
 */
const ROWS = {
  duration: { label: 'Duration', field: 'durationSec', format: sized(formatDurationHMS) },
  distance: {
    label: 'Distance',
    field: 'distanceM',
    format: sized(formatDistanceKm),
    higherIsBetter: true,
  },
  avg_power: { label: 'Avg Power', field: 'avgPower', ...watts },
  max_power: { label: 'Max Power', field: 'maxPower', ...watts },
  np: { label: 'NP', field: 'np', ...watts },
  tss: { label: 'TSS', field: 'tss', format: numbers() },
  vi: { label: 'Variability', field: 'vi', format: numbers('', 2) },
  avg_hr: { label: 'Avg HR', field: 'avgHr', ...beats },
  max_hr: { label: 'Max HR', field: 'maxHr', ...beats },
  avg_cadence: {
    label: 'Avg Cadence',
    field: 'avgCadence',
    unit: 'rpm',
    format: numbers('rpm'),
    higherIsBetter: true,
  },
  avg_steps: {
    label: 'Avg Running Cadence',
    field: 'avgSteps',
    unit: 'spm',
    format: numbers('spm'),
    higherIsBetter: true,
  },
  avg_speed: {
    label: 'Avg Speed',
    field: 'avgSpeed',
    unit: 'km/h',
    format: numbers('km/h', 1),
    higherIsBetter: true,
  },
  elevation: {
    label: 'Elev Gain',
    field: 'elevationGain',
    unit: 'm',
    format: numbers('m'),
    higherIsBetter: true,
  },
} satisfies Record<string, RowStyle>;

export type RowKey = keyof typeof ROWS;

/** How A differs from B, for all that is known of either. */
export function computeComparisonDeltas(
  a: ComparisonMetrics,
  b: ComparisonMetrics,
): ComparisonDeltaRow[] {
  // flatMap lets a row vanish by returning an empty list. field and format are taken out here, so
  // that the spread below carries only label, unit and higherIsBetter into the row.
  return Object.entries<RowStyle>(ROWS).flatMap(([key, { field, format, ...style }]) => {
    // Absent fields and NaN come out as null here, so the checks below need to know only null.
    const [valueA, valueB] = [serverNumber(a[field]), serverNumber(b[field])];
    if (valueA === null && valueB === null) return [];
    // One unknown side leaves no difference; counting it as 0 would show the whole of the other
    // side as a gain or a loss.
    const delta = valueA === null || valueB === null ? null : valueA - valueB;
    // The defaults stand before the spread of the style, which replaces them where it has its own.
    return {
      key: key as RowKey,
      unit: '',
      higherIsBetter: false,
      ...style,
      valueA,
      valueB,
      delta,
      valueAFormatted: valueA === null ? MISSING : format.value(valueA),
      deltaFormatted: delta === null ? MISSING : format.delta(delta),
    };
  });
}

/**
 * Without statistics the result is empty, even if a distance is known. The mean cadence goes under
 * one of two keys, so that steps and turns land in different rows and are never subtracted from
 * each other. Normalised power, TSS, variability and climb are not filled from samples.
 */
export const rangeStatsToMetrics = (
  stats: RangeStats | null,
  distanceM: number | null,
  inSteps = false,
): ComparisonMetrics =>
  stats
    ? {
        durationSec: stats.duration,
        distanceM,
        avgPower: stats.power?.avg ?? null,
        maxPower: stats.power?.max ?? null,
        avgHr: stats.heartRate?.avg ?? null,
        maxHr: stats.heartRate?.max ?? null,
        [inSteps ? 'avgSteps' : 'avgCadence']: stats.cadence?.avg ?? null,
        avgSpeed: stats.speed?.avg ?? null,
      }
    : {};

/** What the server names differently from one answer to the next. */
interface Calculation extends RangeCalculation {
  total_time?: unknown;
  totalTime?: unknown;
  np?: unknown;
  avgPower?: unknown;
  avg_power?: unknown;
  avgHeartRate?: unknown;
  avg_heart_rate?: unknown;
}

/** Average power is what was measured, and never the normalised power in its place. */
export function apiRangeToMetrics(calculation: Calculation | null): ComparisonMetrics {
  // An empty result, which comparisonMetricsAreEmpty recognises, stands for no calculation.
  if (!calculation) return {};
  const { power, heart_rate, cadence, speed }: MetricRanges = calculation.min_max_avg ?? {};
  const { total_time, totalTime, distance, np, normalizedPower, tss_actual, tss, vi } = calculation;
  // A known step rate decides the kind of cadence: with 170 steps and a plain cadence of 85,
  // avgSteps is 170 and avgCadence null. Without steps the 85 is taken as turns.
  const avgSteps = serverNumber(calculation.running_metrics?.cadence?.avg);
  // The other spellings are tried only past null or undefined, so a zero in the first one is not
  // replaced by the next.
  return {
    durationSec: serverNumber(total_time ?? totalTime),
    distanceM: serverNumber(distance),
    avgPower: serverNumber(power?.avg ?? calculation.avgPower ?? calculation.avg_power),
    maxPower: serverNumber(power?.max),
    np: serverNumber(np ?? normalizedPower),
    tss: serverNumber(tss_actual ?? tss),
    vi: serverNumber(vi),
    avgHr: serverNumber(heart_rate?.avg ?? calculation.avgHeartRate ?? calculation.avg_heart_rate),
    maxHr: serverNumber(heart_rate?.max),
    avgCadence: avgSteps === null ? serverNumber(cadence?.avg) : null,
    avgSteps,
    avgSpeed: serverNumber(speed?.avg),
    elevationGain: serverNumber(calculation.total_ascent),
  };
}

export const extractSelectedRangeCalculation = (
  answer: Answer<{ calculation?: RangeCalculation }>,
): Calculation | null => answerPart(answer, 'calculation') ?? null;

/** What a range is asked for is missing; the rest alone says little. */
export const comparisonMetricsAreEmpty = (metrics: ComparisonMetrics): boolean =>
  [
    ...[metrics.durationSec, metrics.distanceM, metrics.avgPower, metrics.np],
    ...[metrics.tss, metrics.avgHr, metrics.maxPower],
  ].every((value) => value == null);
