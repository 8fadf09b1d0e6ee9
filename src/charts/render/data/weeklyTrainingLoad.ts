/*
 * Sums the daily training loads into one bar per week. The days are gathered in a map under the
 * time of their Saturday, which then serves both to sort the bars and to label them.
 */
import { isRecord, recordsOf } from '#/backend/api/readers';
import { serverNumber } from '#/workout-model/numbers';
import { chartDay, chartPeriod, chartTime } from '../kit/days';
import type { BarItem } from './bars';
import type { Row } from './rows';

/** The load of each week, named by its Saturday; null where the server sent no daily loads. */
export function weeklyTrainingLoad(data: unknown): BarItem[] | null {
  const summary = isRecord(data) ? data.training_summary : undefined;
  const daily = isRecord(summary) ? summary.daily : undefined;
  if (!Array.isArray(daily)) return null;
  const weeks = new Map<number, number>();
  for (const { workout_day, tss_actual } of recordsOf<Row>(daily)) {
    const [saturday] = chartPeriod(chartTime(workout_day), 'week');
    const load = serverNumber(tss_actual);
    // All NaN keys are one key to a map, so undated days would otherwise pile up in a week of
    // their own.
    if (load === null || Number.isNaN(saturday)) continue;
    weeks.set(saturday, (weeks.get(saturday) ?? 0) + load);
  }
  // The map keeps the order in which weeks first appeared, hence the sort by time.
  return [...weeks]
    .sort(([a], [b]) => a - b)
    .map(([saturday, value]) => ({ label: chartDay(saturday), value }));
}
