import type { ShareStreamPoint } from '../page/payload';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A way in metres on the common map of the web, on which y grows southwards here. */
export interface Route {
  points: [x: number, y: number, seconds: number][];
  box: Box;
}

const EARTH = 6_378_137;
const RADIANS = Math.PI / 180;
/** Whoever stays within so many metres, on a trainer or in a pool, has gone no way. */
const SHORTEST_WAY = 60;

export function routeOf(stream: readonly ShareStreamPoint[]): Route | null {
  const points: Route['points'] = [];
  let before = Number.NaN;
  for (const { positionLat, positionLong, timeSeconds } of stream) {
    if (positionLat === null || positionLong === null) continue;
    let longitude = positionLong;
    // Beyond the date line the way goes on, not round the earth.
    if (before - longitude > 180) longitude += 360;
    else if (longitude - before > 180) longitude -= 360;
    before = longitude;
    const north = Math.log(Math.tan((45 + positionLat / 2) * RADIANS));
    points.push([longitude * RADIANS * EARTH, -north * EARTH, timeSeconds]);
  }
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  const box = { x: Math.min(...xs), y: Math.min(...ys), width: 0, height: 0 };
  box.width = Math.max(...xs) - box.x;
  box.height = Math.max(...ys) - box.y;
  return Math.max(box.width, box.height) > SHORTEST_WAY ? { points, box } : null;
}

/** How the map lies in a picture: its scale and where its origin comes to. */
export interface Fit {
  scale: number;
  x: number;
  y: number;
}

/** The way as large as it can be in the middle of a box. */
export function fitRoute({ box }: Route, into: Box): Fit {
  const scale = Math.min(into.width / box.width, into.height / box.height);
  return {
    scale,
    x: into.x + (into.width - box.width * scale) / 2 - box.x * scale,
    y: into.y + (into.height - box.height * scale) / 2 - box.y * scale,
  };
}

/** The part of the map around a way that is drawn with it: a square, with room at its edges. */
export function mapBox({ box }: Route): Box {
  const side = Math.max(box.width, box.height) * 1.7;
  return {
    x: box.x + (box.width - side) / 2,
    y: box.y + (box.height - side) / 2,
    width: side,
    height: side,
  };
}
