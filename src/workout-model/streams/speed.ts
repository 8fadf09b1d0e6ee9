/*
 * Divides a recording's speeds by 3.6 when its samples in motion are too fast as a whole, and
 * otherwise hands back the very array it was given.
 */
import type { StreamPoint } from './points';

/** Some recordings hold km/h multiplied by 3.6 once more: then half the ride is above 45 km/h. */
export function sanitizeStreamSpeedSeries(points: StreamPoint[]): StreamPoint[] {
  let fastest = 0;
  let count = 0;
  for (const { speed } of points) {
    if (speed === null || !(speed > 0)) continue;
    count++;
    if (speed > fastest) fastest = speed;
  }
  // A single spike above 100 isn't enough: the median below must agree.
  if (count < 5 || fastest <= 100) return points;

  const speeds = Float64Array.from(
    points.flatMap(({ speed }) => (speed && speed > 0 ? speed : [])),
  );
  // Stops were left out above, so long breaks can't pull the median down.
  const median = speeds.sort()[Math.floor(speeds.length / 2)] ?? 0;
  if (median <= 45) return points;
  return points.map((point) =>
    point.speed && point.speed > 0
      ? { ...point, speed: Math.round((point.speed / 3.6) * 100) / 100 }
      : point,
  );
}
