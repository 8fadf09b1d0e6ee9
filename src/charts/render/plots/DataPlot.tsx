import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';
import { useDrawingWidth } from '#/design/kit/drawing';
import { isFiniteNumber, rangeOf } from '#/design/kit/plot';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { clamp } from '#/platform/clamp';
import { ChartFrame, GridRows } from '../kit/ChartFrame';
import { ChartLegend } from '../kit/ChartLegend';
import { barsPath, dotRadius, dotsPath, Marks } from '../kit/marks';
import { nearestMark } from '../kit/nearest';
import { densePath, straightPath } from '../kit/paths';
import { linearScale } from '../kit/scales';
import { ChartTouch } from '../touch/ChartTouch';

export const SERIES_COLORS = [
  ...['#df2063', '#428be5', '#20b79f'],
  ...['#bd8bed', '#dba329', '#ec825a'],
] as const;

export const seriesColor = (at: number): string =>
  SERIES_COLORS[at % SERIES_COLORS.length] ?? SERIES_COLORS[0];

type Values = readonly (number | null | undefined)[];

interface DataPlotSeries {
  key: string;
  label: string;
  /** One for each position; what is missing breaks the line. */
  values: Values;
  color?: string;
}

interface DataPlotProps {
  labels: readonly string[];
  series: readonly DataPlotSeries[];
  /** Told which value was pressed. */
  onPoint?: (position: number, series: number) => void;
  bars?: boolean;
  /** Shaded between its two edges. */
  band?: { low: Values; high: Values };
  /** Where the positions stand in the domain, which else are spread evenly. */
  xValues?: readonly number[];
  domain?: readonly [lowest: number, highest: number];
  formatY?: (value: number) => string;
}

const HEIGHT = 190;
const NARROWEST = 240;
const [LEFT, TOP, BOTTOM] = [42, 12, 154];
const BAR = 5;

/** As far from a value as a finger means it. */
const REACH = 32;

/** The width of a letter of the labels, roughly. */
const LETTER = 5.5;

/** Seven at most, and fewer of long ones. */
const labelsAcross = (width: number, labels: readonly string[]): number => {
  const longest = labels.reduce((most, { length }) => Math.max(most, length), 0);
  return clamp(Math.floor((width - LEFT - 18) / (8 + LETTER * longest)), 1, 7);
};

/** Where the middle of a label stands, such that neither edge cuts off a long one. */
const withinWidth = (x: number, { length }: string, width: number): number =>
  clamp(x, (LETTER * length) / 2, width - (LETTER * length) / 2);

/** With more positions than these, lines have no dots, and a tap anywhere means a value of a single line. */
const DENSE = 200;

/** Thousands have no room for a decimal. */
const plainValue = (value: number): string => value.toFixed(Math.abs(value) < 1000 ? 1 : 0);

const numberOf = (values: Values, at: number): number => values[at] ?? Number.NaN;

