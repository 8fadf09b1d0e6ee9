/*
 * Draws the curves with a cursor, value markers and a touch layer at the selected length. The
 * geometry turns lengths and values into positions, and the readings say what stands at the
 * selected length; both come from the parent, as does the selection itself. A touch goes through
 * `intervalAt` to `onSelect`, the parent passes back a new `selected`, and the markers move there.
 * A tap on a marker that was already in place when the finger came down opens its workout instead.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Defs, Line, Path } from 'react-native-svg';
import { ChartEntrance } from '#/charts/render/card/ChartEntrance';
import { ChartCursor } from '#/charts/render/kit/ChartCursor';
import { ChartFrame, GridRows, InPlot } from '#/charts/render/kit/ChartFrame';
import { Marks } from '#/charts/render/kit/marks';
import { NoValues } from '#/charts/render/kit/NoValues';
import { nearestMark } from '#/charts/render/kit/nearest';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { DrawingGradient, useDrawingId } from '#/design/kit/drawing';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { clamp } from '#/platform/clamp';
import { axisLabelLines, type CurveKind, valueTick } from './curveTexts';
import { type CurveGeometry, valueLines } from './geometry';
import { PDC_LABELS } from './peakTypes';

/** What a curve has at the selected length. */
export interface CurveReading {
  series: 'current' | 'compare';
  color: string;
  /** The curve's name. */
  legend: string;
  /**
   * Missing where the curve has no point at the selected length; it then gets no marker.
   */
  value?: number;
  /** Above 0 where the curve rises, below 0 where it falls. */
  slope: number;
  text: string;
  workoutId?: number;
}

interface CurvePlotProps {
  geometry: CurveGeometry;
  kind: CurveKind;
  width: number;
  height: number;
  /** Comes in again with other data. */
  replayKey: unknown;
  /**
   * Should be one of `geometry.intervals`, as stepping looks up its place among them.
   */
  selected: number;
  onSelect: (interval: number) => void;
  readings: readonly CurveReading[];
  /** For screen readers: what the chart is, the selected length and the values there. */
  label: string;
  spoken: string;
  onOpen?: (series: CurveReading['series']) => void;
}

/** As far from a marker as a finger means it. */
const REACH = 22;
/**
 * Width of a length label, and also the room a marker needs on its left before its value may stand
 * there.
 */
const LABEL_WIDTH = 48;

export function CurvePlot({
  geometry,
  kind,
  width,
  height,
  replayKey,
  selected,
  onSelect,
  readings,
  label,
  spoken,
  onOpen,
}: CurvePlotProps) {
  const { intervals, plot, x, y, intervalAt } = geometry;
  // Keeps the order of the readings. One without a value is left out, so a lone comparison can
  // come first here, and code that needs both curves has to check for two marks.
  const marks = readings.flatMap(({ value, ...reading }) =>
    value === undefined ? [] : { ...reading, x: x(selected), y: y(value) },
  );
  const [first, second] = marks;
  // Else each value would stand beside the other curve's point.
  const crossed = first && second && first.y < second.y;
  // Screen y grows downwards, so the smaller y is the higher point: with current at 80 and compare
  // at 120, current gets the upper text line. At equal heights the comparison gets it, and a lone
  // current value takes the lower line.
  const above = crossed ? 'current' : 'compare';
  const heights = marks.map((mark) => mark.y);
  // Without marks these are Infinity and -Infinity, but then no Marker is drawn that would use the
  // lines.
  const lines = valueLines(Math.min(...heights), Math.max(...heights), plot);
  // Empty without `onOpen`, which leaves no marker to hit, so that a press just selects.
  const openable = onOpen ? marks.filter(({ workoutId }) => workoutId) : [];
  /** The markers as the finger found them: its own press may move them. */
  const pressed = useRef(openable);
  // Looks among the markers from the start of the touch, not those of the latest render. With 300
  // s selected, a press at 60 s brings the markers under the finger; judged by these, the same
  // press would go on to open a workout.
  const markAt = (atX: number, atY: number) => nearestMark(pressed.current, atX, atY, REACH);

  // Stands after `useRef`, since hooks must run in the same order on each render, with or without
  // lengths.
  if (intervals.length === 0) {
    return (
      <View style={[styles.empty, { height }]}>
        <NoValues>{PDC_LABELS.empty}</NoValues>
      </View>
    );
  }
  // Later children lie on top. The marks are reversed so that the current one covers the compared
  // one where they meet, and ChartTouch comes last to receive the touches.
  return (
    <ChartEntrance distance={0} replayKey={replayKey}>
      <ChartFrame
        width={width}
        height={height}
        over={
          <>
            <LengthLabels geometry={geometry} kind={kind} width={width} />
            <ChartCursor plot={plot} x={x(selected)} color="#b3bdca" dash="5 5" />
            {marks.length === 2 && <Gap ends={marks} />}
            {marks.toReversed().map((mark) => (
              <Marker
                key={mark.series}
                mark={mark}
                plot={plot}
                width={width}
                line={mark.series === above ? lines.upper : lines.lower}
              />
            ))}
            <ChartTouch
              label={label}
              value={spoken}
              resetKey={intervals}
              onBegin={() => {
                pressed.current = openable;
              }}
              onSelect={({ x: place, y: at, by }) => {
                // A press on a marker that can be opened keeps the selection, so the marker stays
                // in place for `onTap`. Selections of another kind pass over markers freely.
                if (by === 'press' && markAt(place, at)) return;
                const interval = intervalAt(place);
                if (interval !== undefined) onSelect(interval);
              }}
              onTap={(place, at) => {
                const mark = markAt(place, at);
                if (mark) onOpen?.(mark.series);
              }}
              onStep={(by) => {
                // Past either end the index finds nothing and the selection stays: with three
                // lengths and the last one selected, a step of 1 asks for index 3.
                const next = intervals[intervals.indexOf(selected) + by];
                if (next !== undefined) onSelect(next);
              }}
              onOpen={openable[0] && (() => openable[0] && onOpen?.(openable[0].series))}
            />
          </>
        }
      >
        <CurveDrawing geometry={geometry} kind={kind} compareColor={readings[1]?.color} />
      </ChartFrame>
    </ChartEntrance>
  );
}

