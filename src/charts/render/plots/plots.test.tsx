import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { DonutSlice } from '../data/donut';
import { centerLabel } from './ChartDonut';
import { DataPlot } from './DataPlot';
import { SportDurationDonut } from './SportDurationDonut';

function tap(chart: Element, clientX: number, clientY: number) {
  const at = { clientX, clientY, pointerId: 1, isPrimary: true, pointerType: 'touch' };
  fireEvent.pointerDown(chart, at);
  fireEvent.pointerUp(chart, at);
}

const slice = (hrs: string, rawVal: number) => ({ hrs, rawVal }) as DonutSlice;

it.each([
  [[slice('1:30', 90), slice('0:45', 45)], '2:15'],
  [[slice('1000', 999.6)], '1000'],
  [[slice('600', 600), slice('400', 400)], '1k'],
  [[slice('1500', 1500)], '2k'],
  [[slice('0.4', 0)], '0.4'],
])('adds up %j', (slices, total) => {
  expect(centerLabel(slices)[0]).toBe(total);
});

it('opens the value that is nearest to the finger, this period first', () => {
  const onPoint = vi.fn();
  const values = [10, null, 10];
  const series = ['now', 'ever'].map((key) => ({ key, label: key, color: key, values }));
  const { container } = render(
    <DataPlot labels={['a', 'b', 'c']} series={series} onPoint={onPoint} />,
  );
  const dots = [...container.querySelectorAll('path[fill]:not([fill="none"])')];
  expect(dots.map((each) => each.getAttribute('fill'))).toEqual(['ever', 'now']);
  const plot = screen.getByRole('slider');
  tap(plot, 50, 16);
  expect(onPoint).toHaveBeenLastCalledWith(0, 0);
  tap(plot, 280, 20);
  expect(onPoint).toHaveBeenLastCalledWith(2, 0);
  tap(plot, 167, 80);
  expect(onPoint).toHaveBeenCalledTimes(2);
});

it('draws an hour of samples as a thin line, of which a finger selects any place', () => {
  const onPoint = vi.fn();
  const values = Array.from({ length: 3600 }, (_, at) => (at < 1800 ? null : at % 7));
  const labels = values.map(String);
  const { container } = render(
    <DataPlot labels={labels} series={[{ key: 'a', label: 'a', values }]} onPoint={onPoint} />,
  );
  const drawn = [...container.querySelectorAll('path')].map((path) => path.getAttribute('d') ?? '');
  expect(drawn).toHaveLength(1);
  expect(drawn[0]?.split('L').length).toBeLessThan(700);
  tap(screen.getByRole('slider'), 42, 150);
  expect(onPoint).toHaveBeenLastCalledWith(0, 0);
});

it('means the line that is nearest, also among so many values', () => {
  const onPoint = vi.fn();
  const series = [300, 0].map((value) => ({
    key: String(value),
    label: String(value),
    values: Array.from({ length: 250 }, () => value),
  }));
  const labels = Array.from({ length: 250 }, (_, at) => String(at));
  render(<DataPlot labels={labels} series={series} onPoint={onPoint} />);
  tap(screen.getByRole('slider'), 42, 150);
  expect(onPoint).toHaveBeenLastCalledWith(0, 1);
  tap(screen.getByRole('slider'), 42, 14);
  expect(onPoint).toHaveBeenLastCalledWith(0, 0);
});

it('selects the sport under the finger, and nothing in the hole of the ring', () => {
  const data = [
    { label: 'bike', value: 5400 },
    { label: 'run', value: 5400 },
    { label: 'swim', value: 0 },
  ];
  render(<SportDurationDonut data={data} />);
  const ring = screen.getByRole('slider');
  const figures = () => ring.getAttribute('aria-valuetext');
  tap(ring, 95, 95);
  expect(figures()).toBe('3:00 · 100.0%');
  tap(ring, 165, 95);
  expect(figures()).toBe('1:30 · 50.0%');
  expect(screen.getAllByRole('button', { pressed: true })).toHaveLength(1);
  expect(screen.getAllByRole('button')).toHaveLength(2);
});

it('names sports and types of workouts in the language', () => {
  const data = ['run', 'Race', 'Canoe'].map((label) => ({ label, value: 60 }));
  render(<SportDurationDonut data={data} />);
  const names = screen.getAllByRole('button').map((row) => row.textContent?.split(/\d/)[0]);
  expect(names).toEqual(['دوندگی', 'مسابقه', 'Canoe']);
});
