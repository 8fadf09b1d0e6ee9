/*
 * Draws the peak values of the chosen athletes as lines over time, and lets a finger read, zoom
 * and open the records behind them. CoachPeakTrendsChart sifts the series, has a layout built from
 * them and shows either Trends or an empty box. Trends holds the cursor as a time and takes the
 * zoom from useTimeWindow; the scale between time and drawing is made anew from that window on
 * each render. Touches come in through ChartTouch, are turned back into times by that same scale,
 * and end in a moved cursor, a changed window or a call of onPointSelect.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';
import { AxisDates } from '#/charts/render/kit/AxisDates';
import { ChartCursor } from '#/charts/render/kit/ChartCursor';
import { ChartFrame, GridRows, InPlot } from '#/charts/render/kit/ChartFrame';
import { chartDate } from '#/charts/render/kit/days';
import { dotsPath } from '#/charts/render/kit/marks';
import { nearestMark, timesWithin } from '#/charts/render/kit/nearest';
import { linearScale } from '#/charts/render/kit/scales';
import { thirds } from '#/charts/render/kit/ticks';
import { useTimeWindow } from '#/charts/render/kit/useTimeWindow';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { type Plot, useDrawingWidth } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { PressTarget } from '#/design/motion/PressTarget';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import {
  buildPeakTrendLayout,
  clipSeriesPointsForView,
  nearestPointsAtX,
  type PeakTrendLayout,
  seriesPathD,
} from './layout';
import type { PeakTrendPoint, PeakTrendSeries } from './points';
import { TrendReadout } from './TrendReadout';

interface CoachPeakTrendsChartProps {
  series: readonly PeakTrendSeries[];
  visibleIds: ReadonlySet<number>;
  unit?: string;
  formatY?: (value: number) => string;
  height?: number;
  /** Told which record was tapped. */
  onPointSelect?: (point: PeakTrendPoint) => void;
}

const wholeNumber = (value: number): string => String(Math.round(value));

/** One line for each athlete, through the best records. A new question takes a new key. */
export function CoachPeakTrendsChart({
  series,
  visibleIds,
  unit = '',
  formatY = wholeNumber,
  height = 210,
  onPointSelect,
}: CoachPeakTrendsChartProps) {
  const [width, onLayout] = useDrawingWidth(330);
  // Athletes without points are dropped here, so the code below can count on at least one point in
  // each series. The array is also the resetKey of ChartTouch. Moving the cursor or zooming
  // renders Trends again but not this component, so the array stays the same object during a
  // gesture.
  const visible = series.filter(
    ({ athleteId, points }) => visibleIds.has(athleteId) && points.length > 0,
  );
  // Without a layout there is nothing to scale by, and NoTrends takes the chart's place. The
  // measured width is kept up here, above that choice, so it survives a change between the two.
  const layout = buildPeakTrendLayout(visible, width, height);
  return layout ? (
    <Trends
      visible={visible}
      layout={layout}
      unit={unit}
      formatY={formatY}
      width={width}
      height={height}
      onLayout={onLayout}
      onPointSelect={onPointSelect}
    />
  ) : (
    <NoTrends height={height} />
  );
}

/**
 * Takes the same height as the drawing would, so an empty result leaves the frame its room.
 */
function NoTrends({ height }: { height: number }) {
  const { textMuted, hairline } = useXeltoTheme();
  return (
    <View style={[styles.empty, { height, borderColor: hairline }]}>
      <ChartText style={{ color: textMuted }}>{MISSING}</ChartText>
    </View>
  );
}

/** Fifty times is as near as one gets. */
const SHORTEST = 0.02;
/** The latest record's, with its ring. */
const DOT = 5;
/** As far from a record as a finger means it. */
const REACH = 24;

/**
 * The texts and the height have had their defaults filled in by now, hence Required. onPointSelect
 * stays optional because its absence means something: tap, open and the hint are then left out.
 */
interface TrendsProps
  extends Required<Pick<CoachPeakTrendsChartProps, 'unit' | 'formatY' | 'height'>>,
    Pick<CoachPeakTrendsChartProps, 'onPointSelect'> {
  visible: readonly PeakTrendSeries[];
  layout: PeakTrendLayout;
  width: number;
  onLayout: ReturnType<typeof useDrawingWidth>[1];
}

