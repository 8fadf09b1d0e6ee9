/*
 * Draws the marks of a periodic chart for the times in sight. Scales are made from the axes and
 * the seen range, then the points are cut to that range and placed. SVG paints in order, so the
 * grid lies beneath the bars, then come the form bands, the lines and the dotted lines. It holds
 * no state: a pan or a zoom arrives as a new `seen`.
 */
import { Line, Path } from 'react-native-svg';
import type { Plot } from '#/design/kit/drawing';
import { isFiniteNumber, type Range, spread } from '#/design/kit/plot';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { GridRows, InPlot } from '../kit/ChartFrame';
import { axisDateFormat, DAY_MS } from '../kit/days';
import { barsPath, CutMarks, dotRadius, dotsPath, Marks } from '../kit/marks';
import { pointsWithin, smoothPath, thinPoints } from '../kit/paths';
import { linearScale, type Scale } from '../kit/scales';
import { thirds } from '../kit/ticks';
import type { PeriodicSeries } from '../load/points';
import { barWidth, type PeriodicAxes, shortNumber, type sideTicks } from './axes';
import { FormBands } from './FormBands';

interface PeriodicDrawingProps {
  series: readonly PeriodicSeries[];
  axes: PeriodicAxes;
  ticks: ReturnType<typeof sideTicks>;
  plot: Plot;
  /** The places of the first and the last time: bars and dots need room beside them. */
  ends: Range;
  seen: Range;
  formFill: boolean;
}

export function PeriodicDrawing({
  series,
  axes,
  ticks,
  plot,
  ends,
  seen,
  formFill,
}: PeriodicDrawingProps) {
  // The seen times fill `ends` and not the whole plot, which leaves a margin for the outermost
  // marks.
  const x = linearScale(seen, ...ends);
  // A side without series still needs a scale; the grid also places its unlabelled rows with this
  // one.
  const left = linearScale(axes.left ?? [0, 1], plot.bottom, plot.top);
  const right = linearScale(axes.right ?? [0, 1], plot.bottom, plot.top);
  // Values that aren't finite numbers are dropped here, as one NaN among the coordinates would
  // spoil a whole path.
  const shown = series.map((each) => ({
    ...each,
    points: pointsWithin(each.points, seen).filter(({ y }) => isFiniteNumber(y)),
  }));
  const ofKind = (wanted: PeriodicSeries['kind']) => shown.filter(({ kind }) => kind === wanted);
  const bars = ofKind('bar');
  // Taken from all bars rather than those in sight, so the shortest gap, and with it the width,
  // doesn't jump while panning.
  const allBars = series.filter(({ kind }) => kind === 'bar').flatMap(({ points }) => points);
  // Daily bars in 300 units that show 30 days get 0.7 of 10, which is 7. At 90 days they are 2.3
  // wide, and never less than 2.
  const width = barWidth(
    allBars.map((bar) => bar.x),
    seen,
    ends[1] - ends[0],
  );
  // Any axis but the right one is read at the left. Points are thinned only once placed, when
  // their distance on the screen is known.
  const placed = ({ axis, points }: PeriodicSeries) => {
    const y = axis === 'right' ? right : left;
    return thinPoints(points.map((point) => ({ x: x(point.x), y: y(point.y) })));
  };
  return (
    <>
      <Grid axes={axes} ticks={ticks} plot={plot} left={left} right={right} />
      {/* The highest dots reach beyond the plot. */}
      <InPlot plot={{ ...plot, top: plot.top - 5 }}>
        {bars.map(({ key, label, color, points }) => {
          // Bars are read on the right scale whatever their `axis` says, and stand on the bottom
          // of the plot, which is zero there. Cut ones get a path of their own because they are
          // marked differently.
          const path = (ofCut: boolean) =>
            barsPath(
              points
                .filter(({ cut = false }) => cut === ofCut)
                .map((point) => ({
                  x: x(point.x) - width / 2,
                  width,
                  top: right(point.y),
                  bottom: plot.bottom,
                })),
              [2, 0],
            );
          // Both marks are siblings in one array, so the second needs a key that differs from the
          // first.
          return [
            <Marks key={key + label} fill={color} opacity={0.55} path={path(false)} />,
            <CutMarks key={`${key}${label} cut`} color={color} path={path(true)} />,
          ];
        })}
        {shown
          .filter(({ key }) => key === 'tsb')
          .slice(0, 1)
          .map((form) => (
            <FormBands key={form.key} plot={plot} filled={formFill} y={left}>
              {form.points.map((point) => ({ x: x(point.x), y: point.y }))}
            </FormBands>
          ))}
        {ofKind('line').map((line) => (
          <Path
            key={line.key + line.label}
            d={smoothPath(placed(line))}
            fill="none"
            stroke={line.color}
            strokeWidth={line.dashed ? 1.8 : 2.5}
            strokeDasharray={line.dashed ? '6 4' : undefined}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        ))}
        {ofKind('dotline').map((line) => (
          <DotLine key={line.key + line.label} color={line.color} points={placed(line)} />
        ))}
      </InPlot>
      {series.length > 0 && <Dates x={x} plot={plot} seen={seen} />}
    </>
  );
}

