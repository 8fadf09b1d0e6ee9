import { t } from './translate';

/** "7 days". Arabic has a word of its own for three to ten of them. */
export function dayCount(count: number): string {
  const few = count % 100 >= 3 && count % 100 <= 10;
  return t(few ? 'workoutCurve.fewDays' : 'workoutCurve.days', { count });
}
