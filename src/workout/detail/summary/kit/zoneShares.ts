import type { Numeric } from '#/backend/types';
import { zoneDuration } from '#/design/kit/zones';
import { clamp } from '#/platform/clamp';
import { positiveNumber } from '#/workout-model/numbers';

/** The time spent in a training zone, as the server reports it. */
export interface ZoneTime {
  time_in_seconds?: Numeric | null;
  percent_in_zone?: Numeric | null;
}

interface ZoneShare {
  time: string;
  /** Of the whole time, from 0 to 100. */
  percent: number;
  /** The length of its bar: a time that is there is seen, however short it is. */
  bar: number;
}

const SHORTEST_BAR = 2;

export function zoneShares(zones: readonly ZoneTime[]): { total: string; shares: ZoneShare[] } {
  const times = zones.map((zone) => positiveNumber(zone.time_in_seconds) ?? 0);
  const total = times.reduce((sum, seconds) => sum + seconds, 0);
  const shares = times.map((seconds, index) => {
    const reported = positiveNumber(zones[index]?.percent_in_zone);
    const percent = clamp(reported ?? (total > 0 ? (seconds / total) * 100 : 1), 0, 100);
    const bar = percent > 0 ? Math.max(SHORTEST_BAR, percent) : 0;
    return { time: zoneDuration(seconds), percent, bar };
  });
  return { total: zoneDuration(total), shares };
}
