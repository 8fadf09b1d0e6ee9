/*
 * Shows years, months and days as three scrolling columns and reports a press as one changed part
 * of the date. DateLists turns each part into a position counted from 0 and back again, so Choices
 * deals only in names and positions. The marked row follows the date from the caller; a column
 * itself remembers only where it first stood.
 */
import { useEffect, useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import type { CalendarDay } from '#/locale/dayNumbers';
import { t } from '#/locale/translate';
import { PressTarget } from '../motion/PressTarget';
import { FormScrollView } from '../surfaces/FormScrollView';
import { useXeltoTheme } from '../theme/provider';
import { CalendarNumber } from './CalendarNumber';
import type { SheetCalendar } from './dateSheet';
import { numbersBetween } from './pickerDate';

interface DateListsProps {
  calendar: SheetCalendar;
  months: readonly string[];
  picked: CalendarDay;
  onPick: (part: Partial<CalendarDay>) => void;
}

/** Years, months and days side by side. */
export function DateLists({ calendar, months, picked, onPick }: DateListsProps) {
  // With a firstYear of 1300 the year 1403 stands at 103, and pressing position 104 reports 1404.
  // daysInMonth is taken off the calendar and called on its own, so an implementation can't rely
  // on this.
  const { firstYear, lastYear, daysInMonth } = calendar;
  return (
    <View style={styles.lists}>
      <Choices
        label={t('dsControls.year')}
        names={numbersBetween(firstYear, lastYear)}
        chosen={picked.year - firstYear}
        onChoose={(at) => onPick({ year: firstYear + at })}
      />
      <Choices
        label={t('dsControls.month')}
        names={months}
        chosen={picked.month - 1}
        onChoose={(at) => onPick({ month: at + 1 })}
      />
      <Choices
        label={t('dsControls.day')}
        names={numbersBetween(1, daysInMonth(picked.year, picked.month))}
        chosen={picked.day - 1}
        onChoose={(at) => onPick({ day: at + 1 })}
      />
    </View>
  );
}

interface ChoicesProps {
  label: string;
  /**
   * Also used as React keys, so no name may occur twice in a list.
   */
  names: readonly string[];
  chosen: number;
  onChoose: (at: number) => void;
}

/**
 * Both the height of a row and the unit of the starting offset. If the two differed, the list
 * would open at the wrong place: position 5 starts at (5 - 2) * 44 = 132, and positions 0 and 1
 * start at 0.
 */
const ROW = 44;

function Choices({ label, names, chosen, onChoose }: ChoicesProps) {
  const theme = useXeltoTheme();
  const scroller = useRef<ScrollViewInstance>(null);
  // The chosen one stands third; the list stays where it is when another one is chosen.
  const [start] = useState({ x: 0, y: Math.max(0, chosen - 2) * ROW });
  // Start keeps its first value because its setter isn't even taken, so a later choice doesn't run
  // this again and the list won't jump under the finger. It goes without animation, so the list
  // doesn't slide into place on opening.
  useEffect(() => scroller.current?.scrollTo({ ...start, animated: false }), [start]);
  return (
    <FormScrollView
      ref={scroller}
      nestedScrollEnabled
      accessibilityLabel={label}
      contentOffset={start}
      showsVerticalScrollIndicator={false}
      style={styles.list}
    >
      {names.map((name, at) => {
        const selected = at === chosen;
        return (
          <PressTarget
            key={name}
            selected={selected}
            onPress={() => onChoose(at)}
            style={[styles.row, selected && { backgroundColor: theme.accentSoft }]}
          >
            <CalendarNumber
              numberOfLines={1}
              style={{ color: selected ? theme.accentText : theme.text }}
            >
              {name}
            </CalendarNumber>
          </PressTarget>
        );
      })}
    </FormScrollView>
  );
}

const styles = StyleSheet.create({
  lists: { height: 240, flexDirection: 'row', gap: 8 },
  list: { flex: 1 },
  row: { height: ROW, minHeight: 0, borderRadius: 12 },
});
