/*
 * Defines the columns of the comparison table, how it is sorted and how its cells are written. A
 * press on a heading goes through cycleSort to get the next order, sortRows applies it to a copy
 * of the rows, and getBatchCellDisplay turns each value into text. The colours of the curves are
 * kept here too, one for each place in a full selection.
 */
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import type { LocaleCode } from '#/locale/texts';
import { COMPARISON_COLORS } from '../session';
import type { BatchRow, MetricKey } from './rows';

/**
 * Every metric of a row can be a column; the name and the day are added because they are no
 * figures and need their own sorting and writing.
 */
export type ColumnKey = 'athlete' | 'date' | MetricKey;

export interface MatrixColumn {
  key: ColumnKey;
  /** The same few letters in every language, as coaches write them. */
  label: string;
  width: number;
}

export const MATRIX_COLUMNS: readonly MatrixColumn[] = [
  { key: 'athlete', label: 'Athlete', width: 100 },
  { key: 'weightKg', label: 'Weight', width: 76 },
  { key: 'p5s', label: '5s', width: 48 },
  { key: 'p5skg', label: '5s/kg', width: 56 },
  { key: 'p30s', label: '30s', width: 52 },
  { key: 'p30skg', label: '30s/kg', width: 60 },
  { key: 'p1m', label: '1m', width: 48 },
  { key: 'p1mkg', label: '1m/kg', width: 56 },
  { key: 'p5m', label: '5m', width: 48 },
  { key: 'p5mkg', label: '5m/kg', width: 56 },
  { key: 'p20m', label: '20m', width: 52 },
  { key: 'p20mkg', label: '20m/kg', width: 64 },
  { key: 'mhr', label: 'MHR', width: 56 },
  { key: 'avgHr', label: 'HR 20m', width: 64 },
  { key: 'date', label: 'Date', width: 76 },
];

export interface MatrixSort {
  key: ColumnKey;
  dir: 'asc' | 'desc';
}

/** What a press on a heading makes of the order: figures begin with the highest, texts with the first. */
export function cycleSort(sort: MatrixSort, key: ColumnKey): MatrixSort {
  // The same column turns round, another column starts in its own direction: from p20mkg
  // descending, p5s starts descending, and a second press on p5s makes it ascending.
  if (sort.key === key) return { key, dir: sort.dir === 'asc' ? 'desc' : 'asc' };
  return { key, dir: key === 'athlete' || key === 'date' ? 'asc' : 'desc' };
}

/** Rows without the figure stand last in either direction. Names follow the alphabet of the language. */
export function sortRows(
  rows: readonly BatchRow[],
  { key, dir }: MatrixSort,
  locale: LocaleCode,
): BatchRow[] {
  const sign = dir === 'asc' ? 1 : -1;
  // Sorts a copy, since sort works in place and the rows are given as read-only.
  return [...rows].sort((a, b) => {
    if (key === 'athlete') return sign * a.athleteName.localeCompare(b.athleteName, locale);
    // Days are compared as text, which puts ISO dates such as 2025-03-20 and 2025-03-21 in
    // calendar order. Equal days give 0 and keep their earlier order.
    if (key === 'date')
      return sign * (a.workoutDay < b.workoutDay ? -1 : +(a.workoutDay > b.workoutDay));
    const [one, other] = [a[key], b[key]];
    // Leaves out the sign, which is what keeps nulls last both ways: null against 4 gives 1 - 0 =
    // 1, so the null goes behind. Two nulls give 0.
    if (one === null || other === null) return Number(one === null) - Number(other === null);
    return sign * (one - other);
  });
}

export function formatMetricCell(key: MetricKey, value: number | null): string {
  if (value === null) return MISSING;
  // Must be tested by its full name: "weightKg" ends in "Kg" with a capital and would not match
  // the "kg" of the next line.
  if (key === 'weightKg') return formatMeasure(value, 1, 1);
  return key.endsWith('kg') ? formatMeasure(value, 2, 2) : formatMeasure(value);
}

/**
 * Leaves the writing of days to the caller, so nothing here depends on the language's calendar.
 */
export function getBatchCellDisplay(
  row: BatchRow,
  key: ColumnKey,
  formatDay: (day: string) => string,
): string {
  if (key === 'athlete') return row.athleteName;
  return key === 'date' ? formatDay(row.workoutDay) : formatMetricCell(key, row[key]);
}

/** Of the curves, by their places in the selection. */
export const BATCH_PDC_COLORS = [
  COMPARISON_COLORS.a,
  COMPARISON_COLORS.b,
  '#df2063',
  '#16a34a',
  '#f97316',
  '#0ea5e9',
  '#eab308',
  '#6366f1',
  '#14b8a6',
  '#1a1f2b',
];
