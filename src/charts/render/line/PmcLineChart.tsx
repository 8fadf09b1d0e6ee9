/*
 * Draws one or a few lines in a single plot. The caller's two domains become scales, and each
 * series goes through them into drawing points, is broken into runs, thinned and stroked by
 * `ChartLine`. No state is kept here and no domain is worked out from the data, so the caller has
 * to give domains that hold its values. The cursor uses the same scales as the lines, and both it
 * and `over` are handed to the frame to lie above the drawing.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Defs, Path } from 'react-native-svg';
import { DrawingGradient, type Plot, useDrawingId } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { roundTo } from '#/workout-model/numbers';
import { ChartCursor } from '../kit/ChartCursor';
import { ChartFrame, GridRows } from '../kit/ChartFrame';
import { dotsPath, Marks } from '../kit/marks';
import { areaUnder, monotonePath, type PlotPoint, thinPoints } from '../kit/paths';
import { linearScale } from '../kit/scales';
import { pmcSegments } from '../load/plot/rules';
import { PmcLinePath } from './PmcLinePath';

export interface ChartLineSeries {
  color: string;
  /** At the top of the plot, from where the line fades into its colour; a solid one has an area. */
  gradientColor?: string;
  dashed?: boolean;
  /** In order; a value that is no number breaks the line. */
  data: readonly { x?: number; value: number }[];
}

interface PmcLineChartProps {
  series: readonly ChartLineSeries[];
  width: number;
  height: number;
  xDomain: Range;
  yDomain: Range;
  formatTick?: (value: number) => string;
  /** What is selected. */
  tracePoint?: { x: number; value: number };
  /** Lies over the drawing. */
  over?: ReactNode;
}

/**
 * Exported because `RingDataPlot` turns touches back into times with the same left and right
 * sides. A copy of these numbers there would let the finger and the line drift apart.
 */
export const PMC_PLOT_INSET = { left: 52, right: 14, top: 16, bottom: 16 };

/** A small chart of one or a few lines. */
export function PmcLineChart({
  series,
  width,
  height,
  xDomain: [first, last],
  yDomain: [low, high],
  formatTick = plainTick,
  tracePoint,
  over,
}: PmcLineChartProps) {
  const theme = useXeltoTheme();
  const { left, top } = PMC_PLOT_INSET;
  // The plot stays at least 1 wide and 1 high, even in a space smaller than its insets, so its
  // sides never swap. A width of 366 gives sides at 52 and 352.
  const plot = {
    left,
    top,
    right: left + Math.max(1, width - left - PMC_PLOT_INSET.right),
    bottom: top + Math.max(1, height - top - PMC_PLOT_INSET.bottom),
  };
  // A domain whose ends are equal is widened, by 1 here and by 0.001 for the values, so that each
  // scale has two different ends to work between.
  const x = linearScale([first, Math.max(first + 1, last)], plot.left, plot.right);
  const y = linearScale([low, Math.max(low + 0.001, high)], plot.bottom, plot.top);
  // From the top down: a domain from 0 to 55 gives 55, 27.5 and 0.
  const ticks = [high, (low + high) / 2, low];
  return (
    <View testID="pmc-line-chart" style={{ width }}>
      <ChartFrame
        width={width}
        height={height}
        over={
          <>
            {tracePoint && (
              <ChartCursor
                plot={plot}
                x={x(tracePoint.x)}
                dots={[{ y: y(tracePoint.value), color: brandAction.background }]}
              />
            )}
            {over}
          </>
        }
      >
        <GridRows
          plot={plot}
          size={12}
          gap={8}
          color={theme.textMuted}
          opacity={0.3}
          rows={ticks.map((tick) => ({ y: y(tick), label: formatTick(tick) }))}
        />
        {series.map(({ data, ...look }, at) => {
          // A point without `x` is put at the start of the domain. That place is never seen when
          // its value is no number, as with the breaks that `RingDataPlot` adds between its runs.
          const points = data.map((point) => ({ x: x(point.x ?? first), y: y(point.value) }));
          // The points are in drawing units by now, so a longest gap in time would mean nothing.
          // With an endless one just the missing values break the line; breaks for time have to be
          // in the data already.
          const runs = pmcSegments(points, Number.POSITIVE_INFINITY).map(thinPoints);
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no other name
          return <ChartLine key={at} runs={runs} plot={plot} {...look} />;
        })}
      </ChartFrame>
    </View>
  );
}

/** Thousands have no room for a decimal, and no need of one. */
const plainTick = (tick: number): string => String(roundTo(tick, Math.abs(tick) < 1000 ? 1 : 0));

/**
 * `runs` takes the place of `data`: the points are already scaled and split, and every run is
 * drawn on its own.
 */
interface ChartLineProps extends Omit<ChartLineSeries, 'data'> {
  runs: readonly (readonly PlotPoint[])[];
  plot: Plot;
}

function ChartLine({ runs, plot, color, gradientColor, dashed = false }: ChartLineProps) {
  // Has to stay above the early return, since React needs the same hooks in the same order at each
  // render. The area adds a suffix to this id to get a gradient of its own.
  const id = useDrawingId();
  const { top, bottom } = plot;
  // A dashed line keeps its gradient stroke but gets no area.
  const area = gradientColor && !dashed;
  // An empty series, or one without a single number, draws nothing, not even its gradients.
  if (runs.length === 0) return null;
  return (
    <>
      {gradientColor && (
        <Defs>
          <DrawingGradient
            id={id}
            top={top}
            bottom={bottom}
            stops={[{ color: gradientColor }, { color }]}
          />
          {area && (
            <DrawingGradient
              id={`${id}area`}
              top={top}
              bottom={bottom}
              stops={[
                { color: gradientColor, opacity: 0.22 },
                { color, opacity: 0.01 },
              ]}
            />
          )}
        </Defs>
      )}
      {area && (
        <Path
          d={runs.map((run) => areaUnder(monotonePath, run, bottom)).join(' ')}
          fill={`url(#${id}area)`}
        />
      )}
      <PmcLinePath
        d={runs.map(monotonePath).join(' ')}
        color={gradientColor ? `url(#${id})` : color}
        dashed={dashed}
      />
      <Marks path={dotsPath(runs.filter(({ length }) => length === 1).flat(), 3.5)} fill={color} />
    </>
  );
}
