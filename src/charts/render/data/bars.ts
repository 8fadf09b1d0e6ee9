import { firstField, givenText, n, unwrapData } from './rows';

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
      label: givenText(firstField(row, LABELS)) ?? String(at + 1),
      value: n(valueKey ? row[valueKey] : firstField(row, VALUES)),
    }))
    .filter(hasHeight);
