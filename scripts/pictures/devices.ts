/*
 * Draws two small transparent pictures of devices, both composed when the module loads. Each is a
 * string of SVG pieces joined from back to front: shadows, then bodies, then what lights up on
 * them. Metal and shadows go through gradient, which hands its fill to a callback and takes ids
 * from a counter shared by the drawings, so the ids depend on the order of calls.
 */
import { LIME, WHITE } from './brand.ts';
import { disc, gradient, line, type Picture, type Point, panel, stroke, svg } from './draw.ts';

const CASE = '#202827';
const METAL = '#9FB0AB';

/** From the light above to the shade below. */
const metal = (draw: (fill: string) => string): string =>
  gradient(
    [
      [0, '#DCE6E2'],
      [0.45, METAL],
      [1, '#5B6B67'],
    ],
    draw,
  );

/**
 * The width is a half width: 92 gives an ellipse 184 across and 23 high. The gradient stretches
 * with the ellipse, so the shadow reaches zero just at its rim.
 */
const shade = ([x, y]: Point, width: number): string =>
  gradient(
    [
      [0, '#000000', 0.3],
      [1, '#000000', 0],
    ],
    (fill) => `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${width / 8}" fill="${fill}"/>`,
    'radial',
  );

/**
 * In coordinates of the whole drawing, 46 to either side of the watch's middle at x 138; moving
 * the watch means moving these too.
 */
const pulse: Point[] = [
  [92, 158],
  [116, 158],
  [128, 128],
  [146, 188],
  [158, 158],
  [184, 158],
];

/** A watch with a heartbeat, and a ring beside it. */
const wearables = (): string =>
  svg(
    [390, 318],
    shade([138, 298], 92) +
      shade([300, 272], 70) +
      panel([98, 18], [80, 280], 24, 'fill="#34403D"') +
      panel([98, 18], [80, 280], 24, `fill="none" stroke="${WHITE}" stroke-opacity="0.15"`) +
      metal((fill) => disc([138, 158], 88, fill)) +
      disc([138, 158], 78, CASE) +
      `<path d="M138 94A64 64 0 1 1 74 158" fill="none" stroke="${LIME}" stroke-width="7" stroke-linecap="round"/>` +
      stroke(line(pulse), LIME, { width: 14, opacity: 0.18 }) +
      stroke(line(pulse), WHITE, { width: 5 }) +
      metal(
        (fill) =>
          `<circle cx="300" cy="208" r="54" fill="none" stroke="${fill}" stroke-width="20"/>`,
      ) +
      `<circle cx="300" cy="208" r="44" fill="none" stroke="${CASE}" stroke-width="5"/>` +
      disc([300, 251], 4, LIME),
  );

/** Shares of the width and of the height. */
const PROFILE: Point[] = [
  [0.14, 0],
  [0.3, 0.1],
  [0.45, 0.04],
  [0.62, 0.18],
  [0.75, 0.1],
  [0.86, 0.24],
];

/** What a computer on a handlebar shows: a figure, a profile and two bars. */
function computer([x, y]: Point, [width, height]: Point, bars: number[]): string {
  // The base line lies at 52% of the height, and a larger share goes up because y grows downwards.
  // For the computer at 44 22 of 128 by 206, the first point becomes 61.9 129.1 and the last one
  // stands at y 79.7.
  const hills = PROFILE.map(([along, up]): Point => [x + along * width, y + (0.52 - up) * height]);
  return (
    metal((fill) => panel([x, y], [width, height], 22, `fill="${fill}"`)) +
    panel([x + 5, y + 5], [width - 10, height - 10], 18, `fill="${CASE}"`) +
    stroke(line(hills), LIME, { width: 12, opacity: 0.18 }) +
    stroke(line(hills), LIME, { width: 5 }) +
    bars
      .map((part, at) =>
        panel(
          [x + 0.14 * width, y + height * (0.64 + 0.12 * at)],
          [0.72 * width * part, 0.06 * height],
          5,
          `fill="${WHITE}" fill-opacity="${0.9 - 0.35 * at}"`,
        ),
      )
      .join('')
  );
}

/**
 * The last argument gives each bar as a share of 72% of the width: 0.6 on a computer 128 wide is a
 * bar of 55.3.
 */
const cyclingComputers = (): string =>
  svg(
    [324, 252],
    shade([112, 232], 80) +
      shade([226, 220], 64) +
      computer([44, 22], [128, 206], [1, 0.6]) +
      computer([188, 62], [98, 152], [0.7, 1]),
  );

export const devicePictures: Picture[] = [
  { name: 'readiness-wearables.png', width: 390, drawing: wearables() },
  { name: 'cycling-computers-v1.png', width: 324, drawing: cyclingComputers() },
];