function Trends({
  visible,
  layout,
  unit,
  formatY,
  width,
  height,
  onLayout,
  onPointSelect,
}: TrendsProps) {
  const { textMuted } = useXeltoTheme();
  // A time on the x axis, not a place in the drawing, so the cursor keeps its date when the width
  // or the window changes. Undefined means no cursor.
  const [hoverX, setHoverX] = useState<number>();
  const { pad, plotW, plotH, minX, maxX, yScale } = layout;
  const plot: Plot = {
    left: pad.left,
    right: pad.left + plotW,
    top: pad.top,
    bottom: pad.top + plotH,
  };
  // At least 1 wide: a single record with minX = maxX = 1000 gives [1000, 1001], so the scale
  // isn't asked to spread a range of zero. The shortest window follows from this span; for records
  // over 100 days it is 0.02 of that, 2 days.
  const whole: Range = [minX, Math.max(minX + 1, maxX)];
  const window = useTimeWindow({
    whole,
    left: plot.left,
    right: plot.right,
    shortest: SHORTEST * (whole[1] - whole[0]),
  });
  const { start, end } = window;
  // Maps the window, not the whole range, onto the plot. Its invert turns a finger's place into a
  // time, and the place is clamped to the plot first so that the cursor can't land outside the
  // window.
  const x = linearScale([start, end], plot.left, plot.right);
  const read = hoverX === undefined ? [] : nearestPointsAtX(visible, hoverX);
  // The trim removes the space that an empty unit would leave at the end.
  const text = (value: number) => `${formatY(value)} ${unit}`.trim();

  const allTimes = timesWithin(visible, whole);
  const last = allTimes.at(-1);
  // Without a cursor the spoken value tells of the latest time in the whole range, while read
  // stays empty. So the control has a value from the start, yet no readout is drawn until a time
  // is picked.
  const told = hoverX === undefined && last !== undefined ? nearestPointsAtX(visible, last) : read;
  const spoken = told
    .map(({ athleteName, dateMs, y }) => [athleteName, chartDate(dateMs, true), text(y)].join(' '))
    .join(', ');

  // Marks are placed in the drawing's own units, since REACH is a distance there. Records outside
  // the window are left out first: zoomed in, they would lie beyond the plot's edges and could
  // still be the nearest to a tap near the border.
  const open = (atX: number, atY: number) => {
    const marks = visible.flatMap(({ points }) =>
      points
        .filter((point) => point.x >= start && point.x <= end)
        .map((point) => ({ x: x(point.x), y: yScale(point.y), point })),
    );
    const mark = nearestMark(marks, atX, atY, REACH);
    if (mark) onPointSelect?.(mark.point);
  };
  const step = (by: 1 | -1) => {
    const times = timesWithin(visible, [start, end]);
    // Without a cursor, a step forward starts before everything and so finds the first time in the
    // window; a step back finds the last.
    const from = hoverX ?? (by > 0 ? Number.NEGATIVE_INFINITY : Number.POSITIVE_INFINITY);
    // Relies on the times being in rising order. With 10, 20 and 30 and the cursor at 24, forward
    // gives 30 and back gives 20. At 30, forward finds nothing and the cursor stays. The strict
    // comparison keeps a step from finding the time it stands on.
    const next = by > 0 ? times.find((time) => time > from) : times.findLast((time) => time < from);
    if (next !== undefined) setHoverX(next);
  };
  // Opens the first entry of the readout. An entry is matched to its point by athlete and time, so
  // a point's x and the entry's dateMs must be the same number. With no cursor read is empty, both
  // searches find nothing and the call ends quietly.
  const openRead = () => {
    const [best] = read;
    const points = visible.find(({ athleteId }) => athleteId === best?.athleteId)?.points;
    const point = points?.find((each) => each.x === best?.dateMs);
    if (point) onPointSelect?.(point);
  };
  // One date for each 90 of width and one more, no more than there are times, then held between 2
  // and 3. A plot 150 wide with ten times gets 1 + 1 = 2; one 280 wide comes to 4 and is cut to 3;
  // a single time is raised to 2.
  const dates = clamp(Math.min(allTimes.length, Math.floor(plotW / 90) + 1), 2, 3);
  return (
    <View style={styles.chart}>
      <ChartFrame
        width={width}
        height={height}
        onLayout={onLayout}
        over={
          <>
            <AxisDates plot={plot} range={[start, end]} count={dates} width={90} />
            {hoverX !== undefined && hoverX >= start && hoverX <= end && (
              <ChartCursor plot={plot} x={x(hoverX)} color={textMuted} dash="4 3" />
            )}
            <ChartTouch
              label={t('peakTrends.overTime')}
              value={spoken || undefined}
              resetKey={visible}
              onBegin={window.hold}
              onSelect={(place) => setHoverX(x.invert(clamp(place.x, plot.left, plot.right)))}
              onTap={onPointSelect && open}
              onPinch={(pinch) => {
                // The readout isn't limited to the window. A cursor kept through a pinch could
                // leave it telling of a time that is no longer in view.
                setHoverX(undefined);
                window.pinch(pinch);
              }}
              onStep={step}
              onOpen={onPointSelect && openRead}
            />
            {window.zoomed && <ZoomReset plot={plot} onPress={window.reset} />}
          </>
        }
      >
        <TrendLines
          visible={visible}
          layout={layout}
          plot={plot}
          formatY={formatY}
          seen={[start, end]}
        />
      </ChartFrame>
      {read.length > 0 ? (
        <TrendReadout entries={read} text={text} />
      ) : (
        onPointSelect && (
          <ChartText style={[styles.hint, { color: textMuted }]}>{t('peakTrends.hint')}</ChartText>
        )
      )}
    </View>
  );
}

