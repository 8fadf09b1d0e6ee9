import { expect, test } from 'vitest';
import { withoutPlace } from './withoutPlace';

const bytes = (text: string) => [...text].map((letter) => letter.charCodeAt(0));
const segment = (marker: number, content: number[]) => [
  ...[0xff, marker, (content.length + 2) >> 8, (content.length + 2) & 255],
  ...content,
];
/** Little-endian notes with the orientation behind another entry, and the place behind both. */
const cameraNotes = segment(0xe1, [
  ...bytes('Exif\0\0II*\0'),
  ...[8, 0, 0, 0, 2, 0],
  ...[0x0f, 0x01, 2, 0, 1, 0, 0, 0, 65, 0, 0, 0],
  ...[0x12, 0x01, 3, 0, 1, 0, 0, 0, 6, 0, 0, 0],
  ...bytes('\0\0\0\0GPS 35.7 51.4'),
]);
const picture = [
  segment(0xdb, bytes('table')),
  // Neither of the two marks in here ends the scan.
  [...segment(0xda, bytes('scan')), 1, 0xff, 0, 2, 0xff, 0xd0, 3],
  segment(0xc4, bytes('table of the next scan')),
  [...segment(0xda, bytes('scan')), 4],
];
const colours = segment(0xe2, bytes('ICC_PROFILE\0'));

test('a photo keeps its picture, its colours and which side is up, and nothing else', () => {
  const photo = Uint8Array.from([
    ...[0xff, 0xd8, ...segment(0xe0, bytes('JFIF\0')), ...cameraNotes],
    ...segment(0xe1, bytes('http://ns.adobe.com/xap/1.0/\0GPS')),
    ...segment(0xe2, bytes('MPF\0GPS')),
    ...[...colours, ...picture.flat(), 0xff, 0xd9],
    ...bytes('a short film with its GPS'),
  ]);
  const clean = withoutPlace(photo);
  const text = String.fromCharCode(...clean);
  expect(text).not.toMatch(/GPS|MPF/);
  expect(text.endsWith(String.fromCharCode(...colours, ...picture.flat(), 0xff, 0xd9))).toBe(true);
  // The sixth orientation, in a note that any reader finds.
  expect(text).toContain('Exif\0\0MM\0*\0\0\0\b\0\u0001\u0001\u0012\0\u0003\0\0\0\u0001\0\u0006');
  expect(withoutPlace(clean)).toEqual(clean);
});

test('a WebP keeps its picture too, and says nothing of notes', () => {
  const chunk = (name: string, content: number[]) => [
    ...[...bytes(name), content.length, 0, 0, 0, ...content],
    ...(content.length % 2 ? [0] : []),
  ];
  const file = (...chunks: number[][]) => {
    const content = [...bytes('WEBP'), ...chunks.flat()];
    return Uint8Array.from([...bytes('RIFF'), content.length, 0, 0, 0, ...content]);
  };
  const head = (flags: number) => chunk('VP8X', [flags, 0, 0, 0, 9, 0, 0, 9, 0, 0]);
  const drawn = chunk('VP8 ', bytes('odd'));
  const notes = [chunk('EXIF', bytes('GPS')), chunk('XMP ', bytes('GPS 35.7'))];
  expect(withoutPlace(file(head(0x1c), drawn, ...notes))).toEqual(file(head(0x10), drawn));
});
