/*
 * Shows the points as a table, with one row for a duration and two columns: the chosen range and
 * all time. The cells use the same formatting as the sheet's title, so a pressed figure reappears
 * there unchanged. A press hands the point and its column's meaning to the parent, and nothing is
 * stored here.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import {
  durationLabel,
  formatRunningProfileValue,
  type RunningProfilePoint,
  type RunningProfileView,
} from './profile';

interface RunningTableProps {
  points: readonly RunningProfilePoint[];
  view: RunningProfileView;
  /**
   * Called for cells without a value too; the sheet then tells why there is no effort.
   */
  onSelect: (point: RunningProfilePoint, history: boolean) => void;
}

/** The figures of the plot; each opens its effort. */
export function RunningTable({ points, view, onSelect }: RunningTableProps) {
  const theme = useXeltoTheme();
  // The flag picks the rating and travels with the press. The titles are keys and part of the
  // spoken labels, so they must differ from each other in every language.
  const columns = [
    { history: false, title: t('charts.runningProfile.observedPerformance') },
    { history: true, title: t('charts.runningProfile.historicalBest') },
  ];
  // Later styles win, so the heading's size of 11 replaces the 13 of ordinary text.
  const heading = [styles.text, styles.heading, { color: theme.textMuted }];
  return (
    <View>
      <Row style={styles.row}>
        <ChartText style={[heading, styles.duration]}>
          {t('charts.runningProfile.duration')}
        </ChartText>
        {columns.map(({ title }) => (
          <ChartText key={title} style={[heading, styles.cell]}>
            {title}
          </ChartText>
        ))}
      </Row>
      {points.map((point) => (
        <Row
          key={point.duration_sec}
          style={[styles.row, styles.ruled, { borderTopColor: theme.hairline }]}
        >
          <ChartText style={[styles.text, styles.duration, { color: theme.text }]}>
            {durationLabel(point.duration_sec)}
          </ChartText>
          {columns.map(({ history, title }) => (
            <PressTarget
              key={title}
              accessibilityLabel={`${point.duration_sec}s ${title}`}
              value={formatRunningProfileValue(point, view, history)}
              onPress={() => onSelect(point, history)}
              style={styles.cell}
            >
              <ChartText style={[styles.text, { color: theme.text }]}>
                {formatRunningProfileValue(point, view, history)}
              </ChartText>
            </PressTarget>
          ))}
        </Row>
      ))}
    </View>
  );
}

/**
 * The fixed width of the duration keeps the heading and the rows aligned, as each is laid out by
 * itself. The cells share the rest evenly, and minWidth 0 lets long titles shrink instead of
 * pushing a column out.
 */
const styles = StyleSheet.create({
  row: { minHeight: 44, gap: 8 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth },
  text: { fontSize: 13 },
  heading: { fontSize: 11 },
  duration: { width: 56 },
  cell: { flex: 1, minWidth: 0, textAlign: 'center' },
});
