import { expect, test } from 'vitest';
import { WORKOUT_TYPES } from '#/backend/catalogues/workoutTypes';
import { resolveSportIconName } from './sportIconName';

test.each([
  [8, 'Road Bike', 'bike'],
  ['1', undefined, 'run-fast'],
  [99, 'Yoga', 'yoga'],
  [undefined, undefined, 'dots-horizontal'],
  [undefined, 'Trail Run', 'run-fast'],
  [undefined, 'Indoor Rowing', 'rowing'],
  [undefined, 'Track & Field', 'run-fast'],
  [undefined, 'Day Off', 'sofa-single'],
  [undefined, 'Brick Run', 'wall'],
  [undefined, 'Weight Training', 'dumbbell'],
  [undefined, 'دوچرخه‌سواری کوهستان', 'bike'],
  [undefined, 'دوچرخه‌سواری', 'bike-fast'],
  [undefined, 'سه‌گانه', 'wall'],
  [undefined, 'شنای آزاد', 'swim'],
  [undefined, 'آشنا', 'dots-horizontal'],
  [undefined, 'دو و میدانی', 'run-fast'],
  [undefined, 'پیاده‌روی', 'walk'],
  [undefined, 'السباحة', 'swim'],
  [undefined, 'الجري', 'run-fast'],
  [undefined, 'ركوب الدراجات', 'bike-fast'],
  [undefined, 'المشي', 'walk'],
  [undefined, 'التجديف', 'rowing'],
])('type %s named %s has the icon %s', (id, name, icon) => {
  expect(resolveSportIconName(id, name)).toBe(icon);
});

test.each(WORKOUT_TYPES)('$english_name has one icon, by its name as by its id', (type) => {
  expect(resolveSportIconName(undefined, type.english_name)).toBe(resolveSportIconName(type.id));
});
