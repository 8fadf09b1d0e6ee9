/*
 * Turns recorded tracks into what a server would report: figures for a stretch, and a stream with
 * one sample a second. Ranges and stream values are multiplied by the recording's scale for their
 * channel before rounding. The figures build on each other: ranges first, then distance, intensity
 * and stress, then the ratios. One function goes the opposite way and makes a track from sparse
 * samples.
 */
import type { Sport } from './people.ts';
import { stress } from './structures.ts';
import { type Channel, type Range, Track } from './tracks.ts';
import { intensityOf, kilocalories, type Recording, rounded, type Thresholds } from './workouts.ts';

const rangeOf = (
  recording: Recording,
  channel: Channel,
  digits: number,
  from: number,
  to: number,
) => {
  const range: Range | null = recording.track.range(channel, from, to);
  if (!range) return null;
  const by = recording.scale[channel];
  return {
    min: rounded(range.min * by, digits),
    avg: rounded(range.avg * by, digits),
    max: rounded(range.max * by, digits),
  };
};

export function minMaxAvg(recording: Recording, from = 0, to = recording.track.seconds) {
  return {
    heart_rate: rangeOf(recording, 'heart_rate', 0, from, to),
    power: rangeOf(recording, 'power', 0, from, to),
    cadence: rangeOf(recording, 'cadence', 0, from, to),
    speed: rangeOf(recording, 'speed', 1, from, to),
  };
}

function climb(recording: Recording, from: number, to: number) {
  // Without altitude this is empty and both sums are 0. Heights of 10, 12 and 11 give an ascent of
  // 2 and a descent of 1.
  const altitude = recording.track.series('altitude')?.subarray(from, to) ?? new Float32Array();
  let ascent = 0;
  let descent = 0;
  for (let at = 1; at < altitude.length; at++) {
    const step = (altitude[at] ?? 0) - (altitude[at - 1] ?? 0);
    if (step > 0) ascent += step;
    else descent -= step;
  }
  return { ascent: Math.round(ascent), descent: Math.round(descent) };
}

/** The left leg's share in percent: every rider has a stronger one, and tires. */
function balanceOf({ startsAt, track }: Recording, from: number, to: number) {
  // The start time sets the base, and the last term grows the later the stretch lies. With a
  // remainder of 15, a whole workout of 3600 seconds gives 48.5 + 1.5 + 0.4 = 50.4, and its second
  // half 50.6.
  const share = rounded(48.5 + (startsAt % 31) / 10 + (0.4 * (from + to)) / track.seconds, 1);
  return { left_balance: share, leftBalance: share };
}

/** What the server knows of a stretch of a recording, the whole of it by default. */
export function statisticsOf(
  recording: Recording,
  sport: Sport | null,
  now: Thresholds,
  weight: number | null,
  from = 0,
  to = recording.track.seconds,
) {
  const { track, scale } = recording;
  const seconds = Math.max(0, to - from);
  const ranges = minMaxAvg(recording, from, to);
  const { ascent, descent } = climb(recording, from, to);
  // Uses the mean speed after rounding to one decimal, so it can differ a little from the stream's
  // distance, which adds up every second. A mean of 30 over 3600 seconds gives 30,000 metres.
  const metres = ((ranges.speed?.avg ?? 0) / 3.6) * seconds;
  const normal = ranges.power ? track.normalised('power', from, to) * scale.power : null;
  const intensity = intensityOf(recording, sport, now, from, to);
  const tss = rounded(stress(seconds, intensity), 1);
  const power = ranges.power?.avg ?? null;
  const heart = ranges.heart_rate?.avg ?? null;
  // Null when either side is missing or the bottom is 0, so nothing is divided by zero; a top of 0
  // still gives 0.
  const ratio = (top: number | null, bottom: number | null) =>
    top !== null && bottom ? rounded(top / bottom, 2) : null;
  // Several figures appear under two names and must stay equal, such as np and normalizedPower.
  // Without power, ef uses metres per minute instead: 10,000 metres in 3000 seconds at a heart
  // rate of 150 give 200 / 150 = 1.33.
  return {
    total_time: seconds,
    distance: Math.round(metres),
    tss,
    tss_actual: tss,
    if: rounded(intensity, 3),
    np: normal === null ? null : Math.round(normal),
    normalizedPower: normal === null ? null : Math.round(normal),
    vi: ratio(normal, power),
    ef: ratio(normal ?? metres / Math.max(1, seconds / 60), heart),
    pwhr: ratio(power, heart),
    wkg: ratio(power, weight),
    wKg: ratio(power, weight),
    work: power === null ? null : Math.round((power * seconds) / 1000),
    vam: seconds ? Math.round((ascent * 3600) / seconds) : 0,
    grade: metres ? rounded(((ascent - descent) / metres) * 100, 1) : 0,
    total_ascent: ascent,
    total_descent: descent,
    elevationGainLost: { gain: ascent, lost: descent },
    ...(sport === 'bike' && power !== null && balanceOf(recording, from, to)),
    avgPower: power,
    avgHeartRate: heart,
    min_max_avg: ranges,
    running_metrics:
      sport === 'run'
        ? {
            ...runningMetrics(ranges, seconds, metres),
            ...runningLoad(seconds, metres, intensity, now.run),
            calories: kilocalories(sport, { weight }, { seconds, intensity }),
            ascent_m: ascent,
            descent_m: descent,
          }
        : null,
  };
}

