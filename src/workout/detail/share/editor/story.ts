/*
 * Draws a whole story onto a canvas from the user's choices. What depends on the workout alone,
 * such as its title, date and effort, is worked out once on import; drawStory then builds a scene
 * from that and the choices, and hands it to a design. The layers go on in a fixed order:
 * background or photo, the design itself, then the credit for the map.
 */
import { optionDisplayName, persianDateDigits } from '#/locale/digits';
import { dayText, serverDay } from '#/locale/serverDay';
import { getLocale, t, usesJalali } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { type Choices, figures, type Photo, route } from './choices';
import { designs, type Template } from './designs';
import type { Pen } from './draw/canvas';
import { fade, fill } from './draw/ground';
import { type Design, HEIGHT, type Scene, WIDTH } from './draw/scene';
import type { Streets } from './draw/streets';
import { write } from './draw/text';
import { effortOf } from './effort';
import { rtl, share } from './share';

/** On light grounds the accents are darker. */
export const accents = {
  lime: ['#B6FF2E', '#5C9A0B'],
  pink: ['#FF5C9E', '#D3246B'],
  cyan: ['#45E3E6', '#0B7F95'],
  white: ['#FFFFFF', '#23211D'],
} as const;

const { workout, stream } = share;

const day = serverDay(workout.workout_day);
const shownDay = day ? dayText(day) : '';
const date = usesJalali() ? persianDateDigits(shownDay) : shownDay;
/**
 * A missing or blank title gives way to the name of the workout's type.
 */
const title =
  String(workout.title ?? '').trim() || optionDisplayName(workout.workout_type, getLocale());
const effort = effortOf(stream, route);
/**
 * Counts the rows of all groups together; at 0 the scene's text for records stays empty.
 */
const records = share.records.reduce((count, { rows }) => count + rows.length, 0);

function sceneOf(pen: Pen, design: Design, wanted: Choices, streets: Streets | null): Scene {
  // The hero is looked up among the chosen figures, so one that isn't chosen gives null. It is
  // also taken out of the others, so that it doesn't appear twice.
  const shown = figures.filter(({ key }) => wanted.figures.includes(key));
  const { ink, quiet, light } = design;
  return {
    pen,
    rtl,
    ink,
    effort,
    // Small texts need all their strength where anything may lie behind them.
    quiet: wanted.background === 'design' ? quiet : ink,
    accent: accents[wanted.accent][light ? 1 : 0],
    spot: accents[wanted.accent][0],
    title: wanted.title ? title : '',
    date: wanted.date ? date : '',
    records: wanted.records && records ? t('annualRecords.badge', { count: records }) : '',
    hero: shown.find(({ key }) => key === wanted.hero) ?? null,
    figures: shown.filter(({ key }) => key !== wanted.hero),
    route: wanted.route === 'none' ? null : route,
    streets: wanted.route === 'map' && streets ? streets[light ? 'dark' : 'light'] : null,
    seed: serverNumber(workout.id) ?? 1,
    transparent: wanted.background === 'transparent',
  };
}

/** Draws the story as wide as asked. */
export function drawStory(
  pen: Pen,
  width: number,
  wanted: Choices,
  streets: Streets | null,
  template: Template = wanted.template,
): void {
  // The template can differ from the chosen one, which lets the same choices be drawn in another
  // design.
  const design = designs[template];
  const scene = sceneOf(pen, design, wanted, streets);
  pen.save();
  // Designs reckon in story units: at a width of 270 everything shrinks to a quarter, and the
  // height follows.
  pen.scale(width / WIDTH, width / WIDTH);
  pen.clearRect(0, 0, WIDTH, HEIGHT);
  // If a photo is wanted but none is there, the design's own backdrop is drawn. For a transparent
  // story nothing is drawn here, and the cleared canvas shows through.
  if (wanted.background === 'photo' && wanted.photo) drawPhoto(scene, wanted.photo, design);
  else if (wanted.background !== 'transparent') design.backdrop(scene);
  design.draw(scene);
  // Drawn after the design so that it lies on top, and only where streets are really in the scene:
  // a map still loading needs no credit.
  if (scene.route && scene.streets) {
    write(scene, '© Esri', WIDTH / 2, HEIGHT - 76, {
      size: 22,
      light: true,
      align: 'center',
      colour: scene.quiet,
    });
  }
  pen.restore();
}

/** How far the photo reaches beyond the story on each side, in parts of the story. */
export function photoRoom({ picture, zoom }: Photo): [x: number, y: number] {
  // The larger ratio makes the photo cover both sides. One of 1920 by 1440 at zoom 1 is scaled by
  // 1.333 to 2560 by 1920, which leaves a room of 740 at the left and right and none above or
  // below.
  const cover = Math.max(WIDTH / picture.width, HEIGHT / picture.height) * zoom;
  return [(picture.width * cover - WIDTH) / 2, (picture.height * cover - HEIGHT) / 2];
}

function drawPhoto(scene: Scene, photo: Photo, { ground }: Design): void {
  const { pen } = scene;
  const [roomX, roomY] = photoRoom(photo);
  // The ground comes first because it shows through a photo whose opacity is below 1.
  fill(scene, ground);
  pen.globalAlpha = photo.opacity;
  // An x of 0 centres the photo, 1 brings its left edge to the story's and -1 its right edge; y
  // works alike. Beyond that range the ground would show at a side.
  pen.drawImage(
    photo.picture,
    -roomX * (1 - photo.x),
    -roomY * (1 - photo.y),
    WIDTH + 2 * roomX,
    HEIGHT + 2 * roomY,
  );
  // The veil must not fade along with the photo.
  pen.globalAlpha = 1;
  // Texts stand at the top and at the bottom.
  const veil = fade(scene, [
    [0, `${ground}B0`],
    [0.3, `${ground}40`],
    [0.5, `${ground}40`],
    [0.78, `${ground}C8`],
    [1, `${ground}E0`],
  ]);
  fill(scene, veil);
}
