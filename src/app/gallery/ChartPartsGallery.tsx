/*
 * Draws a bar-and-line chart from shared chart parts over made-up days, at three sizes of data: a
 * month, two years and one day in a narrow box. The visible window comes from useTimeWindow, and
 * the x scale is rebuilt from it on each render, so bars, line, cursor and touch handling agree on
 * where a day lies. The selection is an index into the days, while touches arrive as pixels and
 * are turned back into time through the same scale.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';
import { ChartCursor, ChartReadout } from '#/charts/render/kit/ChartCursor';
import { ChartFrame, GridRows, InPlot } from '#/charts/render/kit/ChartFrame';
import { calendarDayTimestamp, chartDate, DAY_MS } from '#/charts/render/kit/days';
import { barsPath, Marks } from '#/charts/render/kit/marks';
import { nearestAt } from '#/charts/render/kit/nearest';
import { monotonePath, pointsWithin } from '#/charts/render/kit/paths';
import { linearScale } from '#/charts/render/kit/scales';
import { roomyTicks, trainingLoadAxis } from '#/charts/render/kit/ticks';
import { useTimeWindow } from '#/charts/render/kit/useTimeWindow';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { useDrawingWidth } from '#/design/kit/drawing';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { uiRoles } from '#/design/theme/uiRoles';
import { clamp } from '#/platform/clamp';
import { Sample } from './Sample';

interface Day {
  x: number;
  load: number;
  fitness: number;
}

/**
 * Yields one entry per day in rising time order, ending at calendarDayTimestamp(): with a count of
 * 30, index 0 lies 29 days back and index 29 on the last day. Loads stay between 5 and 195, except
 * that indexes 3, 10, 17 and so on are 0, which gives bars without height.
 */
function sampleDays(count: number): Day[] {
  const last = calendarDayTimestamp();
  return Array.from({ length: count }, (_, at) => ({
    x: last - (count - 1 - at) * DAY_MS,
    load: at % 7 === 3 ? 0 : 100 + 55 * Math.sin(at * 2.3) + 40 * Math.sin(at / 40),
    fitness: 90 + 50 * Math.sin(at / 40 - 0.6) + 6 * Math.sin(at / 3),
  }));
}

const HEIGHT = 220;
const COLORS = { load: '#F5B740', fitness: '#4DA5FF' };

/** All shared pieces of a chart at work: bars and a line over days, scrubbed, zoomed and stepped through. */
function PlainChart({ days }: { days: readonly Day[] }) {
  const theme = useXeltoTheme();
  const [width, onLayout] = useDrawingWidth(330);
  // The margins leave 34 on the left for row labels, 40 above for the readout and 24 below. The
  // plot is thus 156 high, and at a width of 330 it spans 288.
  const plot = { left: 34, right: width - 8, top: 40, bottom: HEIGHT - 24 };
  // Half a day more on either side, for the outer bars.
  const whole = [(days[0]?.x ?? 0) - DAY_MS / 2, (days.at(-1)?.x ?? 0) + DAY_MS / 2] as const;
  const time = useTimeWindow({ whole, left: plot.left, right: plot.right });
  // Undefined until a day is picked, which counts as the last day below.
  const [selected, select] = useState<number>();

  // Both series feed one axis, so bars and line can share the y scale and neither rises above the
  // other's range.
  const axis = trainingLoadAxis(days.flatMap(({ load, fitness }) => [load, fitness]));
  const x = linearScale([time.start, time.end], plot.left, plot.right);
  // The range runs from bottom to top because y grows downwards on screen; 0 lands on plot.bottom,
  // where the bars stand.
  const y = linearScale([0, axis.max], plot.bottom, plot.top);
  const seen = pointsWithin(days, [time.start, time.end]);
  // The difference of two scaled times is the width of one day in pixels, whatever the window. A
  // month at 288 pixels gives 9.6 a day and bars of 6.24; two years give about 0.39 a day, raised
  // to 1; a single day is held at 12.
  const barWidth = clamp((x(DAY_MS) - x(0)) * 0.65, 1, 12);
  const bars = barsPath(
    seen.map((day) => ({
      x: x(day.x) - barWidth / 2,
      width: barWidth,
      top: y(day.load),
      bottom: plot.bottom,
    })),
    [Math.min(3, barWidth / 2), 0],
  );
  const line = monotonePath(seen.map((day) => ({ x: x(day.x), y: y(day.fitness) })));

  // For an empty array this is -1, so `day` is undefined and no cursor is drawn.
  const at = selected ?? days.length - 1;
  const day = days[at];
  const date = day && chartDate(day.x, true);
  const figures = day && `${Math.round(day.load)} · ${Math.round(day.fitness)}`;
  // A selected day can leave the window by zooming or panning; the cursor then goes, while the
  // readout still shows that day's figures.
  const isSeen = day && day.x >= time.start && day.x <= time.end;
  // A touch is inverted from pixels to a time and matched to the nearest of all days, not just the
  // visible ones. Stepping moves by index from the current day and stops at both ends. Double tap
  // has a handler only while zoomed, since otherwise there is nothing to reset.
  return (
    <ChartFrame
      width={width}
      onLayout={onLayout}
      height={HEIGHT}
      over={
        <>
          {isSeen && (
            <ChartCursor
              plot={plot}
              x={x(day.x)}
              dots={[{ y: y(day.fitness), color: COLORS.fitness }]}
            />
          )}
          <ChartReadout>
            {[date, figures].map((text) => (
              <ChartText key={text} style={[styles.readout, { color: theme.text }]}>
                {text}
              </ChartText>
            ))}
          </ChartReadout>
          <ChartTouch
            label="Sample"
            value={`${date} · ${figures}`}
            resetKey={days}
            onBegin={time.hold}
            onPinch={time.pinch}
            onDoubleTap={time.zoomed ? time.reset : undefined}
            onSelect={(place) => select(nearestAt(days, x.invert(place.x), ({ x }) => x))}
            onStep={(by) => select(clamp(at + by, 0, days.length - 1))}
          />
        </>
      }
    >
      <GridRows
        plot={plot}
        color={uiRoles(theme).chartGrid}
        rows={[0, ...roomyTicks(axis.ticks, plot.bottom - plot.top)].map((tick) => ({
          y: y(tick),
          label: String(tick),
        }))}
      />
      <InPlot plot={plot}>
        <Marks path={bars} fill={COLORS.load} opacity={0.7} />
        <Path d={line} fill="none" stroke={COLORS.fitness} strokeWidth={2.2} />
      </InPlot>
    </ChartFrame>
  );
}

/**
 * Built once at module level, so the array keeps its identity between renders; PlainChart hands it
 * on as the reset key of the touch layer.
 */
const month = sampleDays(30);
const twoYears = sampleDays(730);

export function ChartPartsGallery() {
  return (
    <>
      <Sample title="ChartFrame, ChartCursor, ChartTouch, useTimeWindow: a month">
        <PlainChart days={month} />
      </Sample>
      <Sample title="Two years">
        <PlainChart days={twoYears} />
      </Sample>
      <Sample title="One day, narrow" row>
        <View style={styles.narrow}>
          <PlainChart days={month.slice(-1)} />
        </View>
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({ readout: { fontSize: 11 }, narrow: { width: 180 } });
