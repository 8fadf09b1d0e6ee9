/*
 * Composes the large landscape pictures, each as a string of SVG pieces laid from back to front.
 * Nearly all begin with mountains in one of three moods, followed by charts, devices or figures on
 * a ridge of their own. The drawing functions work in the coordinates of SIZE, 1200 by 675; hero
 * shows that whole area, while square cuts a window out of it. Everything is drawn when the module
 * loads, and fixed seeds keep the result the same.
 */
import { athlete, standing } from './athletes.ts';
import { LIME, WHITE } from './brand.ts';
import {
  curve,
  disc,
  gradient,
  line,
  type Picture,
  type Point,
  panel,
  random,
  stroke,
  svg,
} from './draw.ts';
import { land, type Mood, mountains, ridgeLine, SIZE, sky } from './landscape.ts';

/**
 * The seed shapes the ridges: mountains adds 13 for each layer, so these four come from 4, 17, 30
 * and 43. Another seed moves the peaks behind the figures.
 */
const dawn: Mood = {
  sky: ['#2E3A3B', '#6F8480', '#D9CDB4'],
  sun: [840, 250],
  light: '#FFF1CF',
  ridges: ['#7C908A', '#546864', '#3B4A47', '#222B29'],
  mist: '#93A39B',
  seed: 4,
};
const dusk: Mood = {
  ...dawn,
  sky: ['#232B33', '#4F6170', '#C3B7AE'],
  sun: [330, 265],
  light: '#FFE3C4',
  ridges: ['#71808B', '#4C5A66', '#343F49', '#1F262D'],
  mist: '#8793A0',
  seed: 21,
};
const night: Mood = {
  ...dawn,
  sky: ['#171C1D', '#27312F', '#4B5B50'],
  sun: [600, 300],
  light: '#D9F7A6',
  ridges: ['#42514A', '#303C38', '#212A28', '#161C1B'],
  mist: '#4E5F56',
  seed: 33,
};

const [WIDTH] = SIZE;

/**
 * The halo is four times as wide as the line, 24 for the usual 6, and goes underneath so that the
 * line stays crisp.
 */
const glowing = (path: string, colour: string, width = 6): string =>
  stroke(path, colour, { width: width * 4, opacity: 0.16 }) + stroke(path, colour, { width });

/**
 * Circles flattened to 32% to lie on water: a radius of 150 is 48 high. The opacity falls by 0.15
 * a ring from 0.85, so six rings are the limit before it drops below zero.
 */
const rings = (middle: Point, radii: number[], colour: string): string =>
  radii
    .map(
      (radius, index) =>
        `<ellipse cx="${middle[0]}" cy="${middle[1]}" rx="${radius}" ry="${radius * 0.32}" fill="none" stroke="${colour}" stroke-width="4" stroke-opacity="${0.85 - index * 0.15}"/>`,
    )
    .join('');

/** In the middle of the home stands the orb: the runners pass it on the left. */
function dashboard(): string {
  // The same ridge goes to the land and to the runners; with two different ones they would float
  // or sink.
  const hill = ridgeLine(91, 385, 60);
  const run = (x: number, height: number) => standing('runner', hill, x, height, '#141A19');
  return mountains(dawn) + land(hill, '#1B2321', '#2A3532') + run(322, 118) + run(236, 98);
}

function charts(): string {
  const next = random(8);
  // Climbs by 19 a step while chance lifts each point by up to 90, so the first lies between 310
  // and 400 and the last between 120 and 210.
  const points = Array.from({ length: 11 }, (_, index): Point => {
    return [60 + index * 108, 400 - index * 19 - next() * 90];
  });
  const grid = [180, 260, 340, 420].map((y) =>
    stroke(`M0 ${y}H${WIDTH}`, WHITE, { width: 1.5, opacity: 0.2, dash: '4 12' }),
  );
  // There are always eleven points; the fallback is there for the type alone.
  const last = points[points.length - 1] ?? [0, 0];
  // The pale companion line runs below the main one and closes in on it: 77 lower at x 60, but 23
  // lower at x 1140.
  return (
    mountains(dusk, 340) +
    grid.join('') +
    stroke(curve(points.map(([x, y]) => [x, y + 80 - x / 20])), WHITE, { width: 4, opacity: 0.5 }) +
    glowing(curve(points), LIME) +
    disc(last, 24, LIME, 0.25) +
    disc(last, 11, LIME)
  );
}

function comparison(): string {
  const road = ridgeLine(57, 400, 34);
  const ride = (x: number, colour: string, height: number) =>
    standing('cyclist', road, x, height, colour);
  // A slow wave of 26 either way plus a scatter of up to 60, between y 104 and 216. Each call has
  // its own generator, so the two lines do not depend on each other's order.
  const effort = (seed: number) => {
    const next = random(seed);
    return curve(
      Array.from({ length: 13 }, (_, index) => [
        index * 100,
        130 + Math.sin(index / 2) * 26 + next() * 60,
      ]),
    );
  };
  return (
    mountains(dawn, 290) +
    stroke(effort(3), WHITE, { width: 5, opacity: 0.6 }) +
    glowing(effort(6), LIME) +
    land(road, '#1B2321', '#2A3532') +
    ride(529, '#39443F', 170) +
    ride(767, '#121817', 185)
  );
}

