/*
 * Checks the chart of bars from its numbers up to its use. The first tests call `placeBars` and
 * `shownLabels` directly; the others render `ChartBars` and read its shapes, its labels and the
 * text of its slider after taps and arrow keys.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { shownLabels } from './BarLabels';
import { ChartBars } from './ChartBars';
import { placeBars } from './geometry';

afterEach(() => setRuntimeLocale('fa'));

/**
 * A width of 338 leaves a plot of 300, from 30 to 330, while the labels beside the axis are short.
 * Ten bars then have 30 each, of which 0.58, rounded down, is 17.
 */
const place = (values: number[], tssAxis = false, height = 200, width = 338) =>
  placeBars({ values, width, height, tssAxis });

it('spreads the bars over the plot', () => {
  const { slot, bars, centres } = place(Array.from({ length: 10 }, () => 5));
  expect([slot, bars[0]?.width, bars[0]?.x, centres[9]]).toEqual([30, 17, 36.5, 315]);
  // Of whole points, however many there are.
  expect(place(Array.from({ length: 60 }, () => 5)).bars[0]?.width).toBe(2);
  // A missing value has no bar, and the average leaves it out.
  const { bars: gaps, average, ticks } = place([40, Number.NaN, 120]);
  // The average of 40 and 120 is 80. The axis ends at 120 × 1.12 = 134.4, and the plot is 152
  // high, from 10 to 200 − 38.
  expect([gaps[1]?.top, average]).toEqual([Number.NaN, ticks[0] && 10 + 152 * (1 - 80 / 134.4)]);
  expect(ticks.map(({ value }) => Number(value.toFixed(1)))).toEqual([134.4, 89.6, 44.8, 0]);
  // 112,000 needs more room beside the axis.
  expect(place([100_000]).plot.left).toBeGreaterThan(37);
});

it('keeps its height whatever the load, with a tick as often as there is room', () => {
  const values = ({ ticks }: ReturnType<typeof place>) => ticks.map(({ value }) => value);
  expect(values(place([430], true))).toEqual([50, 100, 150, 200, 250, 300, 350, 400, 450]);
  // Ticks of 50 up to 800 would be too close in the same height, so those of 100 remain.
  expect(values(place([760], true))).toEqual([100, 200, 300, 400, 500, 600, 700, 800]);
});

it('names the first bar, the last one and those between that have room', () => {
  expect(shownLabels(25, 12)).toEqual([0, 4, 8, 12, 16, 20, 24]);
  // 56 is due by the step of 8, but stands 5 from the last label where 9 are needed, so it gives
  // way to 57.
  expect(shownLabels(58, 5)).toEqual([0, 8, 16, 24, 32, 40, 48, 57]);
});

it('fades each bar of a year, in no more shapes than there are heights', () => {
  // The values run from 20 to 28, which makes nine heights.
  const days = Array.from({ length: 365 }, (_, at) => ({ label: `${at}`, value: 20 + (at % 9) }));
  const { container, unmount } = render(<ChartBars data={days} color="#F4B942" />);
  expect(container.querySelectorAll('path[fill^="url("]')).toHaveLength(9);
  expect(container.querySelectorAll('path[fill="#F4B942"]')).toHaveLength(0);
  unmount();
});

it('keeps the chosen bar when others come, and forgets it when it is gone', () => {
  setRuntimeLocale('en');
  // Two bars share a date, so the label alone can't tell which one is chosen.
  const weeks = [
    { label: '2024-07-06', value: 40 },
    { label: '2024-07-13', value: 60.25 },
    { label: '2024-07-13', value: 80 },
  ];
  const chart = (data: typeof weeks) => <ChartBars data={data} color="#F4B942" />;
  const { rerender } = render(chart(weeks));
  const touch = screen.getByRole('slider');
  // Gives the touch area a size, against which the `clientX` of a tap is placed.
  touch.getBoundingClientRect = () => new DOMRect(0, 0, 300, 200);
  const tap = (clientX: number) => {
    const at = { clientX, clientY: 50, pointerId: 1, isPrimary: true, pointerType: 'touch' };
    fireEvent.pointerDown(touch, at);
    fireEvent.pointerUp(touch, at);
  };
  const read = () => touch.getAttribute('aria-valuetext');

  tap(250);
  expect(read()).toBe('13/7: 80.0');
  // The chosen bar moves from third to fourth place and has to stay chosen.
  rerender(chart([{ label: '2024-06-29', value: 20 }, ...weeks]));
  expect(read()).toBe('13/7: 80.0');
  fireEvent.keyDown(touch, { key: 'ArrowLeft' });
  expect(read()).toBe('13/7: 60.3');
  // Without a choice the last one is read.
  rerender(chart([...weeks.slice(0, 1), { label: '2024-07-20', value: 90 }]));
  expect(read()).toBe('20/7: 90.0');
  tap(50);
  expect(read()).toBe('6/7: 40.0');
  // A second tap on the chosen bar undoes the choice, and the last value is read again.
  tap(50);
  expect(read()).toBe('20/7: 90.0');
});

it('says of which year a bar is where they go on for more than one', () => {
  setRuntimeLocale('en');
  const days = ['2023-07-08', '2024-07-06', '2025-07-05'];
  const bars = days.map((label, at) => ({ label, value: at + 1 }));
  const { container } = render(<ChartBars data={bars} color="#F4B942" />);
  const touch = screen.getByRole('slider');
  // With nothing chosen the first press takes the last bar, and the second goes one back, to 2024.
  fireEvent.keyDown(touch, { key: 'ArrowLeft' });
  fireEvent.keyDown(touch, { key: 'ArrowLeft' });
  expect(touch.getAttribute('aria-valuetext')).toBe('6 Jul 2024: 2.0');
  const texts = [...container.querySelectorAll('text')].map(({ textContent }) => textContent);
  expect(texts).toEqual(expect.arrayContaining(['7/2023', '7/2024', '7/2025']));
});

it('says so where there are no bars', () => {
  const { container } = render(<ChartBars data={[]} color="#F4B942" />);
  expect(container.textContent).not.toBe('');
  expect(screen.queryByRole('slider')).toBeNull();
});