/** Values over numbered positions, as lines or thin bars. */
export function DataPlot({
  labels,
  series,
  onPoint,
  bars = false,
  band,
  xValues,
  domain,
  formatY = plainValue,
}: DataPlotProps) {
  const theme = useXeltoTheme();
  const [measured, onLayout] = useDrawingWidth(310);
  const [read, setRead] = useState(0);
  const width = Math.max(NARROWEST, measured);
  const all = [...series.map(({ values }) => values), band?.low ?? [], band?.high ?? []];
  const [low, high] = rangeOf(all.flat(), [0, 1]);
  const y = linearScale([low, high], BOTTOM, TOP);

  const placed = xValues && domain;
  const [from, to] = placed ? domain : [0, labels.length - 1];
  const along = linearScale([from, Math.max(from + 1, to)], LEFT, width - 18);
  const x = (at: number) => along(placed ? (xValues[at] ?? Number.NaN) : at);

  const lines = series.map(({ values, color }, index) => ({
    color: color ?? seriesColor(index),
    points: labels.map((_, at) => ({
      // Bars of one position stand side by side.
      x: x(at) + (bars ? BAR * (index - 0.7) : 0),
      y: y(numberOf(values, at)),
      at,
      index,
    })),
  }));
  const dense = labels.length > DENSE;
  const press = (atX: number, atY: number) => {
    const mark =
      dense && lines.length === 1
        ? nearestMark(
            labels.map((_, at) => ({ x: x(at), y: 0, at, index: 0 })),
            atX,
            0,
          )
        : nearestMark(
            lines.flatMap(({ points }) => points),
            atX,
            atY,
            REACH,
          );
    if (mark) onPoint?.(mark.at, mark.index);
  };
  const every = Math.max(1, Math.ceil(labels.length / labelsAcross(width, labels)));
  const spoken = series.map(({ label, values }) => {
    const value = values[read];
    return `${label} ${isFiniteNumber(value) ? formatY(value) : MISSING}`;
  });
  return (
    <View style={styles.plot}>
      <ChartFrame
        width={width}
        onLayout={onLayout}
        height={HEIGHT}
        over={
          <ChartTouch
            label={series.map(({ label }) => label).join(', ')}
            value={[labels[read], ...spoken].join(', ')}
            onStep={(by) => setRead(clamp(read + by, 0, Math.max(0, labels.length - 1)))}
            onTap={press}
          />
        }
      >
        <GridRows
          plot={{ left: LEFT - 2, right: width, top: TOP, bottom: BOTTOM }}
          color={theme.textMuted}
          dash=""
          opacity={0.15}
          rows={[high, (high + low) / 2, low].map((value) => ({
            y: y(value),
            label: formatY(value),
          }))}
        />
        {band && <Path d={bandPath(band, labels.length, x, y)} fill="#8C9EBA" fillOpacity={0.2} />}
        {/* The first lies on top: of equal values a finger means that one. */}
        {lines
          .map(({ color, points }, at) =>
            bars ? (
              <Marks
                key={series[at]?.key}
                fill={color}
                path={barsPath(points.map((point) => barFrom(point, y(0))))}
              />
            ) : (
              <Line
                key={series[at]?.key}
                color={color}
                points={points}
                dense={dense}
                radius={onPoint ? 5 : 2}
              />
            ),
          )
          .reverse()}
        {labels.map(
          (label, at) =>
            at % every === 0 &&
            isFiniteNumber(x(at)) && (
              <ChartSvgText
                // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat
                key={at}
                x={withinWidth(x(at), label, width)}
                y={178}
                textAnchor="middle"
                fontSize={9}
                fill={theme.textMuted}
              >
                {label}
              </ChartSvgText>
            ),
        )}
      </ChartFrame>
      <ChartLegend
        items={series.map(({ label }, at) => ({ label, color: lines[at]?.color ?? '' }))}
      />
    </View>
  );
}

interface Place {
  x: number;
  y: number;
}

/** Up or down from zero, and never so flat that it can't be seen. */
function barFrom({ x, y }: Place, zero: number) {
  const top = Math.min(y, zero);
  return { x: x - BAR / 2, width: BAR, top, bottom: Math.max(y, zero, top + 1) };
}

interface LineProps {
  color: string;
  points: Place[];
  radius: number;
  dense: boolean;
}

const Line = ({ color, points, radius, dense }: LineProps) =>
  dense ? (
    <Path d={densePath(points)} fill="none" stroke={color} strokeWidth={1.5} />
  ) : (
    <>
      <Path d={straightPath(points)} fill="none" stroke={color} strokeWidth={2} />
      <Marks path={dotsPath(points, dotRadius(points, radius))} fill={color} />
    </>
  );

/** Between each two positions that have all four corners. */
function bandPath(
  { low, high }: { low: Values; high: Values },
  count: number,
  x: (at: number) => number,
  y: (value: number) => number,
): string {
  let path = '';
  for (let at = 0; at + 1 < count; at += 1) {
    const corners = [
      [x(at), y(numberOf(low, at))],
      [x(at), y(numberOf(high, at))],
      [x(at + 1), y(numberOf(high, at + 1))],
      [x(at + 1), y(numberOf(low, at + 1))],
    ];
    if (corners.flat().every(isFiniteNumber)) path += `M${corners.join('L')}Z`;
  }
  return path;
}

const styles = StyleSheet.create({
  plot: { alignSelf: 'stretch' },
});
