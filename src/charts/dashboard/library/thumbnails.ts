/*
 * Turns the kind of a chart into a small drawing, given as a list of shapes that hold path text
 * and colour names rather than real colours. Short helpers build lines, curves, dots and boxes
 * from compact coordinates, and the pictures combine them on one small field. Heights count
 * upwards from a common bottom while y grows downwards, so tops come from subtraction. A list is
 * put together when it is asked for, and only the bars look at the metric.
 */
import { type Bar, barsPath, dotsPath, ringPath } from '#/charts/render/kit/marks';
import { type PlotPoint, smoothPath, straightPath } from '#/charts/render/kit/paths';

export type ShapeColor = 'accent' | 'pink' | 'purple' | 'blue' | 'teal' | 'gold' | 'muted' | 'grid';

/** One part of a small picture, which is 120 units wide and 64 high. */
export interface Shape {
  path: string;
  fill?: ShapeColor;
  stroke?: ShapeColor;
  width?: number;
  opacity?: number;
  dash?: string;
}

/**
 * The y on which columns stand: a height of 22 gives a top at 56 - 22 = 34.
 */
const BOTTOM = 56;

/** From "10,20 30,40". */
const places = (text: string): PlotPoint[] =>
  text.split(' ').map((place) => {
    // A missing coordinate becomes 0, but text that isn't a number becomes NaN and goes on into
    // the path, since defaults only replace undefined.
    const [x = 0, y = 0] = place.split(',').map(Number);
    return { x, y };
  });

const line = (stroke: ShapeColor, corners: string, width = 2, dash?: string): Shape => ({
  path: straightPath(places(corners)),
  stroke,
  width,
  dash,
});

const curve = (stroke: ShapeColor, through: string, width: number): Shape => ({
  path: smoothPath(places(through)),
  stroke,
  width,
});

const dots = (fill: ShapeColor, at: string, radius = 2): Shape => ({
  path: dotsPath(places(at), radius),
  fill,
});

/**
 * Gives two shapes, so callers spread the result; the dots follow the line in the list and have
 * its color.
 */
const dotted = (color: ShapeColor, corners: string, radius = 2, width = 2): Shape[] => [
  line(color, corners, width),
  dots(color, corners, radius),
];

const box = (x: number, top: number, width: number, height: number): Bar => ({
  x,
  top,
  width,
  bottom: top + height,
});

/**
 * All the bars go into one path, so they share one fill and one opacity; bars of different colors
 * need separate calls.
 */
const boxes = (fill: ShapeColor, bars: readonly Bar[], opacity?: number): Shape => ({
  path: barsPath(bars, [1.5, 1.5]),
  fill,
  opacity,
});

/** Columns side by side, from the baseline up. */
const columns = (heights: readonly number[], x = 12, width = 10): Bar[] =>
  heights.map((height, at) => box(x + 17 * at, BOTTOM - height, width, height));

const rule = (y: number): Shape => line('grid', `8,${y} 114,${y}`, 0.8);

/**
 * The left and the lower axis in one stroke. Several pictures hold this same object, so it must
 * not be changed in place.
 */
const BASELINE = line('grid', '8,8 8,56 114,56', 0.8);

/** From the bottom up, week by week. */
const ZONES: readonly (readonly [ShapeColor, readonly number[]])[] = [
  ['blue', [15, 21, 12, 18, 23, 15]],
  ['teal', [11, 9, 13, 13, 8, 10]],
  ['accent', [9, 6, 7, 8, 6, 5]],
  ['gold', [3, 8, 4, 6, 4, 3]],
];

/**
 * Stacks the zones by remembering how high each column has grown, which makes the order of ZONES
 * the order from bottom to top.
 */
function zoneColumns(): Shape[] {
  // Made anew for each call because the loop below writes to it; kept between calls, the columns
  // would go on climbing. Its length comes from the first zone, so the others need as many weeks.
  const tops = ZONES[0]?.[1].map(() => BOTTOM) ?? [];
  return ZONES.map(([color, heights]) => {
    const bars = heights.map((height, at) => {
      // In the first column the tops are 56 - 15 = 41 for blue, then 30 for teal, 21 for accent
      // and 18 for gold.
      const top = (tops[at] ?? 0) - height;
      tops[at] = top;
      return box(12 + 17 * at, top, 10, height);
    });
    return boxes(color, bars);
  });
}

const RING = { x: 35, y: 32, inner: 17, outer: 25 };
/**
 * Start and end of a share as parts of the whole ring, here 70, 19 and 11 percent. A share begins
 * where the one before ends, so moving a border means changing two numbers.
 */
const SHARES: readonly (readonly [ShapeColor, number, number])[] = [
  ['accent', 0, 0.7],
  ['pink', 0.7, 0.89],
  ['blue', 0.89, 1],
];

const WEEKS = [22, 31, 36, 27, 38, 44];
const PAIRS = [31, 40, 26, 35];

/**
 * Functions rather than finished lists, so that bars can read BAR_COLORS, which is declared
 * further down and is only set once the module has run. The satisfies check keeps the exact keys,
 * from which ThumbnailKind is made.
 */
