import { StyleSheet } from 'react-native';
import { XeltoraCalendar } from '#/design/calendar/XeltoraCalendar';
import type { JalaliDate } from '#/locale/jalali';
import { languages } from '#/locale/languages';
import { usesJalali } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { gregorianMonthSpan } from '../data/months';
import type { CalendarDayMap } from '../days/dayMap';
import { monthAround, monthCells } from './monthCells';
import { type EnsureMonth, useMissingMonths } from './useMissingMonths';

interface XELTOCalendarGridProps {
  dayByKey: CalendarDayMap;
  selectedDateKey: string;
  /** Today. */
  jalaliDate: JalaliDate;
  onDayPress: (dateKey: string) => void;
  /** Given while the grid can be seen. */
  onEnsureMonth?: EnsureMonth;
}

/** The month of the selected day: a Jalali one in Persian, else a Gregorian one. */
export function XELTOCalendarGrid({
  dayByKey,
  selectedDateKey,
  jalaliDate: today,
  onDayPress,
  onEnsureMonth,
}: XELTOCalendarGridProps) {
  const { locale } = useLocale();
  // Persian shows the Jalali month of the selected day only, which is loaded with that day.
  const months = usesJalali(locale) ? [] : gregorianMonthSpan(selectedDateKey);
  useMissingMonths(months, dayByKey, onEnsureMonth);
  const { first, last } = monthAround(selectedDateKey, today, locale);
  const cells = monthCells({ first, last, dayByKey, today, locale });
  const days = cells.map((cell) =>
    cell.key === selectedDateKey && dayByKey.has(cell.key) ? { ...cell, selected: true } : cell,
  );
  return (
    <XeltoraCalendar
      hideHeader
      locale={locale}
      weekdays={languages[locale].shortWeekdays}
      days={days}
      onDayPress={({ key = '' }) => dayByKey.has(key) && onDayPress(key)}
      style={styles.edgeToEdge}
    />
  );
}

const styles = StyleSheet.create({
  edgeToEdge: {
    paddingHorizontal: 8,
    paddingVertical: 0,
    borderWidth: 0,
    borderRadius: 0,
    backgroundColor: 'transparent',
    shadowOpacity: 0,
    elevation: 0,
  },
});
