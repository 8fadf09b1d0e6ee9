/*
 * Pins down how a chosen range becomes a server query, the days on display and the cut-off for
 * measurements. The clock is frozen late on 10 March 2024, so ranges counted back from today have
 * fixed results.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { clampMetricTrends, metricTrendRange } from '../dedicated/metricDates';
import { chartRangeQuery, displayRange, rangeFault, usualRange } from './ranges';

// Months count from 0, so 2 is March.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 10, 23, 30) }));
afterEach(() => vi.useRealTimers());

it('asks for the days chosen, and for the usual ones while a date is missing', () => {
  const custom = { range: -1, customStart: '1402/10/11', customEnd: '۱۴۰۲/۱۱/۱۱' };
  const asked = { start_date: '2024-01-01', end_date: '2024-01-31' };
  expect(chartRangeQuery(custom)).toEqual(asked);
  // Metric trends are asked for one day past the chosen end, 1 February for 31 January.
  expect(metricTrendRange(asked)).toEqual({ ...asked, end_date: '2024-02-01' });
  expect(chartRangeQuery({ ...custom, customEnd: '' })).toEqual({ range: 90 });
  expect(chartRangeQuery({ ...custom, range: 7 })).toEqual({ range: 7 });
  // Seven days back from 10 March is 3 March, with today as the end.
  expect(displayRange({ range: 7 })).toEqual({ start: '2024-03-03', end: '2024-03-10' });
});

it('lets a range end before it begins, but never asks for it', () => {
  const reversed = { range: -1, customStart: '1402/11/11', customEnd: '1402/10/11' };
  expect(rangeFault(reversed)).toBeTruthy();
  expect(rangeFault({ ...reversed, range: 90 })).toBeUndefined();
  // Both custom dates start as today, and a range of one day is valid.
  expect(rangeFault({ ...usualRange(), range: -1 })).toBeUndefined();
});

it('ends measurements on the last day chosen, which the server has to be asked beyond', () => {
  const { end_date } = metricTrendRange({ range: 7 });
  const points = ['2024-03-10T22:00:00', '2024-03-11'].map((date) => ({ date, value: 1 }));
  const chart = { chart_id: 1, chart_type: 'metrics_chart', data: { series: [{ points }] } };
  expect(clampMetricTrends(chart, end_date).data).toEqual({ series: [{ points: [points[0]] }] });
  expect(clampMetricTrends({ ...chart, data: null }, end_date).data).toEqual({ series: [] });
});