/** Columns that stand on the lower edge of the picture and fade towards it. */
const column = (
  x: number,
  top: number,
  width: number,
  strong: boolean,
  opacity: number,
): string => {
  const colour = strong ? LIME : WHITE;
  // At 700 high a column passes the lower edge from any top within the picture, which keeps its
  // lower round corners out of sight. The fade ends halfway, 350 below the top, and the rest stays
  // at 15% of the opacity.
  return gradient(
    [
      [0, colour, opacity],
      [0.5, colour, opacity * 0.15],
    ],
    (fill) => panel([x, top], [width, 700], 12, `fill="${fill}"`),
  );
};

function annualPlan(): string {
  const loads = [0.25, 0.4, 0.52, 0.34, 0.5, 0.66, 0.8, 0.5, 0.7, 0.88, 1, 0.55];
  // The load of exactly 1 is the one picked out in lime, with its top at 200. A load of 0.25
  // begins at 372.5 with an opacity of about 0.44.
  const columns = loads.map((load, index) =>
    column(
      66 + index * 90,
      430 - load * 230,
      58,
      load === 1,
      load === 1 ? 0.95 : 0.35 + load * 0.35,
    ),
  );
  return mountains(dusk, 300) + columns.join('');
}

function library(): string {
  // One generator serves the four cards in turn, so adding or moving a card changes the bars of
  // those after it.
  const next = random(5);
  const card = (x: number, y: number, colour: string) => {
    // Bars grow upwards from a base 26 above the card's lower edge and are 24 to 108 high, so they
    // stay at least 38 below its upper edge.
    const bars = Array.from({ length: 8 }, (_, index) => {
      const height = 24 + next() * 84;
      return panel([x + 26 + index * 27, y + 146 - height], [19, height], 5, `fill="${colour}"`);
    });
    const face = `fill="#1B2220" fill-opacity="0.62" stroke="${WHITE}" stroke-opacity="0.25" stroke-width="2"`;
    return panel([x, y], [264, 172], 22, face) + bars.join('');
  };
  return (
    mountains(dawn, 320) +
    card(90, 190, '#F5B740') +
    card(386, 140, LIME) +
    card(682, 190, '#58E0D4') +
    card(978, 140, WHITE)
  );
}

function workoutBuilder(): string {
  // Pairs of width and top here, not places. The widths add up to 1100; with nine gaps of 10 and a
  // start at 10 the last block ends at 1200, the right edge.
  const steps: Point[] = [
    [170, 300],
    [70, 190],
    [70, 290],
    [70, 190],
    [70, 290],
    [300, 230],
    [70, 290],
    [70, 150],
    [70, 290],
    [140, 320],
  ];
  // Carried from block to block, so the steps have to be walked in order.
  let x = 10;
  const blocks = steps.map(([width, top]) => {
    // A higher block has a smaller top: 230 still counts as hard, 290 does not. The long hard
    // block covers 510 to 810, and the cyclist's place at 570 232 belongs to it.
    const hard = top < 240;
    const block = column(x, top, width, hard, hard ? 0.95 : 0.5);
    x += width + 10;
    return block;
  });
  return mountains(dusk, 300) + blocks.join('') + athlete('cyclist', [570, 232], 150, '#10161A');
}

function aiAssistant(): string {
  const next = random(12);
  // The scatter of 30 is less than the step of 69, so the stars keep their order from left to
  // right and the line never turns back.
  const stars = Array.from({ length: 17 }, (_, index): Point => {
    return [50 + index * 69 + next() * 30, 110 + next() * 260];
  });
  // The stars 1, 4, 7 and so on are joined and also drawn large in lime; both tests must agree.
  // The curve touches the first and last of them and passes near the others.
  return (
    mountains(night, 360) +
    stroke(line(stars), WHITE, { width: 2, opacity: 0.35 }) +
    glowing(curve(stars.filter((_, index) => index % 3 === 1)), LIME, 4) +
    stars
      .map((star, index) => disc(star, index % 3 === 1 ? 10 : 5, index % 3 === 1 ? LIME : WHITE))
      .join('')
  );
}

function notifications(): string {
  // Begins at 330 and runs beyond the lower edge, so it cuts both shores off level and must be
  // drawn after them.
  const lake = `<rect y="330" width="${WIDTH}" height="400" fill="#3E5456"/>`;
  const far = land(ridgeLine(71, 250, 150), '#6C807C', '#93A39B');
  const near = land(ridgeLine(76, 310, 60), '#465854', '#5C706B');
  return (
    sky({ ...dawn, sun: [600, 190] }) +
    far +
    near +
    lake +
    rings([600, 410], [60, 150, 260, 390, 540], LIME) +
    athlete('swimmer', [520, 460], 150, '#142022')
  );
}

