import { joinBytes } from '#/platform/joinBytes';
import { viewOf } from '#/platform/viewOf';

const JPEG = 0xffd8;
const END = 0xd9;
/** Pieces of the picture itself follow, up to the next marker. */
const SCAN = 0xda;
const CAMERA_NOTES = 0xe1;
const ORIENTATION = 0x0112;
const EXIF = 'Exif\0\0';

const textAt = (bytes: Uint8Array, at: number, length: number): string =>
  String.fromCharCode(...bytes.subarray(at, at + length));

/** Cameras and programs write about a picture beside it; only colours need some of that. */
const isDrawn = (marker: number, segment: Uint8Array): boolean =>
  marker < CAMERA_NOTES ||
  marker === 0xee ||
  (marker === 0xe2 && textAt(segment, 4, 11) === 'ICC_PROFILE');

/** Which side of the picture is up, as the camera noted it. */
const orientationIn = (segment: Uint8Array): number =>
  textAt(segment, 4, EXIF.length) === EXIF ? orientationOf(segment.subarray(4 + EXIF.length)) : 1;

function orientationOf(cameraNotes: Uint8Array): number {
  const notes = viewOf(cameraNotes);
  const little = notes.getUint16(0) === 0x4949;
  const table = notes.getUint32(4, little);
  for (let left = notes.getUint16(table, little), at = table + 2; left > 0; left -= 1, at += 12) {
    if (notes.getUint16(at, little) === ORIENTATION) return notes.getUint16(at + 8, little);
  }
  return 1;
}

/** Camera notes that say nothing else. */
const orientationNote = (orientation: number): Uint8Array =>
  Uint8Array.of(
    ...[0xff, CAMERA_NOTES, 0, 34, ...[...EXIF].map((letter) => letter.charCodeAt(0))],
    ...[0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1],
    ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  );

/** The next marker. Within a scan, 0xff is also followed by a 0 or by a count from 0xd0 on. */
function markerFrom(jpeg: Uint8Array, from: number): number {
  for (let at = jpeg.indexOf(0xff, from); at >= 0; at = jpeg.indexOf(0xff, at + 1)) {
    const next = jpeg[at + 1] ?? 0;
    if (next !== 0 && next !== 0xff && (next < 0xd0 || next > 0xd7)) return at;
  }
  return jpeg.length;
}

function cleanJpeg(jpeg: Uint8Array, view: DataView): Uint8Array<ArrayBuffer> {
  const kept = [jpeg.subarray(0, 2)];
  for (let at = markerFrom(jpeg, 2); at < jpeg.length && jpeg[at + 1] !== END; ) {
    const marker = jpeg[at + 1] ?? 0;
    const data = at + 2 + view.getUint16(at + 2);
    const end = markerFrom(jpeg, data);
    const segment = jpeg.subarray(at, marker === SCAN ? end : data);
    if (isDrawn(marker, segment)) kept.push(segment);
    const orientation = marker === CAMERA_NOTES ? orientationIn(segment) : 1;
    if (orientation > 1) kept.push(orientationNote(orientation));
    at = end;
  }
  return joinBytes([...kept, Uint8Array.of(0xff, END)]);
}

const NOTES = /^(eXIf|[iz]TXt|tEXt|EXIF|XMP )$/;

/** What is left of a picture in chunks; each begins at a place and says there its name and where it ends. */
function cleanChunks(
  picture: Uint8Array,
  first: number,
  chunkAt: (at: number) => [name: string, end: number],
): Uint8Array<ArrayBuffer> {
  const kept = [picture.subarray(0, first)];
  for (let at = first; at < picture.length; ) {
    const [name, end] = chunkAt(at);
    if (!NOTES.test(name)) kept.push(picture.subarray(at, end));
    at = name === 'IEND' ? picture.length : end;
  }
  return joinBytes(kept);
}

function isTurned(cameraNotes: Uint8Array): boolean {
  try {
    return orientationOf(cameraNotes) > 1;
  } catch {
    // Nobody reads damaged ones.
    return false;
  }
}

const cleanPng = (png: Uint8Array, view: DataView): Uint8Array<ArrayBuffer> =>
  cleanChunks(png, 8, (at) => {
    const [name, end] = [textAt(png, at + 4, 4), at + 12 + view.getUint32(at)];
    if (name === 'eXIf' && isTurned(png.subarray(at + 8, end - 4))) {
      throw new Error('Without its notes it would lie on its side');
    }
    return [name, end];
  });

function cleanWebp(webp: Uint8Array, view: DataView): Uint8Array<ArrayBuffer> {
  const clean = cleanChunks(webp, 12, (at) => {
    const size = view.getUint32(at + 4, true);
    return [textAt(webp, at, 4), at + 8 + size + (size % 2)];
  });
  viewOf(clean).setUint32(4, clean.length - 8, true);
  // Its first chunk says which others there are.
  if (textAt(clean, 12, 4) === 'VP8X') clean[20] = (clean[20] ?? 0) & ~0x0c;
  return clean;
}

/**
 * A JPEG, PNG or WebP without what is noted beside the picture, such as the place where it was taken. It looks
 * the same to the last point. What phones hide behind a picture, such as a short film, names the place as
 * well and goes. Fails for pictures of other kinds, for turned PNGs, and for damaged notes.
 */
export function withoutPlace(picture: Uint8Array): Uint8Array<ArrayBuffer> {
  const view = viewOf(picture);
  if (view.getUint16(0) === JPEG) return cleanJpeg(picture, view);
  if (textAt(picture, 1, 3) === 'PNG') return cleanPng(picture, view);
  if (textAt(picture, 8, 4) === 'WEBP') return cleanWebp(picture, view);
  throw new Error('Nobody knows where such a picture keeps its notes');
}
