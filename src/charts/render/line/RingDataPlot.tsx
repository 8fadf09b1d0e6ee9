/*
 * Shows values over time as a line, with a second, dashed line for the upper ends of ranges and a
 * readout above. The one state is the chosen time: a touch or a step sets it to the time of a
 * point, and the readout, the spoken text and the cursor are all worked out from the point found
 * for it. Until something is chosen, the last point is read out and no cursor is drawn. The points
 * have to be in order of time, as the last one is taken for the latest.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { clamp } from '#/platform/clamp';
import { chartDate } from '../kit/days';
import { nearestAt } from '../kit/nearest';
import { linearScale } from '../kit/scales';
import { pmcSegments } from '../load/plot/rules';
import { ChartTouch } from '../touch/ChartTouch';
import { PMC_PLOT_INSET, PmcLineChart } from './PmcLineChart';

export interface RingPlotPoint {
  /** In milliseconds; shown in UTC. */
  time: number;
  value: number;
  /** The upper end of a range that begins at the value. */
  high?: number | null;
}

interface RingDataPlotProps {
  /** In order of time. */
  points: readonly RingPlotPoint[];
  width: number;
  height?: number;
  start: number;
  end: number;
  /** A longer time between two points breaks the line. */
  maxGap?: number;
  /** The values begin at 0. */
  bars?: boolean;
  color: string;
  gradientColor?: string;
  formatValue?: (value: number) => string;
  /** For the value axis, which has little room. */
  formatTick?: (value: number) => string;
  /** Each point stands for a whole day. */
  dateOnly?: boolean;
  /** Told when a finger takes the chart, and when it has left it. */
  onScrubStateChange?: (active: boolean) => void;
}

/**
 * Rounds the size and puts the sign back, so that halves go away from 0 on both sides: 12.25
 * becomes 12.3 and -12.25 becomes -12.3. `Math.round` alone would turn the latter into -12.2.
 */
const plainValue = (value: number): string =>
  String((Math.sign(value) * Math.round(Math.abs(value) * 10)) / 10);

/**
 * Hours and minutes in UTC, cut out of the ISO text. A time that is no valid date makes
 * `toISOString` throw.
 */
const clockOf = (time: number): string => new Date(time).toISOString().slice(11, 16);

/** What the point says: its date, its time and its value or range. */
function readPoint(
  point: RingPlotPoint | undefined,
  { formatValue = plainValue, dateOnly }: Pick<RingDataPlotProps, 'formatValue' | 'dateOnly'>,
) {
  // `time` is undefined, and not the sign for a missing value, when a point stands for a day; the
  // readout then leaves out that part altogether.
  if (!point) return { date: MISSING, time: dateOnly ? undefined : MISSING, value: MISSING };
  const { time, value, high } = point;
  return {
    date: chartDate(time),
    time: dateOnly ? undefined : clockOf(time),
    value: [value, high].filter(isFiniteNumber).map(formatValue).join(' – '),
  };
}

/**
 * Leaves a tenth of the spread as room on either side; with `bars` the lower end stays at exactly
 * 0. Values that are all the same have no spread, so they get 5 percent of their size and at least
 * 1: a lone 50 gives 47.5 to 52.5, a lone 0 gives -1 to 1.
 */
function valueDomain(points: readonly RingPlotPoint[], bars: boolean): Range {
  const [least, high] = rangeOf(points.flatMap(({ value, high }) => [value, high]));
  const low = bars ? 0 : least;
  const margin = low === high ? Math.max(1, Math.abs(low) * 0.05) : (high - low) * 0.1;
  return [bars ? 0 : low - margin, high + margin];
}

/** The line through one of the values, broken where a point lacks it and where it takes too long. */
const lineThrough = (points: readonly RingPlotPoint[], name: 'value' | 'high', maxGap: number) =>
  pmcSegments(
    points.map((point) => ({ x: point.time, y: point[name] ?? Number.NaN })),
    maxGap,
  ).flatMap((run) => [...run.map(({ x, y }) => ({ x, value: y })), { value: Number.NaN }]);

