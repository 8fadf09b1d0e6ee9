import { UNKNOWN_TYPE } from '#/platform/localFile';

/** Android finds the type by itself only of names in Latin letters. */
const TYPES = new Map([
  ['pdf', 'application/pdf'],
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['png', 'image/png'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
  ['mp4', 'video/mp4'],
  ['mov', 'video/quicktime'],
  ['webm', 'video/webm'],
  ['txt', 'text/plain;charset=utf-8'],
  ['csv', 'text/csv'],
  ['rtf', 'application/rtf'],
  ['doc', 'application/msword'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['ppt', 'application/vnd.ms-powerpoint'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  ['odt', 'application/vnd.oasis.opendocument.text'],
  ['ods', 'application/vnd.oasis.opendocument.spreadsheet'],
  ['zip', 'application/zip'],
  ['fit', 'application/vnd.ant.fit'],
  ['gpx', 'application/gpx+xml'],
  ['tcx', 'application/vnd.garmin.tcx+xml'],
]);

/** What a phone or a computer would install or run. */
const PROGRAMS = new Set(
  'apk apks apkm xapk aab ipa mobileconfig exe msi com scr bat cmd ps1 vbs js jar app dmg pkg deb rpm sh'.split(
    ' ',
  ),
);

const LONGEST_NAME = 80;

/** The ending of a name, without its dot. */
export const extensionOf = (name: string): string =>
  /\.([^.]*)$/.exec(name)?.[1]?.toLowerCase() ?? '';

/** Goes by the ending alone: what a server says about a file may contradict its name. */
export const typeOfName = (name: string): string => TYPES.get(extensionOf(name)) ?? UNKNOWN_TYPE;

export const hasKnownType = (name: string): boolean => TYPES.has(extensionOf(name));

export const isProgram = (name: string): boolean => PROGRAMS.has(extensionOf(name));

function decoded(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

/** A name as people know it: older versions of the app, and some programs, percent-encode what they save. */
export function writtenOut(name: string): string {
  if (!name.includes('%')) return name;
  const plain = decoded(name);
  const encoded = encodeURIComponent(plain.toWellFormed());
  return encoded.toLowerCase() === name.toLowerCase() ? writtenOut(plain) : name;
}

/**
 * The name of a file that came from elsewhere, fit to be shown and to be written: no folders, no
 * signs that hide or turn round its ending, and not too long for any phone.
 */
export function cleanFileName(name: string, fallback: string): string {
  const bare = decoded(name)
    .replace(/^.*[/\\]/, '')
    .replace(/[\p{Cc}\p{Cs}\u200e\u200f\u202a-\u202e\u2066-\u2069\ufeff]/gu, '')
    .replace(/["*:<>?|]+/g, '_')
    .replace(/^[\s.]+|[\s.]+$/g, '');
  if (!bare) return fallback;
  if (bare.length <= LONGEST_NAME) return bare;
  const ending = extensionOf(bare).slice(0, 10);
  const start = bare.slice(0, LONGEST_NAME - ending.length - 1).replace(/[\ud800-\udbff]$/, '');
  return ending ? `${start}.${ending}` : start;
}
