/*
 * Lets the user choose a date by turning months and pressing a day, or from lists of years, months
 * and days. The caller holds the state as a Choice: beginChoice makes the first one, and
 * DateChoice answers presses with a new object through onChange. Turning the months moves only the
 * month on show, while picking sets both the date and that month. Month names, lengths and leading
 * blanks come from the calendar object.
 */
import { StyleSheet, View } from 'react-native';
import { addMonths, type CalendarDay, type CalendarMonth } from '#/locale/dayNumbers';
import { t, usesJalali } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { xeltoType } from '../theme/tokens';
import { CalendarNumber } from './CalendarNumber';
import { DateLists } from './DateLists';
import { changePickedDate, isBeforeFirst, openDateSheet, type SheetCalendar } from './dateSheet';
import { MonthArrows } from './MonthArrows';
import { MonthGrid } from './MonthGrid';
import { monthLabels } from './monthLabels';
import { PlainDayCell } from './PlainDayCell';

export interface Choice {
  picked: CalendarDay;
  /**
   * Runs apart from picked while months are being turned; the next pick brings the two together
   * again.
   */
  shown: CalendarMonth;
  /** Years, months and days as lists, in place of the month. */
  lists: boolean;
}

/** The choice with a Jalali date such as 1403/5/2, or with today. */
export function beginChoice(calendar: SheetCalendar, value: string): Choice {
  const picked = openDateSheet(calendar, value);
  // A day also carries its year and month, so the picked day can serve as the month on show.
  return { picked, shown: picked, lists: false };
}

interface DateChoiceProps {
  calendar: SheetCalendar;
  choice: Choice;
  onChange: (choice: Choice) => void;
}

/** A month to choose a day of, between arrows to the others. */
export function DateChoice({ calendar, choice, onChange }: DateChoiceProps) {
  const theme = useXeltoTheme();
  const { locale, isRtl } = useLocale();
  const { row } = useAppLayout();
  const { picked, shown, lists } = choice;
  const months = calendar.monthNames();
  // Months count from 1 and the names from 0: month 5 reads months[4].
  const nameOf = ({ year, month }: CalendarMonth) => `${months[month - 1]} ${year}`;
  const written = `${picked.day} ${nameOf(picked)}`;
  const turn = (by: number) => () => {
    const next = addMonths(shown, by);
    // The last day of the month is tested, not the first. If the earliest allowed date is the
    // 10th, the 1st of that month lies before it, but the month still has days to choose and must
    // stay within reach.
    const lastDay = { ...next, day: calendar.daysInMonth(next.year, next.month) };
    if (!isBeforeFirst(calendar, lastDay)) onChange({ ...choice, shown: next });
  };
  // The lists hand in a single part and the month grid all three. Either way the whole date from
  // changePickedDate is stored, and the month on show follows it.
  const pick = (part: Partial<CalendarDay>) => {
    const next = changePickedDate(calendar, picked, part);
    onChange({ ...choice, picked: next, shown: next });
  };
  // The line at the top follows the picked date, while the label between the arrows follows the
  // month on show, so they can name different months.
  return (
    <View style={styles.column}>
      <DataText
        calendar={usesJalali(locale)}
        live="changes"
        style={[xeltoType.body, { color: theme.text }]}
      >
        {written}
      </DataText>
      <MonthArrows
        theme={theme}
        rtl={false}
        labels={monthLabels()}
        onPrevious={turn(-1)}
        onNext={turn(1)}
      >
        <PressTarget
          expanded={lists}
          onPress={() => onChange({ ...choice, lists: !lists })}
          style={[row, styles.month]}
        >
          <CalendarNumber style={{ color: theme.text, fontFamily: theme.fontBold }}>
            {nameOf(shown)}
          </CalendarNumber>
          <Icon
            name="ion/chevron-down"
            size={14}
            color={theme.textMuted}
            style={lists && styles.open}
          />
        </PressTarget>
      </MonthArrows>
      {lists ? (
        <DateLists calendar={calendar} months={months} picked={picked} onPick={pick} />
      ) : (
        <MonthGrid
          days={daysOf(choice, calendar, nameOf(shown))}
          weekdays={calendar.weekdays()}
          Cell={PlainDayCell}
          theme={theme}
          mirrored={isRtl}
          onDayPress={({ day }) => day && pick({ ...shown, day })}
          weekdayStyle={styles.weekday}
        />
      )}
      <DataText style={[xeltoType.small, styles.name, { color: theme.textMuted }]}>
        {t('dateSheet.calendar')}
      </DataText>
    </View>
  );
}

/**
 * Returns the cells in grid order: blanks up to the weekday of the 1st, then the days. With 3
 * blanks, day 1 stands at index 3 and so in the fourth column.
 */
function daysOf({ picked, shown }: Choice, calendar: SheetCalendar, monthName: string) {
  const { year, month } = shown;
  // Without this check the picked day's number would be marked in each month the user turns to.
  const here = picked.year === year && picked.month === month;
  // The empty string is falsy, which is what makes onDayPress ignore a press on a blank.
  const blanks = Array.from({ length: calendar.blanksBefore(year, month) }, () => ({
    day: '' as const,
  }));
  // Days before the first allowed date become blanks but keep their cells, so the days after them
  // stay under the right weekday.
  const days = Array.from({ length: calendar.daysInMonth(year, month) }, (_, at) => ({
    day: isBeforeFirst(calendar, { year, month, day: at + 1 }) ? ('' as const) : at + 1,
    label: `${at + 1} ${monthName}`,
    selected: here && picked.day === at + 1,
  }));
  return [...blanks, ...days];
}

const styles = StyleSheet.create({
  column: { gap: 4 },
  month: { flex: 1, gap: 6 },
  open: { transform: [{ rotate: '180deg' }] },
  weekday: { fontSize: 11 },
  name: { textAlign: 'center' },
});
