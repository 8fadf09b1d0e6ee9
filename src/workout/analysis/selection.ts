import { serverNumber } from '#/workout-model/numbers';
import type { LapModalRow, PeakModalRow, PickerTab } from './rows/types';
import type { SampledWorkout } from './samples/sampledWorkout';

/** Places of two samples, in either order. */
export interface StreamSelection {
  start: number;
  end: number;
}

/** A stretch of a workout, both ends included and in order, with what it was chosen by. */
export interface AnalysisSelection extends StreamSelection {
  /** Among other samples the places mean nothing. */
  samples: SampledWorkout;
  /** Seconds of the workout. */
  startSeconds: number;
  endSeconds: number;
  /** Wall-clock seconds, where the recording has them. */
  startStamp: number | null;
  endStamp: number | null;
  sourceTab?: PickerTab;
  sourceItem?: LapModalRow | PeakModalRow;
  /** The number of the kilometre. */
  splitNumber?: number;
}

type Source = Pick<AnalysisSelection, 'sourceTab' | 'sourceItem' | 'splitNumber'>;

/** Nothing when the samples don't reach that far. */
export function selectSamples(
  samples: SampledWorkout,
  { start, end }: StreamSelection,
  source: Source = {},
): AnalysisSelection | null {
  const [from, to] = start <= end ? [start, end] : [end, start];
  const [first, last] = [samples.points[from], samples.points[to]];
  if (!first || !last) return null;
  return {
    ...source,
    samples,
    start: from,
    end: to,
    startSeconds: first.timeSeconds,
    endSeconds: last.timeSeconds,
    startStamp: serverNumber(first.timestamp),
    endStamp: serverNumber(last.timestamp),
  };
}
