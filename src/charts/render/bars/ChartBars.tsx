/*
 * Draws values over time as bars or a line, with a grid, date labels, an average and a reading of
 * one value. `ChartBars` chooses between a notice for no data and the chart with its legend and
 * sentence. `Bars` draws the chart: `placeBars` turns the values into positions for the measured
 * width, the touch hook says which bar is chosen, and both kinds of drawing use the same
 * positions. The marks of a choice and the touch area are laid over the drawing.
 */
import { StyleSheet, View } from 'react-native';
import { G, Line, Path } from 'react-native-svg';
import { useDrawingWidth } from '#/design/kit/drawing';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { uiRoles } from '#/design/theme/uiRoles';
import { t } from '#/locale/translate';
import { ChartCursor, ChartReadout } from '../kit/ChartCursor';
import { ChartFrame, GridRows } from '../kit/ChartFrame';
import { CutLegend } from '../kit/ChartLegend';
import { barDates, type ChartUnit, formatAxisValue, formatBarValue } from '../kit/formats';
import { barsPath, CutMarks, FadedMarks, pathsByHeight } from '../kit/marks';
import { NoValues } from '../kit/NoValues';
import { straightPath } from '../kit/paths';
import { useSeenColor } from '../palette';
import { ChartTouch } from '../touch/ChartTouch';
import type { ChartAppearance } from './appearance';
import { BarLabels, VerticalXLabel } from './BarLabels';
import { ChosenBar } from './ChosenBar';
import { placeBars } from './geometry';
import { useChartBarTouch } from './useChartBarTouch';

export interface ChartBarDatum {
  /** A date as a rule. */
  label: string;
  /**
   * NaN stands for a missing value: its bar gets no valid top, and the average leaves it out.
   */
  value: number;
  /** Some of its days aren't in the range: its value is less than it will be, or than it was. */
  cut?: boolean;
}

/**
 * The parts of a look that are read here; colour, height and sentence come as props of their own.
 */
export type ChartBarsAppearance = Partial<
  Pick<ChartAppearance, 'kind' | 'grid' | 'labels' | 'average'>
>;

interface ChartBarsProps {
  /**
   * In the order of the axis, since the last one is read while none is chosen.
   */
  data: readonly ChartBarDatum[];
  /** Six hexadecimal digits. */
  color: string;
  unit?: ChartUnit;
  height?: number;
  /** For training loads: a tick every 50. */
  tssAxis?: boolean;
  /** A sentence under the chart. */
  insight?: string;
  appearance?: ChartBarsAppearance;
}

/** Values over time as bars or as a line. */
export const ChartBars = ({ data, insight, color, ...chart }: ChartBarsProps) =>
  data.length === 0 ? (
    <View style={styles.empty}>
      <NoValues>{t('native.ne2b5de94f265')}</NoValues>
    </View>
  ) : (
    <View>
      <Bars {...chart} data={data} color={color} />
      {data.some(({ cut }) => cut) && <CutLegend color={color} />}
      {insight ? <Insight insight={insight} color={color} /> : null}
    </View>
  );

/**
 * Drawn for at least one value, so `data.length - 1` is a valid index below.
 */
