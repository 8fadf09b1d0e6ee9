/*
 * Draws the pictures of the sign-up's questions: four square cards and one upright picture for the
 * goal. Each scene starts with mountains, adds a hill or water, and then sets figures and bright
 * lines upon it; the joined order decides what covers what. The hill's points serve the land, the
 * trail and the feet alike, so the three stay together when a seed or level changes.
 */
import { athlete, standing } from './athletes.ts';
import { LIME, WHITE } from './brand.ts';
import { gradient, line, type Picture, type Point, panel, stroke, svg } from './draw.ts';
import { heightAt, land, type Mood, mountains, ridgeLine } from './landscape.ts';

/** Cards show the upper part of a square; words stand at its right. */
const SQUARE: Point = [675, 675];
const FIGURE = '#10181A';

const dawn: Mood = {
  sky: ['#31454C', '#8AA29A', '#F2D3A0'],
  sun: [196, 96],
  light: '#FFEBC0',
  ridges: ['#8FA3A0', '#627B78', '#40585A', '#2B3F40'],
  mist: '#9DB0A8',
  seed: 7,
};
const dusk: Mood = {
  ...dawn,
  sky: ['#2A3148', '#7D7F9A', '#F0B58A'],
  light: '#FFDDB0',
  ridges: ['#8C8AA0', '#645F7C', '#454460', '#2D3048'],
  mist: '#A79AA6',
  seed: 21,
};

/** A line of light where somebody has come from. */
function trail(hill: Point[], until: number): string {
  // Lowered by 3, so that the line lies just inside the ground. `until` has to stop short of the
  // figure: the runner stands at 191, his trail ends at 100.
  const path = line(hill.filter(([x]) => x <= until).map(([x, y]): Point => [x, y + 3]));
  return stroke(path, LIME, { width: 14, opacity: 0.2 }) + stroke(path, LIME, { width: 4 });
}

function runner(): string {
  const hill = ridgeLine(91, 204, 22);
  return (
    mountains(dawn, 100) +
    land(hill, '#16201F', '#2A3836') +
    trail(hill, 100) +
    standing('runner', hill, 191, 150, FIGURE)
  );
}

function cyclist(): string {
  const road = ridgeLine(57, 200, 14);
  return (
    mountains(dusk, 96) +
    land(road, '#171B2A', '#2C3146') +
    trail(road, 90) +
    standing('cyclist', road, 163, 140, FIGURE)
  );
}

/** The water begins a third down: that is where the card begins. */
function swimmer(): string {
  const water = gradient(
    [
      [0, '#7FB3B0'],
      [0.35, '#37777E'],
      [1, '#12343D'],
    ],
    (fill) => `<rect y="262" width="1200" height="420" fill="${fill}"/>`,
  );
  // Forty points 20 apart reach x 780, beyond the square's 675. The row shifts the phase, so that
  // the waves don't rise and fall together.
  const waves = [292, 330, 384, 430, 500].map((y, row) =>
    stroke(
      line(
        Array.from({ length: 40 }, (_, at): Point => [at * 20, y + Math.sin(at * 1.1 + row) * 4]),
      ),
      WHITE,
      { width: 2, opacity: 0.28 },
    ),
  );
  // A veil that fades out downwards. It has to be painted after the swimmer, as it makes the body
  // seem to lie in the water.
  const surface = gradient(
    [
      [0, '#2F6C74', 0.9],
      [1, '#2F6C74', 0],
    ],
    (fill) => `<rect y="392" width="1200" height="60" fill="${fill}"/>`,
  );
  return (
    mountains({ ...dawn, sun: [130, 196] }, 170) +
    water +
    waves.join('') +
    athlete('swimmer', [46, 450], 190, FIGURE) +
    surface +
    stroke('M0 394C50 388 90 398 132 392', LIME, { width: 4 })
  );
}

/** Somebody with a board beside those who run. */
function coach(): string {
  const hill = ridgeLine(33, 246, 18);
  // The board and its tick take their height from the ground at x 90, so both move with the hill.
  // The tick spans 98 to 115 above it, inside the board's 88 to 122.
  const ground = (x: number) => heightAt(hill, x) + 5;
  return (
    mountains({ ...dusk, seed: 44 }, 110) +
    land(hill, '#1B2321', '#2F3B38') +
    standing('hiker', hill, 126, 176, FIGURE) +
    panel([112, ground(90) - 122], [46, 34], 5, `fill="${WHITE}" fill-opacity="0.9"`) +
    stroke(`M119 ${ground(90) - 98}l9 -8l8 5l14 -14`, '#4E8F12', { width: 4 }) +
    standing('runner', hill, 270, 112, '#243230') +
    standing('runner', hill, 356, 100, '#33433F')
  );
}

/** Upright, with the summit a third down: below it stand the words, and a low card shows only it. */
function goal(): string {
  const [width, height]: Point = [900, 1500];
  const mood: Mood = { ...dawn, sky: ['#1D2C35', '#5F8288', '#F0CFA0'], sun: [640, 250], seed: 12 };
  const hill = ridgeLine(17, 470, 90);
  // The height is read from the ridge at x 430, so the way and the figure meet the hill whatever
  // its shape there.
  const summit: Point = [430, heightAt(hill, 430)];
  const way = line([
    [150, 675],
    [330, 610],
    [230, 566],
    [400, 520],
    [summit[0], summit[1] + 6],
  ]);
  const scene =
    mountains(mood, 300) +
    land(hill, '#1C2927', '#32443F') +
    stroke(way, LIME, { width: 14, opacity: 0.2 }) +
    stroke(way, LIME, { width: 4 }) +
    standing('strider', hill, summit[0] - 8, 150, FIGURE);
  // The scene is enlarged by 1.15 and moved, which puts the summit's x at 430 * 1.15 - 206 =
  // 288.5. The way's start at y 675 lands at about 761, under the plain area that begins at 748,
  // so its end stays hidden. The first rectangle fills whatever the scene leaves open.
  return svg(
    [width, height],
    `<rect width="${width}" height="${height}" fill="#1D2C35"/>
     <g transform="translate(-206 -15) scale(1.15)">${scene}</g>
     <rect y="748" width="${width}" height="752" fill="#31433E"/>`,
  );
}

const card = (name: string, body: string): Picture => ({
  name: `onboarding_${name}_v2.webp`,
  width: 900,
  quality: 0.72,
  drawing: svg(SQUARE, body),
});

export const signUpPictures: Picture[] = [
  card('runner', runner()),
  card('cyclist', cyclist()),
  card('swimmer', swimmer()),
  card('coach', coach()),
  {
    name: 'onboarding_goal_hero_branded_v3.webp',
    width: 900,
    quality: 0.72,
    drawing: goal(),
  },
];
