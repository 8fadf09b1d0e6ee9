import type { Channel } from './tracks.ts';
import type { Recording } from './workouts.ts';

/** The lengths of best efforts, with the names that records give them. */
export const INTERVALS: [suffix: string, seconds: number][] = [
  ['max', 1],
  ['5sec', 5],
  ['10sec', 10],
  ['12sec', 12],
  ['20sec', 20],
  ['30sec', 30],
  ['1min', 60],
  ['2min', 120],
  ['5min', 300],
  ['6min', 360],
  ['10min', 600],
  ['12min', 720],
  ['20min', 1200],
  ['30min', 1800],
  ['60min', 3600],
  ['90min', 5400],
  ['120min', 7200],
  ['180min', 10_800],
];

/** The peak tables of a workout, and the series each one is read from. */
export const PEAK_TABLES: Record<string, Channel> = {
  pw_peak: 'power',
  hr_peak: 'heart_rate',
  sd_peak: 'speed',
  cd_peak: 'cadence',
  eg_peak: 'elevation_gain',
};

export interface Peak {
  value: number;
  begin: number;
}

export function peakOf(recording: Recording, channel: Channel, seconds: number): Peak | null {
  const best = recording.track.best(channel, seconds);
  if (!best || best.value <= 0) return null;
  return { value: best.value * recording.scale[channel], begin: best.begin };
}

/** The least time a distance was covered in, in seconds. */
export function fastestOver(recording: Recording, metres: number): number | null {
  const speed = recording.track.series('speed');
  if (!speed) return null;
  const perSecond = recording.scale.speed / 3.6;
  let covered = 0;
  let start = 0;
  let best = Number.POSITIVE_INFINITY;
  for (let at = 0; at < speed.length; at++) {
    covered += (speed[at] ?? 0) * perSecond;
    while (covered - (speed[start] ?? 0) * perSecond >= metres) {
      covered -= (speed[start++] ?? 0) * perSecond;
    }
    if (covered >= metres) best = Math.min(best, at - start + 1);
  }
  return Number.isFinite(best) ? best : null;
}
