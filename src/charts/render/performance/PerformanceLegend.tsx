import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import type { PerformanceSeries } from './series';

/** What the bars and lines of a plot stand for. */
export function PerformanceLegend({ series }: { series: readonly PerformanceSeries[] }) {
  const { muted } = useFeatureColors();
  return (
    <Row style={styles.legend}>
      {series.map(({ key, label, color, bars, outline }) => (
        <Row key={key} style={styles.item}>
          <View
            style={[
              bars ? styles.bar : styles.line,
              outline ? { borderWidth: 1, borderColor: color } : { backgroundColor: color },
            ]}
          />
          <ChartText style={[styles.label, { color: muted }]}>{label}</ChartText>
        </Row>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  legend: { flexWrap: 'wrap', justifyContent: 'center', gap: 10, marginVertical: 8 },
  item: { minHeight: 32, gap: 5 },
  bar: { width: 9, height: 12, borderRadius: 2 },
  line: { width: 20, height: 3, borderRadius: 2 },
  label: { fontSize: 11 },
});
