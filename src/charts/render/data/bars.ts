import { isRecord, recordsOf } from '#/backend/api/readers';
import { firstField, n, type Row, textOf, unwrapData } from './rows';
import { weeklyTrainingLoad } from './weeklyTrainingLoad';

export interface BarItem {
  label: string;
  value: number;
}

const hasHeight = ({ value }: BarItem): boolean => value > 0;

const VALUES = [
  ...['value', 'total', 'duration', 'distance'],
  ...['calories', 'calories_expended', 'calories_consumed'],
];
const LABELS = ['week_start', 'week', 'label', 'workout_day', 'date', 'title'];

/** One bar a row; the value is in the field named, else in the first of the usual ones. */
export const normBars = (data: unknown, valueKey?: string): BarItem[] =>
  unwrapData(data)
    .map((row, at) => ({
      label: textOf(firstField(row, LABELS)) ?? String(at + 1),
      value: n(valueKey ? row[valueKey] : firstField(row, VALUES)),
    }))
    .filter(hasHeight);

const SUMMARY_FIELDS = ['tss_actual', 'total_time', 'distance', 'calories', 'work', 'if_actual'];

const isFilled = (value: unknown): boolean => value != null && value !== '';

/** A row that has none of the usual fields is read by its first other one, but never by an id. */
function summaryValue(row: Row, fields: readonly string[]): number {
  const field =
    fields.find((name) => isFilled(row[name])) ??
    Object.keys(row).find((name) => !/^workout_day$|(^|_)id$/i.test(name) && isFilled(row[name]));
  return field === undefined ? 0 : n(row[field]);
}

/** The bars of a chart over weeks or months, from whichever of its lists the server has filled. */
export function normPeriodicChart(data: unknown, field?: string, grouping?: string): BarItem[] {
  if (!isRecord(data)) return normBars(data);
  const weeks =
    field === 'tss_actual' && grouping === 'week' ? weeklyTrainingLoad(data) : undefined;
  if (weeks) return weeks;

  const listOf = (list: unknown) => (Array.isArray(list) ? recordsOf<Row>(list) : []);
  const rows = listOf(data.workout_summery ?? data.workout_summary);
  if (rows.length === 0) {
    return listOf(data.pmc)
      .map((row, at) => ({
        label: textOf(row.calculation_date) ?? String(at + 1),
        value: n(row.tss_actual ?? row.ctl),
      }))
      .filter(hasHeight);
  }
  const fields = field ? [field, ...SUMMARY_FIELDS] : SUMMARY_FIELDS;
  const unit = field === 'total_time' ? 60 : 1;
  return rows
    .map((row, at) => ({
      label: textOf(row.workout_day) ?? String(at + 1),
      value: summaryValue(row, fields) / unit,
    }))
    .filter(hasHeight);
}
