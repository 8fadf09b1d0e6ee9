/*
 * Turns load series into what a plot needs: colours for the theme, a rounded axis range, runs of
 * points that a line may join, and the value at a given time. A missing value splits a line in
 * pmcSegments and gives undefined in pmcValue. Both count on points in order of time.
 */
import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';
import type { ThemeName } from '#/design/theme/tokens';
import { DAY_MS } from '../../kit/days';
import { firstFrom } from '../../kit/paths';
import type { PeriodicPoint } from '../points';

export type PmcKey = 'ctl' | 'atl' | 'tsb' | 'tss' | 'if';

type PlotValue = Pick<PeriodicPoint, 'x' | 'y'>;

export interface PmcPlotSeries {
  key: PmcKey;
  label: string;
  /** In order of time. */
  points: readonly PlotValue[];
}

const COLORS = {
  light: {
    ctl: '#426B0D',
    atl: '#C71652',
    positive: '#00725A',
    negative: '#B42318',
    tss: '#8A5A00',
    if: '#B43A12',
  },
  dark: {
    ctl: '#B2FF29',
    atl: '#F877B1',
    positive: '#24CFB0',
    negative: '#FF8079',
    tss: '#F5B740',
    if: '#FF6B3D',
  },
};

export type PmcColors = (typeof COLORS)['light'];

export const pmcColors = (theme: ThemeName): PmcColors => COLORS[theme];

function* valuesOf(series: readonly PmcPlotSeries[]): Generator<number> {
  for (const { points } of series) for (const { y } of points) yield y;
}

/** The axis of a panel: from 0, or around it for form, with some room at the top. */
export function pmcExtent(series: readonly PmcPlotSeries[], aroundZero = false): Range {
  const [low, high] = rangeOf(valuesOf(series), aroundZero ? [-10, 10] : [0, 1]);
  // Half the power of ten at or below the span. The span counts as at least 1, so the logarithm is
  // never below 0: a span of 80 gives 10 / 2 = 5.
  const step = 10 ** Math.floor(Math.log10(Math.max(high - low, 1))) / 2;
  // With low 0, high 80 and a step of 5, the top is 88 rounded up to 90.
  return [Math.floor(low / step) * step, Math.ceil((high * 1.1) / step) * step];
}

/** Without a value for a day, the line breaks. */
const GAP = 1.5 * DAY_MS;

/**
 * Points at most `gap` apart share a run. The default of a day and a half joins neighbouring days
 * and parts those two days apart, so weekly points need a wider gap or each stands alone.
 */
export function pmcSegments<Point extends PlotValue>(
  points: readonly Point[],
  gap = GAP,
): Point[][] {
  const runs: Point[][] = [];
  let last: Point | undefined;
  for (const point of points) {
    // Forgetting the last point makes the next finite value open a new run, even one within the
    // gap.
    if (!isFiniteNumber(point.y)) last = undefined;
    else {
      if (last && point.x - last.x <= gap) runs.at(-1)?.push(point);
      else runs.push([point]);
      last = point;
    }
  }
  return runs;
}

/** The value of the day that the time lies in. */
export function pmcValue(points: readonly PlotValue[], time: number): number | undefined {
  const day = Math.floor(time / DAY_MS) * DAY_MS;
  const found = points[firstFrom(points, day, ({ x }) => x)];
  // The search may end on a later day or past the last point, so the day is checked before the
  // value is used.
  return found && found.x < day + DAY_MS && isFiniteNumber(found.y) ? found.y : undefined;
}
