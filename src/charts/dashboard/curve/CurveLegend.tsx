/*
 * Draws a short line sample and a name for each reading, in a centred row that wraps or, with
 * `inset`, as a right-aligned column laid over the plot. Colours, names and order are taken from
 * the readings as they come.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { CurveReading } from './CurvePlot';

interface CurveLegendProps {
  /**
   * `series` serves as the key of an item, so no two readings may share one.
   */
  readings: readonly CurveReading[];
  /** Lies in the upper right corner of the plot, which curves leave free. */
  inset?: boolean;
}

/** Which line is which: the one compared with is dashed. */
export function CurveLegend({ readings, inset = false }: CurveLegendProps) {
  const { textMuted } = useXeltoTheme();
  return (
    <Row style={inset ? styles.inset : styles.legend}>
      {readings.map(({ series, color, legend }) => (
        <Row key={series} style={styles.item}>
          <View
            style={[styles.line, { borderColor: color }, series === 'compare' && styles.dashed]}
          />
          <ChartText numberOfLines={1} style={[styles.text, { color: textMuted }]}>
            {legend}
          </ChartText>
        </Row>
      ))}
    </Row>
  );
}

/**
 * The inset is out of the layout flow and lets touches through, so a finger on it still reaches
 * what lies below.
 */
const styles = StyleSheet.create({
  legend: { flexWrap: 'wrap', justifyContent: 'center', columnGap: 16 },
  inset: {
    position: 'absolute',
    top: 8,
    right: 12,
    maxWidth: '48%',
    flexDirection: 'column',
    alignItems: 'flex-end',
    pointerEvents: 'none',
  },
  item: { gap: 6, flexShrink: 1 },
  line: { width: 20, borderTopWidth: 2 },
  dashed: { borderStyle: 'dashed' },
  text: { flexShrink: 1, fontSize: 11, lineHeight: 18 },
});
