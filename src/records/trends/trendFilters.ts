import type { ServerDay } from '#/locale/serverDay';
import { toggledSet } from '#/platform/toggledSet';
import { type PowerUnit, resolveRecordHistoryParams } from '../query/historyQuery';
import { coachTrendPeakOptionsForCategory, type RecordCategory } from '../query/peakOptions';

/** What of their athletes' records a coach compares. */
export interface PeakTrendFilters {
  category: RecordCategory;
  peakType: string;
  rangeId: string;
  /** "all" or the id of a workout type. */
  sportId: string;
  metricType: PowerUnit;
  /** The days that were applied last; they count while the range is "custom". */
  customStartDate: ServerDay;
  customEndDate: ServerDay;
  customRangeApplied: boolean;
}

export const firstTrendFilters: PeakTrendFilters = {
  category: 'power',
  peakType: 'power20min',
  rangeId: 'd90',
  sportId: 'all',
  metricType: 'value',
  customStartDate: '',
  customEndDate: '',
  customRangeApplied: false,
};

/** Each category begins with an effort that it is known for; only power is weighed. */
export function withTrendCategory(
  filters: PeakTrendFilters,
  category: RecordCategory,
): PeakTrendFilters {
  if (category === filters.category) return filters;
  if (category === 'power') return { ...filters, category, peakType: 'power20min' };
  const [first] = coachTrendPeakOptionsForCategory(category);
  return { ...filters, category, peakType: first?.id ?? 'power5sec', metricType: 'value' };
}

/** Days of one's own count once they are applied, each time anew. */
export const withTrendRange = (filters: PeakTrendFilters, rangeId: string): PeakTrendFilters => ({
  ...filters,
  rangeId,
  ...(rangeId === 'custom' && { customStartDate: '', customEndDate: '' }),
  customRangeApplied: false,
});

export const isRangePending = ({ rangeId, customRangeApplied }: PeakTrendFilters): boolean =>
  rangeId === 'custom' && !customRangeApplied;

export const trendQuery = (filters: PeakTrendFilters) =>
  resolveRecordHistoryParams(
    filters.rangeId,
    filters.peakType,
    filters.sportId,
    filters.metricType,
    filters.customRangeApplied
      ? { start: filters.customStartDate, end: filters.customEndDate }
      : undefined,
  );

export const MOST_ATHLETES = 3;

/** Those of the roster who were chosen; where none of them is left, the first three. */
export function chosenAthletes<Athlete extends { id: number }>(
  athletes: readonly Athlete[],
  chosen: ReadonlySet<number>,
): Athlete[] {
  const kept = athletes.filter(({ id }) => chosen.has(id));
  return kept.length > 0 ? kept : athletes.slice(0, MOST_ATHLETES);
}

/** One athlete always stays, and there are never more than three. */
export function toggledAthlete(chosen: ReadonlySet<number>, id: number): ReadonlySet<number> {
  const next = toggledSet(chosen, id);
  return next.size === 0 || next.size > MOST_ATHLETES ? chosen : next;
}
