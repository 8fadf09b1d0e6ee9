import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type MultiCurveHoverRow, mergeMultiHoverRows } from '#/charts/render/curve/hoverRows';
import { fmtPdcValue } from '#/charts/render/curve/values';
import { ChartCursor } from '#/charts/render/kit/ChartCursor';
import { ChartFrame } from '#/charts/render/kit/ChartFrame';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { useDrawingWidth } from '#/design/kit/drawing';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { clamp } from '#/platform/clamp';
import { axisDuration } from './axisDuration';
import { CurveLines } from './CurveLines';
import { buildPlot, type PlotSeries } from './plot';

interface CurvesPlotProps {
  /** Each with points; the same list for as long as the curves are the same. */
  series: readonly PlotSeries[];
  unit: string;
  height: number;
  /** For screen readers. */
  label: string;
  /** Stands below the values of the selected length. */
  renderMore?: (row: MultiCurveHoverRow) => ReactNode;
}

/**
 * Peak curves over one another. Their colours are made for a light ground, which they have in both
 * themes.
 */
export function CurvesPlot({ series, unit, height, label, renderMore }: CurvesPlotProps) {
  const [width, onLayout] = useDrawingWidth(310);
  const drawing = useMemo(() => buildPlot(series, width, height), [series, width, height]);
  const rows = useMemo(() => mergeMultiHoverRows(series), [series]);
  const [touched, setTouched] = useState({ rows, at: -1 });
  // A place among other curves means nothing here.
  const at = touched.rows === rows ? touched.at : -1;
  const row = rows[at];
  const read = row ?? rows.at(-1);
  const select = (next: number) => {
    if (next !== at) setTouched({ rows, at: next });
  };
  return (
    <XeltoThemeProvider theme="light">
      <View style={styles.panel}>
        <ChartFrame
          width={width}
          height={height}
          onLayout={onLayout}
          over={
            <>
              {row && (
                <>
                  <ChartCursor
                    plot={drawing.plot}
                    x={drawing.x(row.interval)}
                    color="rgba(26,31,43,0.5)"
                    dash="4 4"
                    dots={row.entries.map(({ value, color }) => ({ y: drawing.y(value), color }))}
                  />
                  <Readout row={row} unit={unit} width={width} x={drawing.x(row.interval)}>
                    {renderMore?.(row)}
                  </Readout>
                </>
              )}
              <ChartTouch
                label={label}
                value={read && spoken(read, unit)}
                resetKey={rows}
                onSelect={({ x }) => select(drawing.rowAt(x, rows))}
                onStep={(by) => select(clamp(at + by, 0, rows.length - 1))}
              />
            </>
          }
        >
          <CurveLines drawing={drawing} unit={unit} />
        </ChartFrame>
      </View>
    </XeltoThemeProvider>
  );
}

const spoken = ({ interval, entries }: MultiCurveHoverRow, unit: string): string =>
  [
    axisDuration(interval),
    ...entries.map(({ label, value }) => `${label} ${fmtPdcValue(value, unit)} ${unit}`),
  ].join(', ');

interface ReadoutProps {
  row: MultiCurveHoverRow;
  unit: string;
  width: number;
  x: number;
  children?: ReactNode;
}

/**
 * What the curves have at the selected length. It stands on the side where there is more room and takes
 * no more than that, so that the selected places are seen beside it.
 */
function Readout({ row, unit, width, x, children }: ReadoutProps) {
  const room = Math.max(x, width - x) - AWAY - 4;
  const place = x > width / 2 ? { right: width - x + AWAY } : { left: x + AWAY };
  // Ten rows have to fit into the height of a chart.
  const letters = { allowFontScaling: row.entries.length < 6 };
  return (
    <View aria-hidden style={[styles.readout, place, { maxWidth: Math.min(MOST_WIDE, room) }]}>
      <ChartText {...letters} style={styles.title}>
        {[axisDuration(row.interval), unit].join(' · ')}
      </ChartText>
      {row.entries.map(({ seriesId, color, label, value }) => (
        <Row key={seriesId} style={styles.entry}>
          <View style={[styles.dot, { backgroundColor: color }]} />
          <ChartText {...letters} numberOfLines={1} style={styles.name}>
            {label}
          </ChartText>
          <ChartText {...letters} style={styles.value}>
            {fmtPdcValue(value, unit)}
          </ChartText>
        </Row>
      ))}
      {children}
    </View>
  );
}

const MOST_WIDE = 200;
const AWAY = 12;
const text = { color: '#FFFFFF', fontSize: 10, lineHeight: 16 } as const;

const styles = StyleSheet.create({
  panel: { backgroundColor: '#DDE2EB', borderRadius: 14, overflow: 'hidden' },
  readout: {
    position: 'absolute',
    top: 8,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderRadius: 10,
    backgroundColor: 'rgba(26,31,43,0.92)',
    pointerEvents: 'none',
  },
  title: { ...text, fontSize: 11, fontWeight: '700', textAlign: 'center' },
  entry: { gap: 5 },
  dot: { width: 6, height: 6, borderRadius: 3, borderWidth: 0.5, borderColor: '#FFFFFF' },
  name: { ...text, flexGrow: 1, flexShrink: 1, minWidth: 0 },
  value: { ...text, fontWeight: '700' },
});
