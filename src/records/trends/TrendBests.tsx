/*
 * Lists the best record of each athlete as a row that can be pressed to open it. The rows follow
 * the order and colours of the series they are given, and a press hands the point itself to
 * onPointSelect. An athlete without records keeps a row, but a disabled one.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { bestPeakPoint, type PeakTrendPoint, type PeakTrendSeries } from './points';

interface TrendBestsProps {
  series: readonly PeakTrendSeries[];
  /**
   * Turns the ranking round: of 240 and 250, the best is 240 when this is true and 250 when it is
   * false.
   */
  lowerIsBetter: boolean;
  unit: string;
  formatY: (value: number) => string;
  onPointSelect: (point: PeakTrendPoint) => void;
}

/** The best of each athlete, which leads to its workout. */
export function TrendBests({
  series,
  lowerIsBetter,
  unit,
  formatY,
  onPointSelect,
}: TrendBestsProps) {
  const theme = useXeltoTheme();
  const { row, textAlign, chevronForwardIcon } = useAppLayout();
  // Returns the rows without a view around them, so they are direct children of the caller's
  // container and take its gap.
  return series.map(({ athleteId, athleteName, color, points }) => {
    // May come back empty, which the lines below allow for: the value shows MISSING before the
    // unit, and the press does nothing.
    const best = bestPeakPoint(points, lowerIsBetter);
    const value = `${best ? formatY(best.y) : MISSING} ${unit}`;
    const caption = t('peakTrends.best');
    return (
      <PressTarget
        key={athleteId}
        accessibilityLabel={[athleteName, caption, value].join(', ')}
        disabled={!best}
        onPress={() => best && onPointSelect(best)}
        style={[row, styles.best, { borderTopColor: theme.hairline }]}
      >
        <View style={[styles.dot, { backgroundColor: color }]} />
        <DataText numberOfLines={2} style={[styles.name, { color: theme.text, textAlign }]}>
          {athleteName}
        </DataText>
        <View>
          <DataText style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}>
            {value}
          </DataText>
          <DataText style={[styles.caption, { color: theme.textMuted }]}>{caption}</DataText>
        </View>
        <Icon name={`ion/${chevronForwardIcon}`} size={16} color={theme.textSubtle} />
      </PressTarget>
    );
  });
}

const styles = StyleSheet.create({
  best: {
    alignSelf: 'stretch',
    gap: 10,
    paddingVertical: 8,
    borderRadius: 0,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
  name: { flex: 1, minWidth: 0, fontSize: 13 },
  value: { fontSize: 15, textAlign: 'center' },
  caption: { fontSize: 11, textAlign: 'center' },
});
