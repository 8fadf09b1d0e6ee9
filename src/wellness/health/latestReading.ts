import type { ServerDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { healthValue } from './healthMetrics';
import type { HealthPoint, HealthSeries } from './healthTrends';

/** What is counted up over the day. */
const isCounted = ({ aggregation, context }: HealthSeries): boolean =>
  aggregation === 'total' && context !== 'sleep';

/** A change with its sign; what rounds to nothing has none. */
export function changeText(change: number | null, unit: string): string {
  const text = healthValue(change === null ? null : Math.abs(change), unit);
  if (change === null || !/[1-9]/.test(text)) return text;
  return `${change > 0 ? '+' : '−'}${text}`;
}

/** The newest value of a series, and how it stands to the days before it. */
export function latestReading(series: HealthSeries, today: ServerDay) {
  const { points, unit, quality } = series;
  const valid = points.filter((point) => point.value !== null);
  const latest: HealthPoint | undefined = valid.at(-1);
  const baseline = latest?.baseline ?? null;
  // Today's steps so far would be thousands short of any whole day.
  const isUnfinished = latest?.date === today && isCounted(series);
  return {
    valid,
    date: latest?.date,
    value: healthValue(latest?.value, unit),
    baseline: healthValue(baseline, unit),
    change: changeText(isUnfinished ? null : (latest?.delta ?? null), unit),
    note: t(
      quality === 'unverified'
        ? 'health.unverified'
        : baseline === null
          ? 'health.notEnough'
          : 'health.method',
    ),
  };
}
