import { STREET_MAP_HOSTS } from '#/backend/config';

/** No message of the page is longer than this, and no picture in one is as long. */
export const LONGEST_MESSAGE = 24 * 1024 * 1024;

export const STREET_MAP_PATH = '/ArcGIS/rest/services/World_Street_Map/MapServer/export';
const LONGEST_MAP_URL = 1600;

const PNG_PREFIX = 'data:image/png;base64,';
const PNG_SIGNATURE = 'iVBORw0KGgo';
const PNG_START = PNG_PREFIX + PNG_SIGNATURE;

export const isPng = (base64: string): boolean => base64.startsWith(PNG_SIGNATURE);
export const pngDataUrl = (base64: string): string => PNG_PREFIX + base64;
export const pngContent = (dataUrl: string): string => dataUrl.slice(PNG_PREFIX.length);

const UNSAFE = /[<\u2028\u2029]/g;

/** JSON that can stand inside a script element and inside a script that is run in the page. */
export const serializeSharePayload = (value: unknown): string =>
  JSON.stringify(value).replace(
    UNSAFE,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/** Whether the address asks one of the map hosts for a street map, and for nothing else. */
export const isEsriShareUrl = (url: unknown): url is string =>
  typeof url === 'string' &&
  url.length < LONGEST_MAP_URL &&
  STREET_MAP_HOSTS.some((host) => url.startsWith(`https://${host}${STREET_MAP_PATH}?`));

export const isPngDataUrl = (data: unknown): data is string =>
  typeof data === 'string' &&
  data.length < LONGEST_MESSAGE &&
  data.length > PNG_START.length &&
  data.startsWith(PNG_START) &&
  isBase64(data.slice(PNG_PREFIX.length));

const CHUNK = 65_536;
const BLANKS = [' ', '\t', '\f'];

/**
 * The platform's own decoder finds a wrong letter many times sooner than a pattern does. It passes
 * over blanks, and refuses what is broken into lines, which the pattern then decides about.
 */
function isBase64(text: string): boolean {
  try {
    for (let at = 0; at < text.length; at += CHUNK) atob(text.slice(at, at + CHUNK));
    return !BLANKS.some((blank) => text.includes(blank));
  } catch {
    return !/[^A-Za-z\d+/=\r\n]/.test(text);
  }
}
