import { listIn } from '#/backend/api/readers';
import type { Numeric } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { amountOf, isMarked, roundTo, serverNumber } from '#/workout-model/numbers';
import { peakOptionsForCategory } from '../query/peakOptions';

/** Where a record stands among those of other athletes. */
export interface RecordComparisonResult {
  /** "ready", "no_record", or why there is no standing. */
  status?: string | null;
  own_value?: Numeric | null;
  lower_is_better?: boolean | Numeric | null;
  is_preliminary?: boolean | Numeric | null;
  /** How many athletes have a record in each of the equal steps from `min` to `max`. */
  distribution?: { min: Numeric; max: Numeric; bins: Numeric[] } | null;
  better_percent?: Numeric | null;
  equal_percent?: Numeric | null;
  worse_percent?: Numeric | null;
}

const COMPARED = new Set(
  ['power', 'pace'].flatMap((category) => peakOptionsForCategory(category).map(({ id }) => id)),
);

export const supportsRecordComparison = (peakType: string): boolean => COMPARED.has(peakType);

/** From the worst at 0 to the best at 1. */
export function comparisonPosition(
  value: number,
  min: number,
  max: number,
  lowerIsBetter: boolean,
): number {
  if (min === max) {
    if (value === min) return 0.5;
    return value > min === lowerIsBetter ? 0 : 1;
  }
  const position = clamp((value - min) / Math.max(max - min, 0.00001), 0, 1);
  return lowerIsBetter ? 1 - position : position;
}

export const BOX = { width: 360, height: 230, left: 18, right: 342, base: 176 };
const TALLEST = 105;

export interface DistributionGeometry {
  /** `ahead` are those with better records. */
  bars: { count: number; x: number; height: number; width: number; ahead: boolean }[];
  outline: string;
  ticks: { x: number; value: number }[];
  marker: number;
}

/** Worse records stand on the left and better ones on the right, whichever is the higher number. */
export function recordDistributionGeometry({
  distribution,
  own_value,
  lower_is_better,
}: RecordComparisonResult): DistributionGeometry | undefined {
  const own = serverNumber(own_value);
  const min = serverNumber(distribution?.min);
  const max = serverNumber(distribution?.max);
  const sent: unknown = distribution?.bins;
  const bins = (listIn(sent) ?? []).map((count) => amountOf(count) ?? 0);
  if (!bins.length || own === null || min === null || max === null) return undefined;
  const lower = isMarked(lower_is_better);
  const alike = min === max;
  const counts = alike
    ? [bins.reduce((sum, count) => sum + count, 0)]
    : lower
      ? bins.toReversed()
      : bins;

  const { left, right, base } = BOX;
  const room = right - left;
  const slot = room / counts.length;
  const tallest = Math.max(1, ...counts);
  const position = comparisonPosition(own, min, max, lower);
  const bars = counts.map((count, at) => ({
    count,
    x: left + (at + 0.5) * slot,
    height: (count / tallest) * TALLEST,
    width: Math.min(13, 0.72 * slot),
    ahead: (at + 0.5) / counts.length > position,
  }));
  const tops = bars.map(({ x, height }) => `L${x} ${base - height}`).join(' ');
  const parts = alike ? [0.5] : [0, 0.25, 0.5, 0.75, 1];
  return {
    bars,
    outline: `M${left} ${base} ${tops} L${right} ${base}`,
    ticks: parts.map((part) => ({
      x: left + part * room,
      value: min + (lower ? 1 - part : part) * (max - min),
    })),
    marker: left + position * room,
  };
}

/** How many percent of the athletes have a worse record. */
export function recordStandingPercent({
  worse_percent,
  better_percent,
  equal_percent,
}: RecordComparisonResult): number {
  const worse =
    serverNumber(worse_percent) ??
    100 - (serverNumber(better_percent) ?? 0) - (serverNumber(equal_percent) ?? 0);
  return clamp(roundTo(worse, 1), 0, 100);
}
