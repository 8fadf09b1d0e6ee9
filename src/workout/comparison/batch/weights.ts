import { recordsOf } from '#/backend/api/readers';
import type { Athlete, CalendarDayExtra } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { positiveNumber } from '#/workout-model/numbers';

/** What an athlete weighed, by the day it was recorded. */
export type DayWeights = ReadonlyMap<string, number>;

export const isWeightMetricName = (name: unknown): boolean =>
  typeof name === 'string' && name.toLowerCase() === 'weight';

/** The weights recorded on these days; of several on one day the last. */
export function collectCalendarWeights(days: readonly CalendarDayExtra[]): DayWeights {
  const weights = new Map<string, number>();
  for (const { day, userMetrics } of days) {
    const date = serverDay(day);
    for (const { metric_type_name, value } of recordsOf(userMetrics)) {
      const weight = positiveNumber(value);
      if (date && weight !== null && isWeightMetricName(metric_type_name)) {
        weights.set(date, weight);
      }
    }
  }
  return weights;
}

/** What the athlete's own record says. */
export const athleteWeightKg = (athlete: Partial<Athlete> | null | undefined): number | null =>
  positiveNumber(athlete?.latest_weight) ?? positiveNumber(athlete?.setting?.weight);

/** The last weight recorded up to the workout's day, else the one of the athlete's record. */
export function resolveWeightKg(
  workoutDay: string,
  recorded: DayWeights | undefined,
  usual: number | null,
): number | null {
  const day = serverDay(workoutDay);
  let last = '';
  for (const date of recorded?.keys() ?? []) if (date <= day && date > last) last = date;
  return recorded?.get(last) ?? usual;
}
