import { disc, line, type Point, stroke } from './draw.ts';

/** Figures of rounded limbs, about a hundred units high, facing right. */
interface Figure {
  head: Point;
  limbs: [width: number, ...points: Point[]][];
  extra?: (colour: string) => string;
}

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
    extra: (colour) => wheel([24, 79])(colour) + wheel([93, 79])(colour),
  },
  swimmer: {
    head: [72, 62],
    limbs: [
      [12, [58, 70], [22, 77]],
      [8, [58, 68], [66, 40], [92, 55]],
    ],
  },
} satisfies Record<string, Figure>;

export type Athlete = keyof typeof figures;

export function athlete(kind: Athlete, [x, y]: Point, height: number, colour: string): string {
  const { head, limbs, extra }: Figure = figures[kind];
  const body = limbs.map(([width, ...points]) => stroke(line(points), colour, { width }));
  return `<g transform="translate(${x} ${y - height}) scale(${height / 100})">
    ${body.join('')}${disc(head, 7.5, colour)}${extra?.(colour) ?? ''}</g>`;
}
