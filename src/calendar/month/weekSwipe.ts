import { clamp } from '#/platform/clamp';

/** How far the week goes with the finger: all the way for half its width, then ever more heavily. */
export function weekTravel(travel: number, width: number): number {
  const free = 0.55 * width;
  const reach = clamp(travel, -0.92 * width, 0.92 * width);
  const heavy = reach - clamp(reach, -free, free);
  return reach - 0.65 * heavy;
}

/** Which way the finger sends the week: 1 to the right, -1 to the left, 0 back to its place. */
export function swipeWay(dx: number, vx: number, width: number): -1 | 0 | 1 {
  const far = 0.16 * width;
  const fling = Math.abs(vx) > 0.45 && Math.abs(dx) > 18;
  if (dx > far || (fling && vx > 0)) return 1;
  return dx < -far || (fling && vx < 0) ? -1 : 0;
}
