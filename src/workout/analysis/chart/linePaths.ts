import type { Plot } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import type { SeenSamples } from './axes';
import type { Column } from './columns';

export interface StreamPlot extends Plot {
  /** The seconds at its left and right side. */
  seconds: Range;
}

export const xOfTime = ({ left, right, seconds: [start, end] }: StreamPlot, time: number): number =>
  left + ((time - start) / (end - start)) * (right - left);

export const timeOfX = ({ left, right, seconds: [start, end] }: StreamPlot, x: number): number =>
  start + ((x - left) / Math.max(1, right - left)) * (end - start);

interface StreamLine {
  times: Column;
  values: Column;
  seen: SeenSamples;
  plot: StreamPlot;
  /** The values at the bottom and at the top of the plot. */
  axis: Range;
  /** Two samples further apart than these seconds aren't joined; without a limit all are. */
  breakSeconds: number;
}

const tenth = (value: number): number => Math.round(value * 10) / 10;

/**
 * The line of one series. Hours have far more samples than a screen has room: of those that share a
 * point of the width only the lowest and the highest are drawn. `closed` gives the area down to the
 * bottom as well.
 */
export function streamPath(
  { times, values, seen, plot, axis: [low, high], breakSeconds }: StreamLine,
  closed = false,
): { line: string; area: string } {
  const { left, right, top, bottom, seconds } = plot;
  const perSecond = (right - left) / (seconds[1] - seconds[0]);
  const perUnit = (bottom - top) / (high - low);

  let line = '';
  let area = '';
  let run = '';
  let runStart = 0;
  // The samples that share a point of the width.
  let column = Number.NaN;
  let [lowX, lowY, highX, highY] = [0, 0, 0, 0];

  const write = (x: number, y: number) => {
    const place = `${tenth(x)},${tenth(y)}`;
    if (run) run += `L${place}`;
    else {
      run = place;
      runStart = x;
    }
  };
  const endColumn = () => {
    if (Number.isNaN(column)) return;
    if (lowX <= highX) write(lowX, lowY);
    if (lowX !== highX || lowY !== highY) write(highX, highY);
    if (lowX > highX) write(lowX, lowY);
    column = Number.NaN;
  };
  const endRun = () => {
    const end = Math.max(lowX, highX);
    endColumn();
    if (!run) return;
    line += `M${run}`;
    if (closed) area += `M${tenth(runStart)},${bottom}L${run}L${tenth(end)},${bottom}Z`;
    run = '';
  };

  let before = Number.NEGATIVE_INFINITY;
  for (let at = seen.first; at <= seen.last; at += 1) {
    const value = values[at] as number;
    const time = times[at] as number;
    if (Number.isNaN(value)) {
      if (breakSeconds < Number.POSITIVE_INFINITY) endRun();
      continue;
    }
    if (time - before > breakSeconds) endRun();
    before = time;
    const x = left + (time - seconds[0]) * perSecond;
    const height = value <= low ? 0 : value >= high ? bottom - top : (value - low) * perUnit;
    const y = bottom - height;
    const here = Math.floor(x);
    if (here !== column) {
      endColumn();
      column = here;
      lowX = highX = x;
      lowY = highY = y;
    } else if (y < highY) {
      highX = x;
      highY = y;
    } else if (y >= lowY) {
      lowX = x;
      lowY = y;
    }
  }
  endRun();
  return { line, area };
}