/**
 * Gives back pieces without a background, so that a caller can lay them over any sky or scale them
 * as a group.
 */
function devices(): string {
  const body = `fill="#161C1B" stroke="${WHITE}" stroke-opacity="0.55" stroke-width="4"`;
  const strap = 'fill="#222B29"';
  // Half circles about 600 270, open below: the sweep flag sends them over the top. A radius of 70
  // runs from 530 to 670.
  const arcs = [70, 120, 170].map((radius, index) =>
    stroke(`M${600 - radius} ${270}A${radius} ${radius} 0 0 1 ${600 + radius} 270`, LIME, {
      width: 8,
      opacity: 0.95 - index * 0.25,
    }),
  );
  const pulse: Point[] = [
    [270, 268],
    [300, 268],
    [316, 226],
    [338, 312],
    [354, 268],
    [390, 268],
  ];
  return (
    panel([278, 60], [104, 420], 26, strap) +
    `<circle cx="330" cy="268" r="112" ${body}/>` +
    glowing(line(pulse), LIME, 6) +
    panel([786, 130], [176, 270], 30, body) +
    [
      [0, 0.7],
      [1, 0.45],
      [2, 0.9],
    ]
      .map(([row = 0, part = 0]) =>
        panel([812, 172 + row * 68], [124 * part, 26], 8, `fill="${row === 2 ? LIME : WHITE}"`),
      )
      .join('') +
    arcs.join('') +
    disc([600, 270], 14, LIME)
  );
}

const connections = (): string => mountains(dusk, 350) + devices();

const hero = (name: string, body: string): Picture => ({
  name,
  width: 1200,
  quality: 0.72,
  drawing: svg(SIZE, body),
});

/** A morning for the home of somebody who has just begun; what is said stands below it. */
function morning(): string {
  const hill = ridgeLine(52, 345, 40);
  return (
    mountains(dawn, 215) +
    land(hill, '#2F4236', '#1B2A22') +
    standing('hiker', hill, 714, 150, '#141A19')
  );
}

/** Somebody who runs alone, low in the picture: the words stand above. */
function firstRun(): string {
  const hill = ridgeLine(91, 520, 40);
  return (
    mountains(dusk, 330) +
    land(hill, '#1B2321', '#2A3532') +
    standing('runner', hill, 685, 190, '#141A19')
  );
}

/**
 * The scaled group puts the middle of the devices, 600 270, at 598 371.2. After the shift made by
 * square this is x 336, close to the middle of 675.
 */
const firstDevices = (): string =>
  `${mountains({ ...night, sun: [600, 560] }, 420)}<g transform="translate(262 220) scale(0.56)">${devices()}</g>`;

/** Two on their way, at the left: the words stand at the right. */
function together(): string {
  const hill = ridgeLine(17, 440, 40);
  // The smaller runner is drawn first, so the larger one would lie in front if they touched.
  const runner = (x: number, height: number) => standing('runner', hill, x, height, '#141A19');
  return (
    mountains({ ...dawn, sun: [300, 280] }, 330) +
    land(hill, '#2F4236', '#1B2A22') +
    runner(435, 190) +
    runner(249, 210)
  );
}

/**
 * Shows 262 to 937 of a body 1200 wide, its middle part; a figure outside that range is lost.
 */
const square = (name: string, body: string): Picture => ({
  name,
  width: 600,
  quality: 0.72,
  drawing: svg([675, 675], `<g transform="translate(-262)">${body}</g>`),
});

/**
 * The entry for the check-in has its own shift of 360, which brings the hiker from 714 to 354,
 * near the middle; with square the hiker would stand at 452.
 */
export const heroPictures: Picture[] = [
  square('home/welcome-run.jpg', firstRun()),
  square('home/welcome-devices.jpg', firstDevices()),
  { ...hero('home/welcome-coach.jpg', together()), width: 900 },
  {
    name: 'home/welcome-checkin.jpg',
    width: 800,
    quality: 0.72,
    drawing: svg([675, 675], `<g transform="translate(-360)">${morning()}</g>`),
  },
  hero('connections-devices-v2.webp', connections()),
  hero('home/dashboard-v1.webp', dashboard()),
  hero('section-heroes/charts-v1.webp', charts()),
  hero('section-heroes/comparison-v1.webp', comparison()),
  hero('section-heroes/annual-plan-v1.webp', annualPlan()),
  hero('section-heroes/library-v1.webp', library()),
  hero('section-heroes/workout-builder-v1.webp', workoutBuilder()),
  hero('section-heroes/ai-assistant-v1.webp', aiAssistant()),
  hero('section-heroes/notifications-v1.webp', notifications()),
];
