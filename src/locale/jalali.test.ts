/*
 * Checks the Jalali calendar against the platform's Persian calendar and against itself, then the
 * week, key and label functions built on it. Results depend on three pieces of shared state: the
 * process time zone, the system time and the runtime language. Tests set what they need, and a
 * hook puts all three back. Formatters outlive a test as well, because they are kept by locale and
 * fields, which matters wherever the platform class is mocked.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { loadAllTexts } from './allTexts.fixture';
import {
  addJalaliDays,
  displayCalendarDay,
  formatApiDateCompact,
  formatArabicDate,
  formatJalaliDateKeyDisplay,
  formatViewMonthLabel,
  formatWeekOfYearFromISO,
  formatWeekStartJalali,
  getDaysInJalaliMonth,
  getJalaliWeekDays,
  gregorianToJalali,
  gregorianWeekdaysToJalali,
  jalaliDateKey,
  jalaliToDate,
  jalaliToGregorian,
  parseJalaliDateKey,
  todayJalali,
} from './jalali';
import { type LocaleCode, setRuntimeLocale } from './translate';

// The labels include translated text, such as the one for a week number.
beforeAll(loadAllTexts);

const zone = process.env.TZ;
afterEach(() => {
  // Assigning undefined to an environment variable would store the text "undefined", so an unset
  // zone has to be deleted.
  if (zone === undefined) delete process.env.TZ;
  else process.env.TZ = zone;
  vi.useRealTimers();
  setRuntimeLocale('fa');
});

describe.each(['Asia/Tehran', 'UTC', 'America/Los_Angeles'])('in %s', (timeZone) => {
  test('every day equals the one of the platform’s Persian calendar', () => {
    process.env.TZ = timeZone;
    const platform = new Intl.DateTimeFormat('en-u-ca-persian-nu-latn', {
      timeZone,
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
    });
    // Mismatches are gathered, so a failure lists every wrong day instead of stopping at the
    // first.
    const wrong: string[] = [];
    const end = new Date(2124, 2, 19).getTime();
    let days = 0;
    for (let date = new Date(1799, 2, 21); date.getTime() <= end; days += 1) {
      const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
      const jalali = gregorianToJalali({ year, month, day });
      const text = `${jalali.month}/${jalali.dat}/${jalali.year} AP`;
      // The conversion gives its day as "dat", while the way back wants "day".
      const back = jalaliToDate({ ...jalali, day: jalali.dat });
      if (platform.format(date) !== text || back.getTime() !== date.getTime()) wrong.push(text);
      // Steps by calendar day, not by 24 hours: days on which the clocks change are shorter or
      // longer, and adding hours would drift off the start of the day.
      date = new Date(year, month - 1, day + 1);
    }
    // Proves that the loop neither skipped nor repeated a day, since an empty list of mismatches
    // alone could come from too few steps.
    expect(days).toBe(118_703);
    expect(wrong).toEqual([]);
  });

  test('days are counted across changes of the clock', () => {
    process.env.TZ = timeZone;
    // Tehran had no midnight on 1400/1/2, Los Angeles had a day of 23 hours on 1399/12/24.
    expect(addJalaliDays(1399, 12, 20, 13)).toEqual({ year: 1400, month: 1, dat: 3 });
    // Month 12 of 1399 has 30 days, so 20 + 13 = 33 lands on day 3 of the next year, and going
    // back 13 days has to undo it.
    expect(addJalaliDays(1400, 1, 3, -13)).toEqual({ year: 1399, month: 12, dat: 20 });
    const withoutMidnight = jalaliToDate({ year: 1400, month: 1, day: 2 });
    expect(withoutMidnight.getDate()).toBe(22);
    expect(withoutMidnight.getHours()).toBe(timeZone === 'Asia/Tehran' ? 1 : 0);
    // Half past one exists in all three zones; in Tehran this day starts at 01:00.
    vi.setSystemTime(new Date(2021, 2, 22, 1, 30));
    expect(todayJalali()).toEqual({ year: 1400, month: 1, dat: 2 });
    setRuntimeLocale('en');
    expect(formatWeekStartJalali('2021-03-22')).toBe('Monday, 22 March 2021');
  });
});

// Both calls share one kept formatter. Midnight of 20 March in Tehran is 20:30 UTC on the 19th, so
// formatting the bare instant would name the wrong day; the local fields are passed as if they
// were UTC instead.
test('a formatter made in one time zone serves the next one', () => {
  setRuntimeLocale('en');
  process.env.TZ = 'America/Los_Angeles';
  expect(formatArabicDate(new Date(2024, 2, 20))).toBe('Wednesday, 20 March 2024');
  process.env.TZ = 'Asia/Tehran';
  expect(formatArabicDate(new Date(2024, 2, 20))).toBe('Wednesday, 20 March 2024');
});

test('an iPhone that writes Arabic digits is put right', () => {
  class DateTimeFormat extends Intl.DateTimeFormat {
    constructor(_: string, options: Intl.DateTimeFormatOptions) {
      super('ar-EG', { ...options, numberingSystem: undefined });
    }
  }
  vi.spyOn(Intl, 'DateTimeFormat').mockImplementation(DateTimeFormat as never);
  setRuntimeLocale('ar');
  // No earlier test asks for these fields in Arabic, so the formatter is created under the mock
  // and not taken from the kept ones.
  expect(formatArabicDate(new Date(2024, 2, 20), { day: 'numeric', month: 'short' })).toBe(
    '20 مارس',
  );
});

test('a month has its days, the last one more in a leap year', () => {
  const lengths = (year: number) =>
    Array.from({ length: 12 }, (_, at) => getDaysInJalaliMonth({ year, month: at + 1 }));
  expect(lengths(1402)).toEqual([31, 31, 31, 31, 31, 31, 30, 30, 30, 30, 30, 29]);
  expect(lengths(1403).at(-1)).toBe(30);
});

// Each new year has to be the day after the last day of the year before. That day is reached by
// overflow: 1402 ends on 12/29, so 1402/12/30 must give the same Gregorian day as 1403/1/1, which
// is 20 March 2024.
test('the conversions undo each other in every year that the break years cover', () => {
  let expected = jalaliToGregorian({ year: -61, month: 1, day: 1 });
  for (let year = -61; year < 3178; year += 1) {
    // The last year is checked by its first day alone; its length isn't asked for.
    const days = year === 3177 ? 0 : getDaysInJalaliMonth({ year, month: 12 });
    expect(jalaliToGregorian({ year, month: 1, day: 1 })).toEqual(expected);
    expect(gregorianToJalali(expected)).toEqual({ year, month: 1, dat: 1 });
    if (days) expected = jalaliToGregorian({ year, month: 12, day: days + 1 });
  }
});

describe('weeks', () => {
  test('begin on Saturday, across the end of the year', () => {
    // One minute before midnight, still 1403/1/1, a Wednesday. Its week therefore starts four days
    // earlier, in 1402.
    vi.setSystemTime(new Date(2024, 2, 20, 23, 59));
    const week = getJalaliWeekDays(1403, 1, 1);
    expect(week.map((day) => day.dateKey).join(' ')).toBe(
      '1402/12/26 1402/12/27 1402/12/28 1402/12/29 1403/1/1 1403/1/2 1403/1/3',
    );
    expect(week.filter((day) => day.isToday).map((day) => day.dateKey)).toEqual(['1403/1/1']);
    expect(getJalaliWeekDays(1402, 12, 26)).toEqual(week);
  });

  test.each([
    ['fa', 'ش ی د س چ پ ج'],
    ['en', 'Sat Sun Mon Tue Wed Thu Fri'],
    ['ar', 'السبت الأحد الاثنين الثلاثاء الأربعاء الخميس الجمعة'],
  ] as const)('are labelled in %s', (locale, labels) => {
    setRuntimeLocale(locale);
    const week = getJalaliWeekDays(1403, 1, 1);
    expect(week.map((day) => day.dowLabel).join(' ')).toBe(labels);
  });

  // Sunday, 0 for dates, becomes 1, and Saturday, 6, wraps round to 0.
  test('count weekdays from Saturday', () => {
    expect([0, 1, 2, 3, 4, 5, 6].map(gregorianWeekdaysToJalali)).toEqual([1, 2, 3, 4, 5, 6, 0]);
  });
});

test('day keys have no leading zeros and read back with or without them', () => {
  expect(jalaliDateKey(1403, 1, 5)).toBe('1403/1/5');
  expect(parseJalaliDateKey('1403/01/05')).toEqual({ year: 1403, month: 1, day: 5 });
  // Parts after the third are ignored here, while a missing or non-numeric one gives null.
  expect(parseJalaliDateKey('1403/1/5/9')).toEqual({ year: 1403, month: 1, day: 5 });
  expect(parseJalaliDateKey('1403/1')).toBeNull();
  expect(parseJalaliDateKey('1403/x/5')).toBeNull();
});

/**
 * Each label is a function because the language is set inside the test; a text built along with
 * the table would come too early.
 */
