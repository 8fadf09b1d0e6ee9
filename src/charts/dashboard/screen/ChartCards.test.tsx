/*
 * Checks that a choice made inside a card outlives the card itself. The list is drawn with one
 * chart, then with no items, then with the chart again, all within one mounted ChartCards.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { ChartEntry } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { ChartCards } from './ChartCards';

const charts = [
  {
    chart_id: 4,
    chart_type: 'fitness_summery_report',
    data: [
      { label: 'Bike', duration: 5400 },
      { label: 'Run', duration: 1800 },
    ],
  },
] as unknown as ChartEntry[];
/**
 * The key has to equal chartKey of the entry above, or no chart is found for the item.
 */
const items = [{ key: 'chart:4', type: 'fitness_summery_report', title: '' }];

it('keeps what was chosen in a card that the list has taken away meanwhile', async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  const cards = (drawn: typeof items) => (
    <ChartCards
      items={drawn}
      charts={charts}
      range={7}
      dateRange={{ start: '2025-03-01', end: '2025-03-08' }}
      refreshing={false}
      onRefresh={() => undefined}
      onDatePress={() => undefined}
      onPowerProfileChange={() => undefined}
      onSettings={() => undefined}
      onRecalculate={() => undefined}
    />
  );
  const { rerender } = render(cards(items));
  act(() => screen.getByRole('button', { name: /^Run/ }).click());
  // With no items the card unmounts and loses its own state; the choice survives in the map that
  // ChartCards keeps by item key.
  rerender(cards([]));
  expect(screen.queryByRole('button', { name: /^Run/ })).toBeNull();
  rerender(cards(items));
  expect(screen.getByRole('button', { name: /^Run/, pressed: true })).toBeTruthy();
});
