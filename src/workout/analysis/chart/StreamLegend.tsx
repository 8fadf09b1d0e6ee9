import { StyleSheet, View } from 'react-native';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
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
  const { textMuted } = useXeltoTheme();
  const { isRtl } = useLocale();
  const shown = SERIES.filter(
    ({ key }) => visible[key] && columns.smooth[key].some((value) => !Number.isNaN(value)),
  );
  return (
    <ScrollingStrip fromEnd={isRtl} contentStyle={isRtl ? styles.right : styles.centred}>
      <Row style={styles.legend}>
        {shown.map(({ key, color }) => (
          <Row key={key} style={styles.entry}>
            <View style={[styles.swatch, { backgroundColor: color }]} />
            <DataText style={[styles.label, { color: textMuted }]}>
              {seriesLabel(key, samples)}
            </DataText>
          </Row>
        ))}
      </Row>
    </ScrollingStrip>
  );
}

const styles = StyleSheet.create({
  // As far from the sides as the lines are.
  right: { justifyContent: 'flex-end', paddingHorizontal: 8 },
  centred: { justifyContent: 'center', paddingHorizontal: 8 },
  legend: { gap: 12, paddingVertical: 4 },
  entry: { gap: 4 },
  swatch: { width: 10, height: 2 },
  label: { fontSize: 10, lineHeight: 15 },
});
