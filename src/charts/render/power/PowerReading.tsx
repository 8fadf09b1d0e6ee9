/*
 * Shows the reading above or beside a chart as one pressable row: the effort's name and its power
 * per weight on one side, the reference and the class on the other. The same name and figures go
 * to screen readers as the row's value. effortName is shared with the bars, so the touch layer
 * there speaks of an effort in the same words.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { compactDayText, daysText } from '#/locale/serverDay';
import { localeValue, t } from '#/locale/translate';
import type { PowerProfileBar, PowerProfileGroup } from '../data/powerProfile';
import type { PowerInterval } from '../data/powerProfileRanges';
import { categoryLabel, intervalLabel } from './classes';

interface PowerReadingProps {
  group: PowerProfileGroup;
  /**
   * May be absent, as in a group without efforts; the class then shows the missing sign.
   */
  bar?: PowerProfileBar;
  /** Opens the details of a bar that was chosen. */
  onPress?: () => void;
}

/** The length of an effort, and the days of the one that was chosen. */
export const effortName = (interval: PowerInterval, chosen?: PowerProfileBar): string =>
  chosen?.startDate && chosen.endDate
    ? `${intervalLabel(interval)} · ${daysText(chosen.startDate, chosen.endDate, compactDayText)}`
    : intervalLabel(interval);

/** What an effort is worth, and the class that it belongs to. */
export function PowerReading({ group, bar, onPress }: PowerReadingProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const muted = [styles.small, { color: theme.textMuted }];
  // Picks the text that says whose reference values apply; without it the missing sign stands
  // there.
  const sex = group.referenceSex;
  // A bar may be shown without having been chosen, such as the best one. Without onPress the name
  // is then just the interval's label; with it, and with both dates on the bar, the days follow
  // after a dot.
  const name = effortName(group.intervalKey, onPress && bar);
  // For screen readers the class is left out when there is no bar, while the visible text keeps a
  // sign in its place.
  return (
    <PressTarget
      accessibilityLabel={t('charts.powerProfile.ariaChart')}
      value={[
        name,
        `${formatMeasure(bar?.wkg, 2)} ${t('charts.powerProfile.valueUnit')}`,
        bar && categoryLabel(bar.category),
      ]}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.reading, row]}
    >
      <View style={[styles.side, styles.name]}>
        <ChartText prose style={muted}>
          {name}
        </ChartText>
        <View style={[styles.value, row]}>
          <ChartText style={[styles.figure, { color: theme.text }]}>
            {formatMeasure(bar?.wkg, 2)}
          </ChartText>
          <ChartText style={muted}>{t('charts.powerProfile.valueUnit')}</ChartText>
        </View>
      </View>
      <View style={[styles.side, { alignItems: localeValue('flex-start', 'flex-end') }]}>
        <ChartText style={muted}>
          {sex ? t(`charts.powerProfile.reference.${sex}`) : MISSING}
        </ChartText>
        <ChartText style={[styles.class, { color: theme.name === 'dark' ? '#98d93f' : '#426b0d' }]}>
          {bar ? categoryLabel(bar.category) : MISSING}
        </ChartText>
      </View>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  reading: { alignSelf: 'stretch', justifyContent: 'space-between', gap: 12 },
  side: { gap: 2 },
  // With large letters the days take a second line, rather than the class its room.
  name: { flexShrink: 1 },
  small: { fontSize: 12 },
  value: { alignItems: 'baseline', gap: 6 },
  figure: { fontSize: 22, fontWeight: '700' },
  class: { fontSize: 15, fontWeight: '700' },
});
