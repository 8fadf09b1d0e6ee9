/*
 * Draws one cell of a month grid as a pressable number and reports its place, not its date, when
 * pressed. It is wrapped by `memoDayCell`, so it should draw from nothing but its props.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '../motion/PressTarget';
import { calendarDigits } from '../text/digits';
import { CalendarNumber } from './CalendarNumber';
import { type DayCellProps, memoDayCell } from './MonthGrid';

/** A day to choose: a number, and a soft frame around the chosen one. */
export const PlainDayCell = memoDayCell(({ day, at, onPress, theme }: DayCellProps) => {
  // A filler keeps the full size of a cell, which holds the days after it under their weekdays.
  if (day.day === '') return <View style={styles.cell} />;
  const { label = day.day, selected = false } = day;
  const chosen = { backgroundColor: theme.accentSoft, borderColor: theme.accentBorder };
  return (
    <PressTarget
      accessibilityLabel={calendarDigits(label)}
      selected={selected}
      onPress={() => onPress(at)}
      style={[styles.cell, selected && [styles.chosen, chosen]]}
    >
      <CalendarNumber style={{ color: selected ? theme.accentText : theme.text }}>
        {day.day}
      </CalendarNumber>
    </PressTarget>
  );
});

/**
 * Seven of these widths make 99.9999%, just short of the point where the seventh cell would wrap.
 */
const styles = StyleSheet.create({
  cell: { width: '14.2857%', minWidth: 0, height: 44, minHeight: 0 },
  chosen: { borderWidth: 1, borderRadius: 12 },
});
