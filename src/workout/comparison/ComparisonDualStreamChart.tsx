import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { ChartCursor, ChartReadout } from '#/charts/render/kit/ChartCursor';
import { ChartFrame } from '#/charts/render/kit/ChartFrame';
import { ChartLegend } from '#/charts/render/kit/ChartLegend';
import { NoValues } from '#/charts/render/kit/NoValues';
import { nearestAt } from '#/charts/render/kit/nearest';
import { linearScale } from '#/charts/render/kit/scales';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { type Plot, useDrawingWidth } from '#/design/kit/drawing';
import { rowText } from '#/design/SpokenRow';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { SecToHMS } from '#/workout-model/clock';
import { isInSteps } from '#/workout-model/streams/points';
import { cadenceUnit, formatSeriesValue } from '../analysis/chart/series';
import { alignStreams } from './alignment';
import { formatDistanceKm } from './deltas';
import { comparisonLines, type DrawnStreams } from './lines';
import { COMPARISON_COLORS, metricTab } from './session';
import { useWordColors } from './useWordColors';

interface ComparisonDualStreamChartProps extends DrawnStreams {
  labelA: string;
  labelB: string;
  /** Of the plot. */
  height?: number;
}

const EDGE = 8;

/** By keys and screen readers the cursor goes through the workouts in so many steps. */
const STEPS = 100;

/** One metric of two workouts over their common time or way. */
export function ComparisonDualStreamChart(props: ComparisonDualStreamChartProps) {
  const { streamA, streamB, labelA, labelB, height = 220 } = props;
  const words = useWordColors();
  if (streamA.length + streamB.length === 0) {
    return (
      <ChartNeuCard inset innerStyle={[styles.empty, { minHeight: height }]}>
        <NoValues>{t('native.na1b10556f1fc')}</NoValues>
      </ChartNeuCard>
    );
  }
  return (
    <ChartNeuCard inset>
      <ChartLegend
        size={12}
        style={styles.legend}
        items={[
          { label: labelA, color: COMPARISON_COLORS.a, textColor: words.a },
          { label: labelB, color: COMPARISON_COLORS.b, textColor: words.b },
        ]}
      />
      <Lines {...props} height={height} />
    </ChartNeuCard>
  );
}

function Lines(props: ComparisonDualStreamChartProps & { height: number }) {
  const { height, streamA, streamB, metric, alignment } = props;
  const [width, onLayout] = useDrawingWidth(310);
  const plot: Plot = {
    left: EDGE,
    right: Math.max(EDGE + 1, width - EDGE),
    top: EDGE,
    bottom: height - EDGE,
  };
  const drawn = comparisonLines({ streamA, streamB, metric, alignment }, plot);
  // Not every ride has a power meter.
  if (!drawn.lineA && !drawn.lineB) {
    return (
      <View onLayout={onLayout} style={[styles.empty, { height }]}>
        <NoValues>{t('native.n912710d1fb64')}</NoValues>
      </View>
    );
  }
  const line = { fill: 'none', strokeWidth: 2, strokeLinejoin: 'round' } as const;
  return (
    <ChartFrame
      width={width}
      height={height}
      onLayout={onLayout}
      over={<LinesTouch key={alignment} {...props} plot={plot} drawn={drawn} />}
    >
      <Path {...line} d={drawn.lineA} stroke={COMPARISON_COLORS.a} />
      <Path {...line} d={drawn.lineB} stroke={COMPARISON_COLORS.b} />
    </ChartFrame>
  );
}

interface LinesTouchProps extends ComparisonDualStreamChartProps {
  plot: Plot;
  drawn: ReturnType<typeof comparisonLines>;
}

/** What both workouts have under the finger. It is kept here, so that the lines stay as they are. */
function LinesTouch(props: LinesTouchProps) {
  const { streamA, streamB, metric, alignment, labelA, labelB, plot, drawn } = props;
  const theme = useXeltoTheme();
  const words = useWordColors();
  /** On the axis. */
  const [place, setPlace] = useState<number>();
  const touched = place !== undefined;
  const { series, label: name } = metricTab(metric);
  const aligned = useMemo(
    () => (touched ? alignStreams(streamA, streamB, metric, alignment) : []),
    [touched, streamA, streamB, metric, alignment],
  );
  const at = touched ? aligned[nearestAt(aligned, place, (point) => point.x)] : undefined;
  const x = linearScale(drawn.across, plot.left, plot.right);
  const y = linearScale(drawn.axis, plot.bottom, plot.top);

  const sides = [
    {
      label: labelA,
      color: COMPARISON_COLORS.a,
      word: words.a,
      stream: streamA,
      value: at?.valueA,
      span: drawn.spanA,
      ends: drawn.endsA,
    },
    {
      label: labelB,
      color: COMPARISON_COLORS.b,
      word: words.b,
      stream: streamB,
      value: at?.valueB,
      span: drawn.spanB,
      ends: drawn.endsB,
    },
  ].map(({ stream, value, span: [first = 0, last = 0], ...side }) => {
    const cadence = cadenceUnit({ inSteps: isInSteps(stream) });
    const textOf = (each: number) => formatSeriesValue(series, each, 'w', cadence, false);
    // The shorter workout has nothing to say of what came after it.
    const known = value != null && at !== undefined && at.x >= first && at.x <= last;
    const text = known ? textOf(value) : MISSING;
    const ends = side.ends.map(textOf);
    return { ...side, ends, text, y: known ? y(value) : undefined };
  });
  /** While nothing is selected, how far each line goes. */
  const rangeOf = ({ label, ends }: (typeof sides)[number]) => {
    const [low, high] = ends;
    return rowText(label, [
      [t('sensorStats.minimum'), low],
      [t('sensorStats.maximum'), high],
    ]);
  };
  const where = at && (alignment === 'distance' ? formatDistanceKm(at.x) : SecToHMS(at.x));
  const [start, end] = drawn.across;
  const step = (by: 1 | -1) => {
    const stride = (end - start) / STEPS;
    setPlace(clamp((place ?? start - stride) + by * stride, start, end));
  };
  return (
    <>
      {at && (
        <>
          <ChartCursor
            plot={plot}
            x={x(at.x)}
            dots={sides.flatMap((side) =>
              side.y === undefined ? [] : { y: side.y, color: side.color },
            )}
          />
          <ChartReadout>
            <View style={styles.readout}>
              <DataText style={[styles.value, { color: theme.textMuted }]}>{where}</DataText>
              {sides.map(({ word, text }) => (
                <DataText key={word} style={[styles.value, { color: word }]}>
                  {text}
                </DataText>
              ))}
            </View>
          </ChartReadout>
        </>
      )}
      <ChartTouch
        label={t(name)}
        value={(at
          ? [where, ...sides.map(({ label, text }) => `${label} ${text}`)]
          : sides.map(rangeOf)
        ).join(', ')}
        resetKey={drawn}
        onSelect={(touch) => setPlace(clamp(x.invert(touch.x), start, end))}
        onStep={step}
      />
    </>
  );
}

const styles = StyleSheet.create({
  empty: { justifyContent: 'center' },
  // Long names stand below each other.
  legend: { justifyContent: 'space-between' },
  readout: { flexDirection: 'row', gap: 10 },
  value: { fontSize: 12, lineHeight: 18 },
});
