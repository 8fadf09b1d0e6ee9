/*
 * Builds the raster styles for the workout map, with their tile addresses and credits. A style's
 * name becomes a type number, and type and host choose the service and its paint; the fallback is
 * built once from the third server.
 */
import { BASE_HOST, PRODUCTION_HOST, TILE_SERVERS } from '#/backend/config';
import type { MapStyle } from '#/platform/mapParts';

export type MapStyleName = 'street' | 'light' | 'outdoor' | 'dark';

/**
 * 'street' has no entry and so becomes type 1.
 */
const TYPES: Partial<Record<string, number>> = { light: 2, outdoor: 3, dark: 4 };

export const mapStyleToType = (name: string): number => TYPES[name] ?? 1;

const [PRIMARY, ALTERNATE, OTHER] = TILE_SERVERS;

/**
 * The layer refers to its source by name, so both use the same one. Without paint the layer has no
 * such key at all.
 */
function rasterStyle(name: string, tiles: string, attribution: string, paint?: object): MapStyle {
  const source = { tiles: [tiles], tileSize: 256, minzoom: 0, maxzoom: 19, attribution };
  return {
    version: 8,
    sources: { [name]: { type: 'raster', ...source } },
    layers: [{ id: `${name}-tiles`, type: 'raster', source: name, ...(paint && { paint }) }],
  };
}

/**
 * Types 2 and 4 are the same pictures from the air, paled or darkened; type 3 has no entry and
 * stays as it comes.
 */
const PAINTS: Partial<Record<number, object>> = {
  2: { 'raster-saturation': -0.8, 'raster-contrast': -0.15 },
  4: { 'raster-brightness-max': 0.45, 'raster-saturation': -0.65 },
};

/** Type 1 is the street map, the others are seen from the air. */
export function mapTypeToRasterStyle(type: number, alternateHost = false): MapStyle {
  // A type that is no finite number gets the street map too.
  const service = type === 1 || !Number.isFinite(type) ? 'World_Street_Map' : 'World_Imagery';
  return rasterStyle(
    'esri',
    `${alternateHost ? ALTERNATE : PRIMARY}/ArcGIS/rest/services/${service}/MapServer/tile/{z}/{y}/{x}`,
    'Tiles © Esri — Sources: Esri, HERE, Garmin, USGS, © OpenStreetMap contributors and the GIS User Community',
    PAINTS[type],
  );
}

export const WORKOUT_RASTER_FALLBACK = rasterStyle(
  'osm',
  `${OTHER}/{z}/{x}/{y}.png`,
  '© OpenStreetMap contributors',
);

/** Needs no network. */
export const BUNDLED_MAP_STYLE =
  BASE_HOST && BASE_HOST === PRODUCTION_HOST
    ? 'asset://maps/style.json'
    : 'asset://maps/style_dev.json';

/** Who is to be named beside the tiles of a style. */
export const mapCredit = (style: MapStyle | string): string =>
  typeof style === 'string'
    ? ''
    : Object.values(style.sources)
        .map(({ attribution }) => attribution)
        .join(' ');
