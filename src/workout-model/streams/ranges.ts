import { oncePerStream, type Stream, type StreamMetric } from './points';

/** Both indexes belong to the range. */
export interface StreamIndexRange {
  startIdx: number;
  endIdx: number;
}

interface MetricStats {
  min: number;
  max: number;
  avg: number;
}

export interface RangeStats extends Record<StreamMetric, MetricStats | null> {
  /** Seconds. */
  duration: number;
  timeStart: number;
  timeEnd: number;
}

type Time = number | null;

/** Finds samples by their times: quickly where these never go back, as in nearly all recordings. */
function timeSearch(points: Stream, timeOf: (point: Stream[number]) => Time) {
  const times = new Float64Array(points.length);
  let ordered = true;
  let before = Number.NEGATIVE_INFINITY;
  for (let at = 0; at < points.length; at += 1) {
    const time = timeOf(points[at] as Stream[number]) ?? Number.NaN;
    times[at] = time;
    ordered &&= time >= before;
    before = time;
  }
  /** How many samples come before the first one that is late enough. */
  const countBefore = (isLate: (time: number) => boolean): number => {
    let low = 0;
    let high = times.length;
    while (low < high) {
      const middle = (low + high) >>> 1;
      if (isLate(times[middle] as number)) high = middle;
      else low = middle + 1;
    }
    return low;
  };
  return {
    /** The first sample at or after a time; -1 where there is none. */
    firstFrom(start: number): number {
      if (!ordered) return times.findIndex((time) => time >= start);
      const found = countBefore((time) => time >= start);
      return found < times.length ? found : -1;
    },
    /** The last sample at or before a time; -1 where there is none. */
    lastUpTo: (end: number): number =>
      ordered ? countBefore((time) => time > end) - 1 : times.findLastIndex((time) => time <= end),
  };
}

const byTime = oncePerStream((points) => timeSearch(points, ({ timeSeconds }) => timeSeconds));
const byClock = oncePerStream((points) => timeSearch(points, ({ timestamp }) => timestamp));

/**
 * The samples between two times. Where none lies in between the answer is a range all the same,
 * up to the whole stream: a caller that can ask beyond the recording checks for that first.
 */
export function findStreamIndicesForRange(
  points: Stream,
  start: number,
  end: number,
): StreamIndexRange {
  if (points.length === 0) return { startIdx: 0, endIdx: 0 };
  const startIdx = Math.max(0, byTime(points).firstFrom(start));
  const last = byTime(points).lastUpTo(end);
  return { startIdx, endIdx: Math.max(startIdx, last < 0 ? points.length - 1 : last) };
}

/** The samples between two wall-clock times; none where the recording has nothing there. */
export function findStreamIndicesForUnixRange(
  points: Stream,
  from: number,
  to: number,
): StreamIndexRange | null {
  if (!Number.isFinite(from) || !Number.isFinite(to)) return null;
  const startIdx = byClock(points).firstFrom(Math.min(from, to));
  const endIdx = byClock(points).lastUpTo(Math.max(from, to));
  return startIdx < 0 || endIdx < startIdx ? null : { startIdx, endIdx };
}

/** What is gathered of one metric while the samples go by. */
class Gathered {
  private count = 0;
  private sum = 0;
  private min = Number.POSITIVE_INFINITY;
  private max = Number.NEGATIVE_INFINITY;

  add(value: number | null): void {
    if (value === null || !Number.isFinite(value)) return;
    this.count++;
    this.sum += value;
    if (value < this.min) this.min = value;
    if (value > this.max) this.max = value;
  }

  /** 0 stands for "not measured". */
  addMeasured(value: number | null): void {
    if (value !== null && value > 0) this.add(value);
  }

  result(): MetricStats | null {
    const { count, sum, min, max } = this;
    return count === 0 ? null : { min, max, avg: sum / count };
  }
}

export function computeRangeStats(
  points: Stream,
  startIdx: number,
  endIdx: number,
): RangeStats | null {
  const samples = points.slice(Math.max(0, startIdx), Math.max(0, endIdx + 1));
  const [first, last] = [samples[0], samples.at(-1)];
  if (!first || !last) return null;

  const power = new Gathered();
  const heartRate = new Gathered();
  const cadence = new Gathered();
  const speed = new Gathered();
  const altitude = new Gathered();
  for (const sample of samples) {
    power.addMeasured(sample.power);
    heartRate.addMeasured(sample.heartRate);
    cadence.addMeasured(sample.cadence);
    speed.addMeasured(sample.speed);
    // Coasts lie at and below sea level.
    altitude.add(sample.altitude);
  }
  return {
    duration: last.timeSeconds - first.timeSeconds,
    timeStart: first.timeSeconds,
    timeEnd: last.timeSeconds,
    power: power.result(),
    heartRate: heartRate.result(),
    cadence: cadence.result(),
    speed: speed.result(),
    altitude: altitude.result(),
  };
}
