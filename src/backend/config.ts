import { platformName } from '#/platform/device';

/** The app's version as the server, analytics and error reports know it. */
export const APP_VERSION = '3.14.76';

/**
 * Scheme and host of the server, set for each build. The web preview is served by the server
 * itself, so its addresses are relative to the page.
 */
export const BASE_HOST = baseHost(process.env.EXPO_PUBLIC_BASE_HOST, platformName === 'web');

/** The server that real users have; whatever else is asked is a trial. */
export const PRODUCTION_HOST = process.env.EXPO_PUBLIC_PRODUCTION_HOST;

/** Sign-in, registration, passwords and the signed-in user. */
export const API_V1_URL = `${BASE_HOST}/api/v1`;

/** Every other call. */
export const SERVER_URL = `${BASE_HOST}/api/v1/mobile`;

/** In bytes; the server takes none above it. */
export const LARGEST_PHOTO = 4 * 1024 * 1024;

/** Who draws the street maps of shared pictures; the second host is asked when the first fails. */
export const STREET_MAP_HOSTS: readonly [string, string] = [
  process.env.EXPO_PUBLIC_STREET_MAP_HOST || 'server.arcgisonline.com',
  process.env.EXPO_PUBLIC_STREET_MAP_OTHER_HOST || 'services.arcgisonline.com',
];

/**
 * Who draws the tiles of maps: the street map's two hosts, and another service for when both fail.
 * The web preview has a map of its own.
 */
export const TILE_SERVERS: readonly [string, string, string] =
  platformName === 'web'
    ? ['/sandbox/map', '/sandbox/map', '/sandbox/map']
    : [
        `https://${STREET_MAP_HOSTS[0]}`,
        `https://${STREET_MAP_HOSTS[1]}`,
        `https://${process.env.EXPO_PUBLIC_OTHER_MAP_HOST || 'tile.openstreetmap.org'}`,
      ];

/** Says from which country this phone's address comes: a GET of its root answers `country`. */
export const COUNTRY_SERVICE =
  process.env.EXPO_PUBLIC_COUNTRY_SERVICE ||
  (platformName === 'web' ? '/sandbox/country' : 'https://api.country.is');

/** Scheme and host of the page on which Garmin's users allow the link to their account. */
export const GARMIN_ACCOUNT_ORIGIN =
  process.env.EXPO_PUBLIC_GARMIN_ACCOUNT_ORIGIN ||
  (platformName === 'web' ? globalThis.location?.origin : 'https://connect.garmin.com');

/** Articles that guides refer to; a build without their addresses offers no link. */
export const POWER_ARTICLE_URL = process.env.EXPO_PUBLIC_POWER_ARTICLE_URL ?? '';
export const PLAN_ARTICLE_URL = process.env.EXPO_PUBLIC_PLAN_ARTICLE_URL ?? '';

function baseHost(configured: string | undefined, web: boolean): string {
  if (web) return '';
  const host = (configured ?? '').replace(/\/+$/, '');
  // Passwords and tokens travel to this host: only a developer's build may send them in the clear.
  if (!__DEV__ && !host.startsWith('https://')) {
    throw new Error('EXPO_PUBLIC_BASE_HOST must begin with https://');
  }
  return host;
}
