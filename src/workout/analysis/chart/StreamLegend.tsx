/*
 * Names the lines in a strip that scrolls sideways when they need more than its width. A line is
 * named only if it is switched on and its smoothed column holds at least one number.
 */
import { StyleSheet } from 'react-native';
import { ChartLegend } from '#/charts/render/kit/ChartLegend';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { useLocale } from '#/locale/useLocale';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamColumns } from './columns';
import { SERIES, type StreamVisibility, seriesLabel } from './series';

interface StreamLegendProps {
  samples: SampledWorkout;
  columns: StreamColumns;
  visible: StreamVisibility;
}

/** The colours of the lines that have something to show. */
export function StreamLegend({ samples, columns, visible }: StreamLegendProps) {
  const { isRtl } = useLocale();
  // NaN marks holes and pauses, so a column of nothing but NaN drops out even while its line is
  // switched on. Zeros count as values: a column with a single 0 in it keeps its name in the
  // legend.
  const shown = SERIES.filter(
    ({ key }) => visible[key] && columns.smooth[key].some((value) => !Number.isNaN(value)),
  );
  return (
    <ScrollingStrip fromEnd={isRtl} contentStyle={isRtl ? styles.right : styles.centred}>
      <ChartLegend
        size={10}
        style={styles.legend}
        items={shown.map(({ key, color }) => ({
          label: seriesLabel(key, samples),
          color,
          mark: 'trace',
        }))}
      />
    </ScrollingStrip>
  );
}

const styles = StyleSheet.create({
  // As far from the sides as the lines are.
  right: { justifyContent: 'flex-end', paddingHorizontal: 8 },
  centred: { justifyContent: 'center', paddingHorizontal: 8 },
  legend: { flexWrap: 'nowrap', columnGap: 12, paddingVertical: 4 },
});
