/*
 * Shows a panel with year, month and day wheels in the calendar of the current language, taking
 * and giving Jalali dates. The outer component counts changes of visibility and builds a key from
 * that count, the value and the language, so the wheels are mounted anew when one of them changes.
 * Inside, the value is converted once into held state, the wheels change parts of it, and
 * confirming converts the date on show back to Jalali. Nothing reaches the caller before that
 * press.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { t, usesJalali } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';
import { Wheel } from '../controls/Wheel';
import { PressTarget } from '../motion/PressTarget';
import { CentredPanel } from '../sheets/CentredPanel';
import { ChartText } from '../text/ChartText';
import { DataText } from '../text/DataText';
import { dsColors } from '../theme/designTokens';
import { shadow } from '../theme/shadow';
import { xeltoColors, xeltoFonts } from '../theme/tokens';
import {
  formatPickerDate,
  gregorianWheels,
  jalaliWheels,
  numbersBetween,
  parsePickerDate,
} from './pickerDate';

interface PickerProps {
  /** A Jalali date such as 1403/05/02, in every language. */
  value: string;
  /** The picker stays open until the caller hides it. */
  onConfirm: (date: string) => void;
  /**
   * Called by the cancel button and handed to the panel as well; the caller does the hiding.
   */
  onRequestClose: () => void;
  /** Jalali years; the Gregorian wheels have years of their own. */
  minYear?: number;
  /**
   * Defaults to 1420, as minYear does to 1370. Neither limits the value itself, only the years on
   * the wheel.
   */
  maxYear?: number;
}

interface XeltoNeumorphicDatePickerProps extends PickerProps {
  /**
   * Each change of it, to open or to close, makes the wheels start again from `value`.
   */
  visible: boolean;
}

/** Shows the calendar of the language and always speaks in Jalali dates. */
export function XeltoNeumorphicDatePicker({ visible, ...picker }: XeltoNeumorphicDatePickerProps) {
  const { locale } = useLocale();
  // The count grows on closing as well as on opening: a picker mounted hidden has 0, then 1 when
  // shown, 2 when hidden and 3 when shown again.
  const [opening, setOpening] = useState({ visible, count: 0 });
  // State is set during render so that React renders again before the wheels with the old key are
  // used. The condition is false on that second pass; without it the render would never settle.
  if (opening.visible !== visible) setOpening({ visible, count: opening.count + 1 });
  return (
    <CentredPanel
      visible={visible}
      maxWidth={360}
      scrimColor="rgba(21,25,34,0.38)"
      onRequestClose={picker.onRequestClose}
      accessibilityLabel={t('dsControls.chooseDate')}
      style={styles.card}
    >
      <Wheels key={`${opening.count} ${picker.value} ${locale}`} {...picker} />
    </CentredPanel>
  );
}

/**
 * Mounted under a key by the component above, which is what lets its state be filled only once.
 */
function Wheels({ value, onConfirm, onRequestClose, minYear = 1370, maxYear = 1420 }: PickerProps) {
  const { locale } = useLocale();
  const calendar = usesJalali(locale) ? jalaliWheels : gregorianWheels;
  // The initial function runs at mount only. A new value or language gets in here through the new
  // key, not through this line.
  const [held, setHeld] = useState(() => calendar.fromJalali(parsePickerDate(value)));
  // A calendar that has years of its own uses them and ignores minYear and maxYear; otherwise
  // those two are the ends of the wheel.
  const [firstYear, lastYear] = calendar.years ?? [minYear, maxYear];
  // Taken from the held year and month, so it also sets how many rows the day wheel has.
  const monthLength = calendar.daysInMonth(held.year, held.month);
  // A shorter month that the wheel only passes doesn't take the day away.
  const date = { ...held, day: Math.min(held.day, monthLength) };
  // These come from the shortened date. With 1403/06/31 held and the month turned to 7, the day is
  // 30 while `held` keeps 31, so turning back to 6 shows 31 again.
  const { year, month, day } = date;
  const months = calendar.monthNames();
  // Months count from 1 and the list of names from 0.
  const written = `${calendar.weekdayName(date)} ${day} ${months[month - 1]}`;
  const yearOptions = numbersBetween(firstYear, lastYear);
  // Only the wheel's position is clamped. With 1395 held and years from 1400 to 1415, the wheel
  // stands at row 0 and shows 1400, but the header and the answer keep 1395 until the year wheel
  // is turned.
  const yearAt = clamp(year - firstYear, 0, yearOptions.length - 1);

  const confirm = () => {
    // Converts the shortened `date` and not `held`, which may name a day that its month doesn't
    // have.
    const jalali = calendar.toJalali(date);
    onConfirm(formatPickerDate(jalali.year, jalali.month, jalali.day));
  };
  return (
    <>
      <View style={styles.header}>
        <ChartText style={styles.year}>{year}</ChartText>
        <ChartText style={styles.date}>{written}</ChartText>
      </View>
      <View style={[styles.shell, styles.light]}>
        <Wheel
          {...wheelTexts}
          label={t('dsControls.year')}
          options={yearOptions}
          selected={yearAt}
          onSelect={(at) => setHeld({ ...held, year: firstYear + at })}
        />
        <View style={styles.separator} />
        <Wheel
          {...wheelTexts}
          label={t('dsControls.month')}
          options={months}
          selected={month - 1}
          onSelect={(at) => setHeld({ ...held, month: at + 1 })}
        />
        <View style={styles.separator} />
        <Wheel
          {...wheelTexts}
          label={t('dsControls.day')}
          options={numbersBetween(1, monthLength)}
          selected={day - 1}
          onSelect={(at) => setHeld({ ...held, day: at + 1 })}
        />
        <View style={styles.band} />
        <Gradient direction="down" colors={[CARD, CLEAR]} style={[styles.fade, styles.top]} />
        <Gradient direction="down" colors={[CLEAR, CARD]} style={[styles.fade, styles.bottom]} />
      </View>
      <View style={styles.buttons}>
        <PressTarget onPress={onRequestClose} style={[styles.button, styles.light]}>
          <DataText style={[styles.label, styles.cancel]}>{t('native.nfa7af603d430')}</DataText>
        </PressTarget>
        <PressTarget onPress={confirm} style={[styles.button, styles.confirm, raised]}>
          <DataText style={styles.label}>{t('native.n48ef03766e2d')}</DataText>
        </PressTarget>
      </View>
    </>
  );
}

