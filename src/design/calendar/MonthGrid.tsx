import type { ComponentType } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import type { LocaleCode } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import type { XeltoTheme } from '../theme/tokens';
import { memoDay } from './memoDay';
import type { StructureBarSegment } from './structure';
import { useItemPress } from './useItemPress';

export interface GridDay {
  key?: string;
  /** Empty in the cells before the first day of the month and after its last one. */
  day: number | '';
  /** What screen readers say in place of the bare number. */
  label?: string;
  muted?: boolean;
  selected?: boolean;
  today?: boolean;
  /** What is marked under the number, in order. */
  workouts?: readonly string[];
  structureSegments?: readonly StructureBarSegment[];
}

export interface DayCellProps {
  day: GridDay;
  /** Its place in the grid, which is what a press reports. */
  at: number;
  onPress: (at: number) => void;
  /** Whether somebody listens to presses. */
  pressable: boolean;
  theme: XeltoTheme;
  locale: LocaleCode;
  compact: boolean;
}

/** A day of the grid, drawn from its numbers and marks alone. */
export const memoDayCell = (Cell: ComponentType<DayCellProps>) =>
  memoDay(Cell, ({ day, label, muted, selected, today, workouts, structureSegments }) => [
    day,
    label,
    muted,
    selected,
    today,
    workouts?.join(),
    structureSegments,
  ]);

interface MonthGridProps<Day extends GridDay> {
  days: readonly Day[];
  weekdays: readonly string[];
  /** Only the first letter of each weekday. */
  letters?: boolean;
  Cell: ComponentType<DayCellProps>;
  theme: XeltoTheme;
  compact?: boolean;
  /** Runs right to left. */
  mirrored?: boolean;
  onDayPress?: (day: Day) => void;
  weekdaysStyle?: StyleProp<ViewStyle>;
  weekdayStyle?: StyleProp<TextStyle>;
}

/** A row of weekdays above cells that stand seven to a row. */
export function MonthGrid<Day extends GridDay>({
  days,
  weekdays,
  letters = false,
  Cell,
  theme,
  compact = false,
  mirrored = false,
  onDayPress,
  weekdaysStyle,
  weekdayStyle,
}: MonthGridProps<Day>) {
  const { locale } = useLocale();
  const press = useItemPress(days, onDayPress);
  return (
    <>
      <Row rtl={mirrored} style={weekdaysStyle}>
        {weekdays.map((weekday) => (
          <DataText
            key={weekday}
            style={[styles.weekday, { color: theme.textSubtle }, weekdayStyle]}
          >
            {letters ? weekday.charAt(0) : weekday}
          </DataText>
        ))}
      </Row>
      <Row rtl={mirrored} style={styles.grid}>
        {days.map((day, at) => (
          <Cell
            // biome-ignore lint/suspicious/noArrayIndexKey: another month writes into the cells that are there
            key={at}
            day={day}
            at={at}
            onPress={press}
            pressable={onDayPress !== undefined}
            theme={theme}
            locale={locale}
            compact={compact}
          />
        ))}
      </Row>
    </>
  );
}

const styles = StyleSheet.create({
  grid: { flexWrap: 'wrap', alignItems: 'stretch' },
  weekday: { flex: 1, textAlign: 'center' },
});
