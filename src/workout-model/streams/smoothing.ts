import { clamp } from '#/platform/clamp';
import { oncePerStream, type Stream, type StreamMetric, type StreamPoint } from './points';

/** The largest gap that a chart line bridges, in seconds. */
export const STREAM_CHART_PATH_GAP_SEC = 30;

/** The usual time between two samples; null when there are too few to tell. */
const medianStep = oncePerStream((points) => {
  const steps = new Float64Array(points.length);
  let count = 0;
  for (let i = 1; i < points.length; i++) {
    const step = (points[i]?.timeSeconds ?? 0) - (points[i - 1]?.timeSeconds ?? 0);
    if (step > 0 && Number.isFinite(step)) steps[count++] = step;
  }
  if (count < 3) return null;
  return steps.subarray(0, count).sort()[Math.floor(count / 2)] ?? null;
});

export function streamChartGapSeconds(points: Stream): number {
  const step = medianStep(points);
  return step === null ? 5 : clamp(3 * step, 5, STREAM_CHART_PATH_GAP_SEC);
}

/**
 * The time between two samples above which they don't belong together. Samples a minute apart lie
 * further from each other than any chart gap, and still form one line.
 */
export const streamBreakSeconds = (points: Stream): number =>
  Math.max(streamChartGapSeconds(points), 1.5 * (medianStep(points) ?? 0));

/** The window of the moving average for a smoothing level from 0 to 100. */
export function smoothingWindow(level: number, sampleCount: number): number {
  if (level <= 0 || sampleCount < 3) return 1;
  const largest = clamp(Math.round(0.08 * sampleCount), 5, 31);
  return Math.round(3 + (level / 100) * (largest - 3));
}

/** Only NaN isn't above it. */
const MISSING = Number.NEGATIVE_INFINITY;

/**
 * Averages the values between two positions, each with its neighbours up to `reach` away. NaN
 * stands for a value that is missing. The sum slides along, whatever the window's size.
 */
function average(values: Float64Array, from: number, to: number, reach: number): Float64Array {
  const averages = new Float64Array(to - from);
  let sum = 0;
  let count = 0;
  for (let i = from - reach; i < to; i++) {
    const next = i + reach;
    const entering = next < to ? (values[next] as number) : Number.NaN;
    if (entering > MISSING) {
      sum += entering;
      count += 1;
    }
    const last = next - 2 * reach - 1;
    const leaving = last >= from ? (values[last] as number) : Number.NaN;
    if (leaving > MISSING) {
      sum -= leaving;
      count -= 1;
    }
    if (i >= from) averages[i - from] = count > 0 ? sum / count : Number.NaN;
  }
  return averages;
}

const orNaN = (value: number | null): number =>
  value !== null && Number.isFinite(value) ? value : Number.NaN;

const orNull = (value: number | undefined): number | null =>
  value === undefined || Number.isNaN(value) ? null : value;

/** A centred moving average over the values that are there. */
export function smoothNullableSeries(values: (number | null)[], window: number): (number | null)[] {
  if (window <= 1 || values.length === 0) return values;
  const numbers = new Float64Array(values.length);
  values.forEach((value, i) => {
    numbers[i] = orNaN(value);
  });
  return Array.from(average(numbers, 0, values.length, Math.floor(window / 2)), orNull);
}

/**
 * One metric, smoothed within its unbroken runs: pauses and gaps keep their edges. NaN where there is
 * no value, or a pause.
 */
export function smoothMetric(points: Stream, metric: StreamMetric, window: number): Float64Array {
  const gap = streamBreakSeconds(points);
  const reach = Math.floor(window / 2);
  const values = new Float64Array(points.length);
  const smoothed = new Float64Array(points.length).fill(Number.NaN);
  let start = 0;
  let before = 0;
  const endRun = (end: number) => {
    if (end > start) smoothed.set(average(values, start, end, reach), start);
    start = end;
  };
  for (let i = 0; i < points.length; i++) {
    const point = points[i] as StreamPoint;
    const value = point.paused ? Number.NaN : orNaN(point[metric]);
    const time = point.timeSeconds;
    values[i] = value;
    if (!(value > MISSING)) {
      endRun(i);
      start = i + 1;
    } else if (time - before > gap) endRun(i);
    before = time;
  }
  endRun(points.length);
  return smoothed;
}

export function buildSmoothedStream(points: StreamPoint[], window: number): StreamPoint[] {
  if (window <= 1) return points;
  const [power, heartRate, cadence, speed, altitude] = (
    ['power', 'heartRate', 'cadence', 'speed', 'altitude'] as const
  ).map((metric) => smoothMetric(points, metric, window));
  return points.map((point, i) => ({
    ...point,
    power: orNull(power?.[i]),
    heartRate: orNull(heartRate?.[i]),
    cadence: orNull(cadence?.[i]),
    speed: orNull(speed?.[i]),
    altitude: orNull(altitude?.[i]),
  }));
}
