/*
 * Checks how filters become a query, how peak types move between categories, which years are
 * offered and how values and days are read. The clock is faked around each test, since the default
 * day comes from it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { recordSportId, resolveRecordHistoryParams } from './historyQuery';
import { peakLengthName, recordPeakType } from './peakOptions';
import { recordRangeOptions } from './ranges';
import { recordDay, recordValue, recordValueText } from './values';

// Months count from 0, so this is 29 February, half an hour after local midnight: a leap day on
// which UTC can still be at the 28th.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 1, 29, 0, 30) }));
afterEach(() => void vi.useRealTimers());

const day = (range: string) => resolveRecordHistoryParams(range, 'heart_rate5sec', 'all', 'value');

test('a choice of filters makes a query by the days of the phone', () => {
  expect(resolveRecordHistoryParams('all', 'pace5min', '1', 'wkg')).toEqual({
    peak_type: 'pace5min',
    all_time: true,
    limit: 80,
    workout_type_id: 1,
  });
  expect(day('d7')).toMatchObject({ start_date: '2024-02-22', end_date: '2024-02-29', limit: 80 });
  // 29 February 2023 doesn't exist, so the date rolls over to 1 March.
  expect(day('12m')).toMatchObject({ start_date: '2023-03-01', end_date: '2024-02-29' });
  expect(day('y2023')).toMatchObject({ start_date: '2023-01-01', end_date: '2023-12-31' });
  // Sixty isn't one of the known day counts: no period is set, and the limit goes with it.
  expect(day('d60')).toEqual({ peak_type: 'heart_rate5sec' });
  const half = { start: '2024-01-01', end: '' };
  expect(resolveRecordHistoryParams('custom', 'PowerMax', 'all', 'wkg', half)).toEqual({
    peak_type: 'PowerMax',
    metric_type: 'wkg',
  });
});

test('another category keeps the length of the effort and has its own sport', () => {
  expect(recordPeakType('heart_rate', 'powermax')).toBe('heart_ratemax');
  // A bare category has no length left, so 5sec stands in.
  expect(recordPeakType('power', 'pace')).toBe('power5sec');
  expect(['power', 'pace', 'heart_rate'].map((each) => recordSportId(each as 'pace', '5'))).toEqual(
    ['2', '1', '5'],
  );
});

test('the years on offer end with the one that it is', () => {
  const years = (date: string) => recordRangeOptions(date).filter(({ id }) => id.startsWith('y'));
  expect(years('2027-01-01').map(({ id }) => id)).toEqual(
    [2027, 2026, 2025, 2024, 2023].map((year) => `y${year}`),
  );
});

test('values are read as their metric is known, and days as the server wrote them', () => {
  // 293.6 rounds to 294 seconds, which is 4 × 60 + 54.
  expect(recordValueText(293.6, 'pace')).toBe('4:54');
  expect(recordValueText('3.6', 'wkg')).toBe('3.60');
  expect(recordValueText(319.6, 'power')).toBe('320');
  expect(recordValueText(null, 'heart_rate')).toBe('—');
  // Watts are no watts per kilogram.
  expect(recordValue({ value: 300 }, 'wkg')).toBeNull();
  expect(recordDay({ id: 1, record_date: '2025-01-01T00:00:00Z' })).toBe('2025-01-01');
  expect(peakLengthName('power15sec')).toBe('');
});
