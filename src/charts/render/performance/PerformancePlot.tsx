import { useWindowDimensions } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useDrawingWidth } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { MISSING } from '#/locale/digits';
import { clamp } from '#/platform/clamp';
import { AxisDates, withYears } from '../kit/AxisDates';
import { ChartCursor } from '../kit/ChartCursor';
import { ChartFrame } from '../kit/ChartFrame';
import { chartDate } from '../kit/days';
import { nearestAt, nearestChartSample, timesWithin } from '../kit/nearest';
import { ChartTouch } from '../touch/ChartTouch';
import { performanceAxes, performanceBars } from './geometry';
import { PlotDrawing } from './PlotDrawing';
import type { PerformanceSeries } from './series';

interface PerformancePlotProps {
  /** Later ones are drawn over earlier ones. */
  series: readonly PerformanceSeries[];
  /** The times at both ends, in milliseconds. */
  domain: Range;
  cursor: number | null;
  /** What is described beside the plot before a time is chosen; the last one otherwise. */
  described?: number;
  onCursor: (time: number) => void;
  height?: number;
  today?: number;
  /** What the left axis counts. */
  unit?: string;
  /** What the right axis counts; without it that one isn't written. */
  rightUnit?: string;
  /** The right axis has a tick for every 50 of training load. */
  rightTssAxis?: boolean;
}

const WIDE = 650;

/** As many dates as there is room for. */
const DATES = [2, 4] as const;
const DATE_ROOM = 69;
const YEAR_ROOM = 105;

/** Bars and lines over the same time, such as a plan and what came of it. */
export function PerformancePlot({
  series,
  domain,
  cursor,
  described,
  onCursor,
  height: asked = 220,
  today,
  unit = '',
  rightUnit = '',
  rightTssAxis = false,
}: PerformancePlotProps) {
  const { muted } = useFeatureColors();
  const fontScale = useWindowDimensions().fontScale || 1;
  const [width, onLayout] = useDrawingWidth(330);
  const height = width > WIDE ? Math.round(asked * 1.4) : asked;
  const axes = performanceAxes(series, {
    width,
    height,
    domain,
    rightTssAxis,
    rightLabels: rightUnit !== '',
  });
  const { plot, x } = axes;
  const [start, end] = domain;
  const room = plot.right - plot.left;
  const dateRoom = (withYears(domain) ? YEAR_ROOM : DATE_ROOM) * fontScale;
  const dates = clamp(1 + Math.floor(room / dateRoom), ...DATES);
  const isShown = cursor !== null && cursor >= start && cursor <= end;

  const select = (place: number) => onCursor(x.invert(clamp(place, plot.left, plot.right)));
  const tap = (atX: number, atY: number) => {
    const bar = series
      .flatMap((each) => (each.bars ? performanceBars(each, axes) : []))
      .findLast((each) => atX >= each.x && atX <= each.x + each.width && atY >= each.top);
    if (bar) onCursor(bar.time);
  };
  const times = timesWithin(series, domain);
  const begin = times.find((time) => time === described);
  const read = isShown ? cursor : (begin ?? times.at(-1));
  const step = (by: 1 | -1) => {
    const from = cursor ?? begin ?? Number.POSITIVE_INFINITY;
    const next = by > 0 ? times.find((time) => time > from) : times.findLast((time) => time < from);
    if (next !== undefined) onCursor(next);
  };

  return (
    <ChartFrame
      width={width}
      height={height}
      onLayout={onLayout}
      over={
        <>
          <AxisDates
            plot={plot}
            range={domain}
            count={dates}
            width={Math.min(86 * fontScale, room / (dates - 1))}
          />
          {isShown && <ChartCursor plot={plot} x={x(cursor)} color={muted} dash="4 3" />}
          <ChartTouch
            value={read === undefined ? undefined : spokenValues(series, times, read)}
            resetKey={`${start} ${end}`}
            onSelect={(place) => select(place.x)}
            onTap={tap}
            onStep={step}
          />
        </>
      }
    >
      <PlotDrawing series={series} axes={axes} today={today} unit={unit} rightUnit={rightUnit} />
    </ChartFrame>
  );
}

/** A series that has no value there says so: a plan goes on where the training ends. */
function spokenValues(
  series: readonly PerformanceSeries[],
  times: readonly number[],
  cursor: number,
): string {
  const time = nearestChartSample(times, cursor) ?? cursor;
  const values = series.map(({ label, points }) => {
    const point = points[nearestAt(points, time, ({ x }) => x)];
    const value = point?.x === time ? point.y : undefined;
    return `${label} ${value == null ? MISSING : Math.round(value)}`;
  });
  return [chartDate(cursor, true), values.join(', ')].join('. ');
}
