import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import opentype from 'opentype.js';
import { type Picture, svg } from './draw.ts';

export const LIME = '#B6FF2E';
export const WHITE = '#F6F8F4';

const fontFile = createRequire(import.meta.url).resolve(
  '@expo-google-fonts/oxanium/800ExtraBold/Oxanium_800ExtraBold.ttf',
);
const font = opentype.parse(Uint8Array.from(readFileSync(fontFile)).buffer);

/** A bar that leans forward, the sign of the brand: level ends, two units across for three up. */
const slash = (x: number, top: number, bottom: number, width: number, fill: string): string => {
  const lean = (bottom - top) * (2 / 3);
  const points = [
    [x, bottom],
    [x + width, bottom],
    [x + width + lean, top],
    [x + lean, top],
  ];
  return `<polygon points="${points.join(' ')}" fill="${fill}"/>`;
};

/** The word with two lime bars at its end, cut close. */
function wordMark(letters: string, bars: string): string {
  const size = 100;
  const path = font.getPath('XELTO', 0, 82, size, { letterSpacing: 0.06 });
  const { x2 } = path.getBoundingBox();
  const end = x2 + 12;
  const body = `<path d="${path.toPathData(1)}" fill="${letters}"/>
    ${slash(end, 12, 82, 17, bars)}${slash(end + 27, 12, 82, 17, bars)}`;
  return svg([end + 27 + 17 + 47, 94], body);
}

/** An X whose rising bar is lime and passes in front of the falling one. */
function symbol(size: number, scale: number, background?: string): string {
  const falling = `<g transform="translate(100 0) scale(-1 1)">${slash(7, 11, 89, 25, WHITE)}</g>`;
  const gap = slash(-1, 11, 89, 41, '#000');
  const cross = `<mask id="gap"><rect x="-50" y="-50" width="200" height="200" fill="#fff"/>${gap}</mask>
    <g mask="url(#gap)">${falling}</g>${slash(7, 11, 89, 25, LIME)}`;
  const edge = (size - 100 * scale) / 2;
  return svg(
    [size, size],
    `${background ? `<rect width="${size}" height="${size}" fill="${background}"/>` : ''}
    <g transform="translate(${edge} ${edge}) scale(${scale})">${cross}</g>`,
  );
}

/** The outline alone: the app colours it by its theme. */
const play = svg(
  [32, 32],
  `<path d="M11.5 8.2v15.6a1.2 1.2 0 0 0 1.8 1l12.4-7.8a1.2 1.2 0 0 0 0-2L13.3 7.2a1.2 1.2 0 0 0-1.8 1z" fill="none" stroke="#000" stroke-width="2.2" stroke-linejoin="round"/>`,
);

export const brandPictures: Picture[] = [
  { name: 'workout-play-outlined.png', width: 96, drawing: play },
  { name: 'brand-mark-dark.webp', width: 420, drawing: wordMark('#FFFFFF', LIME) },
  { name: 'brand-mark-light.webp', width: 420, drawing: wordMark('#202020', '#8CCB2E') },
  { name: 'icon.png', width: 1024, drawing: symbol(1024, 6.2, '#101418') },
  // Android cuts this one to the shape of its other icons: the sign keeps to the middle.
  { name: 'icon-foreground.png', width: 1024, drawing: symbol(1024, 4.8) },
  // Android keeps only its shape.
  { name: 'notification.png', width: 96, drawing: symbol(96, 0.9) },
  { name: 'splash.png', width: 540, drawing: symbol(540, 4.4) },
];
