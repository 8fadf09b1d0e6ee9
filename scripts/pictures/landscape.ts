import { disc, gradient, line, type Point, random } from './draw.ts';

export const SIZE: Point = [1200, 675];
const [WIDTH, HEIGHT] = SIZE;

/** A mountain line across the picture, rougher with each halving of its pieces. */
export function ridgeLine(seed: number, level: number, relief: number): Point[] {
  const next = random(seed);
  let heights = [level + (next() - 0.5) * relief, level + (next() - 0.5) * relief];
  for (let spread = relief; heights.length < 66; spread *= 0.52) {
    heights = heights.flatMap((height, index) => {
      const after = heights[index + 1];
      return after === undefined
        ? [height]
        : [height, (height + after) / 2 + (next() - 0.5) * spread];
    });
  }
  return heights.map((height, index) => [(index * WIDTH) / (heights.length - 1), height]);
}

/** Where a ridge stands at a place across the picture. */
export function heightAt(ridge: Point[], x: number): number {
  const after = ridge.findIndex(([at]) => at >= x);
  const next = after < 0 ? ridge.length - 1 : Math.max(1, after);
  const [[x1, y1] = [0, 0], [x2, y2] = [1, 0]] = ridge.slice(next - 1, next + 1);
  return y1 + ((y2 - y1) * (x - x1)) / (x2 - x1);
}

/** The land below a line, paler towards its foot as if mist lay there. */
export const land = (top: Point[], colour: string, mist: string): string =>
  gradient(
    [
      [0, colour],
      [1, mist],
    ],
    (fill) => `<path d="${line(top)}V${HEIGHT}H0Z" fill="${fill}"/>`,
  );

export interface Mood {
  sky: [top: string, middle: string, horizon: string];
  sun: Point;
  light: string;
  /** From the farthest ridge to the nearest. */
  ridges: string[];
  mist: string;
  seed: number;
}

export const sky = ({ sky: [top, middle, horizon], sun, light }: Mood): string =>
  gradient(
    [
      [0, top],
      [0.45, middle],
      [0.8, horizon],
    ],
    (fill) => `<rect width="${WIDTH}" height="${HEIGHT}" fill="${fill}"/>`,
  ) +
  gradient(
    [
      [0, light, 0.7],
      [0.2, light, 0.36],
      [0.45, light, 0.14],
      [0.7, light, 0.04],
      [1, light, 0],
    ],
    (fill) => disc(sun, 520, fill),
    'radial',
  ) +
  disc(sun, 46, light, 0.9);

/** Sky, sun and ridges, the nearest one lowest. */
export function mountains(mood: Mood, level = 300): string {
  const { ridges, mist, seed } = mood;
  const layers = ridges.map((colour, index) =>
    land(ridgeLine(seed + index * 13, level + index * 72, 190 - index * 28), colour, mist),
  );
  return sky(mood) + layers.join('');
}
