import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { PowerProfileGroup } from '../data/powerProfile';
import { ChartPowerProfileBars } from './ChartPowerProfileBars';

const weeks = (...days: string[]) => [
  {
    intervalKey: 'power5sec',
    bars: days.map((day, at) => ({ wkg: 9 - at, startDate: day, endDate: day })),
  } as PowerProfileGroup,
];

it('reads a chosen bar with its days, and takes no other days for it in another range', async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  const { rerender } = render(<ChartPowerProfileBars data={weeks('2025-03-02', '2025-03-09')} />);
  const chart = screen.getByRole('slider');
  const said = () => chart.getAttribute('aria-valuetext');
  fireEvent.keyDown(chart, { key: 'ArrowRight' });
  expect(said()).toMatch(/9 Mar 2025.*8/);
  rerender(<ChartPowerProfileBars data={weeks('2024-03-03', '2024-03-10')} />);
  expect(said()).toMatch(/^5 sec: 9/);
});