const PICTURES = {
  pmc: () => [
    rule(40),
    rule(52),
    curve('accent', '8,33 30,30 55,24 80,20 114,12', 1.6),
    curve('pink', '8,24 28,30 48,18 70,27 92,13 114,15', 1.6),
    curve('teal', '8,51 45,48 80,52 114,49', 1.6),
  ],
  annual: () => [
    BASELINE,
    { path: barsPath(columns(WEEKS), [1.5, 1.5]), stroke: 'blue', width: 1 } as const,
    boxes(
      'pink',
      columns(
        WEEKS.map((height) => 0.75 * height),
        14,
        6,
      ),
      0.55,
    ),
    line('blue', '10,38 30,32 50,29 70,25 90,19 112,12', 1.6, '3 3'),
    line('accent', '10,40 30,35 50,30 70,31 90,23 112,18'),
  ],
  curve: () => {
    // Needed twice: as the stroke itself, and closed along y 55 as the pale area below it. The dot
    // at 42,30 repeats the third of these places, so the two must move together.
    const falling = smoothPath(places('10,9 24,22 42,30 75,40 113,48'));
    return [
      BASELINE,
      curve('pink', '10,14 26,28 48,37 80,46 113,52', 1.5),
      { path: `${falling} L113,55 L10,55 Z`, fill: 'accent', opacity: 0.1 } as const,
      { path: falling, stroke: 'accent', width: 2.4 } as const,
      dots('accent', '42,30', 2.8),
    ];
  },
  // Eight bands, 6 high, fill y 8 to 56 and grow from opacity 0.04 to 0.18. The muted bar of a
  // pair is 5 shorter but ends on the same baseline: for 31 its top is 61 - 31 = 30 and its height
  // 26, which makes 56.
  powerProfile: () => [
    ...Array.from({ length: 8 }, (_, at) =>
      boxes('purple', [box(8, 8 + 6 * at, 106, 6)], 0.04 + 0.02 * at),
    ),
    boxes(
      'accent',
      PAIRS.map((height, at) => box(15 + 25 * at, BOTTOM - height, 7, height)),
    ),
    boxes(
      'muted',
      PAIRS.map((height, at) => box(24 + 25 * at, 61 - height, 7, height - 5)),
      0.5,
    ),
    BASELINE,
  ],
  runningLine: () => [
    BASELINE,
    ...dotted('pink', '10,14 30,20 50,26 70,36 90,43 112,48'),
    line('blue', '10,18 30,23 50,28 70,33 90,39 112,45', 1.5),
  ],
  ftp: () => [
    boxes('muted', [box(9, 7, 28, 5), box(83, 7, 28, 5)], 0.25),
    boxes('blue', [box(46, 6, 28, 7)], 0.8),
    line('muted', '8,37 114,37', 1, '3 3'),
    ...dotted('blue', '10,47 28,39 47,43 67,28 88,31 112,23'),
  ],
  durability: () => [BASELINE, ...dotted('purple', '10,17 30,18 50,21 70,29 90,35 112,47', 2, 2.3)],
  reserve: () => [
    boxes('muted', [box(9, 7, 25, 5), box(85, 7, 25, 5)], 0.3),
    boxes('pink', [box(47, 7, 25, 5)], 0.7),
    rule(20),
    rule(56),
    line('pink', '10,22 22,23 32,46 45,29 57,23 67,51 81,34 91,23 102,43 113,30', 2.2),
  ],
  zones: () => [BASELINE, ...zoneColumns()],
  // The ring comes first, then a legend row for each share, 13 apart. A legend bar starts 2 above
  // its dot's center and is 4 high, so both share a middle; the bars shorten from 28 to 23 and 18.
  donut: () => [
    ...SHARES.map(([fill, from, to]) => ({ path: ringPath(RING, from, to), fill })),
    ...SHARES.flatMap(([color], at) => [
      dots(color, `72,${19 + 13 * at}`, 2.5),
      boxes('muted', [box(80, 17 + 13 * at, 28 - 5 * at, 4)], 0.4),
    ]),
  ],
  readiness: () => [
    boxes('accent', [box(7, 10, 50, 45), box(63, 10, 50, 45)], 0.08),
    boxes('muted', [box(12, 16, 18, 3), box(68, 16, 18, 3)], 0.5),
    line('accent', '12,45 20,40 28,42 36,32 44,35 52,26'),
    line('accent', '68,45 76,44 84,38 92,40 100,30 108,26'),
  ],
  peaks: () => [BASELINE, ...dotted('accent', '12,44 29,39 48,42 67,26 87,30 111,16', 2.4)],
  metrics: () => [BASELINE, ...dotted('blue', '12,19 31,25 50,21 70,31 90,29 111,40')],
  // A metric without a color of its own, or none at all, gives gold.
  bars: (metric) => [
    BASELINE,
    boxes(BAR_COLORS.get(metric) ?? 'gold', columns([22, 34, 43, 29, 46, 38])),
  ],
} satisfies Record<string, (metric: unknown) => Shape[]>;

/** Of the bars, by what they sum up. */
const BAR_COLORS = new Map<unknown, ShapeColor>([
  ['total_time', 'blue'],
  ['calories', 'accent'],
]);

export type ThumbnailKind = keyof typeof PICTURES;

/** What a chart looks like, at a glance. */
export const chartLibraryPreview = (kind: ThumbnailKind, metric?: unknown): Shape[] =>
  PICTURES[kind](metric);
