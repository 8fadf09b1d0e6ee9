import { formatZoneHours } from '../kit/formats';
import { sportColor } from '../palette';
import { firstField, givenText, n, type Row, unwrapData } from './rows';

export interface DonutSlice {
  label: string;
  /** Whole percent of the total. */
  pct: number;
  color: string;
  /** The slice's value as it is shown. */
  hrs: string;
  rawVal: number;
}

const VALUES = ['pct', 'percentage', 'total_time', 'hours', 'fitness_value'];
const LABELS = ['label', 'sport_type', 'name', 'title'];
const DURATIONS = ['total_time', 'planned_duration'];

/** What rounds to nothing keeps its first digit: a short swim is more than 0 km. */
export const shortTotal = (value: number): string =>
  String(Math.round(value) || Number(value.toPrecision(1)));

function shownValue(row: Row, value: number, type: string): string {
  const hours = n(row.hours);
  if (hours > 0 && row.fitness_value == null) return formatZoneHours(hours);
  return DURATIONS.includes(type) ? formatZoneHours(Math.round(value) / 3600) : shortTotal(value);
}

/** The shares of the sports in a total. */
export function normDonut(data: unknown, valueType: string): DonutSlice[] {
  const rows = unwrapData(data);
  const values = rows.map((row) => n(firstField(row, VALUES)));
  const total = values.reduce((sum, value) => sum + value, 0);
  if (total === 0) return [];
  return rows
    .map((row, at) => {
      const value = values[at] ?? 0;
      const label = givenText(firstField(row, LABELS)) ?? `Type ${at + 1}`;
      return {
        label,
        pct: Math.round((value / total) * 100),
        color: sportColor(row.color, label, at),
        hrs: shownValue(row, value, valueType),
        rawVal: Math.round(value),
      };
    })
    .filter(({ pct }) => pct > 0);
}
