/*
 * Lays out the figures of a workout in a single row and drops those without a value. All cells
 * share one font size, which follows from the measured width and the number of cells, and text
 * that is still too long shrinks on its own. With nothing left to show it renders nothing.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSeenColor } from '#/charts/render/palette';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { clamp } from '#/platform/clamp';
import type { MapMetric } from './hover';

/** Those that have something to show: a dash alone, or with a unit after it, is none. */
export const presentMapMetrics = (rows: readonly MapMetric[]): MapMetric[] =>
  rows.filter(({ value }) => !/^(?:[—–-](?:\s|$)|$)/.test(value.trim()));

interface WorkoutMapMetricRowProps {
  rows: readonly MapMetric[];
  labels?: boolean;
}

/** Figures side by side in one line, as large as there is room. */
export function WorkoutMapMetricRow({ rows, labels = false }: WorkoutMapMetricRowProps) {
  const { text, textMuted } = useXeltoTheme();
  const seen = useSeenColor();
  // A guess for the first render, until the layout is known. A reported width of 0 keeps the
  // previous one.
  const [width, setWidth] = useState(360);
  // "— W" and an empty text go, but "-3 m" stays, since a digit follows its hyphen directly.
  const cells = presentMapMetrics(rows);
  // Must stay below the hooks, which have to run in every render.
  if (cells.length === 0) return null;
  // At a width of 360, five cells get 360 / 27.5 = 13.1; three would get 21.8 and are held at 14,
  // eight would get 8.2 and are raised to 10.
  const fontSize = clamp(width / (cells.length * 5.5), 10, 14);
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width || width)}>
      <Row style={styles.row}>
        {cells.map(({ key, label, value, color }) => (
          <View
            key={key}
            accessible
            accessibilityLabel={`${label}: ${value}`}
            style={[
              styles.cell,
              { flexGrow: labels ? 1 : Math.max(4, value.length + (color ? 1 : 0)) },
            ]}
          >
            {labels && (
              <DataText numberOfLines={1} style={[styles.label, { color: textMuted }]}>
                {label}
              </DataText>
            )}
            <View style={styles.figure}>
              {color && <View style={[styles.dot, { backgroundColor: seen(color) }]} />}
              <DataText
                numberOfLines={1}
                adjustsFontSizeToFit
                minimumFontScale={0.75}
                style={[styles.value, { fontSize, color: text }]}
              >
                {value}
              </DataText>
            </View>
          </View>
        ))}
      </Row>
    </View>
  );
}

/**
 * With a basis of 0 the width is shared by `flexGrow` alone: without labels "200 W" and its dot
 * weigh 6, a bare "85" the least weight of 4. Figures run left to right in every language, so that
 * number and unit keep their order.
 */
const styles = StyleSheet.create({
  row: { minHeight: 40 },
  cell: { flexBasis: 0, minWidth: 0, alignItems: 'center' },
  label: { fontSize: 9, lineHeight: 13, textAlign: 'center' },
  figure: { flexDirection: 'row', alignItems: 'center', maxWidth: '100%', gap: 3 },
  dot: { width: 4, height: 4, borderRadius: 2 },
  value: {
    flexShrink: 1,
    fontFamily: xeltoFonts.bold,
    textAlign: 'center',
    writingDirection: 'ltr',
  },
});
