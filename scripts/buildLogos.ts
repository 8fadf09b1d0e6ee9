/**
 * Writes src/assets/brandLogos.json: the marks of the services that can be linked, each one SVG
 * document. Free ones come from simple-icons; the names of the others are set in the app's fonts.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import opentype from 'opentype.js';

const root = resolve(import.meta.dirname, '..');
const read = (path: string): Uint8Array => readFileSync(join(root, 'node_modules', path));
const font = (path: string) => opentype.parse(Uint8Array.from(read(path)).buffer);

const round = font('vazirmatn/fonts/ttf/Vazirmatn-Black.ttf');
const edged = font('@expo-google-fonts/oxanium/800ExtraBold/Oxanium_800ExtraBold.ttf');

const INK = '#111111';

const document = (box: string, content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}">${content}</svg>`;

const path = (d: string, fill?: string): string =>
  `<path d="${d}"${fill ? ` fill="${fill}"` : ''}/>`;

function drawn(icon: string, box = '0 0 24 24', fill?: string): string {
  const [, d = ''] =
    / d="([^"]+)"/.exec(Buffer.from(read(`simple-icons/icons/${icon}.svg`)).toString()) ?? [];
  return document(box, path(d, fill));
}

type Face = typeof round;

/** Words side by side, each in its colour; `width` is what all of them take together. */
function words(face: Face, size: number, parts: [text: string, fill: string][], x = 0, y = size) {
  let end = x;
  const content = parts.map(([text, fill]) => {
    const start = end;
    end += face.getAdvanceWidth(text, size);
    return path(face.getPath(text, start, y, size).toPathData(1), fill);
  });
  return { content: content.join(''), width: end - x };
}

function wordMark(face: Face, ...parts: [text: string, fill: string][]): string {
  const { content, width } = words(face, 100, parts);
  return document(`0 16 ${Math.ceil(width)} 96`, content);
}

/** A name in white on a filled shape of 100 by 100. */
function badge(face: Face, text: string, fill: string, radius: number): string {
  const size = (100 * 78) / face.getAdvanceWidth(text, 100);
  const { content } = words(face, size, [[text, '#FFFFFF']], 11, 50 + size * 0.35);
  const shape = `<rect width="100" height="100" rx="${radius}" fill="${fill}"/>`;
  return document('0 0 100 100', shape + content);
}

const logos = {
  apple: drawn('apple', undefined, INK),
  coros: badge(edged, 'COROS', '#F8273B', 22),
  garmin: drawn('garmin', '0 8.5 24 7'),
  igps: wordMark(edged, ['iGPS', INK], ['PORT', '#ff4f23']),
  polar: wordMark(round, ['POLAR', '#000000'], ['.', '#E51D34']),
  samsung: drawn('samsung', '0 9.5 24 5', INK),
  strava: drawn('strava', undefined, '#FC5200'),
  suunto: wordMark(edged, ['SUUNTO', INK], ['.', '#EF3340']),
  wahoo: wordMark(round, ['wahoo', INK]),
  whoop: badge(edged, 'WHOOP', '#000000', 50),
  zepp: badge(round, 'Zepp', INK, 26),
};

const target = join(root, 'src/assets/brandLogos.json');
writeFileSync(target, `${JSON.stringify(logos, null, 2)}\n`);