interface TrendLinesProps extends Pick<TrendsProps, 'visible' | 'layout' | 'formatY'> {
  plot: Plot;
  seen: Range;
}

function TrendLines({ visible, layout, plot, formatY, seen: [start, end] }: TrendLinesProps) {
  const theme = useXeltoTheme();
  const { minY, maxY, yScale } = layout;
  // Built from the same window and plot as the scale in Trends; the two must agree, or cursor and
  // taps would miss the lines.
  const x = linearScale([start, end], plot.left, plot.right);
  // Values that lie close together may read alike: one line is enough for them.
  const rows = new Map<string, number>();
  // Keyed by the label, and the first value wins: with wholeNumber, 251.2 and 251.4 both read 251,
  // and the line is drawn at 251.2.
  for (const value of thirds([minY, maxY])) {
    const label = formatY(value);
    if (!rows.has(label)) rows.set(label, yScale(value));
  }
  return (
    <>
      <GridRows
        plot={plot}
        gap={4}
        size={11}
        rows={Array.from(rows, ([label, y]) => ({ label, y }))}
      />
      {/* The dots at the ends are drawn whole. */}
      <InPlot plot={{ ...plot, left: plot.left - DOT, right: plot.right + DOT }}>
        {visible.map(({ athleteId, color, points }) => {
          const shown = clipSeriesPointsForView(points, start, end);
          const last = shown.at(-1);
          // Compared as objects, not by value, so this depends on the clipping handing on the very
          // points it was given. The latest dot has radius 4 and half of its ring of 2 outside,
          // together 5: that is DOT, by which the clip area is widened on both sides.
          const isLatest = last === points.at(-1);
          return [
            <Path
              key={`${athleteId} line`}
              d={seriesPathD(shown, x, yScale)}
              fill="none"
              stroke={color}
              strokeWidth={2.6}
              strokeLinecap="round"
              strokeLinejoin="round"
            />,
            last && (
              <Path
                key={`${athleteId} last`}
                d={dotsPath([{ x: x(last.x), y: yScale(last.y) }], isLatest ? DOT - 1 : 2.5)}
                fill={color}
                stroke={theme.surface}
                strokeWidth={isLatest ? 2 : 1}
                opacity={isLatest ? 1 : 0.65}
              />
            ),
          ];
        })}
      </InPlot>
    </>
  );
}

/**
 * Comes after ChartTouch in the overlay and so lies above it, which lets the press reach the
 * button instead of the chart.
 */
function ZoomReset({ plot, onPress }: { plot: Plot; onPress: () => void }) {
  const theme = useXeltoTheme();
  return (
    <PressTarget
      onPress={onPress}
      style={[
        styles.reset,
        { left: plot.left + 8, top: plot.top + 8, backgroundColor: theme.surfaceRaised },
      ]}
    >
      <ChartText style={[styles.resetText, { color: theme.text }]}>
        {t('native.n0d564ab68bc9')}
      </ChartText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  chart: { alignSelf: 'stretch', gap: 8 },
  empty: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: StyleSheet.hairlineWidth,
    borderStyle: 'dashed',
    borderRadius: 12,
  },
  hint: { fontSize: 12, textAlign: 'center' },
  reset: { position: 'absolute', minHeight: 32, paddingHorizontal: 10, borderRadius: 10 },
  resetText: { fontSize: 11 },
});
