/*
 * Holds one drawing function per event kind and turns the table into JPEG pictures when the module
 * loads. Each function joins SVG pieces from back to front, so whatever comes later in the string
 * covers what came before. Where a line of land is needed by several pieces it is made once and
 * handed to each, which keeps roads, trees and obstacles on the same ground. Chance comes from
 * fixed seeds, so a run repeats the same picture.
 */
import { athlete } from './athletes.ts';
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
import { heightAt, land, sky } from './landscape.ts';
import {
  ASPHALT,
  BRICK,
  DARK,
  DRIFT,
  day,
  EARTH,
  evening,
  firs,
  forest,
  GRASS,
  ground,
  hills,
  lake,
  lanes,
  pool,
  road,
  SAND,
  SHORE,
  SIZE,
  scene,
  slope,
  water,
  winter,
} from './scenes.ts';

const [WIDTH] = SIZE;

/**
 * Two poles, 46 apart and 74 high, the right one planted 4 lower; the cloth hangs from the top of
 * the left pole and is 26 deep. The foot is the lower end of the left pole.
 */
const gate = (x: number, foot: number, colour: string): string =>
  stroke(`M${x} ${foot}v-74M${x + 46} ${foot + 4}v-74`, colour, { width: 5 }) +
  panel([x, foot - 74], [46, 26], 0, `fill="${colour}" fill-opacity="0.8"`);

/**
 * The generator starts anew on each call, so the skyline does not change. Houses are 44 wide at
 * steps of 48, which leaves gaps of 4, and 40 to 150 high. They reach 20 below the foot, so that
 * ground drawn afterwards can overlap them without a slit.
 */
const town = (foot: number): string => {
  const next = random(9);
  return Array.from({ length: 26 }, (_, index) => {
    const height = 40 + next() * 110;
    return panel(
      [index * 48, foot - height],
      [44, height + 20],
      0,
      'fill="#4A5568" fill-opacity="0.75"',
    );
  }).join('');
};

