import type { ReactElement, ReactNode, Ref } from 'react';

type Place = readonly [longitude: number, latitude: number];
type Padding = Record<'top' | 'right' | 'bottom' | 'left', number>;
type Bounds = [west: number, south: number, east: number, north: number];

/** What maps draw of the published style documents: tiles, and a ground in one colour. */
export interface MapStyle {
  version: 8;
  sources: Record<string, RasterSource>;
  layers: (
    | RasterLayer
    | { id: string; type: 'background'; paint: { 'background-color': string } }
  )[];
}

interface RasterSource {
  type: 'raster';
  tiles: string[];
  tileSize: number;
  minzoom: number;
  maxzoom: number;
  attribution: string;
}

interface RasterLayer {
  id: string;
  type: 'raster';
  source: string;
  paint?: {
    'raster-saturation'?: number;
    'raster-contrast'?: number;
    'raster-brightness-max'?: number;
  };
}

/** What a map shows: a stretch of the earth as a whole, or a place from some height. */
export type MapSight =
  | {
      bounds: Readonly<Bounds>;
      padding?: Padding;
    }
  | { centre?: Place; zoom?: number };

export interface MapHandle {
  /** Turns to something else, in so many milliseconds. */
  show(sight: MapSight, duration?: number): void;
}

export interface MapViewProps {
  /**
   * A style document, or the name of one that the app carries. It holds for as long as the view
   * stands: another style needs another view.
   */
  mapStyle: MapStyle | string;
  /** The colour where there are no tiles. */
  ground: string;
  start: MapSight;
  /** What screen readers call it. */
  label: string;
  /** Whether the mouse wheel zooms the map; else it scrolls the page. */
  wheelZoom?: boolean;
  /** Everything has been drawn for the first time. */
  onReady?: () => void;
  onFailed?: () => void;
  /** The user moves the map by hand: called with how near it is, as that begins and as it ends. */
  onMoved?: (zoom: number) => void;
  ref?: Ref<MapHandle>;
  /** Lines and markers; later ones lie on top. */
  children?: ReactNode;
}

export interface MapLineProps {
  id: string;
  places: readonly Place[];
  colour: string;
  width: number;
  opacity?: number;
}

export interface MapMarkerProps {
  id: string;
  at: Place;
  children: ReactElement;
}

/** The styles that the app carries draw no tiles, so they need no network: they are all ground. */
export const readStyle = (style: MapViewProps['mapStyle'], ground: string): MapStyle =>
  typeof style === 'object'
    ? style
    : {
        version: 8,
        sources: {},
        layers: [{ id: 'ground', type: 'background', paint: { 'background-color': ground } }],
      };

/** The packages' own words for a sight. */
export const readSight = (
  sight: MapSight,
): { bounds: Bounds; padding?: Padding } | { center?: [number, number]; zoom?: number } =>
  'bounds' in sight
    ? { bounds: [...sight.bounds] as Bounds, padding: sight.padding }
    : {
        ...(sight.centre && { center: [...sight.centre] as [number, number] }),
        ...(sight.zoom !== undefined && { zoom: sight.zoom }),
      };

export const lineThrough = (places: readonly Place[]) => ({
  type: 'Feature' as const,
  properties: {},
  geometry: { type: 'LineString' as const, coordinates: places as [number, number][] },
});

export const ROUND_LINE = {
  type: 'line',
  layout: { 'line-cap': 'round', 'line-join': 'round' },
} as const;

export const linePaint = ({ colour, width, opacity = 1 }: Omit<MapLineProps, 'id' | 'places'>) => ({
  'line-color': colour,
  'line-width': width,
  'line-opacity': opacity,
});
