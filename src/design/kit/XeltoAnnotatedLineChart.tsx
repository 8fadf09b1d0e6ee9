/*
 * Draws line series on one shared scale, with optional reference lines and a marked peak for each
 * series. The component first fixes the plot area, then derives the vertical scale from the values
 * of the series and the reference lines, and places all points with it. What is drawn later lies
 * on top, so the order in the drawing matters: grid, reference lines, curves, then peaks. `Peak`
 * keeps its label inside the plot's sides.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { Circle, G, Line, Rect } from 'react-native-svg';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { DataSvgText } from '../text/DataSvgText';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import {
  Curve,
  Drawing,
  GridLines,
  gridColor,
  type Plot,
  useDrawingWidth,
  XLabels,
  YLabels,
} from './drawing';
import { type Point, rangeOf, scale } from './plot';
import { type LineSeries, placePoints, valuesOf } from './XeltoLineChart';

interface AnnotatedSeries extends LineSeries {
  /** Among the points that have a finite value. */
  peakIndex?: number;
  peakLabel?: string;
}

/**
 * The value and the label together form the React key, so two lines at the same value need
 * different labels.
 */
interface ChartReferenceLine {
  y: number;
  label?: string;
  color?: string;
  /**
   * Left out, it counts as dashed, and only an explicit false gives a solid line. For a series it
   * is the other way round.
   */
  dashed?: boolean;
}

export interface XeltoAnnotatedLineChartProps {
  series: readonly AnnotatedSeries[];
  height?: number;
  showGrid?: boolean;
  xAxisLabels?: readonly string[];
  yAxisLabels?: readonly string[];
  referenceLines?: readonly ChartReferenceLine[];
  horizontalPadding?: number;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

export function XeltoAnnotatedLineChart({
  series,
  height = 220,
  showGrid = true,
  xAxisLabels = [],
  yAxisLabels = [],
  referenceLines = [],
  horizontalPadding = 10,
  theme: themeName,
  style,
}: XeltoAnnotatedLineChartProps) {
  useLocale();
  const theme = useXeltoTheme(themeName);
  const [width, onLayout] = useDrawingWidth(560);
  // Room is kept for labels only where there are some: at a height of 220 the plot ends at 192
  // with labels on the x axis and at 204 without. Labels on the y axis replace the left padding by
  // 36.
  const plot: Plot = {
    left: yAxisLabels.length > 0 ? 36 : horizontalPadding,
    right: width - horizontalPadding,
    top: 24,
    bottom: height - (xAxisLabels.length > 0 ? 28 : 16),
  };
  const lines = referenceLines.map((line) => line.y);
  // The range of the series goes into the one for the reference lines, so both have a say in the
  // scale. The bottom is given before the top because SVG's y grows downwards, and greater values
  // have to come out higher.
  const y = scale(rangeOf(lines, rangeOf(valuesOf(series), [0, 1])), plot.bottom, plot.top);
  const label = theme.textSubtle;
  const labels = { plot, fill: label, fontSize: 10 };
  // Placed once and then walked twice, so that all curves are drawn before the first peak and no
  // later curve crosses a marker. `place` serves as the key, as two series may look alike.
  const drawn = series.map((line, place) => ({
    ...line,
    place,
    points: placePoints(line.data, plot, y),
  }));
  return (
    <Drawing width={width} onLayout={onLayout} height={height} style={style}>
      {showGrid && <GridLines {...plot} count={4} color={gridColor(theme)} />}
      <YLabels {...labels} labels={yAxisLabels} x={plot.left - 6} drop={4} />
      {referenceLines.map(({ y: value, label: name, color = label, dashed }) => (
        <G key={`${value} ${name}`}>
          <Line
            x1={plot.left}
            x2={plot.right}
            y1={y(value)}
            y2={y(value)}
            stroke={color}
            strokeWidth={1.5}
            strokeDasharray={dashed === false ? undefined : '6 6'}
            opacity={0.7}
          />
          {name && (
            <DataSvgText
              x={plot.left + 6}
              y={y(value) - 6}
              fontSize={10}
              fontWeight="700"
              fill={color}
            >
              {name}
            </DataSvgText>
          )}
        </G>
      ))}
      {drawn.map(({ place, points, color, color2 = color, dashed }) => (
        <Curve
          key={place}
          points={points}
          plot={plot}
          colors={[color, color2]}
          width={3}
          dash={dashed ? '6 6' : undefined}
        />
      ))}
      {drawn.map(({ place, points, color, peakIndex = -1, peakLabel }) => {
        // Without a `peakIndex` the index is -1, which finds nothing in an array, as does one past
        // the end; no peak is drawn then.
        const peak = points[peakIndex];
        return (
          peak && (
            <Peak
              key={place}
              at={peak}
              color={color}
              label={peakLabel}
              plot={plot}
              fill={theme.name === 'dark' ? '#DF2063' : '#1A1F2B'}
            />
          )
        );
      })}
      <XLabels {...labels} labels={xAxisLabels} y={height - 8} />
    </Drawing>
  );
}

interface PeakProps {
  at: Point;
  color: string;
  label?: string;
  plot: Plot;
  /** Of the pill around the label. */
  fill: string;
}

function Peak({ at: [x, y], color, label, plot, fill }: PeakProps) {
  // An estimate, as the text isn't measured: 6.5 per character and 8 at each side. A label of 7
  // characters gets 61.5.
  const width = 6.5 * (label?.length ?? 0) + 16;
  // Centred on the point unless that would cross a side of the plot. With the right edge at 550, a
  // pill of 61.5 for a point at 550 starts at 488.5 instead of 519.25.
  const left = clamp(x - width / 2, plot.left, plot.right - width);
  // For a point at 100 the pill spans 72 to 92, just above the ring, whose outer edge is at 92.5.
  // For points higher than 54 it stays at 26.
  const top = Math.max(26, y - 28);
  return (
    <>
      <Circle cx={x} cy={y} r={6} fill="#FFFFFF" stroke={color} strokeWidth={3} />
      {label && (
        <>
          <Rect x={left} y={top} width={width} height={20} rx={10} fill={fill} />
          <DataSvgText
            x={left + width / 2}
            y={top + 13}
            fontSize={11}
            fontWeight="700"
            textAnchor="middle"
            fill="#FFFFFF"
          >
            {label}
          </DataSvgText>
        </>
      )}
    </>
  );
}
