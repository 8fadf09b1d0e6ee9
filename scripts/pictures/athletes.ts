/*
 * Draws people at sport as SVG silhouettes in one colour. Each figure is data: a head and strokes
 * through a few points, in units that `drawn` turns into markup and its two callers scale by
 * height, 100 units being the full height. `athlete` puts a figure at a given place, while
 * `standing` reads the height of the ground under both feet and tilts the figure to match. As in
 * SVG, y grows downwards.
 */
import { disc, line, type Point, stroke } from './draw.ts';
import { heightAt } from './landscape.ts';

/** Figures of rounded limbs, about a hundred units high, facing right. */
interface Figure {
  /**
   * The middle of a disc with a radius of 7.5.
   */
  head: Point;
  /**
   * The width of the stroke comes first, then the points it passes through in order.
   */
  limbs: [width: number, ...points: Point[]][];
  /** Where it touches the ground, for those who stand on some. */
  feet?: [Point, Point];
  /**
   * Markup drawn after the limbs and the head, in the same colour.
   */
  extra?: (colour: string) => string;
}

/**
 * Takes the middle first and the colour later. With its middle at 79, a wheel reaches down to 79 +
 * 21 + 1.5 = 101.5, close to the cyclist's `feet` at 101.
 */
const wheel = (middle: Point) => (colour: string) =>
  `<circle cx="${middle[0]}" cy="${middle[1]}" r="21" fill="none" stroke="${colour}" stroke-width="3"/>`;

const figures = {
  runner: {
    head: [61, 9],
    limbs: [
      [15, [53, 28], [46, 50]],
      [11, [47, 52], [66, 61], [62, 82]],
      [6, [62, 84], [71, 85]],
      [11, [45, 53], [38, 75], [17, 78]],
      [6, [16, 78], [11, 70]],
      [7, [55, 25], [66, 40], [80, 33]],
      [7, [51, 26], [33, 36], [29, 51]],
    ],
    feet: [
      [60, 87],
      [73, 87],
    ],
  },
  cyclist: {
    head: [84, 14],
    limbs: [
      [14, [48, 42], [72, 27]],
      [7, [73, 28], [80, 43], [89, 46]],
      [10, [47, 45], [68, 56], [57, 80]],
      [5, [57, 82], [66, 83]],
      [3, [24, 79], [55, 79], [45, 50], [24, 79]],
      [3, [55, 79], [82, 52], [46, 55]],
      [3, [93, 79], [81, 45], [90, 46]],
    ],
    feet: [
      [24, 101],
      [93, 101],
    ],
    // The middles are those where the lines of the frame end; move them together.
    extra: (colour) => wheel([24, 79])(colour) + wheel([93, 79])(colour),
  },
  swimmer: {
    head: [72, 62],
    limbs: [
      [12, [58, 70], [22, 77]],
      [8, [58, 68], [66, 40], [92, 55]],
    ],
  },
  rower: {
    head: [46, 44],
    limbs: [
      [13, [42, 62], [34, 84]],
      [9, [35, 86], [54, 74], [66, 88]],
      [7, [43, 62], [58, 66], [72, 64]],
      [3, [66, 62], [102, 96]],
      [7, [0, 92], [118, 92]],
    ],
  },
  skier: {
    head: [66, 24],
    limbs: [
      [14, [60, 40], [42, 56]],
      [10, [42, 58], [60, 70], [48, 88]],
      [7, [60, 40], [72, 54], [84, 50]],
      [3, [84, 50], [40, 70]],
      [5, [18, 92], [86, 92], [94, 87]],
    ],
    feet: [
      [20, 93],
      [84, 93],
    ],
  },
  strider: {
    head: [58, 12],
    limbs: [
      [14, [52, 30], [45, 52]],
      [10, [46, 54], [62, 68], [60, 90]],
      [10, [44, 54], [34, 74], [16, 88]],
      [7, [53, 30], [68, 42], [78, 36]],
      [7, [50, 30], [34, 42], [24, 38]],
      [3, [78, 34], [68, 94]],
      [3, [24, 36], [4, 88]],
      [5, [42, 93], [88, 93], [95, 88]],
      [5, [0, 93], [30, 91]],
    ],
    feet: [
      [2, 94],
      [86, 94],
    ],
  },
  hiker: {
    head: [56, 10],
    limbs: [
      [14, [52, 28], [47, 52]],
      [16, [38, 28], [35, 46]],
      [10, [48, 54], [62, 70], [60, 92]],
      [10, [46, 54], [36, 74], [28, 92]],
      [7, [54, 30], [66, 44], [74, 40]],
      [3, [75, 36], [80, 94]],
      [5, [54, 94], [74, 94]],
      [5, [20, 94], [40, 94]],
    ],
    feet: [
      [20, 95],
      [78, 95],
    ],
  },
  skater: {
    head: [78, 34],
    limbs: [
      [14, [70, 46], [44, 48]],
      [11, [44, 50], [66, 64], [58, 86]],
      [11, [42, 50], [24, 66], [2, 76]],
      [7, [66, 48], [44, 36], [28, 40]],
      [4, [46, 91], [76, 91]],
      [4, [-8, 72], [6, 86]],
    ],
  },
  climber: {
    head: [52, 22],
    limbs: [
      [14, [48, 40], [42, 62]],
      [7, [50, 38], [64, 26], [70, 4]],
      [7, [46, 40], [60, 44], [70, 26]],
      [10, [43, 64], [60, 66], [66, 84]],
      [10, [41, 64], [46, 84], [64, 98]],
    ],
  },
} satisfies Record<string, Figure>;