interface CurveDrawingProps {
  geometry: CurveGeometry;
  kind: CurveKind;
  /**
   * Taken by position from the second reading, so the parent has to list the comparison second.
   */
  compareColor?: string;
}

/** All that stands still while a finger moves over it. */
function CurveDrawing({ geometry, kind, compareColor }: CurveDrawingProps) {
  const { accent, textMuted } = useXeltoTheme();
  // The fill finds its gradient by this id, so the same one must stand in DrawingGradient and in
  // the `url(#…)` of Marks.
  const gradient = useDrawingId();
  const { plot, ticks, step, focused, durations, x, axisY } = geometry;
  const { left, right, top, bottom } = plot;
  // SVG paints in order: the fill, then the dashed comparison, then the thicker current curve
  // above it, and last the base line, which covers whatever touches the bottom.
  return (
    <>
      <Defs>
        <DrawingGradient
          id={gradient}
          top={top}
          bottom={bottom}
          stops={[
            { color: accent, opacity: 0.18 },
            { color: accent, opacity: 0.025 },
          ]}
        />
      </Defs>
      <GridRows
        plot={plot}
        color={textMuted}
        dash="3 3"
        opacity={0.2}
        size={11}
        rows={ticks.map((tick) => ({
          y: axisY(tick),
          label: valueTick(tick, step, kind.pace),
        }))}
      />
      {focused && (
        <Line
          x1={left}
          x2={right}
          y1={axisY(1000)}
          y2={axisY(1000)}
          stroke="#b9a66d"
          strokeDasharray="7 6"
          opacity={0.5}
        />
      )}
      {durations.map((interval) => (
        <Line
          key={interval}
          x1={x(interval)}
          x2={x(interval)}
          y1={top}
          y2={bottom}
          stroke={textMuted}
          strokeDasharray="3 3"
          opacity={0.2}
        />
      ))}
      <InPlot plot={plot}>
        <Marks path={geometry.fill} fill={`url(#${gradient})`} />
        <Curve path={geometry.comparePath} color={compareColor} width={2} dash="5 4" />
        <Curve path={geometry.currentPath} color={accent} width={2.5} />
      </InPlot>
      <Line x1={left} x2={right} y1={bottom} y2={bottom} stroke="#8793a5" />
    </>
  );
}

interface CurveProps {
  path: string;
  color?: string;
  width: number;
  dash?: string;
}

/**
 * An empty path gives no element. `fill` has to be "none", because SVG otherwise fills the shape
 * of an open path with black.
 */
