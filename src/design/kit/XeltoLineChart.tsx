import type { StyleProp, ViewStyle } from 'react-native';
import { Circle, Line } from 'react-native-svg';
import { useLocale } from '#/locale/useLocale';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { Curve, Dot, Drawing, GridLines, gridColor, type Plot, XLabels, YLabels } from './drawing';
import { isFiniteNumber, type Point, type Range, rangeOf, scale, spread } from './plot';

interface LinePoint {
  /** Points without a finite value are left out. */
  value: number;
  x?: number;
}

export interface LineSeries {
  data: readonly LinePoint[];
  color: string;
  /** The far end of the series' gradients. */
  color2?: string;
  filled?: boolean;
  dashed?: boolean;
}

/** Either end may be left to the data. */
type Domain = readonly [low?: number, high?: number];

export interface XeltoLineChartProps {
  series: readonly LineSeries[];
  height?: number;
  showGrid?: boolean;
  /** Under every line, and not only under the filled ones. */
  showArea?: boolean;
  xAxisLabels?: readonly string[];
  /** From the top to the bottom. */
  yAxisLabels?: readonly string[];
  horizontalPadding?: number;
  /** Puts the labels of the values into the plot. */
  overlayAxisLabels?: boolean;
  xDomain?: Domain;
  yDomain?: Domain;
  interpolation?: 'smooth' | 'linear';
  stretch?: boolean;
  /** A moment that is pointed out; its place always goes by `x`. */
  tracePoint?: { x: number; value: number };
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

const WIDTH = 300;

/** The finite values of all series, one after the other: the lists may be too long to join. */
export function* valuesOf(
  series: readonly LineSeries[],
  field: keyof LinePoint = 'value',
): Generator<unknown> {
  for (const { data } of series) for (const point of data) yield point[field];
}

/** The ends that the caller gives, and the data's where it gives none. */
const withDomain = ([low, high]: Range, domain: Domain = []): Range => [
  domain[0] ?? low,
  domain[1] ?? high,
];

export function XeltoLineChart({
  series,
  height = 160,
  showGrid = true,
  showArea = false,
  xAxisLabels = [],
  yAxisLabels = [],
  horizontalPadding = 8,
  overlayAxisLabels = false,
  xDomain,
  yDomain,
  interpolation = 'smooth',
  stretch = false,
  tracePoint,
  theme: themeName,
  style,
}: XeltoLineChartProps) {
  useLocale();
  const theme = useXeltoTheme(themeName);
  const outside = yAxisLabels.length > 0 && !overlayAxisLabels;
  const plot: Plot = {
    left: outside ? 42 : horizontalPadding,
    right: WIDTH - horizontalPadding,
    top: 16,
    bottom: height - (xAxisLabels.length > 0 ? 34 : 24),
  };
  const y = scale(withDomain(rangeOf(valuesOf(series), [0, 1]), yDomain), plot.bottom, plot.top);
  const x = scale(withDomain(rangeOf(valuesOf(series, 'x')), xDomain), plot.left, plot.right);
  const lines = series.map((line, place) => ({
    ...line,
    place,
    points: placePoints(line.data, plot, y, x),
  }));
  const grid = gridColor(theme);
  const labels = { plot, fill: theme.textSubtle, fontSize: 9 };
  return (
    <Drawing width={WIDTH} height={height} stretch={stretch} style={style}>
      {showGrid && <GridLines {...plot} count={5} color={grid} />}
      {xAxisLabels.length > 0 && (
        <Line x1={plot.left} x2={plot.right} y1={plot.bottom} y2={plot.bottom} stroke={grid} />
      )}
      {lines.map((line) => (
        <SeriesLine
          key={line.place}
          {...line}
          plot={plot}
          area={showArea || line.filled === true}
          straight={interpolation === 'linear'}
        />
      ))}
      {tracePoint && isFiniteNumber(tracePoint.x) && isFiniteNumber(tracePoint.value) && (
        <>
          <Line
            x1={x(tracePoint.x)}
            x2={x(tracePoint.x)}
            y1={plot.top}
            y2={plot.bottom}
            stroke={theme.textMuted}
            strokeDasharray="3 3"
          />
          <Circle
            cx={x(tracePoint.x)}
            cy={y(tracePoint.value)}
            r={4}
            fill={theme.accentText}
            stroke={theme.surface}
            strokeWidth={2}
          />
        </>
      )}
      <YLabels
        {...labels}
        labels={yAxisLabels}
        x={overlayAxisLabels ? plot.left + 4 : plot.left - 6}
        drop={3}
        textAnchor={overlayAxisLabels ? 'start' : 'end'}
      />
      <XLabels {...labels} labels={xAxisLabels} y={height - 8} tick />
    </Drawing>
  );
}

/** Where the finite points stand; those without an `x` of their own are spread evenly. */
export function placePoints(
  data: readonly LinePoint[],
  { left, right }: Plot,
  y: (value: number) => number,
  x?: (value: number) => number,
): Point[] {
  const kept = data.filter((point) => isFiniteNumber(point.value));
  return kept.map((point, at) => [
    x && isFiniteNumber(point.x) ? x(point.x) : spread(at, kept.length, left, right),
    y(point.value),
  ]);
}

interface SeriesLineProps extends Pick<LineSeries, 'color' | 'color2' | 'dashed'> {
  points: readonly Point[];
  plot: Plot;
  area: boolean;
  straight: boolean;
}

function SeriesLine({
  points,
  plot,
  color,
  color2 = color,
  dashed,
  area,
  straight,
}: SeriesLineProps) {
  const [only] = points;
  if (only && points.length === 1) return <Dot at={only} radius={3} color={color} />;
  return (
    <Curve
      points={points}
      plot={plot}
      colors={[color, color2]}
      width={2.5}
      dash={dashed ? '6 4' : undefined}
      straight={straight}
      area={
        area
          ? [
              { color, opacity: 0.45 },
              { color: color2, opacity: 0 },
            ]
          : undefined
      }
    />
  );
}

interface XeltoAreaChartProps extends Pick<XeltoLineChartProps, 'height' | 'theme' | 'style'> {
  data: readonly number[];
  color: string;
  color2?: string;
}

export const XeltoAreaChart = ({
  data,
  color,
  color2,
  height = 80,
  ...chart
}: XeltoAreaChartProps) => (
  <XeltoLineChart
    {...chart}
    showArea
    showGrid={false}
    height={height}
    series={[{ data: data.map((value) => ({ value })), color, color2, filled: true }]}
  />
);
