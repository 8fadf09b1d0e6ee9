import { afterEach, expect, test } from 'vitest';
import { workoutComplianceColor } from './compliance';
import { giveDayInfo } from './dayInfo';
import { isRestDay } from './restDay';

const zone = process.env.TZ;
afterEach(() => {
  process.env.TZ = zone;
});

test.each(['America/New_York', 'UTC', 'Asia/Tehran'])(
  'a written day is that day in %s',
  (place) => {
    process.env.TZ = place;
    const newYear = { JYear: 1403, JMonth: 1, JDay: 1, dayOfWeek: 3 };
    expect(giveDayInfo('2024-03-20')).toEqual(newYear);
    expect(giveDayInfo('2024-03-20 00:10:00')).toEqual(newYear);
    expect(giveDayInfo('2024-03-20T00:00:00.000000Z')).toEqual(newYear);
    expect(giveDayInfo(new Date(2024, 2, 20, 23, 50))).toEqual(newYear);
  },
);

test('an instant is on its local day', () => {
  process.env.TZ = 'Asia/Tehran';
  expect(giveDayInfo('2024-03-19T22:00:00Z')).toMatchObject({ JMonth: 1, JDay: 1 });
});

test.each(['', null, 'soon', '2024-02-31'])('%j is no date', (date) => {
  expect(giveDayInfo(date)).toBeUndefined();
});

test.each([
  [{ total_time: 2520, total_time_planned: '3600' }, '#81b65f'],
  [{ total_time: 4680, total_time_planned: 3600 }, '#ebc446'],
  [{ total_time: 1260, total_time_planned: 3600 }, '#ebc446'],
  [{ total_time: 1250, total_time_planned: 3600 }, '#dd503c'],
  [{ total_time: 9, total_time_planned: 0, tss_actual: 90, tss_planned: 100 }, '#81b65f'],
  [{ total_time: 9 }, '#cccccc'],
])('%j is graded %s', (workout, color) => {
  expect(workoutComplianceColor(workout)).toBe(color);
});

test.each([
  [{ workout_type_id: '7' }, true],
  [{ workout_type: { id: 10, english_name: 'Rest-Day' } }, true],
  [{ workout_type: { name: 'روز استراحت' } }, true],
  [{ workout_type: { id: 7, english_name: 'Run' } }, true],
  [{ workout_type: { english_name: 'Other', name: 'استراحت' } }, true],
  [{ workout_type: { id: 1, name: 'Rest week' }, workout_type_id: 7 }, false],
  [undefined, false],
])('whether %j is a rest day', (workout, rest) => {
  expect(isRestDay(workout)).toBe(rest);
});
