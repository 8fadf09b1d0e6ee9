import { memo, useEffect, useEffectEvent, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ChartFrame } from '#/charts/render/kit/ChartFrame';
import { useTimeWindow } from '#/charts/render/kit/useTimeWindow';
import { useDrawingWidth } from '#/design/kit/drawing';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';
import { streamColumns } from './columns';
import { drawStream } from './drawing';
import type { StreamHoverData } from './hover';
import type { StreamPlot } from './linePaths';
import type { PlannedTargets } from './plannedTargets';
import { powerDivisor } from './readout';
import { StreamDrawing } from './StreamDrawing';
import { StreamLegend } from './StreamLegend';
import { HINT_HEIGHT, StreamTouch } from './StreamTouch';
import type { PowerUnit, StreamVisibility } from './series';

export interface StreamChartProps {
  samples: SampledWorkout;
  visible: StreamVisibility;
  selection?: StreamSelection | null;
  /** Told of a stretch that was chosen by hand, its first sample before its last. */
  onSelectionChange?: (range: StreamSelection) => void;
  /** Of the sample under the finger, and null when there is none. */
  onHoverIndex?: (index: number | null) => void;
  onHoverData?: (data: StreamHoverData | null) => void;
  interactive?: boolean;
  /** From 0 to 100. */
  smoothLevel?: number;
  /** Zooms to each new selection. */
  autoZoomOnSelection?: boolean;
  /** What was planned, if it is to be drawn. */
  plan?: PlannedTargets | null;
  /** By how much the plan is moved along the time. */
  structureOffsetSec?: number;
  powerUnit?: PowerUnit;
  weightKg?: number | null;
  chartHeight?: number;
}

/** All that was recorded of a workout, over its time. */
export const MobileWorkoutStreamChart = memo((props: StreamChartProps) => {
  const { samples, chartHeight = 280 } = props;
  const { textSubtle } = useXeltoTheme();
  const { locale } = useLocale();
  const [shown, setShown] = useState({ samples, turn: 0 });
  // The window into other samples means nothing in these, nor does the place of the finger.
  if (shown.samples !== samples) setShown({ samples, turn: shown.turn + 1 });
  if (samples.points.length < 2) {
    return (
      <View style={[styles.empty, { minHeight: Math.max(180, chartHeight) }]}>
        <DataText style={{ color: textSubtle }}>{MISSING}</DataText>
      </View>
    );
  }
  return <StreamChart key={`${shown.turn} ${locale}`} {...props} chartHeight={chartHeight} />;
});

/** Beside the plot, and for the times below it. */
const EDGE = 4;
const TOP = 8;
const TIMES_HEIGHT = 18;
/** What is seen is never a smaller share of the whole. */
const SMALLEST_SHARE = 0.002;

function StreamChart({
  samples,
  visible,
  selection = null,
  interactive = true,
  smoothLevel = 40,
  autoZoomOnSelection = false,
  plan = null,
  structureOffsetSec = 0,
  powerUnit = 'w',
  weightKg,
  chartHeight: height = 280,
  ...reports
}: StreamChartProps) {
  const { points, timeBase } = samples;
  const [width, onLayout] = useDrawingWidth(320);
  const sides = { left: EDGE, right: Math.max(EDGE + 1, width - EDGE) };
  const window = useTimeWindow({
    whole: [0, timeBase],
    ...sides,
    shortest: SMALLEST_SHARE * timeBase,
  });
  const { start, end } = window;
  const below = TIMES_HEIGHT + (interactive ? HINT_HEIGHT : 0);
  const plot: StreamPlot = { ...sides, top: TOP, bottom: height - below, seconds: [start, end] };
  const columns = streamColumns(samples, smoothLevel);
  const weight = powerDivisor(powerUnit, weightKg);
  const drawn = drawStream({
    samples,
    columns,
    plot,
    visible,
    weight,
    plan,
    planOffset: structureOffsetSec,
  });

  const zoomTo = useEffectEvent((from: number, to: number) => {
    const margin = Math.max(1, 0.05 * (to - from));
    const timeAt = (place: number) =>
      points[clamp(Math.round(place), 0, points.length - 1)]?.timeSeconds ?? 0;
    window.show([timeAt(from - margin), timeAt(to + margin)]);
  });
  const zoomOut = useEffectEvent(window.reset);
  const [first, last] = selection
    ? [Math.min(selection.start, selection.end), Math.max(selection.start, selection.end)]
    : [-1, -1];
  useEffect(() => {
    if (autoZoomOnSelection && last > first) zoomTo(first, last);
    // A mouse has no two fingers to draw together.
    else if (last < 0 && Platform.OS === 'web') zoomOut();
  }, [autoZoomOnSelection, first, last]);

  return (
    <View style={styles.chart}>
      <ChartFrame
        width={width}
        height={height}
        onLayout={onLayout}
        style={!interactive && styles.passive}
        over={
          interactive && (
            <StreamTouch
              samples={samples}
              columns={columns}
              drawn={drawn}
              plot={plot}
              window={window}
              visible={visible}
              powerUnit={powerUnit}
              weightKg={weightKg}
              selection={selection}
              {...reports}
            />
          )
        }
      >
        <StreamDrawing drawn={drawn} plot={plot} points={points} />
      </ChartFrame>
      <StreamLegend samples={samples} columns={columns} visible={visible} />
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { alignSelf: 'stretch', gap: 4 },
  passive: { pointerEvents: 'none' },
  empty: { alignItems: 'center', justifyContent: 'center' },
});
