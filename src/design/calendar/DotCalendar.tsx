/*
 * Draws a card from a header supplied by the caller, a month grid whose days carry dots, and an
 * optional legend. DotCalendar resolves the theme, chooses one of two day cells and leaves the
 * laying out of the days to MonthGrid. It is generic in the type of day, so onDayPress gives
 * callers their own type back with whatever fields they added to it.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { XeltoSurface } from '../controls/XeltoSurface';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoFonts } from '../theme/tokens';
import { Dot, DotDayCell, dotColor, TightDotDayCell } from './DotDayCell';
import { type GridDay, MonthGrid } from './MonthGrid';

export interface DotCalendarProps<Day extends GridDay> {
  /** Seven labels, in the order of the days. */
  weekdays?: readonly string[];
  days: readonly Day[];
  /**
   * The dot is a kind of training or an accent name and goes through the same dotColor as the
   * days, so an entry for "done" matches the dots of done days. Labels serve as keys and must
   * differ. An empty legend leaves out the dividing line as well.
   */
  legend?: readonly { label: string; dot: string }[];
  compact?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
  onDayPress?: (day: Day) => void;
}

interface DotCalendarCardProps<Day extends GridDay> extends DotCalendarProps<Day> {
  /**
   * Optional in the props above, so that a calendar may bring labels of its own, but required here
   * because the card has none to fall back on.
   */
  weekdays: readonly string[];
  header: ReactNode;
  /** Square days without space between them, in the reading direction. */
  tight?: boolean;
}

/** The card of the calendars that mark their days with dots. */
export function DotCalendar<Day extends GridDay>({
  header,
  weekdays,
  days,
  legend = [],
  compact = false,
  tight = false,
  theme: themeName,
  style,
  onDayPress,
}: DotCalendarCardProps<Day>) {
  const theme = useXeltoTheme(themeName);
  // Matters only for tight cards; the others aren't mirrored, whatever the language.
  const { isRtl } = useLocale();
  // Both cells are made once, at module level. A cell made during rendering would be a new
  // component type each time, and React would mount all the days afresh. The caller's style comes
  // last in the list, so it can override the padding of the card.
  return (
    <XeltoSurface
      theme={theme.name}
      radius={compact ? 22 : 28}
      style={[styles.card, compact && styles.compactCard, style]}
    >
      <View style={[styles.header, compact && styles.compactHeader]}>{header}</View>
      <MonthGrid
        days={days}
        weekdays={weekdays}
        Cell={tight ? TightDotDayCell : DotDayCell}
        theme={theme}
        compact={compact}
        mirrored={tight && isRtl}
        onDayPress={onDayPress}
        weekdaysStyle={styles.weekdays}
        weekdayStyle={styles.weekday}
      />
      {!compact && legend.length > 0 && (
        <View style={[styles.legend, { borderTopColor: theme.hairline }]}>
          {legend.map(({ label, dot }) => (
            <View key={label} style={styles.legendItem}>
              <Dot color={dotColor(dot)} size={7} />
              <DataText style={[styles.legendLabel, { color: theme.textSubtle }]}>{label}</DataText>
            </View>
          ))}
        </View>
      )}
    </XeltoSurface>
  );
}

const styles = StyleSheet.create({
  card: { paddingTop: 10, paddingHorizontal: 14, paddingBottom: 14 },
  compactCard: { paddingVertical: 16 },
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: 8,
  },
  compactHeader: { marginBottom: 14 },
  weekdays: { marginBottom: 8 },
  weekday: { fontFamily: xeltoFonts.bold, fontSize: 10, letterSpacing: 1.2 },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 14,
    marginTop: 16,
    paddingTop: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  legendLabel: { fontSize: 11 },
});
