/*
 * Checks the query text for different choices of period, with the clock held still because the
 * usual period ends today.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type RecordHistoryFilters, recordHistoryQuery } from './recordHistoryQuery';
import { toQueryString } from './urls';

// Month 1 is February. Two years before 29 February 2024 there is no such day, so `Date` rolls on
// to 1 March 2022.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 1, 29, 23, 30) }));
afterEach(() => void vi.useRealTimers());

test.each<[RecordHistoryFilters | undefined, string]>([
  [undefined, 'start_date=2022-03-01&end_date=2024-02-29'],
  [{ start_date: '2024-01-01' }, 'start_date=2024-01-01&end_date=2024-02-29'],
  [{ end_date: '2023-12-31' }, 'start_date=2022-03-01&end_date=2023-12-31'],
  [{ end_date: '2020-12-31' }, 'start_date=2018-12-31&end_date=2020-12-31'],
  [{ all_time: true, start_date: '2024-01-01' }, 'all_time=1'],
  [{ year: 2023, all_time: true }, 'all_time=1&start_date=2023-01-01&end_date=2023-12-31'],
  [{ year: '', limit: 5 }, 'limit=5&start_date=2022-03-01&end_date=2024-02-29'],
])('%o asks for %s', (filters, query) => {
  expect(toQueryString(recordHistoryQuery(filters))).toBe(query);
});
