/*
 * Turns values, units and dates of readings into the texts that the plot, its axis and the list
 * share.
 */
import { compactDayText } from '#/locale/serverDay';
import type { MetricPoint, MetricSeries } from '../data/metrics';

/**
 * Listed by unit, then turned round to be looked up by name in lower case.
 */
const UNITS = new Map(
  Object.entries({
    kg: ['weight', 'body fat mass', 'lean body mass', 'fat free mass', 'skeletal muscle mass'],
    '%': ['body fat', 'body fat percentage'],
    bpm: ['resting heart rate', 'resting hr'],
  }).flatMap(([unit, names]) => names.map((name) => [name, unit] as const)),
);

/** What the server leaves out for the usual metrics. */
export const metricUnit = (name: string): string => UNITS.get(name.trim().toLowerCase()) ?? '';

/**
 * An empty unit also falls back to the table.
 */
export const unitOf = ({ unit, name }: Pick<MetricSeries, 'unit' | 'name'>): string =>
  unit || metricUnit(name);

/** Without the traces that sums leave behind the last decimals. */
export const metricNumber = (value: number): string => String(Number(value.toPrecision(6)));

/**
 * Trimming removes the space left by an empty unit.
 */
export const withUnit = (value: number, unit: string): string =>
  `${metricNumber(value)} ${unit}`.trim();

export const readingDate = ({ date }: Pick<MetricPoint, 'date'>): string => compactDayText(date);
