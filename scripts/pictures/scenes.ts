/*
 * Builds landscapes as SVG text, layer by layer: sky, ridges, ground with people, water, lanes,
 * trees. Functions return markup, and the order in which it is joined sets the depth, since SVG
 * paints later elements over earlier ones. An edge of ground is a list of points from `slope` or
 * `hills`; the same list can go to `ground`, `firs` and `road`, so that figures, trees and
 * markings follow one contour. Coordinates are those of `SIZE`, with y growing downwards.
 */
import { type Athlete, athlete, standing } from './athletes.ts';
import { WHITE } from './brand.ts';
import { gradient, line, type Point, panel, random, stroke } from './draw.ts';
import { heightAt, land, type Mood, ridgeLine, sky } from './landscape.ts';

/** Three times as wide as high. */
export const SIZE: Point = [1200, 400];
const [WIDTH, HEIGHT] = SIZE;

/**
 * The other moods here spread this one and replace what differs, so moving its sun moves theirs
 * too.
 */
export const day: Mood = {
  sky: ['#2F4A52', '#7FA0A0', '#E3D3B0'],
  sun: [210, 130],
  light: '#FFF1CF',
  ridges: ['#8CA39E', '#5E7872', '#3D544E'],
  mist: '#9FB3AB',
  seed: 5,
};
export const evening: Mood = {
  ...day,
  sky: ['#2A2F45', '#8A6A78', '#F0B98A'],
  light: '#FFE0B8',
  ridges: ['#8C7480', '#5E5567', '#3B3B50'],
  mist: '#A08A90',
  seed: 23,
};
export const winter: Mood = {
  ...day,
  sky: ['#3C5C78', '#9DBBD0', '#E8EEF0'],
  light: '#FFFFFF',
  ridges: ['#C3D3DE', '#A4BACA', '#86A2B6'],
  mist: '#E4ECF0',
  seed: 41,
};
export const forest: Mood = {
  ...day,
  sky: ['#23403A', '#6C9080', '#D4D8A8'],
  ridges: ['#6D8F7B', '#456855', '#2C4A3C'],
  mist: '#8CA68F',
  seed: 61,
};

export const DARK = '#121B1A';
const SNOW = '#F1F5F7';

/**
 * Ridges are painted from back to front, each lower and flatter than the one before. With `day`
 * and the default level the seeds are 5, 18 and 31, the levels 120, 175 and 230, the reliefs 130,
 * 105 and 80.
 */
export const scene = (mood: Mood, level = 120): string =>
  sky(mood) +
  mood.ridges
    .map((colour, index) =>
      land(
        ridgeLine(mood.seed + index * 13, level + index * 55, 130 - index * 25),
        colour,
        mood.mist,
      ),
    )
    .join('');

/** Somebody on a piece of ground: the middle between the feet, the height, the colour. */
type Someone = [kind: Athlete, x: number, height: number, colour?: string];

/** People stand on the edge of their ground, or `depth` in front of it, as beside water. */
export function ground(
  top: Point[],
  [colour, foot]: readonly [string, string],
  people: Someone[] = [],
  depth = 0,
): string {
  // Only the figures move down by `depth`; the land keeps its edge.
  const floor = top.map(([x, y]): Point => [x, y + depth]);
  const figures = people.map(([kind, x, height, shade = DARK]) =>
    standing(kind, floor, x, height, shade),
  );
  return land(top, colour, foot) + figures.join('');
}

export const slope = (from: number, to: number): Point[] => [
  [0, from],
  ...Array.from({ length: 24 }, (_, index): Point => {
    // Steps of 50 across, with a ripple of at most 5: from 300 to 200, the point at x 600 lies at
    // 250 - 4.9, about 245.
    const part = (index + 1) / 24;
    return [part * WIDTH, from + (to - from) * part + Math.sin(part * 9) * 5];
  }),
];

export const hills = (seed: number, level = 330, relief = 36): Point[] =>
  ridgeLine(seed, level, relief);

export const water = (top: number, colour: string, deep: string): string => {
  // Seeded with `top`, and drawn from in a fixed order: x, y, length, opacity. Another order of
  // these calls would change every glint.
  const next = random(top);
  const glints = Array.from({ length: 26 }, () => {
    const [x, y] = [next() * WIDTH, top + 10 + next() * (HEIGHT - top)];
    return stroke(`M${x.toFixed(0)} ${y.toFixed(0)}h${(20 + next() * 90).toFixed(0)}`, WHITE, {
      width: 2.5,
      opacity: 0.12 + next() * 0.25,
    });
  });
  return (
    gradient(
      [
        [0, colour],
        [1, deep],
      ],
      (fill) => panel([0, top], [WIDTH, HEIGHT - top], 0, `fill="${fill}"`),
    ) + glints.join('')
  );
};

export const lake = (top = 250): string => water(top, '#7FA3A8', '#27464F');

/** Lines that run away to the left, as the lanes of a track or a pool do. */
export const lanes = (colour: string, count: number, top: number, opacity = 0.75): string =>
  Array.from({ length: count }, (_, index) => {
    // Runs from 0 to 1, so `count` must be at least 2. For the pool's five lanes from 60, the
    // first stays at 60, and the last goes from 100 at the left to 460 at the right, widening the
    // gaps.
    const part = index / (count - 1);
    return stroke(
      `M-20 ${top + part * 40}L${WIDTH + 20} ${top + part * (HEIGHT - top + 60)}`,
      colour,
      {
        width: 2 + part * 5,
        opacity,
      },
    );
  }).join('');

export const pool = (): string =>
  water(0, '#58BBCB', '#1C7890') +
  lanes('#E8573F', 5, 60) +
  athlete('swimmer', [210, 250], 190, '#143845') +
  athlete('swimmer', [520, 170], 120, '#1A4A58');

export const firs = (top: Point[], seed: number, colour: string): string => {
  const next = random(seed);
  return Array.from({ length: 22 }, (_, index) => {
    const [x, height] = [index * 56 + next() * 40, 50 + next() * 70];
    // The foot sinks 8 below the edge, which helps to hide a gap under the flat base on sloping
    // ground.
    const foot = heightAt(top, x) + 8;
    return `<path d="M${x} ${foot - height}l${height * 0.24} ${height}h${-height * 0.48}Z" fill="${colour}"/>`;
  }).join('');
};

export const road = (top: Point[]): string =>
  stroke(line(top.map(([x, y]) => [x, y + 34])), WHITE, { width: 5, opacity: 0.7, dash: '46 34' });

/**
 * Each pair is a second argument for `ground`: the colour of the land, then that of its foot.
 */
export const ASPHALT = ['#39434A', '#242C31'] as const;
export const EARTH = ['#6A5340', '#3A2E26'] as const;
export const GRASS = ['#3F5B3E', '#24382A'] as const;
export const DRIFT = [SNOW, '#B9CBD6'] as const;
export const BRICK = ['#B8583F', '#8A3B2C'] as const;
export const SAND = ['#D9C08C', '#A98E5E'] as const;
/** How far from the water people stand. */
export const SHORE = 22;
