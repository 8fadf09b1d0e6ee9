import { Defs, Path } from 'react-native-svg';
import { DrawingGradient, useDrawingId } from '#/design/kit/drawing';
import { clamp } from '#/platform/clamp';

export interface Bar {
  x: number;
  width: number;
  top: number;
  bottom: number;
}

/** The radii of its upper and lower corners. */
type Corners = readonly [top: number, bottom: number];

function barPath({ x, width, top, bottom }: Bar, [above, below]: Corners): string {
  const room = Math.min(width / 2, Math.abs(bottom - top));
  const [a, b] = [Math.min(above, room), Math.min(below, room)];
  const right = x + width;
  const corner = (radius: number, toX: number, toY: number) =>
    radius > 0 ? `A${radius},${radius} 0 0 1 ${toX},${toY}` : '';
  return (
    `M${x},${bottom - b}V${top + a}${corner(a, x + a, top)}H${right - a}${corner(a, right, top + a)}` +
    `V${bottom - b}${corner(b, right - b, bottom)}H${x + b}${corner(b, x, bottom - b)}Z`
  );
}

const isDrawn = ({ x, width, top, bottom }: Bar): boolean =>
  Number.isFinite(x + width + top + bottom) && width > 0 && bottom > top;

/** All bars of a colour are one shape: a drawing of a year is then as quick as one of a week. */
export const barsPath = (bars: readonly Bar[], corners: Corners = [0, 0]): string =>
  bars
    .filter(isDrawn)
    .map((bar) => barPath(bar, corners))
    .join('');

/** Bars on one ground, a path for each height: there are no more of those than the chart is high. */
export const pathsByHeight = (bars: readonly Bar[], corners: Corners): string[] =>
  Object.values(Object.groupBy(bars, ({ top }) => Math.round(top))).map((equal = []) =>
    barsPath(equal, corners),
  );

/** Stacks of bars, the first value of each at the bottom: a path for each place in the stacks. */
export function stackPaths(
  stacks: readonly { x: number; width: number; values: readonly number[] }[],
  height: (value: number) => number,
  bottom: number,
  radius = 4,
): string[] {
  const paths: string[] = [];
  for (const { x, width, values } of stacks) {
    const filled = values.flatMap((value, at) => (value > 0 ? [at] : []));
    let base = bottom;
    for (const at of filled) {
      const top = base - height(values[at] ?? 0);
      // Only the outer corners of the whole stack are round.
      const corners = [at === filled.at(-1) ? radius : 0, at === filled[0] ? radius : 0] as const;
      paths[at] = (paths[at] ?? '') + barsPath([{ x, width, top, bottom: base }], corners);
      base = top;
    }
  }
  return Array.from(paths, (path) => path ?? '');
}

export const dotsPath = (points: readonly { x: number; y: number }[], radius: number): string =>
  points
    .filter(({ x, y }) => Number.isFinite(x + y))
    .map(
      ({ x, y }) =>
        `M${x - radius},${y}a${radius},${radius} 0 1 0 ${2 * radius},0a${radius},${radius} 0 1 0 ${-2 * radius},0Z`,
    )
    .join('');

/** Of dots that stand side by side without hiding the line between them. */
export function dotRadius(points: readonly { x: number }[], most: number): number {
  const room = (points.at(-1)?.x ?? 0) - (points[0]?.x ?? 0);
  return room > 0 ? clamp((room / points.length) * 0.4, 1, most) : most;
}

export interface Ring {
  x: number;
  y: number;
  inner: number;
  outer: number;
}

/** A part of a ring, from one share of the whole turn to another; the turn begins at the top. */
export function ringPath({ x, y, inner, outer }: Ring, from: number, to: number): string {
  // A full turn would end where it begins, and draw nothing.
  const end = Math.min(to, from + 0.99999);
  const at = (radius: number, share: number) => {
    const angle = (share - 0.25) * 2 * Math.PI;
    return `${x + radius * Math.cos(angle)},${y + radius * Math.sin(angle)}`;
  };
  const long = end - from > 0.5 ? 1 : 0;
  return (
    `M${at(outer, from)}A${outer},${outer} 0 ${long} 1 ${at(outer, end)}` +
    `L${at(inner, end)}A${inner},${inner} 0 ${long} 0 ${at(inner, from)}Z`
  );
}

/** The share of the turn at which a finger meets the ring; nothing in its hole or beside it. */
export function ringShareAt({ x, y, inner, outer }: Ring, atX: number, atY: number) {
  const distance = Math.hypot(atX - x, atY - y);
  if (!(distance >= inner && distance <= outer)) return undefined;
  return (Math.atan2(atY - y, atX - x) / (2 * Math.PI) + 1.25) % 1;
}

interface MarksProps {
  path: string;
  /** A colour or a gradient. */
  fill: string;
  opacity?: number;
}

export const Marks = ({ path, fill, opacity }: MarksProps) =>
  path === '' ? null : <Path d={path} fill={fill} fillOpacity={opacity} />;

interface FadedMarksProps {
  /** A path for each mark, or for marks that begin and end at the same heights. */
  paths: readonly string[];
  color: string;
  /** At the bottom of each mark, which has its full colour at the top. */
  opacity: number;
}

export function FadedMarks({ paths, color, opacity }: FadedMarksProps) {
  const id = useDrawingId();
  return (
    <>
      <Defs>
        <DrawingGradient id={id} stops={[{ color }, { color, opacity }]} />
      </Defs>
      {paths.filter(Boolean).map((path) => (
        <Marks key={path} path={path} fill={`url(#${id})`} />
      ))}
    </>
  );
}

interface CutMarksProps {
  path: string;
  color: string;
}

/** What isn't whole yet, or no longer: little more than its outline. */
export const CutMarks = ({ path, color }: CutMarksProps) =>
  path === '' ? null : <Path d={path} fill={color} fillOpacity={0.15} stroke={color} />;