/** The pace on level ground that would have cost as much, and what it did to the runner. */
function runningLoad(seconds: number, metres: number, intensity: number, threshold: number) {
  const load = stress(seconds, intensity);
  // With an intensity of 0.8 and a threshold of 4 metres a second, the equivalent pace is 1000 /
  // 3.2 = 312.5 seconds. The aerobic effect reaches its cap of 5 at a load of 140; the anaerobic
  // one stays 0 up to an intensity of 0.75.
  return {
    equivalent_pace_seconds_per_km: metres ? rounded(1000 / (intensity * threshold), 1) : null,
    load: { threshold_value: threshold, grade_adjusted: true },
    rtss: rounded(load, 1),
    intensity_factor: rounded(intensity, 3),
    aerobic_training_effect: rounded(Math.min(5, 1 + load / 35), 1),
    anaerobic_training_effect: rounded(Math.max(0, (intensity - 0.75) * 6), 1),
  };
}

/** Devices count strides; people count steps. */
function runningMetrics(ranges: ReturnType<typeof minMaxAvg>, seconds: number, metres: number) {
  const strides = ranges.cadence;
  const steps = strides && {
    min: strides.min * 2,
    avg: strides.avg * 2,
    max: strides.max * 2,
  };
  // Metres for each step: 2400 metres in 600 seconds at 180 steps a minute are 1800 steps of 1.33.
  // The least and greatest stride below are set 8% around this mean, not measured.
  const perStep = steps && seconds ? metres / ((steps.avg * seconds) / 60) : null;
  return {
    raw_cadence_unit: 'cycles/min',
    cadence_unit: 'spm',
    duration_seconds: seconds,
    distance_m: Math.round(metres),
    avg_pace_seconds_per_km: metres ? rounded((seconds / metres) * 1000, 1) : null,
    steps: steps && Math.round((steps.avg * seconds) / 60),
    cadence: steps,
    heart_rate: ranges.heart_rate,
    stride_length_estimated: true,
    stride_length: perStep && {
      min: rounded(perStep * 0.92, 2),
      avg: rounded(perStep, 2),
      max: rounded(perStep * 1.08, 2),
    },
  };
}

const LAKES: [number, number][] = [
  [35.7449, 51.2108],
  [35.8005, 51.4229],
  [35.6892, 51.389],
  [32.6546, 51.668],
];

const CORNERS = 3600;

/** A closed loop as long as the distance covered, somewhere people ride and run. */
function placesOf(recording: Recording, metres: Float64Array): [number, number][] | null {
  if (recording.track.places) return recording.track.places;
  const { loop } = recording;
  const total = metres.at(-1) ?? 0;
  // Compared with null because loop 0 is a valid one. No distance means no loop to draw, and the
  // stream then has no positions.
  if (loop === null || !total) return null;
  const [latitude, longitude] = LAKES[loop % LAKES.length] ?? [35.7, 51.4];
  const turn = loop * 0.37;
  // Whole multiples of the angle make the shape meet itself after a full turn, and the factor
  // stays between 0.66 and 1.34, so it never reaches the centre.
  const bend = (angle: number) =>
    1 + 0.22 * Math.sin(2 * angle + turn) + 0.12 * Math.cos(3 * angle);
  // The same stretch of the loop is covered for every metre, in its bends too.
  const corners = Array.from({ length: CORNERS + 1 }, (_, at) => {
    const angle = turn + (at / CORNERS) * 2 * Math.PI;
    return [bend(angle) * Math.sin(angle), bend(angle) * Math.cos(angle)] as const;
  });
  // Length of the outline up to each corner, at a radius of 1.
  const way = new Float64Array(corners.length);
  const cornerAt = (at: number) => corners[at] ?? [0, 0];
  for (let at = 1; at <= CORNERS; at++) {
    const [[y0, x0], [y1, x1]] = [cornerAt(at - 1), cornerAt(at)];
    way[at] = (way[at - 1] ?? 0) + Math.hypot(y1 - y0, x1 - x0);
  }
  // Stretches the outline until its length equals the total distance, so the last metre ends where
  // the first began.
  const radius = total / (way[CORNERS] ?? 1);
  const [startY, startX] = cornerAt(0);
  // Kept between samples and only moved forward, which works because the distances come in rising
  // order.
  let at = 1;
  return Array.from(metres, (covered) => {
    while (at < CORNERS && (way[at] ?? 0) * radius < covered) at += 1;
    const [from, to] = [way[at - 1] ?? 0, way[at] ?? 1];
    const part = (covered / radius - from) / (to - from);
    const [[y0, x0], [y1, x1]] = [cornerAt(at - 1), cornerAt(at)];
    const north = (y0 + part * (y1 - y0) - startY) * radius;
    const east = (x0 + part * (x1 - x0) - startX) * radius;
    // A degree of longitude gets shorter away from the equator, so the eastward part is divided by
    // the cosine of the latitude as well.
    return [
      latitude + north / 111_320,
      longitude + east / (111_320 * Math.cos((latitude * Math.PI) / 180)),
    ];
  });
}

