/*
 * Draws a fixed miniature for a kind of chart; no real data is involved. `drawing` picks the shape
 * by `chartType`: a line, a ring, horizontal bars or columns, with a plain set of columns for
 * types it doesn't know. All shapes share one 80 by 40 coordinate space, which the `Svg` scales to
 * the size asked for.
 */
import Svg, { Circle, G, Path, Rect } from 'react-native-svg';

interface DSChartThumbProps {
  chartType: string;
  color: string;
  /**
   * The picture keeps its proportions inside this box: at the default 40 by 32 it is scaled by 0.5
   * to 40 by 20 and centred, with 6 free above and below.
   */
  width?: number;
  height?: number;
}

/**
 * The foot of the columns and of the area under a line, equal to the height of the view box.
 */
const BOTTOM = 40;

interface LineDrawing {
  line: string;
  /** Where the line ends: the area under it is closed from there. */
  area?: { from: number; to: number; opacity: number };
  dot: readonly [x: number, y: number, radius: number, inner: number];
}

/**
 * Each `dot` repeats a point of its own `line`, and the `area` ends repeat the x of the first and
 * last points, so they have to be changed together. A drawing without `area` is a bare line.
 */
const lines: Record<string, LineDrawing> = {
  pmc_report: {
    line: 'M4 32L18 26L28 29L40 18L52 22L64 10L76 13',
    area: { from: 4, to: 76, opacity: 0.18 },
    dot: [76, 13, 3.5, 1.5],
  },
  power_profile: {
    line: 'M4 5C10 7 18 11 30 18C44 26 58 32 76 36',
    area: { from: 4, to: 76, opacity: 0.2 },
    dot: [4, 5, 4, 2],
  },
  time_in_zone: {
    line: 'M4 30L16 22L26 32L38 14L50 24L60 11L74 18',
    dot: [38, 14, 3.5, 1.5],
  },
};

/** Its left edge, its height, and how strong its colour is, or a colour of its own. */
type Column = readonly [x: number, height: number, paint: number | string];

const columns: Record<string, { width: number; bars: readonly Column[] }> = {
  fitness_summery_chart: {
    width: 10,
    bars: [
      [4, 24, 0.55],
      [18, 32, 1],
      [32, 20, 0.68],
      [46, 34, 0.9],
      [60, 28, 0.75],
    ],
  },
  periodic_chart: {
    width: 12,
    bars: [
      [4, 14, '#7EC6F5'],
      [18, 24, '#42B883'],
      [32, 30, '#F5B740'],
      [46, 22, '#FF8A4A'],
      [60, 34, '#DF2063'],
    ],
  },
};

/**
 * Taken when `columns` has no entry for the type, so an unknown chart still gets a picture.
 */
const otherColumns = {
  width: 12,
  bars: [
    [10, 25, 0.7],
    [26, 32, 1],
    [42, 20, 0.6],
    [58, 28, 0.85],
  ] satisfies Column[],
};

/**
 * Top edge, length and opacity of each bar. The top edge is also the React key and must differ.
 */
const rows = [
  [2, 58, 1],
  [15, 42, 0.7],
  [28, 24, 0.45],
] as const;

/** A small picture of what a chart looks like. */
export const DSChartThumb = ({ chartType, color, width = 40, height = 32 }: DSChartThumbProps) => (
  <Svg aria-hidden width={width} height={height} viewBox="0 0 80 40">
    {drawing(chartType, color)}
  </Svg>
);

function drawing(chartType: string, color: string) {
  const line = lines[chartType];
  if (line) return <LineThumb {...line} color={color} />;
  if (chartType === 'fitness_summery_report') return <RingThumb color={color} />;
  if (chartType === 'nutrition_chart') {
    return rows.map(([y, width, opacity]) => (
      <Rect key={y} x={6} y={y} width={width} height={9} rx={4.5} fill={color} opacity={opacity} />
    ));
  }
  const { width, bars } = columns[chartType] ?? otherColumns;
  // SVG counts y downwards, so a column starts at `BOTTOM` less its height: one of 32 starts at 8
  // and ends at 40.
  return bars.map(([x, tall, paint]) => (
    <Rect
      key={x}
      x={x}
      y={BOTTOM - tall}
      width={width}
      height={tall}
      rx={3}
      {...(typeof paint === 'string' ? { fill: paint } : { fill: color, opacity: paint })}
    />
  ));
}

const stroke = { fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

/**
 * The area reuses the line's path and closes it along the bottom: for ends 4 and 76 it adds `L76
 * 40L4 40Z`. It is drawn first, so that the line and the dot lie on top.
 */
const LineThumb = ({
  line,
  area,
  dot: [x, y, radius, inner],
  color,
}: LineDrawing & { color: string }) => (
  <>
    {area && (
      <Path
        d={`${line}L${area.to} ${BOTTOM}L${area.from} ${BOTTOM}Z`}
        fill={color}
        opacity={area.opacity}
      />
    )}
    <Path {...stroke} d={line} stroke={color} strokeWidth={2.5} />
    <Circle cx={x} cy={y} r={radius} fill={color} />
    <Circle cx={x} cy={y} r={inner} fill="#1A1E2A" />
  </>
);

/**
 * A radius of 16 gives a circumference of about 100.5, so the dash of 72 covers some 72% and the
 * gap of 29 takes the rest without a second dash. The rotation moves the start from the right to
 * the top.
 */
const RingThumb = ({ color }: { color: string }) => (
  <G {...stroke} stroke={color} strokeWidth={5}>
    <Circle cx={40} cy={22} r={16} opacity={0.2} />
    <Circle cx={40} cy={22} r={16} strokeDasharray="72 29" transform="rotate(-90 40 22)" />
    <Path d="M38 20L40 24L44 16" strokeWidth={2} />
  </G>
);
