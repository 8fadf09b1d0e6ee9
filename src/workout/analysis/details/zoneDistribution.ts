import type { Numeric } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { positiveNumber } from '#/workout-model/numbers';

/** How long a workout stayed in a training zone, as the server reports it. */
export interface WorkoutZoneTime {
  /** Without it the place in the list counts. */
  zone?: number | null;
  time_in_seconds?: Numeric | null;
  percent_in_zone?: unknown;
}

interface ZoneRow {
  number: number;
  seconds: number;
  /** Of its bar, from 0 to 100. */
  percent: number;
}

/** The highest zone comes first. The server's shares win over those reckoned from the times. */
export function workoutZoneDistribution(zones: readonly WorkoutZoneTime[]): {
  total: number;
  rows: ZoneRow[];
} {
  const times = zones.map((zone) => positiveNumber(zone.time_in_seconds) ?? 0);
  const total = times.reduce((sum, seconds) => sum + seconds, 0);
  const rows = zones.map(({ zone, percent_in_zone: reported }, at) => {
    const seconds = times[at] ?? 0;
    const share = total > 0 ? (seconds / total) * 100 : 0;
    const known = typeof reported === 'number' && Number.isFinite(reported);
    return { number: zone ?? at + 1, seconds, percent: known ? clamp(reported, 0, 100) : share };
  });
  return { total, rows: rows.sort((a, b) => b.number - a.number) };
}
