/*
 * Shows a row for each scrub entry, with a dot in the athlete's colour, the name, the day and the
 * value, and leaves the choice of points to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { chartDate } from '#/charts/render/kit/days';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ScrubEntry } from './layout';

interface TrendReadoutProps {
  /**
   * Rows keep this order and use athleteId as their key, so an athlete may occur only once.
   * nearestPointsAtX puts the highest value first.
   */
  entries: readonly ScrubEntry[];
  /**
   * Writes y with its format, so nothing here depends on category or unit.
   */
  text: (value: number) => string;
}

/** What each athlete has nearest to the finger; that may be months apart, so each says its day. */
export function TrendReadout({ entries, text }: TrendReadoutProps) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.box, { backgroundColor: theme.surfaceSunken }]}>
      {entries.map(({ athleteId, athleteName, color, dateMs, y }) => (
        <Row key={athleteId} style={styles.row}>
          <View style={[styles.dot, { backgroundColor: color }]} />
          <ChartText numberOfLines={1} style={[styles.name, { color: theme.text }]}>
            {athleteName}
          </ChartText>
          <ChartText style={[styles.date, { color: theme.textMuted }]}>
            {chartDate(dateMs, true)}
          </ChartText>
          <ChartText style={[styles.value, { color: theme.text }]}>{text(y)}</ChartText>
        </Row>
      ))}
    </View>
  );
}

/**
 * The name takes the width that is left and may shrink below its text, so a long one is cut
 * instead of pushing day and value out.
 */
const styles = StyleSheet.create({
  box: { gap: 4, paddingHorizontal: 12, paddingVertical: 8, borderRadius: 12 },
  row: { gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  name: { flex: 1, minWidth: 0, fontSize: 12 },
  date: { fontSize: 11 },
  value: { minWidth: 64, fontSize: 12, fontWeight: '700', textAlign: 'center' },
});
