import type { Sport } from './people.ts';
import { type Random, randomFrom } from './random.ts';
import type { Stretch } from './structures.ts';

export type Channel = 'power' | 'heart_rate' | 'speed' | 'cadence' | 'elevation_gain';

export interface Best {
  value: number;
  /** The second the window begins at. */
  begin: number;
}

export interface Range {
  min: number;
  avg: number;
  max: number;
}

/**
 * One sample a second of a workout. Summaries, peaks and streams all read these, so they agree.
 * Generated tracks hold fractions of an athlete's thresholds and serve many workouts; recorded
 * ones hold the values as they came.
 */
export class Track {
  readonly seconds: number;
  readonly #series: Partial<Record<Channel | 'altitude', Float32Array>>;
  readonly #bests = new Map<string, Best | null>();
  readonly #ranges = new Map<string, Range | null>();
  readonly #normals = new Map<string, number>();
  #unpowered: Track | undefined;
  /** Latitude and longitude of each second, when it was recorded with them. */
  readonly places: [number, number][] | null;

  constructor(
    seconds: number,
    series: Partial<Record<Channel | 'altitude', Float32Array>>,
    places: [number, number][] | null = null,
  ) {
    this.seconds = seconds;
    this.#series = series;
    this.places = places;
  }

  /** The same as recorded without a power meter. */
  get unpowered(): Track {
    this.#unpowered ??= new Track(this.seconds, { ...this.#series, power: undefined });
    return this.#unpowered;
  }

  series(channel: Channel | 'altitude'): Float32Array | undefined {
    if (channel === 'elevation_gain' && this.#series.altitude) {
      this.#series.elevation_gain ??= climbs(this.#series.altitude);
    }
    return this.#series[channel];
  }

  range(channel: Channel | 'altitude', from = 0, to = this.seconds): Range | null {
    const key = `${channel} ${from} ${to}`;
    let range = this.#ranges.get(key);
    if (range === undefined) {
      range = rangeOf(this.series(channel)?.subarray(from, to));
      this.#ranges.set(key, range);
    }
    return range;
  }

  /** The best average over a window, or the most metres climbed in one. */
  best(channel: Channel, interval: number): Best | null {
    const key = `${channel} ${interval}`;
    let best = this.#bests.get(key);
    if (best === undefined) {
      const values = this.series(channel);
      best = values && interval <= this.seconds ? bestWindow(values, interval) : null;
      if (best && channel === 'elevation_gain') best = { ...best, value: best.value * interval };
      this.#bests.set(key, best);
    }
    return best;
  }

  /** The steady value that would have cost as much: a mean of fourth powers over 30 seconds. */
  normalised(channel: Channel, from = 0, to = this.seconds): number {
    const key = `${channel} ${from} ${to}`;
    let value = this.#normals.get(key);
    if (value === undefined) {
      value = normalise(this.series(channel)?.subarray(from, to));
      this.#normals.set(key, value);
    }
    return value;
  }
}

function normalise(values: Float32Array | undefined): number {
  if (!values?.length) return 0;
  let window = 0;
  let sum = 0;
  for (let at = 0; at < values.length; at++) {
    window += (values[at] ?? 0) - (at >= 30 ? (values[at - 30] ?? 0) : 0);
    const mean = window / Math.min(at + 1, 30);
    sum += mean * mean * mean * mean;
  }
  return (sum / values.length) ** 0.25;
}

function climbs(altitude: Float32Array): Float32Array {
  return altitude.map((value, at) => Math.max(0, value - (altitude[at - 1] ?? value)));
}

function rangeOf(values: Float32Array | undefined): Range | null {
  if (!values?.length) return null;
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  let sum = 0;
  for (const value of values) {
    if (value < min) min = value;
    if (value > max) max = value;
    sum += value;
  }
  return { min, avg: sum / values.length, max };
}

function bestWindow(values: Float32Array, interval: number): Best {
  let sum = 0;
  let best = Number.NEGATIVE_INFINITY;
  let begin = 0;
  for (let at = 0; at < values.length; at++) {
    sum += (values[at] ?? 0) - (at >= interval ? (values[at - interval] ?? 0) : 0);
    if (at >= interval - 1 && sum > best) {
      best = sum;
      begin = at - interval + 1;
    }
  }
  return { value: best / interval, begin };
}

// How hard the legs, and how fast the heart, follow a change of effort in one second.
const LEGS = 0.25;
const HEART = 1 / 35;

/** Short hard efforts that every ride holds: a hill, a traffic light, a sprint for a sign. */
function addBursts(effort: Float32Array, random: Random): void {
  for (let count = random.whole(2, 6); count > 0; count--) {
    const length = random.whole(6, 70);
    const height = random.between(1, 1.2) + 30 / (length + 4);
    const start = random.whole(0, Math.max(0, effort.length - length - 1));
    for (let at = 0; at < length; at++) effort[start + at] = height * (1 - (0.25 * at) / length);
  }
}

/** How an athlete would carry out these stretches, in fractions of the threshold. */
export function perform(sport: Sport, stretches: Stretch[], seed: number): Track {
  const random = randomFrom(seed);
  const seconds = Math.round(stretches.reduce((sum, each) => sum + each.seconds, 0));
  const effort = new Float32Array(seconds);
  let at = 0;
  let legs = 0.4;
  let mood = 0;
  for (const stretch of stretches) {
    for (let left = stretch.seconds; left > 0 && at < seconds; left--, at++) {
      mood += random.between(-0.008, 0.008) - mood * 0.01;
      legs += (stretch.effort * (1 + mood) - legs) * LEGS;
      effort[at] = legs * random.between(0.93, 1.07);
    }
  }
  if (sport === 'bike') addBursts(effort, random);

  const heart = new Float32Array(seconds);
  const speed = new Float32Array(seconds);
  const cadence = new Float32Array(seconds);
  const altitude = new Float32Array(seconds);
  let beat = 0.58;
  let grade = 0;
  let pace = 0.6;
  let height = 0;
  for (let second = 0; second < seconds; second++) {
    const now = effort[second] ?? 0;
    beat += (Math.min(1.1, 0.53 + 0.47 * now) - beat) * HEART;
    heart[second] = beat;
    grade += random.between(-0.12, 0.12) - grade * 0.004;
    // Riders slow down with the cube of the air and with the hill; runners hold their effort.
    const wanted = sport === 'bike' ? (now + 0.05) ** 0.4 * (1 - Math.min(0.6, grade * 0.07)) : now;
    pace += (wanted - pace) * 0.1;
    speed[second] = pace;
    height += (pace * (sport === 'bike' ? 9 : 3.5) * grade) / 100;
    altitude[second] = height;
    const turns = sport === 'bike' ? 80 + 9 * now : sport === 'run' ? 78 + 9 * now : 26 + 5 * now;
    cadence[second] = turns + random.between(-2, 2);
  }
  // The way home ends where it began.
  for (let second = 0; second < seconds; second++) {
    altitude[second] = (altitude[second] ?? 0) - (height * (second + 1)) / seconds;
  }
  return new Track(seconds, {
    ...(sport === 'bike' && { power: effort }),
    heart_rate: heart,
    speed,
    cadence,
    ...(sport !== 'swim' && { altitude }),
  });
}
