import { catmullRom } from '#/design/kit/plot';

/** In the drawing; y grows downwards. */
export interface PlotPoint {
  x: number;
  y: number;
}

/**
 * Phones end the app over a path with a number that is none, so such points are left out; the line
 * breaks there.
 */
function runsOf(points: readonly PlotPoint[]): (readonly PlotPoint[])[] {
  const isReal = ({ x, y }: PlotPoint) => Number.isFinite(x) && Number.isFinite(y);
  if (points.every(isReal)) return points.length > 0 ? [points] : [];
  const runs: PlotPoint[][] = [];
  let run: PlotPoint[] | undefined;
  for (const point of points) {
    if (!isReal(point)) run = undefined;
    else if (run) run.push(point);
    else runs.push((run = [point]));
  }
  return runs;
}

const broken = (write: (run: readonly PlotPoint[]) => string) => (points: readonly PlotPoint[]) =>
  runsOf(points).map(write).join(' ');

const straightRun = (run: readonly PlotPoint[]): string =>
  run.map(({ x, y }, at) => `${at ? 'L' : 'M'}${x},${y}`).join(' ');

/** The slope in each point, such that the curve turns only where the values do. */
function slopesOf(run: readonly PlotPoint[]): number[] | undefined {
  const secants: number[] = [];
  for (let at = 1; at < run.length; at += 1) {
    const [from, to] = [run[at - 1], run[at]] as [PlotPoint, PlotPoint];
    if (!(to.x > from.x)) return undefined;
    secants.push((to.y - from.y) / (to.x - from.x));
  }
  const slopes = secants.map((secant, at) => {
    const before = secants[at - 1] ?? secant;
    return before * secant <= 0 ? 0 : (before + secant) / 2;
  });
  slopes.push(secants.at(-1) as number);
  secants.forEach((secant, at) => {
    const [leaving, arriving] = [slopes[at], slopes[at + 1]] as [number, number];
    const steepness = Math.sqrt(leaving ** 2 + arriving ** 2) / Math.abs(secant);
    if (!(steepness > 3)) return;
    slopes[at] = (leaving * 3) / steepness;
    slopes[at + 1] = (arriving * 3) / steepness;
  });
  return slopes;
}

function monotoneRun(run: readonly PlotPoint[]): string {
  const slopes = run.length > 2 ? slopesOf(run) : undefined;
  if (!slopes) return straightRun(run);
  let [from] = run as [PlotPoint];
  let path = `M${from.x},${from.y}`;
  for (let at = 1; at < run.length; at += 1) {
    const to = run[at] as PlotPoint;
    const third = (to.x - from.x) / 3;
    const leaving = from.y + (slopes[at - 1] as number) * third;
    const arriving = to.y - (slopes[at] as number) * third;
    path += ` C${from.x + third},${leaving} ${to.x - third},${arriving} ${to.x},${to.y}`;
    from = to;
  }
  return path;
}

export const straightPath = broken(straightRun);

/** A smooth curve that never goes beyond its points: no false peaks between two days. */
export const monotonePath = broken(monotoneRun);

/** A rounder curve, which may swing a little beyond its points. */
export const smoothPath = broken((run) =>
  run.length < 2 ? straightRun(run) : catmullRom(run.map(({ x, y }) => [x, y])),
);

/** What lies between the line and a height, run by run. */
export const areaUnder = (
  line: (points: readonly PlotPoint[]) => string,
  points: readonly PlotPoint[],
  base: number,
): string =>
  runsOf(points)
    .filter((run) => run.length > 1)
    .map((run) => `${line(run)} L${run.at(-1)?.x},${base} L${run[0]?.x},${base} Z`)
    .join(' ');

/** The first place in an ascending list whose value isn't below the one given. */
export function firstFrom<Item>(
  items: readonly Item[],
  value: number,
  read: (item: Item) => number,
): number {
  let low = 0;
  let high = items.length;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if (read(items[middle] as Item) < value) low = middle + 1;
    else high = middle;
  }
  return low;
}

/**
 * What is to be drawn of ascending points while only a part of their axis is seen: a neighbour on
 * either side, so that the line runs out of the plot and doesn't begin inside.
 */
export function pointsWithin<Item extends { x: number }>(
  points: readonly Item[],
  [start, end]: readonly [number, number],
): readonly Item[] {
  const first = firstFrom(points, start, ({ x }) => x) - 1;
  const last = firstFrom(points, end, ({ x }) => x);
  return first <= 0 && last >= points.length - 1
    ? points
    : points.slice(Math.max(0, first), last + 1);
}

/** A line through any number of values, no finer than can be seen. */
export const densePath = (points: readonly PlotPoint[]): string =>
  runsOf(points)
    .map((run) => straightRun(thinPoints(run)))
    .join(' ');

/** No more points than can be told apart: the lowest and the highest of each unit of width. */
export function thinPoints(points: readonly PlotPoint[]): readonly PlotPoint[] {
  const [first] = points;
  const last = points.at(-1);
  if (!first || !last || points.length <= 2 * (last.x - first.x + 1)) return points;
  const thin: PlotPoint[] = [];
  let low = first;
  let high = first;
  const close = () => {
    if (low === high) thin.push(low);
    else if (low.x <= high.x) thin.push(low, high);
    else thin.push(high, low);
  };
  for (const point of points) {
    if (Math.floor(point.x) !== Math.floor(low.x)) {
      close();
      low = high = point;
    } else if (point.y < low.y) low = point;
    else if (point.y >= high.y) high = point;
  }
  close();
  return thin;
}
