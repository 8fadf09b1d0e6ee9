import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { addDays, phoneDay, type ServerDay } from '#/locale/serverDay';
import { hoursAndMinutes } from '../checkin/checkinModel';
import type { HealthSeries, HealthWindow } from './healthTrends';

/** What can be looked at, in the order shown, and the server's series that belong to each. */
export const healthMetricSeries = {
  pulse: ['heart_rate'],
  hrv: ['hrv.rmssd', 'hrv.sdnn', 'hrv.device_index'],
  sleep: ['sleep.total_duration'],
  oxygen: ['spo2'],
  temperature: ['skin_temperature', 'skin_temperature_deviation'],
  steps: ['activity.steps'],
  distance: ['activity.distance'],
  energy: ['activity.active_energy', 'activity.total_energy', 'x_qring.energy'],
  recovery: ['recovery.score'],
  stress: ['stress.score'],
} satisfies Record<string, string[]>;

export type HealthMetric = keyof typeof healthMetricSeries;

export const healthMetrics = Object.keys(healthMetricSeries) as HealthMetric[];

export const healthProviderOrder = ['qring', 'whoop', 'garmin', 'zepp'];

function rankOf({ provider }: HealthSeries): number {
  const place = healthProviderOrder.indexOf(provider);
  return place < 0 ? healthProviderOrder.length : place;
}

/** The sources of a metric, in the order in which they are offered. */
export const healthSources = (
  series: readonly HealthSeries[],
  metric: HealthMetric,
): HealthSeries[] =>
  series
    .filter((each) => (healthMetricSeries[metric] as string[]).includes(each.metric))
    .sort(
      (one, other) =>
        rankOf(one) - rankOf(other) ||
        one.context.localeCompare(other.context) ||
        one.method.localeCompare(other.method) ||
        one.id.localeCompare(other.id),
    );

/** The source to show. One that was chosen and has no data isn't replaced by another. */
export const selectedHealthSource = (
  sources: readonly HealthSeries[],
  chosen?: string,
): HealthSeries | undefined => (chosen ? sources.find(({ id }) => id === chosen) : sources[0]);

/** A value of a series as text; its unit stands beside it. */
export function healthValue(value: number | null | undefined, unit: string): string {
  if (value == null || !Number.isFinite(value)) return MISSING;
  if (unit === 's') return hoursAndMinutes(value / 60);
  if (unit === 'm') return formatMeasure(value / 1000, 2, 2);
  return formatMeasure(value, 1, Number.isInteger(value) ? 0 : 1);
}

/** So many days, the last one included: today, unless told otherwise. */
export function healthWindow(days: number, end: ServerDay | Date = new Date()): HealthWindow {
  const to = typeof end === 'string' ? end : phoneDay(end);
  return { from: addDays(to, 1 - days), to };
}
