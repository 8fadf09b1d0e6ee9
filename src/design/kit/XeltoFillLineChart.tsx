/*
 * Draws values as a coloured line over a filled area, with optional grid, labels, dots and a
 * focused point. The values first give a range in tens, from which one vertical scale is made; the
 * curve, the dots and the focus take their places from the same function and so coincide. The
 * chart holds no state: a press only reports an index, and the caller passes focusedIndex back to
 * show the bubble.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { Line, Rect } from 'react-native-svg';
import { useLocale } from '#/locale/useLocale';
import { DataSvgText } from '../text/DataSvgText';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { Curve, Dot, Drawing, GridLines, type Plot, YLabels } from './drawing';
import { isFiniteNumber, type Point, type Range, rangeOf, scale, spread } from './plot';

interface FillLinePoint {
  value: number;
  /** Under the point. */
  label?: string;
  /** Draws a dot on it. */
  marker?: boolean;
}

export interface XeltoFillLineChartProps {
  data: readonly FillLinePoint[];
  /** Left, middle and right. */
  strokeColors?: readonly [string, string, string];
  fillColorTop?: string;
  fillColorBottom?: string;
  height?: number;
  showGrid?: boolean;
  showXLabels?: boolean;
  showYLabels?: boolean;
  /**
   * An index into data, gaps included. The default of -1, like any index outside the data, shows
   * no focus.
   */
  focusedIndex?: number;
  onIndexPress?: (at: number) => void;
  formatFocusedValue?: (value: number) => string;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/**
 * In the drawing's own units. The limits of 100 and 300 in Focus are a quarter of this from either
 * end and must change with it.
 */
const WIDTH = 400;
const STROKES = ['#29D4C6', '#8E7BF0', '#DF2063'] as const;

/** Whole tens around the values and zero. */
function tensAround(values: Iterable<unknown>): Range {
  const [low, high] = rangeOf(values);
  // Values from 23 to 87 give 0 to 90, and a lowest value of -12 gives -20. When the highest is 0
  // the upper end becomes 100, since a range from 0 to 0 could not be scaled.
  return [Math.floor(Math.min(0, low) / 10) * 10, Math.ceil(high / 10) * 10 || 100];
}

/** The colour of the third of the chart in which a point stands. */
function bandColor(at: number, count: number, colors: readonly [string, string, string]) {
  const place = spread(at, count, 0, 1);
  // A place of 0.25 takes the first colour, 0.5 the second and 0.75 the third.
  return colors[place <= 0.33 ? 0 : place <= 0.66 ? 1 : 2];
}

/**
 * The fill colours default to entries of strokeColors, so that parameter has to be destructured
 * before them.
 */
export function XeltoFillLineChart({
  data,
  strokeColors = STROKES,
  fillColorTop = strokeColors[2],
  fillColorBottom = strokeColors[0],
  height = 200,
  showGrid = true,
  showXLabels = true,
  showYLabels = true,
  focusedIndex = -1,
  onIndexPress,
  formatFocusedValue = String,
  theme: themeName,
  style,
}: XeltoFillLineChartProps) {
  useLocale();
  const theme = useXeltoTheme(themeName);
  const dark = theme.name === 'dark';
  const labelled = showXLabels && data.some(({ label }) => label);
  // Room is kept only for labels that are drawn: at height 200 the plot ends at 180 with labels
  // below and at 198 without.
  const plot: Plot = {
    left: showYLabels ? 30 : 8,
    right: WIDTH,
    top: 0,
    bottom: height - (labelled ? 20 : 2),
  };
  const [low, high] = tensAround(data.map(({ value }) => value));
  // The bottom comes first because y grows downwards in SVG: the low end of the range belongs at
  // the larger y.
  const y = scale([low, high], plot.bottom, plot.top);
  const x = (at: number) => spread(at, data.length, plot.left, plot.right);
  const pointAt = (at: number): Point => {
    // The curve and the dots leave out values that aren't finite, so the 0 serves only a focus set
    // on such a gap.
    const value = data[at]?.value;
    return [x(at), y(isFiniteNumber(value) ? value : 0)];
  };
  const colorAt = (at: number) => bandColor(at, data.length, strokeColors);
  const label = { fill: theme.textSubtle, fontSize: 11 };
  const focused = data[focusedIndex];
  // Five labels from top to bottom, to match the five grid lines. A range of 0 to 90 gives 90, 68,
  // 45, 23 and 0: the text is rounded, not the line's place.
  const rows = [0, 1, 2, 3, 4].map((row) => String(Math.round(high - ((high - low) * row) / 4)));
  return (
    <Drawing width={WIDTH} height={height} style={style}>
      {showGrid && (
        <GridLines
          {...plot}
          count={5}
          color={dark ? 'rgba(255,255,255,0.07)' : 'rgba(163,177,198,0.28)'}
          dash="3 5"
        />
      )}
      {showYLabels && <YLabels {...label} labels={rows} plot={plot} x={plot.left - 6} drop={4} />}
      <Curve
        points={data.flatMap(({ value }, at) => (isFiniteNumber(value) ? [pointAt(at)] : []))}
        plot={plot}
        colors={strokeColors}
        width={3.5}
        area={[
          { color: fillColorTop, opacity: 0.35 },
          { color: fillColorBottom, opacity: 0.03 },
        ]}
      />
      {data.map(
        ({ marker, value }, at) =>
          marker &&
          isFiniteNumber(value) && (
            <Dot key={x(at)} at={pointAt(at)} radius={5} inner={2} color={colorAt(at)} />
          ),
      )}
      {showXLabels &&
        data.map(
          (point, at) =>
            point.label && (
              <DataSvgText
                {...label}
                key={x(at)}
                x={x(at)}
                y={plot.bottom + 16}
                textAnchor="middle"
              >
                {point.label}
              </DataSvgText>
            ),
        )}
      {focused && (
        <Focus
          at={pointAt(focusedIndex)}
          bottom={plot.bottom}
          color={colorAt(focusedIndex)}
          text={formatFocusedValue(isFiniteNumber(focused.value) ? focused.value : 0)}
        />
      )}
      {onIndexPress &&
        data.map((_, at) => {
          // Each strip reaches halfway to its neighbours, and the outer ones to the plot's edges.
          // Points at 30, 215 and 400 give borders at 122.5 and 307.5. The strips are drawn last,
          // above everything else, so that they receive the press.
          const left = at === 0 ? plot.left : (x(at - 1) + x(at)) / 2;
          const right = at === data.length - 1 ? plot.right : (x(at) + x(at + 1)) / 2;
          return (
            <Rect
              key={left}
              x={left}
              y={plot.top}
              width={right - left}
              height={plot.bottom - plot.top}
              fill="transparent"
              onPress={() => onIndexPress(at)}
            />
          );
        })}
    </Drawing>
  );
}

interface FocusProps {
  at: Point;
  bottom: number;
  color: string;
  text: string;
}

/** A point with its value in a bubble, which stays inside the drawing. */
function Focus({ at: [x, y], bottom, color, text }: FocusProps) {
  // An estimate, as the text is not measured: 8 units for each character and 16 for the padding,
  // so '87' gets 32.
  const width = 8 * text.length + 16;
  // The text sits 16 above the point, but moves below it when too near the top: y 20 would give 4,
  // so it becomes 42.
  const baseline = y - 16 < 10 ? y + 22 : y - 16;
  // Near the right end the bubble ends at the point, near the left it starts there, and otherwise
  // it is centred. At x 350 a width of 32 covers 318 to 350.
  const left = x > 300 ? x - width : x < 100 ? x : x - width / 2;
  return (
    <>
      <Line
        x1={x}
        x2={x}
        y1={0}
        y2={bottom}
        stroke={color}
        strokeWidth={1.5}
        strokeDasharray="3 4"
        opacity={0.6}
      />
      <Dot at={[x, y]} radius={8} inner={3.5} color={color} opacity={0.9} />
      <Rect
        x={left}
        y={baseline - 13}
        width={width}
        height={17}
        rx={8}
        fill={color}
        opacity={0.92}
      />
      <DataSvgText
        x={left + width / 2}
        y={baseline}
        fontSize={12}
        fontWeight="700"
        textAnchor="middle"
        fill="#FFFFFF"
      >
        {text}
      </DataSvgText>
    </>
  );
}
