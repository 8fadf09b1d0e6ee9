import { StyleSheet, View } from 'react-native';
import { DSCalendarNavigation } from '#/design/calendar/DSCalendarNavigation';
import { monthLabels } from '#/design/calendar/monthLabels';
import { calendarDigits } from '#/design/text/digits';
import { useLocale } from '#/locale/useLocale';
import { CALENDAR_CONTENT_INSET } from '../look';

interface CalendarMonthNavigationProps {
  /** The month and, as its last word, the year. */
  label: string;
  onOpen: () => void;
  onPrevious: () => void;
  onNext: () => void;
  onToday: () => void;
  onUpload: () => void;
}

export function CalendarMonthNavigation({
  label,
  onUpload,
  ...navigation
}: CalendarMonthNavigationProps) {
  const { isRtl } = useLocale();
  const words = label.trim().split(/\s+/);
  const year = words.pop() ?? '';
  const { upload, ...labels } = monthLabels();
  return (
    <View style={styles.inset}>
      <DSCalendarNavigation
        {...navigation}
        compact
        month={words.join(' ')}
        year={calendarDigits(year)}
        rtl={isRtl}
        labels={labels}
        uploadAction={{ label: upload, onPress: onUpload }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ inset: { paddingHorizontal: CALENDAR_CONTENT_INSET } });
