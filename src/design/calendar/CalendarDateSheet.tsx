import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addMonths, type CalendarDay, type CalendarMonth } from '#/locale/dayNumbers';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { DSButton } from '../controls/DSButton';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DSBottomSheet } from '../sheets/DSBottomSheet';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { useXeltoTheme, XeltoThemeProvider } from '../theme/provider';
import { type ThemeName, xeltoType } from '../theme/tokens';
import { CalendarNumber } from './CalendarNumber';
import { DateLists } from './DateLists';
import {
  changePickedDate,
  dateSheetAnswer,
  isBeforeFirst,
  openDateSheet,
  type SheetCalendar,
  sheetCalendar,
} from './dateSheet';
import { MonthArrows } from './MonthArrows';
import { MonthGrid } from './MonthGrid';
import { monthLabels } from './monthLabels';
import { PlainDayCell } from './PlainDayCell';

interface CalendarDateSheetProps {
  visible: boolean;
  /** A Jalali date such as 1403/5/2, in every language; the sheet opens on today without one. */
  value: string;
  /** Gets a Jalali date such as 1403/05/02. The sheet then asks to be closed. */
  onConfirm: (date: string) => void;
  onRequestClose: () => void;
  /** A Jalali date such as 1399/1/1; no earlier one can be chosen. */
  firstDay?: string;
  theme?: ThemeName;
}

interface Choice {
  picked: CalendarDay;
  shown: CalendarMonth;
  /** Years, months and days as lists, in place of the month. */
  lists: boolean;
}

/** Asks for one date in the calendar of the language. Nothing is chosen before it is confirmed. */
export function CalendarDateSheet({
  visible,
  value,
  onConfirm,
  onRequestClose,
  firstDay,
  theme: themeName,
}: CalendarDateSheetProps) {
  const theme = useXeltoTheme(themeName);
  const { locale } = useLocale();
  const calendar = sheetCalendar(locale, firstDay);
  const begin = (): Choice => {
    const picked = openDateSheet(calendar, value);
    return { picked, shown: picked, lists: false };
  };
  const [choice, setChoice] = useState(begin);
  const opening = visible ? `${locale} ${value}` : '';
  const [opened, setOpened] = useState(opening);
  if (opening !== opened) {
    setOpened(opening);
    if (visible) setChoice(begin());
  }

  const confirm = () => {
    onConfirm(dateSheetAnswer(calendar, choice.picked));
    onRequestClose();
  };
  const chooseToday = () => {
    const today = openDateSheet(calendar, '');
    setChoice({ ...choice, picked: today, shown: today });
  };
  const button = { size: 'sm', shape: 'rounded', style: styles.button } as const;
  return (
    <XeltoThemeProvider theme={theme.name}>
      <DSBottomSheet
        visible={visible}
        onClose={onRequestClose}
        title={t('dateSheet.title')}
        subtitle={t('dateSheet.subtitle')}
        footer={
          <>
            <DSButton
              {...button}
              variant="neutral"
              label={t('common.cancel')}
              onPress={onRequestClose}
            />
            <DSButton
              {...button}
              variant="neutral"
              label={t('calendarParity.views.today')}
              onPress={chooseToday}
            />
            <DSButton {...button} label={t('common.confirm')} onPress={confirm} />
          </>
        }
      >
        <Choosing calendar={calendar} choice={choice} onChange={setChoice} />
      </DSBottomSheet>
    </XeltoThemeProvider>
  );
}

interface ChoosingProps {
  calendar: SheetCalendar;
  choice: Choice;
  onChange: (choice: Choice) => void;
}

function Choosing({ calendar, choice, onChange }: ChoosingProps) {
  const theme = useXeltoTheme();
  const { locale, isRtl } = useLocale();
  const { row } = useAppLayout();
  const { picked, shown, lists } = choice;
  const months = calendar.monthNames();
  const nameOf = ({ year, month }: CalendarMonth) => `${months[month - 1]} ${year}`;
  const written = `${picked.day} ${nameOf(picked)}`;
  const turn = (by: number) => () => {
    const next = addMonths(shown, by);
    const lastDay = { ...next, day: calendar.daysInMonth(next.year, next.month) };
    if (!isBeforeFirst(calendar, lastDay)) onChange({ ...choice, shown: next });
  };
  const pick = (part: Partial<CalendarDay>) => {
    const next = changePickedDate(calendar, picked, part);
    onChange({ ...choice, picked: next, shown: next });
  };
  return (
    <View style={styles.column}>
      <DataText
        calendar={locale === 'fa'}
        accessibilityLiveRegion="polite"
        style={[xeltoType.body, { color: theme.text }]}
      >
        {written}
      </DataText>
      <View style={styles.navigation}>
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
      </View>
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

function daysOf({ picked, shown }: Choice, calendar: SheetCalendar, monthName: string) {
  const { year, month } = shown;
  const here = picked.year === year && picked.month === month;
  const blanks = Array.from({ length: calendar.blanksBefore(year, month) }, () => ({
    day: '' as const,
  }));
  const days = Array.from({ length: calendar.daysInMonth(year, month) }, (_, at) => ({
    day: isBeforeFirst(calendar, { year, month, day: at + 1 }) ? ('' as const) : at + 1,
    label: `${at + 1} ${monthName}`,
    selected: here && picked.day === at + 1,
  }));
  return [...blanks, ...days];
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  column: { gap: 4 },
  navigation: { flexDirection: 'row', alignItems: 'center' },
  month: { flex: 1, gap: 6 },
  open: { transform: [{ rotate: '180deg' }] },
  weekday: { fontSize: 11 },
  name: { textAlign: 'center' },
});
