import { normalizeRangeDistanceToMeters } from '#/workout-model/streams/distance';
import { oncePerStream, type Stream, type StreamPoint } from '#/workout-model/streams/points';
import { streamBreakSeconds } from '#/workout-model/streams/smoothing';

export interface RunningSplit {
  /** Counted from 1. */
  number: number;
  /** Metres: 1000, but for the last one. */
  distanceM: number;
  /** Seconds of moving. */
  duration: number;
  paceSecondsPerKm: number;
  heartRate: number | null;
  /** As the samples count it. */
  cadence: number | null;
  /** The samples at which it begins and ends. */
  startIndex: number;
  endIndex: number;
  partial: boolean;
}

const KILOMETRE = 1000;
/** Metres a second that nobody runs: 100 km/h. */
const FASTEST = 100 / 3.6;
/** The same for a step without samples: who is slower has stopped. */
const SLOWEST = 1 / 3.6;

/** A mean that counts each value for as long as it lasted. */
class TimedMean {
  private sum = 0;
  private seconds = 0;

  add(value: number | null, seconds: number): void {
    if (value === null) return;
    this.sum += value * seconds;
    this.seconds += seconds;
  }

  result = (): number | null => (this.seconds > 0 ? this.sum / this.seconds : null);
}

const measured = (value: number | null): number | null =>
  value !== null && value > 0 && Number.isFinite(value) ? value : null;

/** The value at a share of the way between two samples; where one has none, the other's. */
function between(a: number | null, b: number | null, share: number): number | null {
  const [from, to] = [measured(a), measured(b)];
  return from === null || to === null ? (from ?? to) : from + (to - from) * share;
}

class SplitCounter {
  readonly splits: RunningSplit[] = [];
  private distance = 0;
  private duration = 0;
  private heart = new TimedMean();
  private steps = new TimedMean();
  private startIndex = 0;
  private endIndex = 0;

  constructor(
    private readonly points: Stream,
    private readonly longestStep: number,
  ) {}

  /** Counts the metres that were covered from one sample to the next. */
  add(index: number, metres: number): void {
    const [point, next] = [this.points[index], this.points[index + 1]] as [
      StreamPoint,
      StreamPoint,
    ];
    const seconds = next.timeSeconds - point.timeSeconds;
    const speed = metres / seconds;
    if (point.paused || !(seconds > 0 && speed >= 0 && speed <= FASTEST)) return;
    if (seconds > this.longestStep && speed < SLOWEST) return;

    let from = 0;
    do {
      const room = metres > 0 ? (KILOMETRE - this.distance) / metres : 1;
      const to = Math.min(1, from + room);
      const part = (to - from) * seconds;
      const middle = (from + to) / 2;
      if (this.duration === 0) this.startIndex = index;
      this.heart.add(between(point.heartRate, next.heartRate, middle), part);
      this.steps.add(between(point.cadence, next.cadence, middle), part);
      this.duration += part;
      this.distance += (to - from) * metres;
      this.endIndex = index + 1;
      from = to;
      if (this.distance >= KILOMETRE - 1e-6) this.close();
    } while (from < 1 - 1e-10);
  }

  close(): void {
    const { distance, duration, startIndex, endIndex } = this;
    if (distance >= 0.01 && duration > 0) {
      this.splits.push({
        number: this.splits.length + 1,
        distanceM: distance,
        duration,
        paceSecondsPerKm: (duration * KILOMETRE) / distance,
        heartRate: this.heart.result(),
        cadence: this.steps.result(),
        startIndex,
        endIndex,
        partial: distance < KILOMETRE - 0.01,
      });
    }
    this.distance = this.duration = 0;
    this.heart = new TimedMean();
    this.steps = new TimedMean();
  }
}

const timeBetween = (points: Stream, from: number, to: number): number =>
  (points[to]?.timeSeconds ?? Number.NaN) - (points[from]?.timeSeconds ?? Number.NaN);

/** Spreads what the distance grew by over the samples in between. A fall counts for nothing. */
function countDistances(counter: SplitCounter, points: Stream, known: readonly number[]): void {
  const levelAt = (index: number | undefined) => points[index ?? -1]?.distanceM ?? 0;
  const [first = 0, last = 0] = [known[0], known.at(-1)];
  const span = levelAt(last) - levelAt(first);
  const metres = normalizeRangeDistanceToMeters(span, timeBetween(points, first, last));
  const scale = (metres ?? 0) / span > 500 ? 1000 : 1;

  let level = levelAt(first);
  let from = first;
  for (const to of known.slice(1)) {
    const reached = Math.max(level, levelAt(to));
    const gain = (reached - level) * scale;
    const seconds = timeBetween(points, from, to);
    for (let at = from; seconds > 0 && at < to; at += 1) {
      counter.add(at, (gain * timeBetween(points, at, at + 1)) / seconds);
    }
    level = reached;
    from = to;
  }
}

/** What happened between two samples that lie far apart, speeds don't tell. */
function countSpeeds(counter: SplitCounter, points: Stream, longestStep: number): void {
  const speedAt = (index: number) => {
    const speed = points[index]?.speed ?? null;
    return speed !== null && speed >= 0 ? speed : null;
  };
  for (let at = 0; at + 1 < points.length; at += 1) {
    const [a, b] = [speedAt(at), speedAt(at + 1)];
    const seconds = timeBetween(points, at, at + 1);
    const speed = a !== null && b !== null ? (a + b) / 2 : (a ?? b);
    if (speed !== null && seconds <= longestStep) counter.add(at, (speed / 3.6) * seconds);
  }
}

/** The kilometres of a run one after the other, and what was left at its end. */
export const buildRunningSplits = oncePerStream((points): RunningSplit[] => {
  const longestStep = streamBreakSeconds(points);
  const counter = new SplitCounter(points, longestStep);
  const known = points.flatMap(({ distanceM }, at) =>
    distanceM !== null && distanceM >= 0 && Number.isFinite(distanceM) ? at : [],
  );
  if (known.length >= 2) countDistances(counter, points, known);
  else countSpeeds(counter, points, longestStep);
  counter.close();
  return counter.splits;
});

/** The fastest whole kilometre; half a second makes no difference. */
export function fastestSplit(splits: readonly RunningSplit[]): RunningSplit | undefined {
  let fastest: RunningSplit | undefined;
  for (const split of splits) {
    if (split.partial) continue;
    if (!fastest || split.paceSecondsPerKm < fastest.paceSecondsPerKm - 0.5) fastest = split;
  }
  return fastest;
}
