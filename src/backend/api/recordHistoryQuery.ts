/*
 * Turns the filters of a record history into query fields: flags become 1 or undefined, and the
 * period comes from the year, else from `all_time`, else from the dates, with two years filled in
 * where they are lacking.
 */
import type { Id } from '#/backend/types';
import { formatDateYYYYMMDD } from './urls';

export interface RecordHistoryFilters {
  peak_type?: string;
  metric_type?: string;
  sport_type_id?: Id;
  workout_type_id?: Id;
  interval?: Id;
  limit?: number;
  start_date?: string;
  end_date?: string;
  /** Takes the place of the dates. */
  year?: Id | null;
  all_time?: boolean;
  best_only?: boolean;
}

const twoYearsBefore = (day: Date): string =>
  formatDateYYYYMMDD(new Date(day.getFullYear() - 2, day.getMonth(), day.getDate()));

/** The chosen period; where none or only half of one is chosen, two years. */
function period({ start_date, end_date, year, all_time }: RecordHistoryFilters) {
  if (year != null && year !== '') {
    const digits = String(year).padStart(4, '0');
    return { start_date: `${digits}-01-01`, end_date: `${digits}-12-31` };
  }
  if (all_time) return {};
  const now = new Date();
  const end = end_date || formatDateYYYYMMDD(now);
  const usualStart = twoYearsBefore(now);
  // Days written YYYY-MM-DD compare as texts. An end of 2020-12-31 lies before the usual start, so
  // two years are counted back from it, to 2018-12-31. Noon makes the text local time; a bare date
  // would be read as UTC and could fall on the day before.
  const start =
    usualStart <= end ? usualStart : twoYearsBefore(new Date(`${end.slice(0, 10)}T12:00`));
  return { start_date: start_date || start, end_date: end };
}

export function recordHistoryQuery(filters: RecordHistoryFilters = {}): object {
  const { peak_type, metric_type, sport_type_id, workout_type_id, interval, limit } = filters;
  return {
    peak_type,
    metric_type,
    sport_type_id,
    workout_type_id,
    interval,
    limit,
    all_time: filters.all_time ? 1 : undefined,
    best_only: filters.best_only ? 1 : undefined,
    ...period(filters),
  };
}
