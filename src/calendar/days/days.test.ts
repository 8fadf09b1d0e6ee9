/*
 * Checks how calendar days get their keys, marks and list titles, and how an uploaded recording
 * finds its day. The inputs include numbers as text, blank cells, unpadded dates and nested
 * answers, and each test compares the finished text or marks. Many dates are built in local time,
 * so results must not depend on the zone.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CalendarDayItem, WorkoutRecord } from '#/backend/types';
import { dateKeyOfParam, gregorianDateParam } from './dayKeys';
import { buildDayMap } from './dayMap';
import { dayMarkers, dayStatus } from './dayStatus';
import { calendarListDate, calendarListWeekKey, calendarListWeekTitle } from './listDates';
import { getSingleUploadedWorkoutDate } from './uploadedDay';

const zone = process.env.TZ;
afterEach(() => {
  process.env.TZ = zone;
  vi.useRealTimers();
});

test('days are found by their keys, whatever form their numbers came in', () => {
  const written = { year: '1403', month: '07', day: '05' } as never as CalendarDayItem;
  // Neither form of a blank cell yields a key, so the map leaves both out.
  const blanks = ['-', ''].map((day) => ({ year: 1403, month: 7, day }) as CalendarDayItem);
  expect([...buildDayMap([...blanks, written])]).toEqual([['1403/7/5', written]]);
});

// Los Angeles lies behind UTC, where a date read as UTC midnight would slip to the day before.
test.each(['Asia/Tehran', 'America/Los_Angeles'])('dates in %s are the calendar’s own', (place) => {
  process.env.TZ = place;
  // The clocks of Tehran went from 23:59 to 01:00 that night.
  expect(gregorianDateParam({ year: 1400, month: 1, day: '02' })).toBe('2021-03-22');
  expect(dateKeyOfParam('2021-03-22')).toBe('1400/1/2');
});

// A text passes when serverDay gives back the very same text, so a missing zero fails just as a
// thirtieth of February does.
test.each(['2024-3-25', '2024-02-30', '2024-13-01', '', null])('%j is no date', (text) => {
  expect(dateKeyOfParam(text)).toBeUndefined();
});

/**
 * Days are compared as single numbers: day 4 gives 14030704, which is below today's 14030705 and
 * therefore past.
 */
const today = { year: 1403, month: 7, dat: 5 };
const done = { total_time: 3600 };
const open = { total_time_planned: 3600 };
const ticked = { athlete_outcome: { method: 'quick', status: 'completed' } } as const;
const rest = { workout_type_id: 7 };

// A done workout hides the missed mark of a past day but not today's planned mark, and a record
// replaces done. Three open workouts still give one mark.
test.each<[string, number, Partial<WorkoutRecord>[], string[]]>([
  ['a past day with one workout open', 4, [open], ['missed']],
  ['a past day with one done and one open', 4, [open, done], ['done']],
  ['today with one done and one open', 5, [done, open], ['done', 'planned']],
  ['a later day', 6, [open, open, open], ['planned']],
  ['a workout ticked without numbers', 4, [ticked], ['done']],
  ['an empty recording', 4, [{ total_time: 0 }], ['missed']],
  ['a record', 4, [{ ...done, annual_records_count: '2' }], ['record']],
  ['a rest day', 4, [rest], []],
])('the marks of %s', (_, day, workouts, markers) => {
  const item = { year: 1403, month: 7, day, extra: { workouts: workouts as WorkoutRecord[] } };
  expect(dayMarkers(dayStatus(item, today))).toEqual(markers);
});

test('weeks begin on Saturday and are named in each language', () => {
  // Months of a Date count from 0, so these are 30 March and 5 April 2024.
  const [saturday, friday] = [new Date(2024, 2, 30), new Date(2024, 3, 5, 23)];
  expect(calendarListWeekKey(friday)).toBe('2024-3-30');
  expect(calendarListWeekKey(saturday)).toBe('2024-3-30');
  expect(calendarListWeekTitle(saturday, friday, 'en')).toBe('Mar – Apr · 30–5');
  expect(calendarListWeekTitle(saturday, friday, 'ar')).toBe('مارس – أبريل · \u206630–5\u2069');
  expect(calendarListWeekTitle(saturday, friday, 'fa')).toBe('\u2066۱۱–۱۷\u2069 فروردین');
  expect(calendarListWeekTitle(saturday, saturday, 'en')).toBe('Mar · 30');
  expect(calendarListDate(new Date(2024, 2, 26), 'fa')).toBe('سه‌شنبه ۷');
});

const noon = new Date(2024, 2, 25, 12).getTime();
// Start times count in seconds or in milliseconds. A start of 0 is no time, so the file name
// decides; month 13 fits the name's pattern but yields no day.
test.each([
  [{ data: { imports: [{ start_time: noon / 1000 }] } }, '1403/01/06'],
  [{ data: { data: { imports: [{ start_time: noon }] } } }, '1403/01/06'],
  [{ imports: [{ start_time: 0, filename: 'ride 2024_03_25.fit' }, {}] }, '1403/01/06'],
  [{ data: { imports: [{ filename: '2024-13-45.fit' }] } }, undefined],
  [{ data: { imports: {} } }, undefined],
])('the day of the upload %j', (answer, day) => {
  expect(getSingleUploadedWorkoutDate(answer as never)?.selectedDate).toBe(day);
});
