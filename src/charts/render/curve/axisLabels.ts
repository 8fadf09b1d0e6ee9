/*
 * Chooses which points of a peak curve get a label on the axis. Each target length claims the
 * point nearest to it by ratio, unless a label picked earlier is too close; the picks are then
 * sorted and thinned out by their distance in pixels.
 */
import { exponent } from '../kit/scales';
import { logX, type PeakCurvePoint } from './peakCurve';

export interface AxisLabelOptions {
  /** The lengths to name, in the order of their weight. */
  targets?: readonly number[];
  minLog10Gap?: number;
  /** With the plot's measures: how far apart labels stand at least. */
  minGapPx?: number;
  minI?: number;
  maxI?: number;
  ml?: number;
  cw?: number;
}

/**
 * Earlier entries win when two would fall too close together.
 */
const TARGETS = [0, 5, 60, 600, 3600, 10_800];

/**
 * Expects labels in ascending order: it goes from left to right and measures from the last label
 * it kept, so the first one stays.
 */
function withRoom(
  labels: PeakCurvePoint[],
  { minGapPx = 0, minI, maxI, ml, cw }: AxisLabelOptions,
): PeakCurvePoint[] {
  if (minI === undefined || maxI === undefined || ml === undefined || cw === undefined) {
    return labels;
  }
  if (minGapPx <= 0) return labels;
  let last = Number.NEGATIVE_INFINITY;
  return labels.filter(({ interval }) => {
    const x = logX(interval, minI, maxI, ml, cw);
    if (x - last < minGapPx) return false;
    last = x;
    return true;
  });
}

/** The points whose lengths are written under a curve. */
export function pickAxisLabels(
  points: readonly PeakCurvePoint[],
  options: AxisLabelOptions = {},
): PeakCurvePoint[] {
  const { targets = TARGETS, minLog10Gap = 0.45 } = options;
  const picked: PeakCurvePoint[] = [];
  for (const target of targets) {
    const distance = ({ interval }: PeakCurvePoint) =>
      Math.abs(exponent(interval) - exponent(target));
    const [first] = points;
    if (!first) break;
    const nearest = points.reduce((a, b) => (distance(b) < distance(a) ? b : a), first);
    const isNear = (other: PeakCurvePoint) =>
      other.key === nearest.key ||
      Math.abs(exponent(other.interval) - exponent(nearest.interval)) < minLog10Gap;
    // With only the lengths 1 and 2, target 5 finds 2, but log10 puts it 0.30 from 1, less than
    // 0.45, so 1 stands alone.
    if (!picked.some(isNear)) picked.push(nearest);
  }
  return withRoom(
    picked.sort((a, b) => a.interval - b.interval),
    options,
  );
}