const labels: [LocaleCode, string | number, () => string | number][] = [
  ['fa', '۱۴۰۳/۰۱/۰۱', () => formatApiDateCompact('2024-03-20 10:00:00')],
  ['en', '2024-03-20', () => formatApiDateCompact('2024-03-20 10:00:00')],
  ['en', '1403/01/01', () => formatApiDateCompact('2024-03-20', 'fa')],
  ['en', '20\u200f/03\u200f/2024', () => formatApiDateCompact('2024-03-20', 'ar')],
  ['fa', 'soon', () => formatApiDateCompact('soon')],
  ['fa', '', () => formatApiDateCompact(null)],
  ['fa', '—', () => formatApiDateCompact('0000-00-00 00:00:00')],
  ['en', '—', () => formatApiDateCompact('0000-00-00')],
  ['fa', 'چهارشنبه 1 فروردین 1403', () => formatJalaliDateKeyDisplay('1403/01/01')],
  ['ar', 'الأربعاء، 20 مارس 2024', () => formatJalaliDateKeyDisplay('1403/1/1')],
  ['en', 'Wednesday, 20 March 2024', () => formatJalaliDateKeyDisplay('1403/1/1')],
  ['fa', '1403/1', () => formatJalaliDateKeyDisplay('1403/1')],
  ['fa', '1403/x/1', () => formatJalaliDateKeyDisplay('1403/x/1')],
  ['fa', 'هفته ۱', () => formatWeekOfYearFromISO('2024-12-30')],
  ['fa', 'هفته ۵۳', () => formatWeekOfYearFromISO('2021-01-03T00:00')],
  ['fa', 'هفته ۱۲', () => formatWeekOfYearFromISO('2024-03-20')],
  ['fa', '—', () => formatWeekOfYearFromISO(undefined)],
  ['fa', 'سه\u200cشنبه ۲۹ اسفند', () => formatWeekStartJalali('2024-03-19')],
  ['ar', 'الثلاثاء، 19 مارس 2024', () => formatWeekStartJalali('2024-03-19')],
  ['fa', '—', () => formatWeekStartJalali('2024')],
  ['fa', '—', () => formatWeekStartJalali('0000-00-00')],
  ['ar', '—', () => formatWeekOfYearFromISO('2024-02-31')],
  ['fa', 'فروردین\n۱۴۰۳', () => formatViewMonthLabel(1403, 1)],
  ['en', 'April 2024', () => formatViewMonthLabel(1403, 1)],
  ['en', 'March 2024', () => formatViewMonthLabel(1403, 1, 1)],
  ['fa', 1, () => displayCalendarDay(1403, 1, 1)],
  ['ar', 20, () => displayCalendarDay(1403, 1, 1)],
];
// Week numbers follow the Thursday: 30 December 2024 belongs to 2 January, hence week 1, and 3
// January 2021 to 31 December, hence week 53. A month label without a day uses the 15th, so 1403/1
// reads April, but March when day 1 is passed.
test.each(labels)('a label in %s: %j', (locale, text, label) => {
  setRuntimeLocale(locale);
  expect(label()).toBe(text);
});

test('a phone that cannot format dates still shows something', () => {
  // Arabic is the case that reaches the formatter in both calls: Persian builds its own text, and
  // English returns the short date in ISO form.
  setRuntimeLocale('ar');
  const formatter: { format: unknown } = Intl.DateTimeFormat.prototype;
  // "format" is a getter on the prototype, so replacing it there also reaches formatters that were
  // kept earlier.
  vi.spyOn(formatter, 'format', 'get').mockImplementation(() => {
    throw new RangeError('Unsupported');
  });
  expect(formatApiDateCompact('2024-03-20T10:00')).toBe('2024-03-20');
  expect(formatWeekStartJalali('2024-03-20')).toBe('—');
});
