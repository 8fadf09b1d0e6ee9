import { type Bar, barsPath } from '#/charts/render/kit/marks';
import { chartSampleIndex } from '#/charts/render/touch/rangeSelection';
import type { Range } from '#/design/kit/plot';
import type { Stream } from '#/workout-model/streams/points';
import type { SampledWorkout } from '../samples/sampledWorkout';
import { highestPower, normalizeY, type SeenSamples, type StreamAxes, streamAxes } from './axes';
import type { StreamColumns } from './columns';
import { type StreamPlot, streamPath, xOfTime } from './linePaths';
import type { PlannedBlock, PlannedTargets } from './plannedTargets';
import { SERIES, type SeriesKey, type StreamVisibility } from './series';

/** From the last sample before what is seen to the first one after it, so that lines reach the sides. */
function seenSamples(points: Stream, [start, end]: Range): SeenSamples {
  const last = chartSampleIndex(points, end);
  const more = (points[last]?.timeSeconds ?? end) < end && last + 1 < points.length;
  return { first: chartSampleIndex(points, start), last: more ? last + 1 : last };
}

interface DrawingOptions {
  samples: SampledWorkout;
  columns: StreamColumns;
  plot: StreamPlot;
  visible: StreamVisibility;
  /** For watts per kilogram. */
  weight: number | null;
  plan: PlannedTargets | null;
  /** By how much the plan is moved along the time. */
  planOffset: number;
}

export interface StreamDrawing {
  seen: SeenSamples;
  axes: StreamAxes;
  lines: { key: SeriesKey; color: string; path: string }[];
  /** The area below the heights. */
  profile: string;
  /** The power as it was recorded, behind its smoothed line. */
  trace: string;
  plan: string;
}

/** Everything that is drawn of the samples in the part that is seen. */
export function drawStream(options: DrawingOptions): StreamDrawing {
  const { samples, columns, plot, visible, weight } = options;
  const { points, breakSeconds, inSteps } = samples;
  const seen = seenSamples(points, plot.seconds);
  const axes = streamAxes({ columns, seen, power: highestPower(points, seen), weight, inSteps });
  const line = { times: columns.times, seen, plot, breakSeconds };
  let profile = '';
  const lines = SERIES.filter(({ key }) => visible[key]).map(({ key, color }) => {
    const values = columns.smooth[key];
    const { line: path, area } = streamPath(
      { ...line, values, axis: axes[key] },
      key === 'elevation',
    );
    profile += area;
    return { key, color, path };
  });
  const traced = columns.smoothed && visible.power;
  return {
    seen,
    axes,
    lines,
    profile,
    trace: traced ? streamPath({ ...line, values: columns.power, axis: axes.power }).line : '',
    plan: planPath(options, axes),
  };
}

/** Steps begin and end with a sample, like everything that can be selected. */
function planPath({ samples, plot, plan, planOffset }: DrawingOptions, axes: StreamAxes): string {
  if (!plan) return '';
  const { points } = samples;
  const timeAt = (seconds: number) => points[chartSampleIndex(points, seconds)]?.timeSeconds ?? 0;
  const recorded = points.at(-1)?.timeSeconds ?? 0;
  const { top, bottom, seconds } = plot;
  const y = (value: number) => bottom - normalizeY(value, axes[plan.series]) * (bottom - top);

  const bars: Bar[] = [];
  let ramps = '';
  for (const block of plan.blocks) {
    const start = block.startSec + planOffset;
    const end = block.endSec + planOffset;
    if (end <= Math.max(0, seconds[0]) || start >= Math.min(recorded, seconds[1])) continue;
    const left = xOfTime(plot, timeAt(start));
    const width = Math.max(1, xOfTime(plot, timeAt(end)) - left);
    if (block.isRamp) ramps += rampPath(block, left, left + width, y, bottom);
    else {
      const high = y(block.to);
      const low = Math.max(high + 2, y(block.from));
      bars.push({ x: left + 0.5, width: Math.max(1, width - 1), top: high, bottom: low });
    }
  }
  return barsPath(bars, [2, 2]) + ramps;
}

const rampPath = (
  { from, to }: PlannedBlock,
  left: number,
  right: number,
  y: (value: number) => number,
  bottom: number,
): string => `M${left},${bottom}V${y(from)}L${right},${y(to)}V${bottom}Z`;
