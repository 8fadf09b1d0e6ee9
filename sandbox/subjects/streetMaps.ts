import { encodePng } from '../http/png.ts';
import { demand, notFound } from '../http/problem.ts';
import type { App } from '../http/session.ts';

/** Land, park, water, the edge of a street, a street and a main road. */
const COLOURS = ['F0EDE5', 'D3E6C0', 'A5D2EC', 'C9C2B4', 'FFFFFF', 'FBD98B'];
/** The same from the air. */
const FROM_ABOVE = ['7E8B62', '3F5F38', '23465C', '8E8A7C', 'A8A497', 'B9B3A2'];

/** The narrowest block, in points of the picture, and how many of them lie between main roads. */
const BLOCK = 30;
const BLOCKS = 5;

/** How far a place is from the next of the lines that lie so far apart. */
const fromLine = (place: number, apart: number): number =>
  Math.abs(place - Math.round(place / apart) * apart);

/** An invented town that covers the earth: the same place looks alike on each map. */
function drawTown(
  [west, south, east, north]: number[],
  width: number,
  height: number,
  colours = COLOURS,
): Buffer {
  const metres = ((east ?? 0) - (west ?? 0)) / width;
  const block = 2 ** Math.ceil(Math.log2(BLOCK * metres));
  const bend = Array.from({ length: width }, (_, x) => {
    const place = (west ?? 0) + x * metres;
    return [place, Math.sin(place / 2300) * 400, 2600 * Math.sin(place / 9000)] as const;
  });
  return encodePng(width, height, colours, (x, y) => {
    const [across = 0, shift = 0, river = 0] = bend[x] ?? [];
    const up = (north ?? 0) - y * (((north ?? 0) - (south ?? 0)) / height);
    const [u, v] = [across + up * 0.12, up + shift];
    const main = Math.min(fromLine(u, block * BLOCKS), fromLine(v, block * BLOCKS)) / metres;
    const street = Math.min(fromLine(u, block), fromLine(v, block)) / metres;
    if (main < 3) return 5;
    if (fromLine(up + river, 24_000) < 260) return 2;
    if (main < 4) return 3;
    const park = (Math.floor(u / block) * 7 + Math.floor(v / block) * 13) % 11 === 0;
    return street < 1.5 ? 4 : street < 2.5 ? 3 : park ? 1 : 0;
  });
}

const PNG = { 'Content-Type': 'image/png' };

/** Half the way round the earth, in the metres of web maps. */
const EDGE = 20_037_508.34;
const TILE = 256;

function drawTile(zoom: string, column: string, row: string, colours?: string[]) {
  const [z, x, y] = [zoom, column, row.replace('.png', '')].map(Number);
  const tiles = 2 ** (z ?? 0);
  const isThere = (at = -1) => Number.isInteger(at) && at >= 0 && at < tiles;
  if (!isThere(x) || !isThere(y) || tiles > 2 ** 22) throw notFound();
  const side = (2 * EDGE) / tiles;
  const [west, north] = [(x ?? 0) * side - EDGE, EDGE - (y ?? 0) * side];
  return new Uint8Array(drawTown([west, north - side, west + side, north], TILE, TILE, colours));
}

/** Stands in for the services that draw street maps, as one picture or in tiles. */
export function streetMapRoutes(app: App) {
  app.get('/ArcGIS/rest/services/World_Street_Map/MapServer/export', (c) => {
    const numbers = (name: string) => (c.req.query(name) ?? '').split(',').map(Number);
    const [box, [width = 0, height = 0]] = [numbers('bbox'), numbers('size')];
    demand({
      bbox: (box.length === 4 && box.every(Number.isFinite)) || 'The map needs a place.',
      size: (width > 0 && height > 0 && width * height < 5e6) || 'The map needs a size.',
    });
    const town = new Uint8Array(drawTown(box, width, height));
    return c.body(town, 200, PNG);
  });

  app.get('/sandbox/map/ArcGIS/rest/services/:service/MapServer/tile/:z/:y/:x', (c) => {
    const { service, z, x, y } = c.req.param();
    const colours = service === 'World_Imagery' ? FROM_ABOVE : COLOURS;
    return c.body(drawTile(z, x, y, colours), 200, PNG);
  });
  app.get('/sandbox/map/:z/:x/:y', (c) => {
    const { z, x, y } = c.req.param();
    return c.body(drawTile(z, x, y), 200, PNG);
  });
}
