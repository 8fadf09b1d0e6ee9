import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { PeakRecord } from '#/backend/types';
import { daysBetween } from '#/locale/serverDay';
import { fetchRecentRecords, peakKind, recentPeakRows } from './recentRecords';

const TODAY = '2026-05-28';
const peak = (id: number, change: object = {}): PeakRecord => ({
  id,
  peak_type: 'power5sec',
  value: 900,
  record_date: TODAY,
  workout: { id: 100 + id, workout_type: { id: 2, name: 'Cycling' } },
  ...change,
});
const shown = (...records: PeakRecord[]) =>
  recentPeakRows(records, TODAY).map(({ record }) => record.id);

it('reads the kinds of peaks', () => {
  expect(peakKind('heart_rate20min')).toEqual({ metric: 'heart_rate', duration: 20, unit: 'min' });
  for (const type of [
    'powermax',
    'power0sec',
    'weight5min',
    'power5secs',
    'constructor5sec',
    null,
  ]) {
    expect(peakKind(type)).toBeUndefined();
  }
});

it('shows the newest first, and the records of a day by their weight', () => {
  const days = ['2026-05-29', '2026-05-01', '2026-04-30', '2026-02-30', 'soon'];
  expect(shown(...days.map((record_date, at) => peak(at, { record_date })))).toEqual([1]);
  expect(
    shown(
      peak(1, { peak_type: 'pace5min', value: 250 }),
      peak(2, { record_date: '2026-05-27 10:00:00' }),
      peak(3, { peak_type: 'power7min' }),
      peak(4, { peak_type: 'power60min' }),
      peak(5, { value: 0 }),
    ),
  ).toEqual([4, 3, 1, 2]);
});

it('tells the three best of a kind and sport, one a workout', () => {
  const running = { workout: { id: 7, workout_type: { id: 1, name: 'Running' } }, value: 100 };
  expect(
    shown(
      peak(1, { value: 700 }),
      peak(2, { value: 900 }),
      peak(3, { value: 800 }),
      peak(4, { value: 950 }),
      peak(5, running),
      peak(6, running),
    ),
  ).toEqual([6, 4, 3, 2]);
  const pace = (id: number, value: number) => peak(id, { peak_type: 'pace5min', value });
  expect(shown(pace(1, 240), pace(2, 300), pace(3, 250), pace(4, 260))).toEqual([4, 3, 1]);
});

afterEach(() => vi.restoreAllMocks());

it('asks for shorter ranges until no page is full', async () => {
  const perDay = 40;
  const ask = vi.spyOn(ApiService, 'getRecordHistory').mockImplementation(async (_, filters) => {
    const { start_date = '', end_date = '' } = filters ?? {};
    const from = daysBetween('2026-05-01', start_date) * perDay;
    const count = (daysBetween(start_date, end_date) + 1) * perDay;
    return { data: Array.from({ length: Math.min(500, count) }, (_, at) => peak(from + at)) };
  });
  const found = await fetchRecentRecords(3, '2026-05-01', TODAY);
  expect(new Set(found.map(({ id }) => id)).size).toBe(28 * perDay);
  expect(found).toHaveLength(28 * perDay);
  expect(ask.mock.calls.map(([, range]) => range?.start_date)).toHaveLength(7);

  ask.mockResolvedValue({ data: Array.from({ length: 500 }, (_, id) => peak(id)) });
  await expect(fetchRecentRecords(3, TODAY, TODAY)).rejects.toThrow();
});
