/*
 * Shows a body metric entry as an agenda card: its name and value, and under them a link to the
 * trends. Two extra lines appear when the entry stands for more than the one value shown. The
 * upper part opens the entry; the link and the button for more actions are siblings of it with
 * handlers of their own. The surface adds the picture behind it all.
 */
import { StyleSheet, View } from 'react-native';
import type { BodyMetricEntry } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { storedValue } from '#/workout-model/entries/storedValue';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import { positiveNumber } from '#/workout-model/numbers';
import { CalendarAgendaSurface } from './CardSurface';
import { MetricTrendsLink } from './MetricTrendsLink';
import { MoreActions } from './MoreActions';

interface DayMetricProps {
  metric: BodyMetricEntry;
  themeMode: ThemeName;
  onPress: () => void;
  /**
   * It may be undefined but has to be passed, so a caller decides on it knowingly. The press
   * target and the button for more actions both receive it.
   */
  onLongPress: (() => void) | undefined;
  onTrends: () => void;
}

/** A set of measured values, with the way to their trends. */
export function DayMetric({ metric, themeMode, onPress, onLongPress, onTrends }: DayMetricProps) {
  const theme = useXeltoTheme(themeMode);
  const { locale } = useLocale();
  const { row } = useAppLayout();
  // Null means that there is no further count to show; then both the line above the name and the
  // one below it are missing.
  const more = positiveNumber(metric.item_count);
  // Also given to the controls as their value, so that they can be told apart from those of other
  // cards.
  const name = presentHealthMetricName(metric.metric_type_name, locale);
  const muted = [styles.small, { color: theme.textMuted }];
  // An empty stored value is replaced by the sign for a missing one, so the place of the figure is
  // never blank. The digits are converted after that choice, and in the line with the count only
  // after the number has been put into the text.
  return (
    <CalendarAgendaSurface theme={themeMode} metric style={styles.card}>
      <PressTarget onPress={onPress} onLongPress={onLongPress} style={[styles.metric, row]}>
        <View style={[styles.tile, { backgroundColor: theme.surfaceRaised }]}>
          <Icon name="ion/speedometer-outline" size={20} color={theme.text} />
        </View>
        <View style={styles.words}>
          {more !== null && (
            <DataText style={muted}>{t('calendar.metricCard.resultsTitle')}</DataText>
          )}
          <View style={[styles.value, row]}>
            <DataText
              numberOfLines={2}
              style={[styles.name, { fontFamily: theme.fontBold, color: theme.text }]}
            >
              {name}
            </DataText>
            <DataText
              style={[
                styles.figure,
                { color: theme.name === 'dark' ? theme.accentText : theme.text },
              ]}
            >
              {workoutDigits(storedValue(metric) || MISSING)}
            </DataText>
          </View>
          {more !== null && (
            <DataText style={muted}>
              {workoutDigits(t('calendar.metricCard.moreItems', { count: more }))}
            </DataText>
          )}
        </View>
      </PressTarget>
      <ControlsOf value={name}>
        <MetricTrendsLink
          theme={themeMode}
          onPress={onTrends}
          style={[styles.trends, { borderTopColor: theme.hairline }]}
        />
        <MoreActions themeMode={themeMode} onPress={onLongPress} />
      </ControlsOf>
    </CalendarAgendaSurface>
  );
}

/**
 * All three paddings are needed: the agenda surface sets the vertical and the horizontal one, and
 * in React Native these win over a plain padding, even one that comes later. With them at 0 the
 * hairline above the trends link can run from edge to edge, and the press target brings its own 12
 * and 8. The name takes the free width and wraps within it, so a long one doesn't push the figure
 * out of the card.
 */
const styles = StyleSheet.create({
  card: { padding: 0, paddingVertical: 0, paddingHorizontal: 0 },
  metric: { flexGrow: 1, minHeight: 62, gap: 12, paddingHorizontal: 12, paddingVertical: 8 },
  tile: { width: 38, height: 38, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0, gap: 1 },
  small: { fontSize: 11 },
  value: { alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  name: { flex: 1, minWidth: 0, fontSize: 14 },
  figure: { fontSize: 20, fontWeight: '700' },
  trends: { borderTopWidth: StyleSheet.hairlineWidth },
});
