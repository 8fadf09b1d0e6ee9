/*
 * Draws the pictures for sign-in and registration, a background pattern and a survey card. The two
 * heroes share one recipe: mountains in a mood of light, then a hillside from `slope`, which
 * `climb` fills, marks with a bright line and peoples with athletes. Layers are joined from back
 * to front, and `signInPictures` wraps each result in an SVG frame with its file name and width.
 */
import { type Athlete, standing } from './athletes.ts';
import { LIME, WHITE } from './brand.ts';
import { disc, line, type Picture, type Point, panel, random, stroke, svg } from './draw.ts';
import { land, type Mood, mountains, ridgeLine, SIZE } from './landscape.ts';

/** Three by two, as the compact header shows them at full width. */
const FRAME: Point = [1012, 675];

const morning: Mood = {
  sky: ['#1F3039', '#7E9A96', '#F2D9A8'],
  sun: [690, 292],
  light: '#FFEBC0',
  ridges: ['#8FA3A6', '#62797D', '#40565A', '#2B3D3F'],
  mist: '#A9B8B2',
  seed: 7,
};
/**
 * Keeps nothing of `morning` but what it doesn't name, which at present is nothing: each field is
 * set anew.
 */
const evening: Mood = {
  ...morning,
  sky: ['#20292F', '#8B8F86', '#E9B98A'],
  sun: [650, 212],
  light: '#FFE0B0',
  ridges: ['#8E9896', '#66736F', '#475552', '#2E3B39'],
  mist: '#ADB3A6',
  seed: 77,
};

/** A hillside that climbs to the right, with the rough edge of a ridge. */
const slope = (seed: number, from: number, to: number): Point[] =>
  ridgeLine(seed, 0, 26).map(([x, y]) => [x, y + from + (to - from) * Math.sin((x / 1200) * 1.5)]);

/** Athletes on a hillside, and the line that the first of them leaves behind. */
function climb(kind: Athlete, hill: Point[], places: [x: number, height: number][]): string {
  // The first place decides where the bright line ends: half a figure's height behind the athlete.
  // At 769 and a height of 104 that is 717. Without places both fall back to 0.
  const [first, size] = places[0] ?? [0, 0];
  const path = hill.filter(([x]) => x <= first - size / 2).map(([x, y]): Point => [x, y + 3]);
  const figures = places.map(([x, height]) => standing(kind, hill, x, height, '#0F1716'));
  return (
    land(hill, '#16201F', '#2A3836') +
    stroke(line(path), LIME, { width: 14, opacity: 0.16 }) +
    stroke(line(path), LIME, { width: 4 }) +
    figures.join('')
  );
}

const signIn = (): string =>
  mountains(morning, 260) +
  climb('runner', slope(91, 432, 346), [
    [769, 104],
    [621, 92],
  ]);

/**
 * The two lands after the cyclist cover the lower hillside. The first goes from 430 to 530 and so
 * falls to the right, as y grows downwards.
 */
const signUp = (): string =>
  mountains(evening, 175) +
  climb('cyclist', slope(57, 380, 285), [[705, 112]]) +
  land(slope(33, 430, 530), '#22302E', '#3F524C') +
  land(slope(12, 640, 500), '#131C1B', '#1F2B29');

/** Thin ridge lines that repeat down a screen; whatever stands on them stays readable. */
function pattern(): string {
  const next = random(3);
  return Array.from({ length: 15 }, (_, row) => {
    const shift = next() * 200;
    const points = Array.from({ length: 28 }, (_, at): Point => {
      // The points reach x 405, past the frame's 390, so no line ends in view. The two waves add
      // up to 21 at most, so rows 60 apart can't touch.
      const x = at * 15;
      return [x, row * 60 + Math.sin((x + shift) / 46) * 16 + Math.sin((x - shift) / 19) * 5];
    });
    return stroke(line(points), '#8A9485', { width: 1, opacity: 0.16 });
  }).join('');
}

/** A question with five answers, the fourth of them chosen. */
function survey(): string {
  const face = `fill="#1B2220" fill-opacity="0.66" stroke="${WHITE}" stroke-opacity="0.25" stroke-width="2"`;
  const answers = [0, 1, 2, 3, 4].map((place): string => {
    // The middles lie at 370, 485, 600, 715 and 830, even about the panel's own middle at 600. The
    // chosen one, at 715, gets a halo, a larger disc and a tick placed relative to it.
    const middle: Point = [370 + place * 115, 400];
    if (place !== 3) return disc(middle, 32, WHITE, 0.28);
    const tick = line([
      [middle[0] - 15, 401],
      [middle[0] - 4, 413],
      [middle[0] + 17, 388],
    ]);
    return (
      disc(middle, 58, LIME, 0.2) + disc(middle, 42, LIME) + stroke(tick, '#202020', { width: 8 })
    );
  });
  return (
    mountains({ ...morning, sun: [600, 190] }, 300) +
    panel([240, 190], [720, 320], 44, face) +
    panel([420, 250], [360, 22], 11, `fill="${WHITE}" fill-opacity="0.85"`) +
    panel([490, 292], [220, 16], 8, `fill="${WHITE}" fill-opacity="0.45"`) +
    answers.join('')
  );
}

export const signInPictures: Picture[] = [
  { name: 'auth_login_hero_v1.webp', width: 1080, quality: 0.72, drawing: svg(FRAME, signIn()) },
  { name: 'auth_register_hero_v1.webp', width: 1080, quality: 0.72, drawing: svg(FRAME, signUp()) },
  { name: 'Back_Pattern.webp', width: 390, drawing: svg([390, 844], pattern()) },
  { name: 'survey-pebpq8.webp', width: 1000, quality: 0.72, drawing: svg(SIZE, survey()) },
];
