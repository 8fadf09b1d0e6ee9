/*
 * Checks how records become entries, points and a scale, using small lists whose results can be
 * worked out by hand. The periods are counted back from the newest entry, not from the current
 * date, so the fixed days keep giving the same results.
 */
import { expect, test } from 'vitest';
import { checkinOf, measured } from '../checkins.fixture';
import { lastMonth, shownMetric, stretches, trendEntries, trendOf } from './trendData';

const withHrv = (day: string, hrv: number) =>
  checkinOf(day, {
    biometrics: { hrv: measured(hrv, 'ms'), rhr: null, sleep_duration: null },
  });

test('each day counts once, and days that are none not at all', () => {
  const entries = trendEntries([
    withHrv('2024-05-04', 60),
    checkinOf('2024-5-1'),
    withHrv('2024-05-01', 40),
    withHrv('2024-05-01', 50),
  ]);
  // The week ends on 4 May and so starts on 28 April, which puts 1 May at 3. Of its two records
  // the later one, 50, counts; the scale is 50 - 2 to 60 + 2.
  const { points, low, high, first } = trendOf(entries, 'hrv', false);
  expect(points.map(({ at, value }) => [at, value])).toEqual([
    [3, 50],
    [6, 60],
  ]);
  expect([low, high, first]).toEqual([48, 62, '2024-04-28']);
  expect(stretches(points)).toHaveLength(2);
});

test('the metric with most values of the last week is shown, whatever was measured before', () => {
  const old = ['01', '02', '03'].map((day) => withHrv(`2024-04-${day}`, 50));
  const entries = trendEntries([...old, checkinOf('2024-05-01'), checkinOf('2024-05-02')]);
  expect(shownMetric(entries)?.key).toBe('sleep_quality');
  expect(shownMetric(entries, 'hrv')?.key).toBe('hrv');
  expect(trendOf(entries, 'hrv', false).points).toEqual([]);
  // Thirty days up to 2 May begin on 3 April, so the first two readings fall out.
  expect(trendOf(entries, 'hrv', true).points.map(({ day }) => day)).toEqual(['2024-04-03']);
  expect(shownMetric([])).toBeUndefined();
});

test('the history of 30 days has no more, and begins with the newest', () => {
  const days = ['2024-04-02', '2024-04-03', '2024-05-02', '2024-05-01', '2024-02-01'];
  const shown = lastMonth(days.map((day) => checkinOf(day)));
  expect(shown.map(({ local_date }) => local_date)).toEqual([
    '2024-05-02',
    '2024-05-01',
    '2024-04-03',
  ]);
});

test('a single low reading keeps its room', () => {
  // 1 - 2 would be below zero, so low stops at 0, while high is 1 + 2.
  const { low, high } = trendOf(trendEntries([withHrv('2024-05-01', 1)]), 'hrv', false);
  expect([low, high]).toEqual([0, 3]);
});
