/*
 * Shows the details of one effort in a bottom sheet: its duration, weight, power, power per weight
 * and dates, each as a line of text. The texts are built anew from the bar on each render, and the
 * sheet keeps no state of its own. Without a bar it has a title but no lines.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import type { PowerProfileBar } from '../data/powerProfile';
import type { PowerInterval } from '../data/powerProfileRanges';
import { intervalLabel } from './classes';

interface PowerEffortSheetProps {
  visible: boolean;
  interval: PowerInterval;
  bar?: PowerProfileBar;
  onClose: () => void;
  /**
   * The button for it appears only when this is given and the bar has a workoutId.
   */
  onViewWorkout?: (bar: PowerProfileBar) => void;
}

/**
 * An empty text counts as missing too, which is why this uses || rather than ??.
 */
const dateText = (date: string | undefined): string => compactDayText(date) || MISSING;

export function PowerEffortSheet({
  visible,
  interval,
  bar,
  onClose,
  onViewWorkout,
}: PowerEffortSheetProps) {
  const theme = useXeltoTheme();
  // Stays undefined without a bar, so nothing is formatted from absent values. Power per weight
  // has one decimal here, where the chart and its reading show two.
  const lines = bar && [
    intervalLabel(interval),
    t('charts.powerProfile.popup.weight', { value: formatMeasure(bar.weight, 2) }),
    t('charts.powerProfile.popup.power', { value: formatMeasure(bar.power) }),
    t('charts.powerProfile.popup.wkg', { value: formatMeasure(bar.wkg, 1) }),
    t('charts.powerProfile.popup.dateRange', {
      start: dateText(bar.startDate),
      end: dateText(bar.endDate),
    }),
  ];
  return (
    <DSBottomSheet visible={visible} onClose={onClose} title={t('charts.powerProfile.ariaChart')}>
      <View style={styles.lines}>
        {lines?.map((line) => (
          <ChartText key={line} style={[styles.line, { color: theme.text }]}>
            {line}
          </ChartText>
        ))}
        {bar?.workoutId && onViewWorkout && (
          <DSButton
            label={t('charts.powerProfile.viewWorkout')}
            onPress={() => onViewWorkout(bar)}
          />
        )}
      </View>
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({
  lines: { gap: 10, paddingVertical: 8 },
  line: { fontSize: 14, lineHeight: 24 },
});
