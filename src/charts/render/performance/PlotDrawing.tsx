/*
 * Draws in layers from the back: units and grid, then the shade from today on, then the series in
 * their given order, so a later one covers an earlier one. Places come from the scales in `axes`,
 * which the caller has worked out, so bars, lines and grid agree with each other.
 */
import { Circle, G, Line, Path, Rect } from 'react-native-svg';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { ChartSvgText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';
import { GridRows, InPlot } from '../kit/ChartFrame';
import { tickLabels } from '../kit/formats';
import { barsPath } from '../kit/marks';
import { pointsWithin, straightPath, thinPoints } from '../kit/paths';
import { PmcLinePath } from '../line/PmcLinePath';
import { type PerformanceAxes, performanceBars } from './geometry';
import { PERFORMANCE, type PerformanceSeries } from './series';

interface PlotDrawingProps {
  series: readonly PerformanceSeries[];
  axes: PerformanceAxes;
  /**
   * In the same time unit as the points' x, as both go through one scale; undefined leaves the
   * shade out.
   */
  today?: number;
  unit: string;
  rightUnit: string;
}

/** The drawing of a performance plot. Nothing in it follows the finger. */
export function PlotDrawing({ series, axes, today, unit, rightUnit }: PlotDrawingProps) {
  const { muted } = useFeatureColors();
  const { plot, left, right, leftTicks, rightTicks } = axes;
  // The labels are made from all ticks at once and matched to them by index, so both lists have to
  // keep the same order.
  const rows = (ticks: readonly number[], y: (tick: number) => number) => {
    const labels = tickLabels(ticks);
    return ticks.map((tick, at) => ({ y: y(tick), label: labels[at] }));
  };
  const text = { y: 12, fontSize: 10, fill: muted };
  const grid = { plot, color: muted, dash: '3 3' };
  return (
    <>
      <ChartSvgText {...text} x={plot.left}>
        {unit}
      </ChartSvgText>
      <GridRows {...grid} opacity={0.22} rows={rows(leftTicks, left)} />
      {rightUnit !== '' && (
        <>
          <ChartSvgText {...text} x={plot.right + 37} textAnchor="end">
            {rightUnit}
          </ChartSvgText>
          <GridRows {...grid} bare right gap={5} rows={rows(rightTicks, right)} />
        </>
      )}
      {today !== undefined && <Today axes={axes} today={today} />}
      {series.map((each) => {
        // The name needs its capital: JSX would take a lower-case one for a built-in element.
        const Series = each.bars ? Bars : PlotLine;
        return <Series key={each.key} axes={axes} series={each} />;
      })}
    </>
  );
}

/** What is still to come lies in the shade. */
function Today({ axes: { plot, x }, today }: { axes: PerformanceAxes; today: number }) {
  const { muted } = useFeatureColors();
  const at = x(today);
  // Written as a negation so that a NaN place is turned away too, as it fails both comparisons. A
  // day right on an edge draws nothing either.
  if (!(at > plot.left && at < plot.right)) return null;
  const { top, bottom, right } = plot;
  return (
    <>
      <Rect
        x={at}
        y={top}
        width={right - at}
        height={bottom - top}
        fill={muted}
        fillOpacity={0.06}
      />
      <Line x1={at} x2={at} y1={top} y2={bottom} stroke={muted} strokeDasharray="5 4" />
      <ChartSvgText x={at} y={12} fontSize={10} fill={PERFORMANCE.ctl} textAnchor="middle">
        {t('performance.today')}
      </ChartSvgText>
    </>
  );
}

interface SeriesProps {
  axes: PerformanceAxes;
  series: PerformanceSeries;
}

/** Beside the plot, up to the labels: half of the outer bars stands there. */
const EDGE = 4;

function Bars({ axes, series }: SeriesProps) {
  const { text } = useFeatureColors();
  // An outlined series has no fill, and its complete bars get a stroke of its colour. Incomplete
  // bars are stroked in the text colour in either case.
  const { color, outline = false } = series;
  // The keys are the texts "true" and "false", so `incomplete` has to be a real boolean for a bar
  // to be drawn. A group without bars is missing from the result, hence the empty defaults.
  const { true: open = [], false: closed = [] } = Object.groupBy(
    performanceBars(series, axes),
    ({ incomplete }) => String(incomplete),
  );
  const { plot } = axes;
  return (
    <InPlot plot={{ ...plot, left: plot.left - EDGE, right: plot.right + EDGE }}>
      <G fill={outline ? 'none' : color} fillOpacity={0.72}>
        {closed.length > 0 && (
          <Path d={barsPath(closed)} stroke={outline ? color : 'none'} strokeOpacity={0.55} />
        )}
        {open.length > 0 && <Path d={barsPath(open)} stroke={text} />}
      </G>
    </InPlot>
  );
}

function PlotLine({ axes, series: { points, color, dashed, right } }: SeriesProps) {
  const { plot, x } = axes;
  // Has to be the scale of the axis that the series belongs to, or its values would be read
  // against the wrong ticks.
  const y = right ? axes.right : axes.left;
  // The plot's edges are turned back into times to choose the points. A null value becomes NaN,
  // which keeps its place in time without passing for a height.
  const placed = pointsWithin(points, [x.invert(plot.left), x.invert(plot.right)]).map((point) => ({
    x: x(point.x),
    y: point.y === null ? Number.NaN : y(point.y),
  }));
  // The dot marks the last known value inside the plot: with values 40, 42, null, null it stands
  // at 42. It is drawn outside `InPlot`, so this check of the edges is what keeps it from standing
  // beside the plot.
  const last = placed.findLast(
    (point) => point.x >= plot.left && point.x <= plot.right && Number.isFinite(point.y),
  );
  return (
    <>
      <InPlot plot={plot}>
        <PmcLinePath d={straightPath(thinPoints(placed))} color={color} dashed={dashed} />
      </InPlot>
      {last && <Circle cx={last.x} cy={last.y} r={3.5} fill={color} />}
    </>
  );
}
