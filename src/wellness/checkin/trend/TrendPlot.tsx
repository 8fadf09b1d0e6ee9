/*
 * Draws a trend as bars or as a line on one shared horizontal scale, with three dates below. That
 * scale serves both ways: the marks use it to place a day, and a touch is compared with it to find
 * the nearest point. Touches and steps don't change anything here; they report another point to
 * the parent, which passes it back as the selected one.
 */
import { Circle, Line, Path, Rect } from 'react-native-svg';
import { ChartFrame } from '#/charts/render/kit/ChartFrame';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { useDrawingWidth } from '#/design/kit/drawing';
import { ChartSvgText } from '#/design/text/ChartText';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { addDays, compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { isMeasured, numberLabel, stretches, type Trend, type TrendPoint } from './trendData';

const accent = brandAction.background;

interface TrendPlotProps {
  trend: Trend;
  /**
   * Has to be an object out of trend.points, not a copy: it is compared by identity to highlight
   * it, to step from it and to ignore a repeated press.
   */
  selected: TrendPoint;
  /** Of the selected point, as it is read out. */
  value: string;
  /**
   * Touches call it only when the nearest point differs from the selected one.
   */
  onSelect: (point: TrendPoint) => void;
}

/** Bars for answers, a line for readings; a press finds the nearest day. */
export function TrendPlot({ trend, selected, value, onSelect }: TrendPlotProps) {
  const [width, onLayout] = useDrawingWidth(320);
  const { points, days, first, last } = trend;
  const measured = isMeasured(trend.key);
  const height = measured ? (days > 7 ? 164 : 120) : days > 7 ? 180 : 152;
  // Readings need the wider left margin for the labels of their scale, which end 8 before the
  // plot. Answers have no such labels, so their margins are equal.
  const place = { left: measured ? 42 : 24, right: width - (measured ? 18 : 24) };
  // Day 0 lies on the left edge and day days - 1 on the right one. For answers at a width of 320
  // the edges are 24 and 296, so day 3 of a week is at 24 + 3/6 * 272 = 160.
  const xOf = (at: number) => place.left + (at / (days - 1)) * (place.right - place.left);
  const theme = useXeltoTheme('dark');

  const find = (x: number) => {
    const away = (point: TrendPoint) => Math.abs(xOf(point.at) - x);
    // Without a start value, reduce throws on an empty list, so the plot may be drawn only when
    // there are points. At equal distance the earlier day wins.
    const nearest = points.reduce((best, point) => (away(point) < away(best) ? point : best));
    if (nearest !== selected) onSelect(nearest);
  };
  const step = (by: 1 | -1) => {
    // Steps go from point to point and so pass over missing days. Beyond either end the index
    // finds nothing, and the selection stays.
    const next = points[points.indexOf(selected) + by];
    if (next) onSelect(next);
  };
  const marks = { trend, selected, xOf, bottom: height - 24 };
  // A month has no middle day: its label stands at 14.5 but names day 14. In a week both are day
  // 3.
  const dates = [
    { at: 0, day: first, anchor: 'start' },
    { at: (days - 1) / 2, day: addDays(first, Math.floor((days - 1) / 2)), anchor: 'middle' },
    { at: days - 1, day: last, anchor: 'end' },
  ] as const;
  return (
    <ChartFrame
      width={width}
      height={height}
      onLayout={onLayout}
      over={
        <ChartTouch
          label={t('checkinTrend.inspect')}
          value={value}
          onSelect={({ x }) => find(x)}
          onStep={step}
        />
      }
    >
      {measured ? (
        <Readings {...marks} left={place.left} right={place.right} />
      ) : (
        <Answers {...marks} />
      )}
      {dates.map(({ at, day, anchor }) => (
        <ChartSvgText
          key={anchor}
          x={xOf(at)}
          y={height - 5}
          textAnchor={anchor}
          fontSize={10}
          fill={theme.textMuted}
        >
          {compactDayText(day)}
        </ChartSvgText>
      ))}
    </ChartFrame>
  );
}

interface MarksProps {
  trend: Trend;
  selected: TrendPoint;
  /**
   * Takes days since the first one shown, not an index into the points.
   */
  xOf: (at: number) => number;
  bottom: number;
}

/** A capsule a day, filled as far as the answer goes. */
function Answers({ trend, selected, xOf, bottom }: MarksProps) {
  const theme = useXeltoTheme('dark');
  const thickness = trend.days > 7 ? 6 : 16;
  // A full bar begins 12 above the bottom and ends at y 10, whatever the height is.
  const room = bottom - 22;
  // Bars grow upwards from a common base, and the space below it holds the dot of the selected
  // day. In a week bottom is 128 and room 106, so an answer of 4 is 84.8 high and starts at y
  // 31.2.
  const bar = (at: number, height: number) => ({
    x: xOf(at) - thickness / 2,
    y: bottom - 12 - height,
    width: thickness,
    height,
    rx: thickness / 2,
  });
  const shownDays = Array.from({ length: trend.days }, (_, at) => addDays(trend.first, at));
  // Keyed by day offset, so that a day without an answer still gets a track, only a fainter one.
  const known = new Map(trend.points.map((point) => [point.at, point]));
  return (
    <>
      {shownDays.map((day, at) => {
        const point = known.get(at);
        return (
          <Rect
            key={day}
            testID="checkin-trend-track"
            {...bar(at, room)}
            fill={point ? accent : theme.text}
            fillOpacity={point ? 0.18 : 0.07}
          />
        );
      })}
      {trend.points.map((point) => (
        <Rect
          key={point.day}
          testID="checkin-trend-capsule"
          {...bar(point.at, (Math.min(point.value, 5) / 5) * room)}
          fill={accent}
          fillOpacity={point === selected ? 1 : 0.72}
        />
      ))}
      <Circle cx={xOf(selected.at)} cy={bottom - 4} r={2.5} fill={accent} />
    </>
  );
}

/** A line that ends where a day is missing. */
function Readings({
  trend,
  selected,
  xOf,
  bottom,
  left,
  right,
}: MarksProps & { left: number; right: number }) {
  const theme = useXeltoTheme('dark');
  const { low, high, points } = trend;
  const [top, foot] = [20, bottom - 6];
  // SVG counts y downwards, so low lies at foot and high at top. In a week these are 90 and 20: on
  // a scale from 48 to 62, a value of 50 is at 90 - 2/14 * 70 = 80. Low and high must differ, or
  // this divides by zero.
  const yOf = (value: number) => foot - ((value - low) / (high - low)) * (foot - top);
  // Each stretch starts with its own M, so no line crosses a gap. A stretch of a single day draws
  // no line and shows only as its circle.
  const path = stretches(points)
    .map((part) => `M${part.map(({ at, value }) => `${xOf(at)} ${yOf(value)}`).join('L')}`)
    .join('');
  return (
    <>
      {[low, (low + high) / 2, high].map((value) => (
        <Line
          key={value}
          x1={left}
          x2={right}
          y1={yOf(value)}
          y2={yOf(value)}
          stroke={theme.hairline}
          strokeDasharray="3 5"
        />
      ))}
      {[low, (low + high) / 2, high].map((value) => (
        <ChartSvgText
          key={value}
          x={left - 8}
          y={yOf(value) + 3}
          textAnchor="end"
          fontSize={10}
          fill={theme.textMuted}
        >
          {numberLabel(value)}
        </ChartSvgText>
      ))}
      {/* Above the point stands its value. */}
      <Line
        x1={xOf(selected.at)}
        x2={xOf(selected.at)}
        y1={yOf(selected.value)}
        y2={foot + 2}
        stroke={accent}
        strokeOpacity={0.3}
        strokeDasharray="3 4"
      />
      <Path
        d={path}
        fill="none"
        stroke={accent}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {points.map((point) => (
        <Circle
          key={point.day}
          cx={xOf(point.at)}
          cy={yOf(point.value)}
          r={point === selected ? 4.5 : 2.8}
          fill={accent}
          stroke={theme.surfaceRaised}
          strokeWidth={1.5}
        />
      ))}
      <ChartSvgText
        x={xOf(selected.at)}
        y={yOf(selected.value) - 9}
        textAnchor="middle"
        fontSize={11}
        fontWeight="bold"
        fill={theme.text}
      >
        {numberLabel(selected.value)}
      </ChartSvgText>
    </>
  );
}
