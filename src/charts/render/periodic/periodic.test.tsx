import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { chartDay, chartPeriod, DAY_MS } from '../kit/days';
import type { PeriodicSeries } from '../load/points';
import { barWidth, periodicAxes } from './axes';
import { ChartPeriodic } from './ChartPeriodic';

const FIRST = Date.UTC(2024, 9, 5);

/** A value a week. */
const series = (axis: 'left' | 'right', ...values: number[]): PeriodicSeries => ({
  key: `${axis} side`,
  label: axis,
  color: '#112233',
  kind: 'bar',
  axis,
  points: values.map((y, at) => {
    const [first, last] = chartPeriod(FIRST + at * 7 * DAY_MS, 'week');
    return { x: first, y, startDate: chartDay(first), endDate: chartDay(last) };
  }),
});

it.each([
  [series('right', 180, 420), true, { right: [0, 450] }],
  [{ ...series('right', 180, 420), key: 'tss_actual' }, false, { right: [0, 450] }],
  [series('right', 0.4), false, { right: [0, 1] }],
  [series('left', -12, 30), false, { left: [-12, 30] }],
  [series('left', 0.72, 0.85), true, { left: [0, 1] }],
])('scales %j, as load: %s', (shown, asLoad, axes) => {
  expect(periodicAxes([shown], asLoad)).toMatchObject(axes);
});

it('makes bars as wide as the narrowest gap allows', () => {
  const days = [0, 7, 8, 15].map((day) => day * DAY_MS);
  expect(barWidth(days, [0, 30 * DAY_MS], 300)).toBeCloseTo(7);
  expect(barWidth(days, [0, 2 * DAY_MS], 300)).toBe(15);
  expect(barWidth([5, 5], [0, 1], 300)).toBe(8);
});

it('opens the whole week that is tapped, and lets go of it by a second tap', () => {
  const onDatePress = vi.fn();
  render(<ChartPeriodic series={[series('right', 100, 150, 120)]} onDatePress={onDatePress} />);
  const chart = screen.getByRole('slider');
  const tap = (clientX: number) => {
    const at = { clientX, clientY: 80, pointerId: 1, isPrimary: true, pointerType: 'touch' };
    fireEvent.pointerDown(chart, at);
    fireEvent.pointerUp(chart, at);
  };
  tap(150);
  expect(onDatePress).toHaveBeenLastCalledWith('2024-10-12', '2024-10-18');
  expect(chart.getAttribute('aria-valuetext')).toContain('right: 150');
  tap(150);
  expect(onDatePress).toHaveBeenCalledTimes(2);
  // Who hasn't chosen any hears the last one.
  expect(chart.getAttribute('aria-valuetext')).toContain('right: 120');
  // Without a finger: the next step begins at the first week.
  fireEvent.keyDown(chart, { key: 'ArrowRight' });
  fireEvent.keyDown(chart, { key: 'Enter' });
  expect(onDatePress).toHaveBeenLastCalledWith('2024-10-05', '2024-10-11');
  // Beside the plot.
  tap(2);
  expect(onDatePress).toHaveBeenCalledTimes(3);
});

it('steps back from the last period, which is read before any is chosen', () => {
  render(<ChartPeriodic series={[series('right', 100, 150, 120)]} />);
  const chart = screen.getByRole('slider');
  expect(chart.getAttribute('aria-valuetext')).toContain('right: 120');
  fireEvent.keyDown(chart, { key: 'ArrowLeft' });
  expect(chart.getAttribute('aria-valuetext')).toContain('right: 150');
});

it('has room for the longest text at its side, which needn’t be that of an end', () => {
  const { container } = render(<ChartPeriodic series={[series('right', 1, 0.9)]} />);
  const texts = [...container.querySelectorAll('text')];
  const label = texts.find(({ textContent }) => textContent === '0.67');
  const edge = Number(container.querySelector('svg')?.getAttribute('width'));
  // A digit is more than half as wide as high.
  expect(edge - Number(label?.getAttribute('x'))).toBeGreaterThan(4 * 0.55 * 10);
});

it('shows a value on the days that it stands for, and on no other', () => {
  const weeks = series('right', 100);
  const day = (at: number, y: number) => {
    const date = chartDay(FIRST + at * DAY_MS);
    return { x: FIRST + at * DAY_MS, y, startDate: date, endDate: date };
  };
  const days: PeriodicSeries = {
    ...series('left'),
    points: [day(-1, 1), day(0, 2), day(5, 3), day(7, 4)],
  };
  render(<ChartPeriodic series={[weeks, days]} />);
  const chart = screen.getByRole('slider');
  const read = [0, 1, 2, 3].map(() => {
    fireEvent.keyDown(chart, { key: 'ArrowRight' });
    return chart.getAttribute('aria-valuetext')?.replace(/^.*?, /, '');
  });
  expect(read).toEqual([
    'right, left: 1',
    'right: 100, left: 2',
    'right: 100, left: 3',
    'right, left: 4',
  ]);
});

it('shows a part under two fingers, and all again at the press of a button', () => {
  const onVisibleRangeChange = vi.fn();
  const weeks = series('right', 1, 2, 3, 4, 5, 6, 7, 8, 9);
  render(<ChartPeriodic series={[weeks]} onVisibleRangeChange={onVisibleRangeChange} />);
  const [start, end] = [weeks.points[0]?.x ?? 0, weeks.points.at(-1)?.x ?? 0];
  expect(onVisibleRangeChange).toHaveBeenLastCalledWith({ start, end });
  const chart = screen.getByRole('slider');
  const finger = (pointerId: number, clientX: number) => ({
    pointerId,
    clientX,
    clientY: 80,
    isPrimary: pointerId === 1,
    pointerType: 'touch',
  });
  fireEvent.pointerDown(chart, finger(1, 140));
  fireEvent.pointerDown(chart, finger(2, 180));
  fireEvent.pointerMove(chart, finger(1, 120));
  fireEvent.pointerMove(chart, finger(2, 200));
  fireEvent.pointerUp(chart, finger(2, 200));
  fireEvent.pointerUp(chart, finger(1, 120));
  const [{ start: from, end: to }] = onVisibleRangeChange.mock.lastCall as [
    { start: number; end: number },
  ];
  expect((end - start) / (to - from)).toBeCloseTo(2);
  // The keys stay within what is seen.
  const first = () => onVisibleRangeChange.mock.lastCall?.[0].start;
  fireEvent.keyDown(chart, { key: 'ArrowRight' });
  const shown = weeks.points.find(({ x }) => x >= first());
  expect(chart.getAttribute('aria-valuetext')).toContain(`right: ${shown?.y}`);
  fireEvent.click(screen.getByText(/2\.0/));
  expect(onVisibleRangeChange).toHaveBeenLastCalledWith({ start, end });
});

it('still offers the series when all are hidden', () => {
  render(<ChartPeriodic series={[series('right', 100, 150)]} />);
  const chip = screen.getByRole('button', { name: /right/ });
  fireEvent.click(chip);
  expect(screen.getByRole('button', { pressed: false })).toBe(chip);
  fireEvent.click(chip);
  expect(screen.getByRole('button', { pressed: true })).toBe(chip);
});