interface GridProps extends Pick<PeriodicDrawingProps, 'axes' | 'ticks' | 'plot'> {
  left: Scale;
  right: Scale;
}

/**
 * Chooses which side draws rows. With a left axis the right one only adds to it. Without one, the
 * right side's rows stand alone, and a row at the bottom is added for loads, whose ticks may begin
 * above zero. With neither axis, plain rows keep the plot from being empty.
 */
function Grid({ axes, ticks, plot, left, right }: GridProps) {
  const { textSubtle } = useXeltoTheme();
  const rows = (values: readonly number[], y: Scale) =>
    values.map((value) => ({ y: y(value), label: shortNumber(value) }));
  const { loadTicks } = axes;
  // Only where zero lies strictly inside: -10 to 20 gets the line, while for 0 to 20 it would fall
  // on the bottom edge.
  const zero = axes.left && axes.left[0] < 0 && axes.left[1] > 0 ? left(0) : undefined;
  const grid = { plot, gap: 4 };
  return (
    <>
      {/* The lines belong to the values at the left, where there are any. */}
      {axes.left && <GridRows {...grid} rows={rows(ticks.left, left)} />}
      {axes.right && (
        <GridRows {...grid} right bare={Boolean(axes.left)} rows={rows(ticks.right, right)} />
      )}
      {!axes.left && (!axes.right || loadTicks) && (
        <GridRows
          {...grid}
          rows={(axes.right ? [0] : thirds([0, 1])).map((at) => ({ y: left(at) }))}
        />
      )}
      {zero !== undefined && (
        <Line
          x1={plot.left}
          x2={plot.right}
          y1={zero}
          y2={zero}
          stroke={textSubtle}
          opacity={0.5}
        />
      )}
    </>
  );
}

interface DotLineProps {
  color: string;
  points: readonly { x: number; y: number }[];
}

function DotLine({ color, points }: DotLineProps) {
  // Dots of radius 2 or less go without the white rim, which would cover too much of them.
  const radius = dotRadius(points, 3);
  return (
    <>
      <Path d={smoothPath(points)} fill="none" stroke={color} opacity={0.6} strokeLinecap="round" />
      <Path
        d={dotsPath(points, radius)}
        fill={color}
        stroke="#FFFFFF"
        strokeWidth={radius > 2 ? 1 : 0}
      />
    </>
  );
}

interface DatesProps {
  x: Scale;
  plot: Plot;
  seen: Range;
}

/** Five at most; a day is named once. */
function Dates({ x, plot, seen: [start, end] }: DatesProps) {
  const { textSubtle } = useXeltoTheme();
  const dateText = axisDateFormat([start, end]);
  // Keyed by text, so that the first time with a label keeps its place and later ones are skipped.
  // A map also keeps the order from left to right.
  const labels = new Map<string, number>();
  for (let at = 0; at < 5; at += 1) {
    // The remainder by a day takes a time back to midnight UTC: a label for 12:00 stands 12 hours
    // further left, but not before the start of the window.
    const time = spread(at, 5, start, end);
    const label = dateText(time);
    // Beneath the day itself, also where few days are far apart.
    if (!labels.has(label)) labels.set(label, x(Math.max(start, time - (time % DAY_MS))));
  }
  // The text is turned about its own start, and so reads upwards from here towards the plot.
  const y = plot.bottom + 38;
  return Array.from(labels, ([label, place]) => (
    <ChartSvgText
      key={label}
      x={place + 3}
      y={y}
      transform={`rotate(-90 ${place + 3} ${y})`}
      fontSize={9}
      fill={textSubtle}
    >
      {label}
    </ChartSvgText>
  ));
}
