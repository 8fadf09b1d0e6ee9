import { expect, test } from 'vitest';
import type { WorkoutDetails } from '#/backend/types';
import { detailsIn } from './workoutReads';

const zones = { hr_zones: [] };
const min_max_avg = { power: { avg: 180 } };

test.each<[string, object]>([
  ['under their name', { data: { workoutDetails: { zones, min_max_avg } } }],
  ['as the payload', { data: { zones, min_max_avg } }],
  ['with the averages deeper', { data: { workoutDetails: { zones, data: { min_max_avg } } } }],
  ['with the averages inside the payload', { data: { zones, data: { min_max_avg } } }],
  ['without any wrapping', { zones, min_max_avg }],
])('finds the details of a workout %s', (_, answer) => {
  expect(detailsIn(answer)).toMatchObject({ zones, min_max_avg } satisfies WorkoutDetails);
});
