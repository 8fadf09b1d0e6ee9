import { roundTo } from '#/workout-model/numbers';
import type { Stream } from '#/workout-model/streams/points';
import type { PeakMap, WorkoutPeakEntry } from './types';

/** With the names that records give them. */
export const ELEVATION_GAIN_WINDOWS = [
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
  ['180min', 10_800],
] as const;

/** Seconds that are filled in between two samples. */
const LONGEST_STEP = 8;
/** Metres: smaller ups and downs are the barometer's, larger jumps are faults. */
const LEAST_RISE = 2;
const LARGEST_JUMP = 10;

interface Height {
  time: number;
  altitude: number;
  paused: boolean;
}

/** One height a second, as far as they are known. */
function heightsOf(points: Stream): Height[] {
  const heights: Height[] = [];
  let before: Height | undefined;
  for (const { timeSeconds, altitude, paused } of points) {
    const time = Math.round(timeSeconds);
    if (altitude === null || !Number.isFinite(altitude) || !Number.isFinite(time)) {
      before = undefined;
      continue;
    }
    if (before && time <= before.time) continue;
    const step = before ? time - before.time : 0;
    if (before && step > 1 && step <= LONGEST_STEP && !paused && !before.paused) {
      const rise = (altitude - before.altitude) / step;
      for (let second = 1; second < step; second += 1) {
        heights.push({
          time: before.time + second,
          altitude: before.altitude + rise * second,
          paused: false,
        });
      }
    }
    before = { time, altitude, paused };
    heights.push(before);
  }
  return heights;
}

/** The metres climbed up to each height, and the number of the unbroken stretch that it is in. */
function climbs(heights: readonly Height[]) {
  const gains = new Float64Array(heights.length);
  const stretches = new Int32Array(heights.length);
  let reference = heights[0]?.altitude ?? 0;
  let [gain, stretch] = [0, 0];
  for (let at = 1; at < heights.length; at += 1) {
    const [before, height] = [heights[at - 1], heights[at]] as [Height, Height];
    const broken =
      height.time - before.time !== 1 ||
      before.paused ||
      height.paused ||
      Math.abs(height.altitude - before.altitude) > LARGEST_JUMP;
    const rise = height.altitude - reference;
    if (broken) stretch += 1;
    else if (Math.abs(rise) >= LEAST_RISE) gain += Math.max(0, rise);
    if (broken || Math.abs(rise) >= LEAST_RISE) reference = height.altitude;
    gains[at] = gain;
    stretches[at] = stretch;
  }
  return { gains, stretches };
}

/** The most metres climbed within each window of time; times count from the start. */
export function elevationGainPeaks(points: Stream): PeakMap {
  const heights = heightsOf(points);
  const { gains, stretches } = climbs(heights);
  const entries: [string, WorkoutPeakEntry][] = [];
  for (const [label, interval] of ELEVATION_GAIN_WINDOWS) {
    let [most, start] = [0, 0];
    for (let at = 0; at + interval < heights.length; at += 1) {
      const gain = (gains[at + interval] as number) - (gains[at] as number);
      if (gain > most && stretches[at] === stretches[at + interval]) [most, start] = [gain, at];
    }
    const [begin, end] = [heights[start]?.time ?? 0, heights[start + interval]?.time ?? 0];
    const value = roundTo(most, 2);
    if (most > 0) entries.push([`elevation_gain${label}`, { value, interval, label, begin, end }]);
  }
  return Object.fromEntries(entries);
}
