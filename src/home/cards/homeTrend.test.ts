import { expect, it } from 'vitest';
import { formatHomeTrendValue, homeTrendWeek } from './homeTrend';

const TODAY = '2026-05-14';
const load = (date: string, actual: number) => ({ date, summary: { total_tss: { actual } } });

it.each([
  ['distance', 1499, '1'],
  ['distance', 1500, '2'],
  ['tss', 87.6, '88'],
  ['time', 2700, '45m'],
  ['time', 3599, '60m'],
  ['time', 3600, '1h'],
  ['time', 5400, '1.5h'],
  ['time', 36_000, '10h'],
] as const)('writes a %s of %d as %s', (kind, value, text) => {
  expect(formatHomeTrendValue(value, kind)).toBe(text);
});

it('keeps all seven days when both lists write them in their own way', () => {
  const days = ['08', '09', '10', '11', '12', '13', '14', '15'].map((day) => `2026-05-${day}`);
  const week = homeTrendWeek(
    'tss',
    days.map((day) => load(day, 10)),
    days.slice(2, 6).map((day) => load(`${day} 00:00:00`, 40)),
    TODAY,
  );
  expect(week.map(({ text }) => text)).toEqual(['10', '10', '40', '40', '40', '40', '10']);
  expect(week.map(({ share }) => share)).toEqual([0.25, 0.25, 1, 1, 1, 1, 0.25]);
  expect(week.at(-1)?.date).toBe(TODAY);
});

it('tells a day of rest from one that is unknown', () => {
  const week = homeTrendWeek('tss', [load('2026-05-13', 0), load(TODAY, 0.5)], [], TODAY);
  expect(week.slice(-3)).toMatchObject([
    { text: '—', share: 0 },
    { text: '0', share: 0 },
    { text: '1', share: 0.5 },
  ]);
  expect(homeTrendWeek('tss', [load('2026-05-15', 5)], [], TODAY)).toEqual([]);
});