/** The calendar fades them from the left to the right, or mirrors them. */
const pictures: Record<string, () => string> = {
  cycling: () => {
    const top = hills(12, 326, 30);
    return (
      scene(day) +
      ground(top, ASPHALT, [
        ['cyclist', 417, 150],
        ['cyclist', 226, 165],
      ]) +
      road(top)
    );
  },
  running: () => scene(forest) + ground(hills(31, 320, 70), GRASS, [['runner', 356, 175]]),
  swimming: pool,
  // The swimmer comes before the ground, so the shore covers the swimmer where the two meet.
  triathlon: () =>
    scene(evening) +
    lake(232) +
    athlete('swimmer', [60, 300], 120, DARK) +
    ground(
      hills(17, 336, 16),
      ASPHALT,
      [
        ['cyclist', 296, 140],
        ['runner', 516, 130],
      ],
      SHORE,
    ),
  rowing: () => scene(day, 90) + lake(220) + athlete('rower', [180, 330], 170, DARK),
  snow: () => scene(winter) + ground(hills(45, 322, 34), DRIFT, [['strider', 305, 170, '#26394A']]),
  general: () => {
    // Each pole starts 26 lower than the one before: 150, 176, 202. The pennant begins 2 below the
    // top, runs 84 out and is 52 high at the pole. The ground is drawn later and hides the feet
    // where it lies above 352.
    const flags = [150, 320, 490].map(
      (x, index) =>
        stroke(`M${x} 352V${150 + index * 26}`, WHITE, { width: 6 }) +
        `<path d="M${x} ${152 + index * 26}l84 26l-84 26Z" fill="${index === 1 ? WHITE : LIME}"/>`,
    );
    return scene(evening) + flags.join('') + ground(hills(52, 340, 30), GRASS);
  },
  mountain_bike: () => {
    const top = slope(220, 420);
    return (
      scene(forest, 90) + firs(top, 4, '#28443A') + ground(top, EARTH, [['cyclist', 272, 165]])
    );
  },
  // Flat panels take the place of a scene here. The blue line begins at -20 because its round end
  // reaches 13 further back than its last point and would otherwise show at the left edge.
  track_cycling: () =>
    panel([0, 0], SIZE, 0, 'fill="#2A3140"') +
    panel([0, 90], [WIDTH, 320], 0, 'fill="#B98A55"') +
    lanes(WHITE, 3, 190, 0.8) +
    stroke('M-20 330L1220 420', '#2D6FB0', { width: 26 }) +
    athlete('cyclist', [200, 318], 180, '#1C1713') +
    athlete('cyclist', [470, 300], 140, '#3C2E22'),
  cyclocross: () => {
    const top = hills(77, 328, 30);
    // A bar rises 44 above the land at its left side and sinks 6 below it. It has to come before
    // the ground, which hides that foot and evens out the slope under the bar.
    const bars = [430, 500].map((x) =>
      panel([x, heightAt(top, x) - 44], [44, 50], 4, `fill="${WHITE}"`),
    );
    return scene(evening) + bars.join('') + ground(top, EARTH, [['cyclist', 286, 165]]);
  },
  // Takes the bare sky rather than a scene, so the houses stand straight against it.
  road_running: () => {
    const top = slope(330, 338);
    return (
      sky(evening) +
      town(330) +
      ground(top, ASPHALT, [
        ['runner', 472, 140, '#2B3038'],
        ['runner', 352, 155],
        ['runner', 202, 170],
      ]) +
      road(top)
    );
  },
  // The track begins at 216 and the green strip ends at 230, so they overlap by 14 and no sky
  // shows between them. The track must therefore come second.
  track_running: () =>
    sky(day) +
    panel([0, 170], [WIDTH, 60], 0, 'fill="#3F6B46"') +
    gradient(
      [
        [0, BRICK[0]],
        [1, BRICK[1]],
      ],
      (fill) => panel([0, 216], [WIDTH, 200], 0, `fill="${fill}"`),
    ) +
    lanes(WHITE, 5, 226, 0.8) +
    athlete('runner', [230, 340], 200, DARK),
  open_water: () =>
    sky(evening) +
    water(190, '#C79A8A', '#2A3F58') +
    `<path d="M470 250l34 -84l34 84Z" fill="#F08A3C"/>` +
    athlete('swimmer', [160, 330], 190, '#17222E'),
  xterra: () => {
    const top = hills(83, 320, 60);
    return (
      scene(forest, 80) +
      firs(top, 8, '#22392F') +
      ground(top, EARTH, [
        ['cyclist', 217, 150],
        ['runner', 462, 140],
      ])
    );
  },
  duathlon: () => {
    const top = hills(19, 330, 22);
    return (
      scene(evening) +
      ground(top, ASPHALT, [
        ['runner', 226, 160],
        ['cyclist', 407, 150],
      ]) +
      road(top)
    );
  },
  aquabike: () =>
    scene(day, 90) +
    lake(220) +
    athlete('swimmer', [380, 290], 120, DARK) +
    ground(slope(306, 360), ASPHALT, [['cyclist', 223, 160]], SHORE),
  aquathlon: () =>
    scene(day, 90) +
    lake(220) +
    athlete('swimmer', [380, 290], 120, DARK) +
    ground(slope(310, 360), SAND, [['runner', 262, 170]], SHORE),
  // The gates stand 30 and 40 below the edge of the slope, on its face. They follow the ground in
  // the string because it would cover them otherwise.
  alpine_skiing: () => {
    const top = slope(150, 430);
    return (
      scene(winter, 80) +
      ground(top, DRIFT, [['skier', 288, 170, '#1F3040']]) +
      gate(450, heightAt(top, 450) + 30, '#D8453C') +
      gate(70, heightAt(top, 70) + 40, '#2D6FB0')
    );
  },
  ski_mountaineering: () => {
    const top = slope(390, 60);
    return (
      scene(winter, 60) +
      ground(top, DRIFT, [
        ['strider', 216, 150, '#26394A'],
        ['strider', 440, 115, '#3B5166'],
      ])
    );
  },
  snowshoeing: () => {
    const top = hills(92, 325, 30);
    return (
      scene(winter, 100) +
      firs(top, 6, '#4F6F80') +
      ground(top, DRIFT, [['hiker', 316, 175, '#26394A']])
    );
  },
  adventure: () => {
    const top = hills(37, 318, 80);
    return (
      scene(evening, 80) +
      ground(top, EARTH, [
        ['hiker', 251, 165],
        ['hiker', 409, 140, '#2B2622'],
      ])
    );
  },
  ocr: () => {
    const wall = panel([300, 130], [150, 230], 4, 'fill="#7A5A3C"');
    // With a width of 4 the round ends add 2 on each side, so a plank from 302 to 448 fills the
    // wall from 300 to 450 exactly.
    const planks = [160, 200, 240, 280, 320].map((y) =>
      stroke(`M302 ${y}h146`, '#4E3824', { width: 4 }),
    );
    // The climber must follow the wall and its planks to be seen on them; the ground closes over
    // the lower end of the wall.
    return (
      scene(forest) +
      wall +
      planks.join('') +
      athlete('climber', [212, 318], 170, DARK) +
      ground(hills(14, 348, 18), EARTH, [['runner', 146, 130]])
    );
  },
  speed_skating: () =>
    panel([0, 0], SIZE, 0, 'fill="#27435C"') +
    gradient(
      [
        [0, '#CFE2EC'],
        [1, '#8FB4C8'],
      ],
      (fill) => panel([0, 130], [WIDTH, 280], 0, `fill="${fill}"`),
    ) +
    lanes('#2D6FB0', 3, 210, 0.6) +
    athlete('skater', [220, 338], 210, '#1B2D3D'),
  rest: () => {
    const tree = (x: number) =>
      stroke(`M${x} 372V110`, DARK, { width: 14 }) +
      disc([x, 96], 74, '#1F332E') +
      disc([x + 44, 130], 48, '#1F332E');
    // The ends at 156 and 444 lie 16 inside the trunks at 140 and 460, so trees and hammock move
    // together. The curves pass halfway to their control points: the lower edge sags to 284 and
    // the upper one to 256, which makes the cloth 28 thick in the middle.
    const hammock = `<path d="M156 212Q300 356 444 212Q300 300 156 212Z" fill="${LIME}" fill-opacity="0.85"/>`;
    return (
      scene(evening, 110) +
      lake(262) +
      land(hills(28, 352, 12), ...GRASS) +
      tree(140) +
      tree(460) +
      hammock
    );
  },
  metrics: () => {
    const next = random(3);
    // Rises by 8 a step under a scatter of up to 70: the first point lies between 200 and 270, the
    // last between 104 and 174. Single steps may still go down.
    const trend = Array.from(
      { length: 13 },
      (_, index): Point => [index * 100, 270 - index * 8 - next() * 70],
    );
    const pulse: Point[] = [
      [40, 200],
      [150, 200],
      [180, 110],
      [225, 300],
      [262, 170],
      [284, 200],
      [420, 200],
    ];
    // The pulse is drawn twice, wide and faint first and narrow on top, which gives a glow without
    // a filter.
    return (
      gradient(
        [
          [0, '#24403F'],
          [1, '#12201F'],
        ],
        (fill) => panel([0, 0], SIZE, 0, `fill="${fill}"`),
      ) +
      [90, 170, 250, 330]
        .map((y) => stroke(`M0 ${y}H${WIDTH}`, WHITE, { width: 1.5, opacity: 0.16 }))
        .join('') +
      stroke(curve(trend), WHITE, { width: 5, opacity: 0.35 }) +
      stroke(line(pulse), LIME, { width: 26, opacity: 0.16 }) +
      stroke(line(pulse), LIME, { width: 8 })
    );
  },
};

/**
 * The key of the table becomes part of the file name, so renaming an entry renames its picture.
 */
export const eventPictures: Picture[] = Object.entries(pictures).map(([name, draw]) => ({
  name: `calendar-events/${name}-v3.jpg`,
  width: 972,
  quality: 0.72,
  drawing: svg(SIZE, draw()),
}));
