/*
 * Turns a date text into three wheel positions and each turn back into a date text. The component
 * holds no state of its own: readDrumDate parses value on every render, each wheel gets its
 * options and a zero-based index from that, and turnDrum builds the text handed to onChange. The
 * parent has to pass that text back as value for the picker to keep the new date.
 */
import { StyleSheet, View } from 'react-native';
import { numbersBetween } from '#/design/calendar/pickerDate';
import { Wheel } from '#/design/controls/Wheel';
import { useXeltoTheme } from '#/design/theme/provider';
import { withAlpha } from '#/design/theme/withAlpha';
import { getDaysInJalaliMonth } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { jalaliMonthDisplay, readDrumDate, turnDrum } from './drumDate';

interface JalaliDrumPickerProps {
  /** Such as "1370/05/09". */
  value: string;
  /**
   * Gets the whole date from turnDrum, not just the part that was turned.
   */
  onChange: (value: string) => void;
  minYear?: number;
  maxYear?: number;
}

const ROW = 54;
const NEIGHBOURS = 2;
/**
 * The middle row plus the neighbours on both sides: (2 * 2 + 1) * 54 = 270.
 */
const HEIGHT = (2 * NEIGHBOURS + 1) * ROW;

/** Year, month and day of a Jalali date on three wheels, which turn under one band. */
export function JalaliDrumPicker({
  value,
  onChange,
  minYear = 1370,
  maxYear = 1420,
}: JalaliDrumPickerProps) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  // Already clamped to the year range and the month's length, so the indexes below always point at
  // an existing row. Clamping alone doesn't call onChange.
  const shown = readDrumDate(value, minYear, maxYear);
  const wheels = [
    {
      label: t('dsControls.year'),
      options: numbersBetween(minYear, maxYear),
      selected: shown.year - minYear,
      onSelect: (at: number) => onChange(turnDrum(shown, { year: minYear + at })),
    },
    {
      label: t('dsControls.month'),
      options: Array.from({ length: 12 }, (_, at) => jalaliMonthDisplay(at + 1, locale)),
      selected: shown.month - 1,
      // A shorter month can lower the day too: 1402/06/31 turned to month 7 becomes 1402/07/30.
      onSelect: (at: number) => onChange(turnDrum(shown, { month: at + 1 })),
    },
    {
      label: t('dsControls.day'),
      options: numbersBetween(1, getDaysInJalaliMonth(shown)),
      selected: shown.day - 1,
      onSelect: (at: number) => onChange(turnDrum(shown, { day: at + 1 })),
    },
  ];
  const [solid, clear] = [
    theme.surfaceRaised,
    withAlpha(theme.surfaceRaised, '00') ?? 'transparent',
  ];
  // Paint order matters: the band lies behind the wheels and the fades above them, where
  // pointerEvents 'none' lets touches through.
  return (
    <View style={styles.frame}>
      <View
        style={[
          styles.band,
          { backgroundColor: theme.accentSoft, borderColor: theme.accentBorder },
        ]}
      />
      {wheels.map((wheel, at) => (
        <View key={wheel.label} style={[styles.column, at === 1 && styles.months]}>
          {at > 0 && <View style={[styles.divider, { backgroundColor: theme.accentBorder }]} />}
          <Wheel
            calendar
            {...wheel}
            rowHeight={ROW}
            neighbours={NEIGHBOURS}
            textStyle={styles.text}
            chosenStyle={[styles.chosen, { color: theme.accentText, fontFamily: theme.fontBold }]}
          />
        </View>
      ))}
      <Gradient direction="down" colors={[solid, clear]} style={[styles.fade, { top: 0 }]} />
      <Gradient direction="down" colors={[clear, solid]} style={[styles.fade, { bottom: 0 }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { height: HEIGHT, flexDirection: 'row', overflow: 'hidden' },
  column: { flex: 1, minWidth: 0, flexDirection: 'row' },
  // Their names are longer than any number.
  months: { flex: 2.2 },
  band: {
    position: 'absolute',
    top: NEIGHBOURS * ROW,
    left: 8,
    right: 8,
    height: ROW,
    borderTopWidth: 1.5,
    borderBottomWidth: 1.5,
    borderRadius: 12,
  },
  divider: { width: 1, height: ROW, alignSelf: 'center' },
  text: { fontSize: 16 },
  chosen: { fontSize: 18 },
  fade: { position: 'absolute', left: 0, right: 0, height: 0.36 * HEIGHT, pointerEvents: 'none' },
});
