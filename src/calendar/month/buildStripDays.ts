import type { WeekStripDay } from '#/design/calendar/WeekTile';
import type { CalendarDay } from '#/locale/dayNumbers';
import { displayCalendarDay, getJalaliWeekDays, type JalaliDate, WeekDays } from '#/locale/jalali';
import { usesJalali } from '#/locale/translate';
import type { CalendarDayMap } from '../days/dayMap';
import { dayStatus } from '../days/dayStatus';

/** The week around a Jalali day, from Saturday to Friday. */
export function buildStripDays(
  { year, month, day }: CalendarDay,
  dayByKey: CalendarDayMap,
  selectedDateKey: string,
  today: JalaliDate,
): WeekStripDay[] {
  const jalali = usesJalali();
  return getJalaliWeekDays(year, month, day).map((date, at) => ({
    ...dayStatus(dayByKey.get(date.dateKey), today),
    key: date.dateKey,
    weekday: jalali ? (WeekDays[at] ?? '') : date.dowLabel,
    day: displayCalendarDay(date.year, date.month, date.day),
    selected: date.dateKey === selectedDateKey,
  }));
}