/**
 * At letters of normal size; it grows with larger ones and doesn't shrink with smaller ones.
 */
const READOUT_HEIGHT = 40;
/**
 * The chart keeps this height even when the readout grows, so the whole can become higher than
 * asked. At letters twice as large the readout takes 80 of 216, and the chart gets 160 instead of
 * the 136 that are left.
 */
const LEAST_CHART = 160;

/** Values over time, with the selected one written above them. */
export function RingDataPlot({
  points,
  width,
  height = 216,
  start,
  end,
  maxGap = Number.POSITIVE_INFINITY,
  bars = false,
  color,
  gradientColor,
  formatValue,
  formatTick,
  dateOnly = false,
  onScrubStateChange,
}: RingDataPlotProps) {
  const theme = useXeltoTheme();
  const readout = READOUT_HEIGHT * Math.max(1, useWindowDimensions().fontScale || 1);
  // A time and not an index, so that the selection stays with its point when others are added
  // before it.
  const [chosen, choose] = useState<number>();
  const timeOf = ({ time }: RingPlotPoint) => time;

  const found = chosen === undefined ? -1 : nearestAt(points, chosen, timeOf);
  // The nearest point counts only if it has exactly the chosen time. If that point is gone from
  // the data, the last one is read out again. Without points this is -1, which leaves `shown`
  // undefined and the readout at the sign for a missing value.
  const at = found >= 0 && points[found]?.time === chosen ? found : points.length - 1;
  const shown = points[at];
  const texts = readPoint(shown, { formatValue, dateOnly });
  const spoken = shown
    ? [texts.date, texts.time, texts.value].filter(Boolean).join(' · ')
    : MISSING;

  // Has to match the horizontal scale inside `PmcLineChart`: the line is drawn with that one,
  // while a touch is turned into a time with this one.
  const x = linearScale([start, end], PMC_PLOT_INSET.left, width - PMC_PLOT_INSET.right);
  const select = (time: number) => choose(points[nearestAt(points, time, timeOf)]?.time);
  // Starts from the point that is read out, so the first step back without a choice goes to the
  // last but one. The ends hold; without points there is nothing at either bound, and the choice
  // stays undefined.
  const step = (by: 1 | -1) => choose(points[clamp(at + by, 0, points.length - 1)]?.time);
  const look = { color, gradientColor };
  return (
    <View testID="ring-trace-chart" style={{ width }}>
      <Row
        testID="ring-trace-value"
        accessible
        accessibilityLabel={spoken}
        style={[styles.readout, { minHeight: readout }]}
      >
        <DataText calendar style={[xeltoType.small, { color: theme.textMuted }]}>
          {texts.date}
        </DataText>
        {texts.time && (
          <DataText calendar style={[xeltoType.small, { color: theme.textMuted }]}>
            {texts.time}
          </DataText>
        )}
        <DataText
          testID="ring-trace-measurement"
          style={[xeltoType.small, styles.value, { color: theme.text }]}
        >
          {texts.value}
        </DataText>
      </Row>
      <PmcLineChart
        width={width}
        height={Math.max(LEAST_CHART, height - readout)}
        xDomain={[start, end]}
        yDomain={valueDomain(points, bars)}
        formatTick={formatTick}
        series={[
          { ...look, data: lineThrough(points, 'value', maxGap) },
          { ...look, dashed: true, data: lineThrough(points, 'high', maxGap) },
        ]}
        tracePoint={
          chosen === undefined || !shown ? undefined : { x: shown.time, value: shown.value }
        }
        over={
          <ChartTouch
            value={spoken}
            resetKey={[start, end, points.length].join(':')}
            onSelect={(place) => select(x.invert(clamp(place.x, x(start), x(end))))}
            onStep={step}
            onActiveChange={onScrubStateChange}
          />
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  readout: { flexWrap: 'wrap', gap: 6 },
  value: { fontSize: 17, lineHeight: 26 },
});
