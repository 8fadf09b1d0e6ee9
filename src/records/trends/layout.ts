import { nearestAt } from '#/charts/render/kit/nearest';
import { firstFrom } from '#/charts/render/kit/paths';
import { linearScale, type Scale } from '#/charts/render/kit/scales';
import { rangeOf } from '#/design/kit/plot';
import type { PeakTrendPoint, PeakTrendSeries } from './points';

interface Margins {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

export interface PeakTrendLayout {
  minX: number;
  maxX: number;
  minY: number;
  /** A little above the highest value. */
  maxY: number;
  xScale: Scale;
  yScale: Scale;
  pad: Margins;
  plotW: number;
  plotH: number;
}

const MARGINS: Margins = { top: 14, right: 10, bottom: 26, left: 38 };

/** Of the span of the values, above and below them. */
const ROOM = 0.08;

/** Where times and values stand; nothing without any point. */
export function buildPeakTrendLayout(
  series: readonly PeakTrendSeries[],
  width: number,
  height: number,
  pad: Margins = MARGINS,
): PeakTrendLayout | undefined {
  const points = series.flatMap((each) => each.points);
  if (points.length === 0) return undefined;
  const plotW = Math.max(1, width - pad.left - pad.right);
  const plotH = Math.max(1, height - pad.top - pad.bottom);
  const [minX, maxX] = rangeOf(points.map(({ x }) => x));
  const [minY, highest] = rangeOf(points.map(({ y }) => y));
  const spanY = highest - minY || 1;
  const room = ROOM * spanY;
  return {
    minX,
    maxX,
    minY,
    pad,
    plotW,
    plotH,
    maxY: highest + room,
    xScale: linearScale([minX, maxX > minX ? maxX : minX + 1], pad.left, pad.left + plotW),
    yScale: linearScale([minY - room, minY + spanY + room], pad.top + plotH, pad.top),
  };
}

/**
 * What is drawn while only a part of the time is seen: a neighbour on either side, so that the line
 * runs on to the sides of the plot.
 */
export function clipSeriesPointsForView<Point extends { x: number }>(
  points: readonly Point[],
  start: number,
  end: number,
): readonly Point[] {
  const margin = Math.max(0.02 * (end - start), 1);
  const from = firstFrom(points, start - margin, ({ x }) => x);
  const after = firstFrom(points, end + margin, ({ x }) => x);
  // Nothing in sight on one side: the line still has to cross the plot.
  const first = from === points.length ? 0 : Math.max(0, from - 1);
  const last = after === 0 ? points.length : after + 1;
  return points.slice(first, last);
}

export const seriesPathD = (
  points: readonly { x: number; y: number }[],
  xScale: (time: number) => number,
  yScale: (value: number) => number,
): string =>
  points.length < 2
    ? ''
    : points.map(({ x, y }, at) => `${at ? 'L' : 'M'} ${xScale(x)} ${yScale(y)}`).join(' ');

/** What an athlete has nearest to a time. */
export interface ScrubEntry {
  athleteId: number;
  athleteName: string;
  color: string;
  y: number;
  dateMs: number;
}

/** One for each athlete with points, the highest value first. */
export function nearestPointsAtX(series: readonly PeakTrendSeries[], time: number): ScrubEntry[] {
  return series
    .flatMap(({ athleteId, athleteName, color, points }) => {
      const point: PeakTrendPoint | undefined = points[nearestAt(points, time, ({ x }) => x)];
      return point ? [{ athleteId, athleteName, color, y: point.y, dateMs: point.x }] : [];
    })
    .sort((a, b) => b.y - a.y);
}