/**
 * The names come from the data, as `satisfies` checks the figures without widening their keys to
 * any string. A new figure is thus a valid name at once.
 */
export type Athlete = keyof typeof figures;

/**
 * The annotation as `Figure` is needed to read `extra`, which most of the figures lack.
 */
const drawn = (kind: Athlete, colour: string): string => {
  const { head, limbs, extra }: Figure = figures[kind];
  const body = limbs.map(([width, ...points]) => stroke(line(points), colour, { width }));
  return `${body.join('')}${disc(head, 7.5, colour)}${extra?.(colour) ?? ''}`;
};

/**
 * The point is the lower left corner of the figure's 100 units: at a height of 50 and y of 200,
 * they span 150 to 200.
 */
export const athlete = (kind: Athlete, [x, y]: Point, height: number, colour: string): string =>
  `<g transform="translate(${x} ${y - height}) scale(${height / 100})">${drawn(kind, colour)}</g>`;

/** On the ground with both feet or wheels, whichever way it slopes. `x` is the middle between them. */
export function standing(
  kind: Athlete,
  ground: Point[],
  x: number,
  height: number,
  colour: string,
): string {
  // Figures without `feet` are placed as if they touched the ground at 0 and 100. The height of
  // the sole is read from the first foot alone, so both must be given the same.
  const {
    feet: [[left, sole], [right]] = [
      [0, 100],
      [100, 100],
    ],
  }: Figure = figures[kind];
  const scale = height / 100;
  // Half the distance between the feet in the picture. For a cyclist 116 high that is (93 − 24) /
  // 2 × 1.16, about 40, so the ground is read 40 to the left and right of `x`.
  const half = ((right - left) / 2) * scale;
  const [back, front] = [heightAt(ground, x - half), heightAt(ground, x + half)];
  // Positive where the ground falls to the right, which SVG turns clockwise: a drop of 10 over 80
  // gives about 7.1 degrees.
  const tilt = (Math.atan2(front - back, 2 * half) * 180) / Math.PI;
  const place = `translate(${x} ${(back + front) / 2}) rotate(${tilt.toFixed(2)}) scale(${scale})`;
  // Transforms apply from right to left. The point between the feet moves to the origin first, a
  // cyclist by −58.5 and −101, so that scaling and turning leave it in place; only then does it go
  // to its spot on the ground.
  return `<g transform="${place} translate(${-(left + right) / 2} ${-sole})">${drawn(kind, colour)}</g>`;
}