const Curve = ({ path, color, width, dash }: CurveProps) =>
  path === '' ? null : (
    <Path
      d={path}
      fill="none"
      stroke={color}
      strokeWidth={width}
      strokeDasharray={dash}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  );

function LengthLabels({
  geometry: { plot, durations, x },
  kind: { distance },
  width,
}: Pick<CurvePlotProps, 'geometry' | 'kind' | 'width'>) {
  const { textMuted } = useXeltoTheme();
  return (
    <View
      testID={distance ? 'workout-curve-distance-axis' : 'workout-curve-time-axis'}
      style={[styles.axis, { top: plot.bottom + 8 }]}
    >
      {durations.map((interval) => {
        // Centred on its length but kept inside the chart: at width 330 the label for x = 320
        // would begin at 296 and is moved back to 282, so that it ends at the edge.
        const left = clamp(x(interval) - LABEL_WIDTH / 2, 0, width - LABEL_WIDTH);
        return (
          <ChartText
            key={interval}
            // Larger, the longest word would break in two and units would run out of the chart.
            maxFontSizeMultiplier={1.2}
            style={[styles.length, { left, color: textMuted }]}
          >
            {axisLabelLines(interval, distance).join('\n')}
          </ChartText>
        );
      })}
    </View>
  );
}

interface Mark {
  x: number;
  y: number;
  series: string;
  color: string;
  slope: number;
  text: string;
}

/** The distance between the two curves. */
function Gap({ ends }: { ends: readonly Mark[] }) {
  // Both ends share one x, as they belong to the same length. The bar is 2 wide and moved back by
  // 1 to be centred there, and has the colour of the second mark, the comparison. Equal values
  // give it no height.
  const heights = ends.map(({ y }) => y);
  const top = Math.min(...heights);
  return (
    <View
      style={[
        styles.gap,
        { height: Math.max(...heights) - top, backgroundColor: ends[1]?.color },
        { transform: [{ translateX: (ends[0]?.x ?? 0) - 1 }, { translateY: top }] },
      ]}
    />
  );
}

interface MarkerProps {
  mark: Mark;
  plot: CurveGeometry['plot'];
  width: number;
  /** The foot of its value. */
  line: number;
}

/** A value on its curve, at the side of the point from which the curve turns away. */
function Marker({ mark, plot, width, line }: MarkerProps) {
  const { surface } = useXeltoTheme();
  const { x, y, color, slope, text, series } = mark;
  // True where the left side is free: a rising curve leaves room at the upper left, a falling one
  // at the lower left. With slope -1 and the text above the point, the curve comes down from the
  // upper left, so the text goes right; a flat curve also sends it right.
  const clear = slope !== 0 && slope > 0 === line < y;
  // In the last 15% of the width, beyond 280.5 of 330, the text goes left whatever the slope, to
  // stay in the chart. Elsewhere it does so only if a label's width fits between the point and the
  // plot's left edge.
  const left = x > width * 0.85 || (clear && x > plot.left + LABEL_WIDTH);
  return (
    <View
      testID={`dashboard-curve-${series}-point`}
      style={[styles.marker, { transform: [{ translateX: x }] }]}
    >
      <View
        style={[
          styles.dot,
          { backgroundColor: color, borderColor: surface },
          { transform: [{ translateY: y }] },
        ]}
      />
      <ChartText
        style={[
          styles.value,
          left ? styles.before : styles.after,
          { color, transform: [{ translateY: line - 12 }] },
        ]}
      >
        {text}
      </ChartText>
    </View>
  );
}

/**
 * A marker has no size of its own, as both its children are absolute. So `left: 8` and `right: 8`
 * count from the point itself, and the offsets of -5 centre the 10-wide dot on it.
 */
const styles = StyleSheet.create({
  empty: { justifyContent: 'center' },
  axis: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  length: {
    position: 'absolute',
    top: 0,
    width: LABEL_WIDTH,
    fontSize: 11,
    lineHeight: 16,
    textAlign: 'center',
  },
  gap: { position: 'absolute', left: 0, top: 0, width: 2, pointerEvents: 'none' },
  marker: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
  dot: {
    position: 'absolute',
    left: -5,
    top: -5,
    width: 10,
    height: 10,
    borderRadius: 5,
    borderWidth: 1.5,
  },
  value: {
    position: 'absolute',
    top: 0,
    width: 70,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '700',
  },
  after: { left: 8, textAlign: 'left' },
  before: { right: 8, textAlign: 'right' },
});
