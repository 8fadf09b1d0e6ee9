import { firstFrom } from '../kit/paths';

/** How long a finger rests on a stream until it selects a part of it. */
export const CHART_SELECTION_HOLD_MS = 200;
export const NATIVE_CHART_SELECTION_HOLD_MS = 500;

/** The side of the square in which the handle at an end of the selection is grabbed. */
export const CHART_SELECTION_HANDLE_HIT_SIZE = 44;
const REACH = CHART_SELECTION_HANDLE_HIT_SIZE / 2;

interface TimedSample {
  timeSeconds: number;
}

/** The places of two samples. */
interface SampleRange {
  start: number;
  end: number;
}

const timeOf = ({ timeSeconds }: TimedSample): number => timeSeconds;

/** The last sample at or before a time, or the nearest one; the first where there is none. */
export function chartSampleIndex(
  samples: readonly TimedSample[],
  time: number,
  nearest = false,
): number {
  if (!Number.isFinite(time)) return 0;
  let next = firstFrom(samples, time, timeOf);
  // Several samples may have the same time: the last of them counts.
  while (samples[next]?.timeSeconds === time) next += 1;
  const before = Math.max(0, next - 1);
  const after = samples[next];
  if (!nearest || !after) return before;
  return time - (samples[before] ?? after).timeSeconds <= after.timeSeconds - time ? before : next;
}

/** The end of the selection that a finger is about to move. */
export function chartSelectionEdge(
  x: number,
  startX: number,
  endX: number,
): 'start' | 'end' | undefined {
  const [toStart, toEnd] = [Math.abs(x - startX), Math.abs(x - endX)];
  if (Math.min(toStart, toEnd) > REACH) return undefined;
  return toStart <= toEnd ? 'start' : 'end';
}

/** What a finger grabs: a handle, or else the selection as a whole. */
export function chartSelectionTarget(
  x: number,
  y: number,
  startX: number,
  endX: number,
  handleY: number,
): 'start' | 'end' | 'move' | undefined {
  const edge = chartSelectionEdge(x, startX, endX);
  if (edge && Math.abs(y - handleY) <= REACH) return edge;
  return startX <= x && x <= endX ? 'move' : undefined;
}

export interface ChartRangeTranslation {
  /** The time under the finger when the drag began. */
  anchorSeconds: number;
  /** Where the selection began then. */
  originSeconds: number;
  /** All places at which a selection of the same duration begins and ends with a sample. */
  starts: readonly (TimedSample & SampleRange)[];
}

const TOLERANCE = 0.000001;

/** Prepares a selection to be dragged along the samples without growing or shrinking. */
export function chartRangeTranslation(
  samples: readonly TimedSample[],
  range: SampleRange,
  anchorSeconds: number,
): ChartRangeTranslation | undefined {
  const first = samples[Math.min(range.start, range.end)];
  const last = samples[Math.max(range.start, range.end)];
  if (!first || !last || !Number.isFinite(anchorSeconds)) return undefined;
  const originSeconds = first.timeSeconds;
  const span = last.timeSeconds - originSeconds;
  if (!(span > 0 && Number.isFinite(span))) return undefined;

  const starts: (TimedSample & SampleRange)[] = [];
  let end = 0;
  for (let start = 0; start < samples.length; start += 1) {
    const timeSeconds = samples[start]?.timeSeconds ?? Number.NaN;
    const wanted = timeSeconds + span;
    end = Math.max(end, start);
    while ((samples[end]?.timeSeconds ?? Number.POSITIVE_INFINITY) < wanted - TOLERANCE) end += 1;
    const found = samples[end];
    if (!found) break;
    if (Math.abs(found.timeSeconds - wanted) < TOLERANCE) starts.push({ timeSeconds, start, end });
  }
  return { anchorSeconds, originSeconds, starts };
}

/** Where the selection is when the finger has come to a time. */
export function translateChartRange(
  { anchorSeconds, originSeconds, starts }: ChartRangeTranslation,
  seconds: number,
): SampleRange {
  const moved = Number.isFinite(seconds) ? seconds - anchorSeconds : 0;
  const { start = 0, end = 0 } =
    starts[chartSampleIndex(starts, originSeconds + moved, true)] ?? {};
  return { start, end };
}
