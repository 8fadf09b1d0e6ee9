import type { ShareStreamPoint } from '../page/payload';
import type { Route } from './route';

const median = (values: number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

/** The power over the time or, without a power meter, the speed; only their proportions are drawn. */
export function effortOf(stream: readonly ShareStreamPoint[], route: Route | null): number[] {
  const powers = stream.flatMap(({ power }) => power ?? []);
  if (!route || powers.some((power) => power > 0)) return powers;
  const speeds = route.points.slice(1).map(([x, y, seconds], at) => {
    const [beforeX = x, beforeY = y, before = seconds] = route.points[at] ?? [];
    return Math.hypot(x - beforeX, y - beforeY) / Math.max(1, seconds - before);
  });
  // A jump of the receiver is no sprint.
  const most = median(speeds) * 2;
  return speeds.map((speed) => Math.min(speed, most));
}
