/*
 * Lays out one day of the agenda: a date that can be pressed, then either the day's cards or a
 * line offering to add something, and a round add button. It keeps no state; pressing the date
 * calls onSelect, while the line and the button both call onAdd. Whether children is truthy
 * decides between the two layouts, so the caller controls the empty state by what it passes. The
 * add button can also be used by itself, as a control or as a mere picture.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CalendarNumber } from '#/design/calendar/CalendarNumber';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { dsColors } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite, type ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { calendarDayCopy } from '../days/dayCopy';
import { calendarListDate, calendarListDateParts } from '../days/listDates';

/** A day's cards, one below the other. */
export const CalendarWorkoutStack = ({ children }: { children: ReactNode }) => (
  <View style={styles.stack}>{children}</View>
);

interface CalendarAgendaDayProps {
  /**
   * Its day is read in the phone's time zone, so it has to be a local date.
   */
  date: Date;
  /** Without it, the phone's own day tells. */
  isToday?: boolean;
  /**
   * Underlines the date and is passed on to the press target; it changes nothing else in the
   * layout.
   */
  selected: boolean;
  themeMode: ThemeName;
  onSelect: () => void;
  /**
   * Has to cope with a day to which nothing may be added, because the line of an empty day calls
   * it whatever showAdd says.
   */
  onAdd: () => void;
  /**
   * Takes away the round button alone.
   */
  showAdd?: boolean;
  /** Stands above the day. */
  beforeContent?: ReactNode;
  /** Without any the day is offered as empty. */
  children?: ReactNode;
}

/**
 * Comparing the date strings leaves out the time, so 00:01 and 23:59 of one day match. The clock
 * is read while drawing and nothing here draws again at midnight; a caller that stays open longer
 * should pass isToday.
 */
const isPhoneDay = (date: Date): boolean => date.toDateString() === new Date().toDateString();

/** One day of the agenda under its date. */
export function CalendarAgendaDay({
  date,
  isToday: told,
  selected,
  themeMode,
  onSelect,
  onAdd,
  showAdd = true,
  beforeContent,
  children,
}: CalendarAgendaDayProps) {
  // With ?? an explicit false is kept; || would ask the phone's clock again and could contradict
  // the caller.
  const isToday = told ?? isPhoneDay(date);
  const theme = useXeltoTheme(themeMode);
  const { locale } = useLocale();
  const { row } = useAppLayout();
  const { weekday, day } = calendarListDateParts(date, locale);
  // The full date is what a screen reader gets for the date and within the name of the add button,
  // while the short parts above are what is seen.
  const label = calendarListDate(date, locale);
  // The lime is kept for today in the dark theme. The day number takes this colour too, but just
  // for today; on other days it is muted while the weekday keeps the text colour.
  const weekdayColor = isToday && theme.name === 'dark' ? dsColors.lime500 : theme.text;
  const empty = calendarDayCopy(locale).empty;
  // The truth of children sets the minimum height (72 with content, 56 without) and chooses
  // between the spacer and the empty line. An element that draws nothing still counts as content,
  // so an empty day has to be passed as undefined, null or false.
  return (
    <View>
      {beforeContent}
      <View
        style={[styles.day, { minHeight: children ? 72 : 56, borderBottomColor: theme.hairline }]}
      >
        <View style={[styles.header, row]}>
          <PressTarget
            accessibilityLabel={label}
            value={isToday && t('calendarDayHeader.today')}
            selected={selected}
            onPress={onSelect}
            style={[styles.date, row]}
          >
            <View
              style={[
                styles.dateWords,
                row,
                { borderBottomColor: selected ? theme.accentText : 'transparent' },
              ]}
            >
              <DataText
                style={[styles.weekday, { fontFamily: theme.fontBold, color: weekdayColor }]}
              >
                {weekday}
              </DataText>
              <CalendarNumber
                style={[styles.number, { color: isToday ? weekdayColor : theme.textMuted }]}
              >
                {day}
              </CalendarNumber>
            </View>
            {isToday && (
              <View style={styles.today}>
                <DataText style={[styles.todayText, { fontFamily: theme.fontBold }]}>
                  {t('calendarDayHeader.today')}
                </DataText>
              </View>
            )}
          </PressTarget>
          {children ? (
            <View style={styles.between} />
          ) : (
            <PressTarget accessibilityLabel={empty} onPress={onAdd} style={styles.empty}>
              <DataText numberOfLines={1} style={[styles.emptyText, { color: theme.textMuted }]}>
                {empty}
              </DataText>
            </PressTarget>
          )}
          {showAdd && (
            <CalendarDayAddButton
              variant="header"
              theme={themeMode}
              accessibilityLabel={t('fab.addTo', { date: label })}
              onPress={onAdd}
            />
          )}
        </View>
        {children}
      </View>
    </View>
  );
}

interface CalendarDayAddButtonProps {
  /** Without it the button is a picture. */
  onPress?: () => void;
  /**
   * Makes it a picture even when onPress is given.
   */
  decorative?: boolean;
  theme?: ThemeName;
  /**
   * Has no effect on the picture, which is hidden from screen readers.
   */
  accessibilityLabel?: string;
  /**
   * The header variant has a smaller plus, 15 instead of 17, and no border around it.
   */
  variant?: 'default' | 'header';
}

export function CalendarDayAddButton({
  onPress,
  decorative = false,
  theme: themeName,
  accessibilityLabel = t('calendar.agenda.add'),
  variant = 'default',
}: CalendarDayAddButtonProps) {
  const theme = useXeltoTheme(themeName);
  const header = variant === 'header';
  // Shared by the picture and the button, so that the two look the same.
  const face = (
    <View style={[styles.plus, !header && { borderWidth: 1, borderColor: theme.glassBorder }]}>
      <Icon name="ion/add" size={header ? 15 : 17} color={theme.textMuted} />
    </View>
  );
  // The picture keeps the same 44 by 44 box as the button, so a layout does not shift between the
  // two.
  if (decorative || !onPress) {
    return (
      <View aria-hidden style={styles.add}>
        {face}
      </View>
    );
  }
  return (
    <PressTarget
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.add, pressed && styles.pressed]}
    >
      {face}
    </PressTarget>
  );
}

/**
 * The add button's box is fixed at 44 and may not shrink, which keeps the area to press whole
 * beside a long text; the circle seen inside it measures 28.
 */
const styles = StyleSheet.create({
  stack: { width: '100%', gap: 8, paddingVertical: 10 },
  day: { borderBottomWidth: 1, justifyContent: 'center' },
  header: { alignItems: 'center', gap: 8 },
  date: { minWidth: 88, minHeight: 44, gap: 8, justifyContent: 'flex-start' },
  dateWords: { alignItems: 'center', gap: 6, borderBottomWidth: 2, paddingVertical: 2 },
  weekday: { fontSize: 14 },
  number: { fontSize: 14 },
  today: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 99,
    backgroundColor: dsColors.lime500,
  },
  todayText: { fontSize: 10, color: graphite.onAccent },
  between: { flex: 1 },
  empty: { flex: 1, minWidth: 0, minHeight: 44, alignItems: 'stretch' },
  emptyText: { fontSize: 12 },
  add: {
    width: 44,
    minWidth: 44,
    height: 44,
    minHeight: 44,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.65 },
  plus: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