/** The samples of a workout, one a second, as a device would have sent them. */
export function streamOf(recording: Recording) {
  const { track, scale, startsAt } = recording;
  const metres = new Float64Array(track.seconds);
  const speed = track.series('speed');
  let covered = 0;
  for (let at = 0; at < track.seconds; at++) {
    // Each sample's distance includes its own second: at a steady 36 the first one already has 10
    // metres.
    covered += ((speed?.[at] ?? 0) * scale.speed) / 3.6;
    metres[at] = covered;
  }
  const places = placesOf(recording, metres);
  // Gives undefined for a series the track lacks, so that the samples leave the field out and
  // don't report zeros.
  const column = (channel: Channel | 'altitude', digits: number, above = 0) => {
    const values = track.series(channel);
    if (!values) return undefined;
    return (at: number) => rounded(above + (values[at] ?? 0) * scale[channel], digits);
  };
  const power = column('power', 0);
  const heart = column('heart_rate', 0);
  const cadence = column('cadence', 0);
  const pace = column('speed', 2);
  // Generated rides start at the height of Tehran; recorded ones know their own.
  const altitude = column('altitude', 1, track.places ? 0 : 1250);
  return Array.from({ length: track.seconds }, (_, at) => {
    const place = places?.[at];
    return {
      elapsed_time: at,
      timestamp: startsAt + at,
      ...(power && { power: power(at) }),
      ...(heart && { heart_rate: heart(at) }),
      ...(cadence && { cadence: cadence(at) }),
      ...(pace && { speed: pace(at), distance: rounded(metres[at] ?? 0, 1) }),
      ...(altitude && { altitude: altitude(at) }),
      ...(place && {
        position_lat: rounded(place[0], 6),
        position_long: rounded(place[1], 6),
      }),
    };
  });
}

/** A track from samples that may skip seconds; a skipped one repeats the last. */
export function trackOfSamples(samples: Record<string, number | undefined>[]): Track {
  // Samples must be in order of time, since the last one sets the length: a last second of 59
  // gives 60 values. The length is capped at seven days.
  const seconds = Math.min(7 * 86_400, Math.ceil(samples.at(-1)?.second ?? 0) + 1);
  const has = (name: string) => samples.some((sample) => Number.isFinite(sample[name]));
  const fill = (name: string) => {
    const values = new Float32Array(seconds);
    let next = 0;
    // Starts from the first real reading, so the seconds before it repeat that value and don't
    // drop to 0.
    let last = samples.find((sample) => Number.isFinite(sample[name]))?.[name] ?? 0;
    for (let second = 0; second < seconds; second++) {
      // Takes in every sample up to this second, and the latest with a value wins. Readings of 200
      // at second 0 and 230 at second 3 become 200, 200, 200, 230.
      for (; (samples[next]?.second ?? Number.POSITIVE_INFINITY) <= second; next++) {
        last = samples[next]?.[name] ?? last;
      }
      values[second] = last;
    }
    return values;
  };
  const names = ['power', 'heart_rate', 'speed', 'cadence', 'altitude'] as const;
  const series = Object.fromEntries(names.filter(has).map((name) => [name, fill(name)]));
  if (!has('latitude') || !has('longitude')) return new Track(seconds, series);
  // Positions need more digits than the series hold.
  const places: [number, number][] = [];
  let next = 0;
  let place: [number, number] = [0, 0];
  for (let second = 0; second < seconds; second++) {
    for (; (samples[next]?.second ?? Number.POSITIVE_INFINITY) <= second; next++) {
      const { latitude, longitude } = samples[next] ?? {};
      if (latitude !== undefined && longitude !== undefined) place = [latitude, longitude];
    }
    // Repeated seconds share one and the same pair, so changing it in place would move them all.
    places.push(place);
  }
  return new Track(seconds, series, places);
}