/**
 * Kept outside the component, so the three wheels get the same style objects at every render.
 */
const wheelTexts = {
  textStyle: { color: dsColors.fg3 },
  chosenStyle: { color: dsColors.fg1 },
};
/**
 * The shell, the separators, the band and the fades are measured in it. The shell is 210 high; the
 * band covers 84 to 126, exactly the middle row, and each fade covers the 84 above or below it.
 */
const ROW_HEIGHT = 42;
/** Two rows on each side of the chosen one. */
const WHEEL_HEIGHT = 5 * ROW_HEIGHT;

/** The picker has one look, light in both themes. */
const CARD = dsColors.surface0;
/**
 * Fully transparent, so the wheels show through where a fade ends. The colour is written out and
 * doesn't follow CARD when that changes.
 */
const CLEAR = 'rgba(232,236,242,0)';

/**
 * Only the confirm button has it; the cancel button takes its shadow from `light`.
 */
const raised = shadow({ color: '#A3B1C6', x: 8, y: 8, opacity: 1, radius: 18, elevation: 12 });

/**
 * Evaluated as the module loads, so it must stay below CARD and the heights that it reads. The
 * components above may use them because they run later. The band and the fades lie over the wheels
 * and need `pointerEvents: 'none'` to let touches through.
 */
const styles = StyleSheet.create({
  card: {
    maxHeight: '94%',
    overflow: 'visible',
    padding: 14,
    borderWidth: 1,
    borderRadius: 22,
    borderTopColor: 'rgba(255,255,255,0.92)',
    borderLeftColor: 'rgba(255,255,255,0.92)',
    borderBottomColor: 'rgba(163,177,198,0.32)',
    borderRightColor: 'rgba(163,177,198,0.32)',
    backgroundColor: CARD,
    ...shadow({ color: '#151922', x: 0, y: 8, opacity: 0.35, radius: 18, elevation: 12 }),
  },
  header: { marginBottom: 8 },
  year: { fontFamily: xeltoFonts.bold, fontSize: 11, color: dsColors.fg3 },
  date: { marginTop: 1, fontFamily: xeltoFonts.bold, fontSize: 17, color: dsColors.fg1 },
  light: {
    backgroundColor: CARD,
    ...shadow({ color: '#FFFFFF', x: -3, y: -3, opacity: 0.9, radius: 7, elevation: 2 }),
  },
  shell: {
    height: WHEEL_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 18,
    overflow: 'hidden',
  },
  separator: { width: 1, height: ROW_HEIGHT, backgroundColor: 'rgba(163,177,198,0.35)' },
  band: {
    position: 'absolute',
    top: 2 * ROW_HEIGHT,
    left: 8,
    right: 8,
    height: ROW_HEIGHT,
    borderWidth: 1.5,
    borderRadius: 14,
    borderColor: 'rgba(223,32,99,0.42)',
    backgroundColor: 'rgba(223,32,99,0.16)',
    pointerEvents: 'none',
  },
  fade: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: 2 * ROW_HEIGHT,
    pointerEvents: 'none',
  },
  top: { top: 0 },
  bottom: { bottom: 0 },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 10 },
  button: { flex: 1, paddingVertical: 9, borderRadius: 15 },
  confirm: { backgroundColor: xeltoColors.pink[500] },
  label: { fontFamily: xeltoFonts.bold, fontSize: 13, color: '#FFFFFF' },
  cancel: { color: dsColors.fg3 },
});
