/*
 * Joins curves into rows by length and finds the row that belongs to a finger's position. Rows are
 * gathered in a map keyed by length and leave it sorted from short to long. The search turns
 * pixels back into a length on the same logarithmic scale that places the curve, so both need the
 * same range and measures.
 */
import { nearestAt } from '../kit/nearest';
import { exponent, logScale } from '../kit/scales';
import type { PeakCurvePoint } from './peakCurve';

/** What two curves have at one length. */
export interface CurveHoverRow {
  interval: number;
  label: string;
  key: string;
  /**
   * Null where this curve has no point of that length; the same holds for `compare`.
   */
  current: number | null;
  compare: number | null;
  currentWorkoutId?: number;
  compareWorkoutId?: number;
}

export interface CurveSeries {
  id: string;
  label: string;
  color: string;
  points: readonly PeakCurvePoint[];
}

/** What any number of curves have at one length. */
export interface MultiCurveHoverRow {
  interval: number;
  label: string;
  key: string;
  entries: { seriesId: string; label: string; color: string; value: number }[];
}

/**
 * A map keeps the order of insertion, which would leave lengths found only in a later curve at the
 * end.
 */
const inOrder = <Row extends { interval: number }>(rows: Map<number, Row>): Row[] =>
  [...rows.values()].sort((a, b) => a.interval - b.interval);

/**
 * A length that occurs twice in one curve keeps its last value.
 */
export function mergeHoverRows(
  current: readonly PeakCurvePoint[],
  compared: readonly PeakCurvePoint[],
): CurveHoverRow[] {
  const rows = new Map<number, CurveHoverRow>();
  for (const { interval, label, key, value, workoutId } of current) {
    const row = { interval, label, key, current: value, compare: null };
    rows.set(interval, { ...row, currentWorkoutId: workoutId });
  }
  for (const { interval, label, key, value, workoutId } of compared) {
    // A row that exists already keeps its key, and its label unless that is empty.
    const row = rows.get(interval) ?? { interval, label, key, current: null };
    rows.set(interval, {
      ...row,
      label: row.label || label,
      compare: value,
      compareWorkoutId: workoutId,
    });
  }
  return inOrder(rows);
}

/**
 * Unlike the pair above, a curve without a length simply has no entry in that row. Entries follow
 * the order of the series, and the first curve with the length gives label and key.
 */
export function mergeMultiHoverRows(series: readonly CurveSeries[]): MultiCurveHoverRow[] {
  const rows = new Map<number, MultiCurveHoverRow>();
  for (const { id, label, color, points } of series) {
    for (const point of points) {
      const { interval, key, value } = point;
      const row = rows.get(interval) ?? { interval, label: point.label, key, entries: [] };
      row.entries.push({ seriesId: id, label, color, value });
      rows.set(interval, row);
    }
  }
  return inOrder(rows);
}

/** The row under a finger; -1 without rows. */
export function nearestHoverIndex(
  x: number,
  rows: readonly { interval: number }[],
  minI: number,
  maxI: number,
  ml: number,
  cw: number,
): number {
  const interval = logScale([minI, maxI], ml, ml + cw).invert(x);
  // Nearness counts by ratio, as on the axis: 200 belongs to 600 (3 times) rather than to 60 (3.3
  // times), though 60 is closer in plain seconds.
  return nearestAt(rows, exponent(interval), (row) => exponent(row.interval));
}

export const nearestMultiHoverIndex: (...place: Parameters<typeof nearestHoverIndex>) => number =
  nearestHoverIndex;
