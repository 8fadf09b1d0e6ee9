/*
 * Composes the pictures of the daily check-in, one for each sport or mood of cycling. Each entry
 * joins SVG text from back to front, mostly sky and ridges, then water or trees, then the ground
 * with its athletes. The list at the end wraps every scene in the common size and gives it a file
 * name and quality. All scenes are drawn when this module loads.
 */
import { athlete } from './athletes.ts';
import { type Picture, type Point, svg } from './draw.ts';
import { land, type Mood, ridgeLine, sky } from './landscape.ts';
import {
  ASPHALT,
  DARK,
  DRIFT,
  day,
  evening,
  firs,
  forest,
  GRASS,
  ground,
  hills,
  lake,
  pool,
  road,
  SHORE,
  slope,
  winter,
} from './scenes.ts';

/**
 * The form shows no more than a band across the upper half of a picture, mirrored, and other screens
 * its middle: there stands whoever is in it.
 */
const SIZE: Point = [600, 400];
/**
 * Just below half of the 400 units, so that whoever stands there fills the upper half.
 */
const GROUND = 206;
const MIDDLE = 290;

/** Sky and mountains that end where the ground begins. */
const distance = (mood: Mood): string =>
  sky({ ...mood, sun: [430, 92] }) +
  mood.ridges
    .map((colour, index) =>
      land(ridgeLine(mood.seed + index * 13, 96 + index * 34, 60 - index * 14), colour, mood.mist),
    )
    .join('');

/**
 * The keys become file names, so renaming one renames its picture.
 */
const pictures: Record<string, () => string> = {
  running: () => distance(forest) + ground(hills(31, GROUND, 24), GRASS, [['runner', MIDDLE, 114]]),
  cycling: () => {
    const top = hills(12, GROUND, 12);
    return distance(day) + ground(top, ASPHALT, [['cyclist', MIDDLE, 116]]) + road(top);
  },
  'cycling-energy': () =>
    distance(evening) + ground(slope(276, -10), ASPHALT, [['cyclist', MIDDLE, 116]]),
  'cycling-soreness': () => {
    // Trees and ground share one line, so that the trees stand on the slope the cyclist rides.
    const top = slope(168, 320);
    return (
      distance(winter) + firs(top, 8, '#3D5C6E') + ground(top, DRIFT, [['cyclist', MIDDLE, 116]])
    );
  },
  'cycling-calm': () =>
    distance(evening) +
    lake(150) +
    ground(
      hills(28, GROUND - SHORE, 8),
      GRASS,
      [
        ['hiker', 215, 106],
        ['cyclist', 325, 104],
      ],
      SHORE,
    ),
  swimming: pool,
  // What comes later covers what came before: the swimmer lies over the lake, and the ground over
  // both where they meet.
  multisport: () =>
    distance(evening) +
    lake(140) +
    athlete('swimmer', [120, 190], 90, DARK) +
    ground(
      hills(17, GROUND - SHORE, 8),
      ASPHALT,
      [
        ['cyclist', 290, 104],
        ['runner', 410, 104],
      ],
      SHORE,
    ),
};

/**
 * At a width of 600 for 600 units, each unit is one pixel. The quality replaces the 0.8 that other
 * pictures get by default.
 */
export const checkinPictures: Picture[] = Object.entries(pictures).map(([name, draw]) => ({
  name: `daily-checkin/${name}.jpg`,
  width: 600,
  quality: 0.72,
  drawing: svg(SIZE, draw()),
}));
