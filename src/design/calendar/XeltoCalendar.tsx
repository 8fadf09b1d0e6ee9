/*
 * Wraps `DotCalendar` with a ready header: titles on one side, buttons for stepping and for today
 * on the other. It holds no month itself; the buttons call the caller's handlers, and the caller
 * then passes new days and a new title. The compact form drops the subtitle and the today button.
 */
import { StyleSheet, View } from 'react-native';
import { XeltoButton } from '../controls/XeltoButton';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { textStyle } from '../theme/tokens';
import { ArrowButton } from './ArrowButton';
import { DotCalendar, type DotCalendarProps } from './DotCalendar';
import type { GridDay } from './MonthGrid';

interface XeltoCalendarProps<Day extends GridDay> extends DotCalendarProps<Day> {
  title?: string;
  subtitle?: string;
  onPrevious?: () => void;
  onNext?: () => void;
  onToday?: () => void;
}

/**
 * The week starts on Monday here, so the days passed in have to be padded to match unless the
 * caller brings other weekdays.
 */
const WEEKDAYS = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'];

/** English, and left to right in every language. */
export function XeltoCalendar<Day extends GridDay>({
  title,
  subtitle,
  onPrevious,
  onNext,
  onToday,
  weekdays = WEEKDAYS,
  ...calendar
}: XeltoCalendarProps<Day>) {
  // Read from the rest and not taken out of it, because `DotCalendar` needs the flag too.
  const { compact = false } = calendar;
  const theme = useXeltoTheme(calendar.theme);
  // The spread comes first, so the header built here wins over one among the passed props.
  return (
    <DotCalendar
      {...calendar}
      weekdays={weekdays}
      header={
        <>
          <View style={styles.titles}>
            <DataText style={[textStyle(theme, 'title'), compact && styles.compactTitle]}>
              {title}
            </DataText>
            {!compact && subtitle && (
              <DataText style={[textStyle(theme, 'label'), styles.subtitle]}>{subtitle}</DataText>
            )}
          </View>
          <View style={styles.buttons}>
            <ArrowButton arrow="‹" label="Previous" theme={theme} onPress={onPrevious} />
            {!compact && (
              <XeltoButton
                size="sm"
                variant="ghost"
                theme={theme.name}
                title="Today"
                onPress={onToday}
              />
            )}
            <ArrowButton arrow="›" label="Next" theme={theme} onPress={onNext} />
          </View>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  titles: { flexShrink: 1, alignItems: 'flex-start' },
  compactTitle: { fontSize: 15 },
  subtitle: { marginTop: 2 },
  buttons: { flexDirection: 'row', alignItems: 'center' },
});
