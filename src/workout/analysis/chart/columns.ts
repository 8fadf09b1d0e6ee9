import { smoothingWindow, smoothMetric } from '#/workout-model/streams/smoothing';
import type { SampledWorkout } from '../samples/sampledWorkout';
import { SERIES, type SeriesKey } from './series';

/** One number for each sample; NaN where there is none, and in pauses. */
export type Column = Float64Array;

export interface StreamColumns {
  /** Seconds from the start. */
  times: Column;
  /** As the lines are drawn. */
  smooth: Readonly<Record<SeriesKey, Column>>;
  /** As it was recorded. */
  power: Column;
  /** Whether the lines differ from what was recorded. */
  smoothed: boolean;
}

/** Samples without a time stand where their place in the list is. */
function timesOf({ points, timeBase }: SampledWorkout): Column {
  const last = Math.max(1, points.length - 1);
  return Float64Array.from(points, ({ timeSeconds }, at) =>
    Number.isFinite(timeSeconds) ? timeSeconds : (at / last) * timeBase,
  );
}

function makeColumns(samples: SampledWorkout, window: number): StreamColumns {
  const { points } = samples;
  const smooth = {} as Record<SeriesKey, Column>;
  for (const { key, metric } of SERIES) smooth[key] = smoothMetric(points, metric, window);
  return {
    times: timesOf(samples),
    smooth,
    power: window > 1 ? smoothMetric(points, 'power', 1) : smooth.power,
    smoothed: window > 1,
  };
}

const latest = new WeakMap<SampledWorkout, { window: number; columns: StreamColumns }>();

/**
 * What charts draw of the samples, for a smoothing level from 0 to 100. It stays the same object until
 * another level is asked for.
 */
export function streamColumns(samples: SampledWorkout, level: number): StreamColumns {
  const window = smoothingWindow(level, samples.points.length);
  const known = latest.get(samples);
  if (known?.window === window) return known.columns;
  const columns = makeColumns(samples, window);
  latest.set(samples, { window, columns });
  return columns;
}
