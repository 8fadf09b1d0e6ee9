import { render, screen } from '@testing-library/react';
import { beforeAll, expect, it } from 'vitest';
import type { ChartEntry } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { renderChartBody } from './chartBodies';

beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
  return () => setRuntimeLocale('fa');
});

/** From a Wednesday on, with 60 km in each whole week. */
const rides = { '03-06': 5, '03-09': 30, '03-13': 30, '03-16': 20, '03-22': 40, '03-23': 12 };
const entry = {
  chart_id: 1,
  chart_type: 'periodic_chart',
  setting: { workout_summery: { workout_summery_types: 'distance', group_by: 'week' } },
  data: {
    workout_summery: Object.entries(rides).map(([day, km]) => ({
      workout_day: `2024-${day}`,
      distance: km * 1000,
    })),
  },
} as unknown as ChartEntry;

it.each([
  [{ start: '2024-03-06', end: '2024-03-24' }, /variation is 0%/, 1],
  // Whole weeks from the first to the last.
  [{ start: '2024-03-02', end: '2024-03-29' }, /differ a lot/, 0],
])('judges the weeks between %j by the whole ones', (dateRange, sentence, incomplete) => {
  render(renderChartBody({ entry, range: -1, dateRange }));
  expect(screen.getByText(sentence)).toBeTruthy();
  expect(screen.queryAllByText('Incomplete period')).toHaveLength(incomplete);
});
