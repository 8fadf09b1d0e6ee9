/*
 * Lets the user pick a month and a year in a centred panel. The arrows turn a year held in local
 * state, and nothing reaches the caller until a month is pressed: then `onChoose` gets that month
 * along with the year on display. The sheet does not close itself on a choice, so the caller
 * changes `visible`.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { jalaliMonths } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { CentredPanel } from '../sheets/CentredPanel';
import { DataText } from '../text/DataText';
import { textStyle, type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { MonthArrows } from './MonthArrows';

interface MonthYearSheetProps {
  visible: boolean;
  month: number;
  year: number;
  theme: XeltoTheme;
  onClose: () => void;
  onChoose: (month: number, year: number) => void;
}

/** Months of one year, and arrows to the years around it. */
export function MonthYearSheet({
  visible,
  month,
  year,
  theme,
  onClose,
  onChoose,
}: MonthYearSheetProps) {
  const { isRtl } = useLocale();
  // `year` is what is on display, `of` the prop it was taken from. The arrows leave `of` alone,
  // which is how a new prop is told from a turned year.
  const [shown, setShown] = useState({ year, of: year });
  // Setting state during rendering makes React render again at once, and it ends there because
  // `of` then equals the prop. Turned from 1403 to 1405, the sheet drops back to 1404 when the
  // prop becomes 1404.
  if (shown.of !== year) setShown({ year, of: year });
  const turn = (by: number) => () => setShown({ ...shown, year: shown.year + by });
  return (
    <CentredPanel
      visible={visible}
      maxWidth={300}
      scrimColor="rgba(0,0,0,0.45)"
      onRequestClose={onClose}
      accessibilityLabel={t('dsControls.chooseMonth')}
      style={[styles.sheet, { backgroundColor: theme.surface }]}
    >
      <MonthArrows
        style={styles.years}
        theme={theme}
        rtl={isRtl}
        labels={{
          previous: t('dsControls.previousYear'),
          next: t('dsControls.nextYear'),
        }}
        onPrevious={turn(-1)}
        onNext={turn(1)}
      >
        <DataText style={[textStyle(theme, 'title'), styles.year]}>{shown.year}</DataText>
      </MonthArrows>
      <Row style={styles.months}>
        {jalaliMonths.slice(1).map((name, at) => {
          // The entry at index 0 was sliced off, so `at` 0 is month 1. Without the check of the
          // year, the same month would light up in the years around it.
          const current = at + 1 === month && shown.year === year;
          return (
            <PressTarget
              key={name}
              selected={current}
              onPress={() => onChoose(at + 1, shown.year)}
              style={[styles.month, current && { backgroundColor: theme.accent }]}
            >
              <DataText
                style={[styles.name, { color: current ? theme.onAccent : theme.textMuted }]}
              >
                {name}
              </DataText>
            </PressTarget>
          );
        })}
      </Row>
    </CentredPanel>
  );
}

const styles = StyleSheet.create({
  sheet: { padding: 20, gap: 16 },
  years: { justifyContent: 'space-between' },
  year: { letterSpacing: 1, textAlign: 'center' },
  months: { flexWrap: 'wrap', gap: 6 },
  month: { flexBasis: '30%', flexGrow: 1, borderRadius: 10 },
  name: { fontFamily: xeltoFonts.bold, fontSize: 13 },
});
