/*
 * Turns each series into a legend entry with its label and colour, marked as a bar or a line to
 * match how the plot draws it, and hollow where the series is an outline.
 */
import { StyleSheet } from 'react-native';
import { ChartLegend } from '../kit/ChartLegend';
import type { PerformanceSeries } from './series';

/** What the bars and lines of a plot stand for. */
export const PerformanceLegend = ({ series }: { series: readonly PerformanceSeries[] }) => (
  <ChartLegend
    style={styles.legend}
    itemStyle={styles.item}
    items={series.map(({ label, color, bars, outline }) => ({
      label,
      color,
      hollow: outline,
      mark: bars ? 'bar' : 'line',
    }))}
  />
);

const styles = StyleSheet.create({
  legend: { gap: 10, marginVertical: 8 },
  item: { minHeight: 32, gap: 5 },
});
