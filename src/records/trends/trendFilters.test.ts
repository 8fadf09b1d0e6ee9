/*
 * Follows filters through chains of changes, since what one step resets decides what the next one
 * finds. Changes of category and range give back filters that the tests pass on to the pending
 * check and the query. The choice of athletes is checked apart, by ids on a small roster.
 */
import { expect, test } from 'vitest';
import {
  chosenAthletes,
  firstTrendFilters,
  isRangePending,
  toggledAthlete,
  trendQuery,
  withTrendCategory,
  withTrendRange,
} from './trendFilters';

test('watts per kilogram and the length of the effort belong to power', () => {
  const weighed = { ...firstTrendFilters, metricType: 'wkg' as const, peakType: 'power5min' };
  const pace = withTrendCategory(weighed, 'pace');
  expect(pace).toMatchObject({ peakType: 'pace5sec', metricType: 'value' });
  // Going to pace turned wkg into value, and the way back to power doesn't restore it.
  expect(withTrendCategory(pace, 'power')).toMatchObject({
    peakType: 'power20min',
    metricType: 'value',
  });
});

test('days of one’s own count from when they are applied until another range is chosen', () => {
  const days = { customStartDate: '2025-01-01', customEndDate: '2025-02-01' };
  const custom = withTrendRange(firstTrendFilters, 'custom');
  expect(isRangePending(custom)).toBe(true);
  const applied = { ...custom, ...days, customRangeApplied: true };
  expect(isRangePending(applied)).toBe(false);
  expect(trendQuery(applied)).toMatchObject({ start_date: '2025-01-01', end_date: '2025-02-01' });
  const all = withTrendRange(applied, 'all');
  expect(trendQuery(all)).toMatchObject({ all_time: true });
  expect(isRangePending(withTrendRange(all, 'custom'))).toBe(true);
});

test('one to three athletes are compared, whoever comes and goes', () => {
  const roster = [1, 2, 3, 4, 5].map((id) => ({ id }));
  const ids = (chosen: number[], among = roster) =>
    chosenAthletes(among, new Set(chosen)).map(({ id }) => id);
  expect(ids([])).toEqual([1, 2, 3]);
  expect(ids([5, 2])).toEqual([2, 5]);
  // Neither 5 nor 2 is in this roster, so the first three stand in, here just 3 and 4.
  expect(ids([5, 2], roster.slice(2, 4))).toEqual([3, 4]);
  const three = new Set([1, 2, 3]);
  // A fourth athlete is refused; nobody is pushed out to make room.
  expect([...toggledAthlete(three, 4)]).toEqual([1, 2, 3]);
  expect([...toggledAthlete(three, 2)]).toEqual([1, 3]);
  expect([...toggledAthlete(new Set([1]), 1)]).toEqual([1]);
});