function Bars({
  data,
  color,
  unit = 'number',
  height = 200,
  tssAxis = false,
  appearance = {},
}: Omit<ChartBarsProps, 'insight'>) {
  const theme = useXeltoTheme();
  const { chartGrid, chartReference } = uiRoles(theme);
  const [width, onLayout] = useDrawingWidth(300);
  const values = data.map(({ value }) => value);
  const labels = data.map(({ label }) => label);
  // `whole` leaves out the cut bars, so that a week with two of its days in the range doesn't pull
  // the average down. Where all are cut there is no average and no line for it. `step` is a third
  // of the axis and goes to the formatting of its labels.
  const { plot, bars, centres, slot, ticks, step, average } = placeBars({
    values,
    width,
    height,
    tssAxis,
    unit,
    whole: data.flatMap(({ value, cut }) => (cut ? [] : value)),
  });
  // The choice belongs to a bar, not to a place: when an earlier week is added in front,
  // `selectedIdx` moves along with the bar. It is undefined with no choice, and once the chosen
  // bar is gone.
  const { selectedIdx, touch } = useChartBarTouch(labels, centres);
  const dates = barDates(labels);

  // What a look doesn't name is on, and any kind but 'line' gives bars.
  const { kind, grid = true, labels: labelled = true, average: averaged = true } = appearance;
  // At most half a bar, so that two round corners fit side by side: a width of 17 gives 5, a width
  // of 2 gives 1. The bars share one width, so the first one speaks for all.
  const corner = Math.min(5, (bars[0]?.width ?? 0) / 2);
  const corners = [corner, corner] as const;
  // The line runs through the points where the bars would have the middle of their tops.
  const tops = bars.map(({ top }, at) => ({ x: centres[at] ?? 0, y: top }));
  // Shared by two paths. With cut values a dashed one goes through all points and a solid one over
  // it through the whole ones, so a cut value at the end is reached by dashes alone.
  const line = {
    fill: 'none',
    stroke: useSeenColor()(color),
    strokeWidth: 2.5,
    strokeLinejoin: 'round',
  } as const;
  // Draws the bars at the given places: all of them in the chart, and the chosen one once more
  // over it. Using one function for both keeps the copy like its original.
  const marks = (places: readonly number[]) => {
    // A missing `cut` counts as false, and an index without a bar adds nothing.
    const of = (cut: boolean) =>
      places.flatMap((at) => (Boolean(data[at]?.cut) === cut ? (bars[at] ?? []) : []));
    // Bars of equal height share a path, which keeps long ranges light: 365 days with 9 different
    // values make 9 shapes.
    return (
      <>
        <FadedMarks paths={pathsByHeight(of(false), corners)} color={color} opacity={0.45} />
        <CutMarks path={barsPath(of(true), corners)} color={color} />
      </>
    );
  };

  // Compared with undefined because 0, the first bar, is a valid choice.
  const chosen = selectedIdx === undefined ? undefined : data[selectedIdx];
  const bar = selectedIdx === undefined ? undefined : bars[selectedIdx];
  // Without a choice the last value is still given to the touch area as its text, while the
  // visible readout waits for `chosen`.
  const read = chosen ?? data.at(-1);
  const reading = read && {
    date: dates.single[selectedIdx ?? data.length - 1],
    value: formatBarValue(read.value, unit),
  };
  // While a bar is chosen the drawing below fades to 0.45, and the copy in `ChosenBar` stands out
  // at full strength with its own label. A line keeps its strength and gets a cursor instead.
  return (
    <ChartFrame
      width={width}
      height={height}
      onLayout={onLayout}
      over={
        <>
          {bar && chosen && kind === 'line' && (
            <ChartCursor plot={plot} x={bar.x + bar.width / 2} dots={[{ y: bar.top, color }]} />
          )}
          {bar && chosen && kind !== 'line' && (
            <ChosenBar bar={bar} color={color} height={height} radius={corner}>
              {marks([selectedIdx ?? 0])}
              {labelled && (
                <VerticalXLabel
                  x={bar.x + bar.width / 2}
                  label={dates.axis[selectedIdx ?? 0] ?? ''}
                  chartHeight={height}
                />
              )}
            </ChosenBar>
          )}
          {chosen && reading && (
            <ChartReadout>
              <View style={styles.reading}>
                <ChartText style={[styles.date, { color: theme.textSubtle }]}>
                  {reading.date}
                </ChartText>
                <ChartText
                  style={[styles.value, { color: theme.name === 'dark' ? color : theme.text }]}
                >
                  {reading.value}
                </ChartText>
              </View>
            </ChartReadout>
          )}
          <ChartTouch {...touch} value={reading && `${reading.date}: ${reading.value}`} />
        </>
      }
    >
      <GridRows
        plot={plot}
        size={9}
        dash="3 6"
        color={grid ? chartGrid : 'transparent'}
        rows={ticks.map(({ value, y }) => ({
          y,
          label: labelled ? formatAxisValue(value, unit, step) : undefined,
        }))}
      />
      <G opacity={chosen && kind !== 'line' ? 0.45 : 1}>
        {kind === 'line' ? (
          <>
            {data.some(({ cut }) => cut) && (
              <Path {...line} d={straightPath(tops)} strokeDasharray="2 4" />
            )}
            <Path {...line} d={straightPath(tops.filter((_, at) => !data[at]?.cut))} />
          </>
        ) : (
          marks([...data.keys()])
        )}
        {labelled && (
          <BarLabels labels={dates.axis} centres={centres} slot={slot} chartHeight={height} />
        )}
      </G>
      {averaged && average !== undefined && (
        <Line
          x1={plot.left}
          x2={plot.right}
          y1={average}
          y2={average}
          stroke={chartReference}
          strokeDasharray="4 5"
        />
      )}
    </ChartFrame>
  );
}

function Insight({ insight, color }: { insight: string; color: string }) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  return (
    <Row style={[styles.insight, { borderTopColor: theme.hairline }]}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <ChartText style={[styles.sentence, { color: theme.textMuted, textAlign }]}>
        {insight}
      </ChartText>
    </Row>
  );
}

/**
 * `sentence` takes the room left beside the dot, so a long text wraps inside the row.
 */
const styles = StyleSheet.create({
  empty: { minHeight: 120, justifyContent: 'center' },
  // On one line it hides no bar.
  reading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  date: { fontSize: 10 },
  value: { fontSize: 13, fontWeight: '700' },
  insight: { borderTopWidth: StyleSheet.hairlineWidth, gap: 8, marginTop: 8, paddingTop: 8 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  sentence: { flex: 1, fontSize: 11, lineHeight: 19 },
});
