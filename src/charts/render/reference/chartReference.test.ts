/*
 * Checks which explanation chartReferenceKey picks for a chart's type and setting.
 */
import { expect, it } from 'vitest';
import { chartReferenceKey } from './chartReference';

const periodic = (workout_summery_types: string) => ({
  workout_summery: { workout_summery_types },
});

// 'toString' and 'constructor' are names that plain objects inherit. They must end at 'general',
// so a lookup may not mistake an inherited member for an entry.
it.each([
  ['periodic_chart', undefined, 'tss'],
  ['periodic_chart', periodic('calories'), 'nutrition'],
  ['periodic_chart', periodic('total_time'), 'volume'],
  ['periodic_chart', periodic('if_actual'), 'intensity'],
  ['periodic_chart', periodic('total_ascent'), 'elevation'],
  ['periodic_chart', periodic('toString'), 'general'],
  ['fitness_summery_chart', {}, 'volume'],
  ['fitness_summery_report', { fitness_type: 'calories' }, 'volume'],
  ['constructor', undefined, 'general'],
])('explains a %s with %j by %s', (type, setting, key) => {
  expect(chartReferenceKey(type, setting)).toBe(key);
});
