/*
 * Draws the panels of load, form and stress over one scale of time. Each series is cut to the time
 * that is seen, broken into runs where days are missing, and moved into the coordinates of its
 * panel before a path is made of it. Load and intensity go through the same line drawing, while
 * form has its own, which colours it by its side of zero. The stress panel and its grid are drawn
 * only where panelsOf made one.
 */
import { Line, Path, Rect } from 'react-native-svg';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import type { Range } from '#/design/kit/plot';
import { useXeltoTheme } from '#/design/theme/provider';
import { GridRows, InPlot } from '../../kit/ChartFrame';
import { DAY_MS } from '../../kit/days';
import { tickLabels } from '../../kit/formats';
import { barsPath, Marks } from '../../kit/marks';
import { areaUnder, monotonePath, type PlotPoint, pointsWithin, thinPoints } from '../../kit/paths';
import { linearScale, type Scale } from '../../kit/scales';
import { PmcLinePath } from '../../line/PmcLinePath';
import { type Panel, type Panels, stressOf } from './panels';
import { type PmcPlotSeries, pmcColors, pmcSegments } from './rules';

/**
 * Unbroken stretches of a line, with their points already in the coordinates of the drawing.
 */
type Runs = readonly (readonly PlotPoint[])[];

/** What is seen of a line, in the drawing; it breaks where days are missing. */
const runsOf = (panel: Panel, { key, points }: PmcPlotSeries, x: Scale, gap?: number): Runs =>
  pmcSegments(pointsWithin(points, [x.invert(panel.left), x.invert(panel.right)]), gap).map((run) =>
    thinPoints(run.map((point) => ({ x: x(point.x), y: panel.y(stressOf(key, point.y)) }))),
  );

/** A day between two missing ones is a line from itself to itself: a dot. */
const lineOf = (runs: Runs): string =>
  runs.map((run) => monotonePath(run.length === 1 ? [...run, ...run] : run)).join(' ');

interface LoadPanelsProps {
  series: readonly PmcPlotSeries[];
  panels: Panels;
  /** The part of the time that is seen. */
  seen: Range;
  showFormFill: boolean;
}

/** The drawing of a load chart. Nothing in it follows the finger. */
export function LoadPanels({ series, panels, seen, showFormFill }: LoadPanelsProps) {
  // panelsOf gives all panels the same left and right sides, so one scale of time serves them all
  // and a day stands at the same place in each.
  const { load, form, stress, plot } = panels;
  const x = linearScale(seen, plot.left, plot.right);
  // Without a series of form there are no runs: the panel keeps its grid and its zero line, and
  // has no curve.
  const formRuns = series.flatMap((each) => (each.key === 'tsb' ? runsOf(form, each, x) : []));
  return (
    <>
      <Grid panel={load} />
      <Grid panel={form} />
      <Form panel={form} runs={formRuns} filled={showFormFill} />
      {stress && <Grid panel={stress} />}
      {stress && <Stress panel={stress} series={series} x={x} />}
      <Lines panel={load} keys={['ctl', 'atl']} series={series} x={x} />
    </>
  );
}

function Grid({ panel }: { panel: Panel }) {
  const { muted } = useFeatureColors();
  const { ticks, y } = panel;
  const labels = tickLabels(ticks);
  // Labels are made from the whole list of ticks and matched back by place, so both lists must
  // keep the same order.
  const rows = ticks.map((tick, at) => ({ y: y(tick), label: labels[at] }));
  return <GridRows plot={panel} rows={rows} color={muted} opacity={0.3} gap={8} />;
}

interface LinesProps {
  panel: Panel;
  series: readonly PmcPlotSeries[];
  x: Scale;
}

function Lines({
  panel,
  series,
  keys,
  x,
}: LinesProps & { keys: readonly ('ctl' | 'atl' | 'if')[] }) {
  const colors = pmcColors(useXeltoTheme().name);
  // Intensity has values on days of training only.
  const gap = (key: string) => (key === 'if' ? Number.POSITIVE_INFINITY : undefined);
  // The order of the keys is the order of drawing: fatigue comes after fitness and lies over it. A
  // key without a series draws nothing.
  return (
    <InPlot plot={panel}>
      {keys.flatMap((key) =>
        series
          .filter((each) => each.key === key)
          .map((each) => (
            <PmcLinePath
              key={key}
              d={lineOf(runsOf(panel, each, x, gap(key)))}
              color={colors[key]}
            />
          )),
      )}
    </InPlot>
  );
}

const WIDEST_BAR = 12;

function Stress({ panel, series, x }: LinesProps) {
  const colors = pmcColors(useXeltoTheme().name);
  // The difference of two places a day apart is the width of a day at this zoom, wherever the
  // window stands. A bar takes 65% of it, from 1 to 12: a day 10 wide gives 6.5, one 30 wide is
  // held at 12, and one 1 wide still gets 1.
  const width = Math.max(1, Math.min(WIDEST_BAR, 0.65 * (x(DAY_MS) - x(0))));
  // A bar is centred on the time of its day and stands on the bottom of the panel, where the axis
  // of stress has its 0.
  const bars = series
    .filter(({ key }) => key === 'tss')
    .flatMap(({ points }) => points)
    .map((point) => ({
      x: x(point.x) - width / 2,
      width,
      top: panel.y(point.y),
      bottom: panel.bottom,
    }));
  return (
    <>
      {/* The first and the last day are seen whole. */}
      <InPlot plot={{ ...panel, left: panel.left - width / 2, right: panel.right + width / 2 }}>
        <Marks path={barsPath(bars)} fill={colors.tss} opacity={0.7} />
      </InPlot>
      <Lines panel={panel} keys={['if']} series={series} x={x} />
    </>
  );
}

/** Form changes its colour where it crosses zero. */
function Form({ panel, runs, filled }: { panel: Panel; runs: Runs; filled: boolean }) {
  const { muted } = useFeatureColors();
  const { positive, negative } = pmcColors(useXeltoTheme().name);
  const { left, right, top, bottom } = panel;
  // The place of zero parts the panel: the fill of the area ends there, and the two colours meet
  // there.
  const zero = panel.y(0);
  const line = lineOf(runs);
  const area = filled && runs.map((run) => areaUnder(monotonePath, run, zero)).join(' ');
  // Both halves are given the whole line and area, and each shows just its own band, so no
  // crossing point has to be computed. The colours are the keys as well, so the two must differ.
  const halves = [
    { color: positive, top, bottom: zero },
    { color: negative, top: zero, bottom },
  ];
  return (
    <>
      {filled &&
        halves.map(({ color, ...half }) => (
          <Rect
            key={color}
            x={left}
            y={half.top}
            width={right - left}
            height={half.bottom - half.top}
            fill={color}
            fillOpacity={0.04}
          />
        ))}
      <Line x1={left} x2={right} y1={zero} y2={zero} stroke={muted} />
      {halves.map(({ color, ...half }) => (
        <InPlot key={color} plot={{ left, right, ...half }}>
          {area && <Path d={area} fill={color} fillOpacity={0.14} />}
          {line && <Path d={line} fill="none" stroke={color} strokeWidth={2} />}
        </InPlot>
      ))}
    </>
  );
}
