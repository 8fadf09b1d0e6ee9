/*
 * Draws a Jalali month through DotCalendar and gives it a header whose title opens MonthYearSheet.
 * The month and year belong to the caller; the only state held here is whether the sheet is open.
 * A choice in the sheet closes it and goes out through onDateChange, and the title changes once
 * the caller passes the new jalaliMonth and jalaliYear back in. The arrows and the today button
 * likewise only report a press.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { jalaliMonths } from '#/locale/jalali';
import { useLocale } from '#/locale/useLocale';
import { XeltoButton } from '../controls/XeltoButton';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { textStyle } from '../theme/tokens';
import { DotCalendar, type DotCalendarProps } from './DotCalendar';
import { MonthArrows } from './MonthArrows';
import type { GridDay } from './MonthGrid';
import { MonthYearSheet } from './MonthYearSheet';
import { monthLabels } from './monthLabels';
import { UploadIcon } from './UploadIcon';
import { PERSIAN_WEEKDAYS } from './weekdayLabels';

/**
 * Whatever DotCalendar takes is passed on to it, except that `tight`, `weekdays` and `header` are
 * set after the spread and so win over values from the caller.
 */
interface XeltoCalendarRTLProps<Day extends GridDay> extends DotCalendarProps<Day> {
  /** From 1 to 12. */
  jalaliMonth: number;
  jalaliYear: number;
  /**
   * The arrow stays in the header without a listener, and pressing it then does nothing.
   */
  onPrevious?: () => void;
  onNext?: () => void;
  onToday?: () => void;
  /**
   * The month comes first and then the year, both Jalali: Mehr 1404 arrives as (7, 1404).
   */
  onDateChange?: (month: number, year: number) => void;
  onUpload?: () => void;
  onLongPressUpload?: () => void;
  uploadConnected?: boolean;
}

/** A Jalali month, whose name opens a choice of months and years. */
export function XeltoCalendarRTL<Day extends GridDay>({
  jalaliMonth,
  jalaliYear,
  onPrevious,
  onNext,
  onToday,
  onDateChange,
  onUpload,
  onLongPressUpload,
  uploadConnected = false,
  weekdays = PERSIAN_WEEKDAYS,
  ...calendar
}: XeltoCalendarRTLProps<Day>) {
  // Read from the rest props without being taken out of them, so DotCalendar gets `compact` too.
  const { compact = false } = calendar;
  // The prop is only a theme's name. The header parts need the resolved theme, while XeltoButton
  // is given the name again.
  const theme = useXeltoTheme(calendar.theme);
  const { isRtl } = useLocale();
  const [choosing, setChoosing] = useState(false);
  // Looked up during render and not once at module load, so the texts are those of the language at
  // that moment.
  const labels = monthLabels();
  // The month is used as an index without subtracting one, so jalaliMonths has its first month at
  // 1: month 2 of 1403 gives "اردیبهشت 1403". The same text is the title and its accessibility
  // label.
  const month = `${jalaliMonths[jalaliMonth]} ${jalaliYear}`;
  return (
    <>
      <DotCalendar
        {...calendar}
        tight
        weekdays={weekdays}
        header={
          <>
            <MonthArrows
              theme={theme}
              rtl={isRtl}
              labels={labels}
              onPrevious={() => onPrevious?.()}
              onNext={() => onNext?.()}
            >
              <PressTarget
                accessibilityLabel={month}
                accessibilityHint={labels.choose}
                onPress={() => setChoosing(true)}
                style={styles.trigger}
              >
                <DataText style={[textStyle(theme, 'title'), compact && styles.compactTitle]}>
                  {month}
                </DataText>
                <Icon name="ion/caret-down" size={11} color={theme.textDisabled} />
              </PressTarget>
            </MonthArrows>
            {!compact && (
              <View style={styles.cluster}>
                <XeltoButton
                  size="sm"
                  variant="ghost"
                  theme={theme.name}
                  title={labels.today}
                  onPress={onToday}
                />
                {onUpload && (
                  <PressTarget
                    accessibilityLabel={labels.upload}
                    delayLongPress={400}
                    onPress={onUpload}
                    onLongPress={onLongPressUpload}
                  >
                    <UploadIcon connected={uploadConnected} color={theme.textDisabled} />
                  </PressTarget>
                )}
              </View>
            )}
          </>
        }
      />
      <MonthYearSheet
        visible={choosing}
        month={jalaliMonth}
        year={jalaliYear}
        theme={theme}
        onClose={() => setChoosing(false)}
        onChoose={(chosenMonth, chosenYear) => {
          // The sheet closes whether or not anybody listens for the date.
          setChoosing(false);
          onDateChange?.(chosenMonth, chosenYear);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  cluster: { flexDirection: 'row', alignItems: 'center' },
  trigger: { flexDirection: 'row', gap: 4, paddingHorizontal: 2 },
  compactTitle: { fontSize: 15 },
});
