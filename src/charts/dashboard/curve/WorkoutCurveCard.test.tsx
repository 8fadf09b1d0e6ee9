/*
 * Renders the card in its dashboard layout and touches the plot at places worked out by the same
 * geometry the card uses. The tests cover choosing a length, opening a workout from its marker,
 * where the values are written, and what is read when points or workouts are missing. `tap` acts
 * on the plot, `readout` and `valueOn` look at the result.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, it, vi } from 'vitest';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { buildCurveGeometry } from './geometry';
import { WorkoutCurveCard } from './WorkoutCurveCard';

/**
 * Object keys that are whole numbers come out in rising order, so the points are sorted by length
 * however they were written.
 */
const curve = (values: Record<number, [value: number, workoutId?: number]>): PeakCurvePoint[] =>
  Object.entries(values).map(([interval, [value, workoutId]]) => ({
    key: interval,
    label: interval,
    value,
    workoutId,
    interval: Number(interval),
  }));

/**
 * The curves cross: the comparison is higher at 60 s, 420 to 400, and lower at 300 s and 3600 s.
 * The current point at 3600 s has no workout.
 */
const current = curve({ 60: [400, 1], 300: [300, 2], 3600: [200] });
const compare = curve({ 60: [420, 3], 300: [100, 4], 3600: [190, 5] });
/**
 * Must match what the card passes with the props below: the starting width 330, the default height
 * 300, smooth curves and two legend lines. Otherwise the taps miss their markers.
 */
const { x, y } = buildCurveGeometry({
  current,
  compare,
  width: 330,
  height: 300,
  peakType: 'pw_peak',
  smooth: true,
  legend: 2,
});

type CardProps = ComponentProps<typeof WorkoutCurveCard>;

const card = (props: Partial<CardProps>) => (
  <WorkoutCurveCard
    layoutMode="dashboard"
    peakType="pw_peak"
    currentCurve={current}
    compareCurve={compare}
    compareStart="2025-01-01"
    compareEnd="2025-02-01"
    onPeakTypeChange={() => {}}
    {...props}
  />
);

/** Also waits for what the system says about motion. */
const show = (props: Partial<CardProps>) => act(async () => render(card(props)));

/**
 * A press and its release at one place, without a move between them, so it counts as a tap and not
 * as a drag.
 */
function tap(clientX: number, clientY: number) {
  const at = { clientX, clientY, pointerId: 1, isPrimary: true, pointerType: 'touch' };
  const plot = screen.getByRole('slider');
  fireEvent.pointerDown(plot, at);
  fireEvent.pointerUp(plot, at);
}

const readout = () => screen.getByTestId('dashboard-curve-readout').textContent;

it('chooses a length by a press, and opens the workout by a second one on its marker', async () => {
  const onPointPress = vi.fn();
  // The card begins at 300 s, so the first tap finds no marker at 60 s and only selects that
  // length.
  await show({ onPointPress });
  tap(x(60) + 8, y(400));
  expect(onPointPress).not.toHaveBeenCalled();
  expect(readout()).toContain('400');
  // The two markers are closer than a finger is wide.
  tap(x(60) + 12, y(420) - 6);
  expect(onPointPress).toHaveBeenLastCalledWith({ interval: 60, series: 'compare' });
  tap(x(60), y(400) + 6);
  expect(onPointPress).toHaveBeenLastCalledWith({ interval: 60, series: 'current' });
});

/**
 * Marker puts the dot first and the text last, so the last child is the value.
 */
const valueOn = (series: string) =>
  screen.getByTestId(`dashboard-curve-${series}-point`).lastElementChild as HTMLElement;

it('writes a value at the side where its own curve leaves room', async () => {
  await show({});
  tap(x(60), 150);
  // Both curves fall after 60 s. The comparison's value stands above its point and goes right,
  // with its text aligned left; the current one stands below and goes left.
  const sides = ['compare', 'current'].map((series) => getComputedStyle(valueOn(series)).textAlign);
  expect(sides).toEqual(['left', 'right']);
});

it.each([
  [60, ['compare', 'current']],
  [3600, ['current', 'compare']],
])('writes the values at %i s in the order of their points', async (length, order) => {
  await show({});
  tap(x(length), 150);
  const heightOf = (series: string) =>
    Number(/translateY\((.+?)px\)/.exec(valueOn(series).style.transform)?.[1]);
  const [upper = '', lower = ''] = order;
  expect(heightOf(upper)).toBeLessThan(heightOf(lower));
});

it('opens nothing where no workout is known', async () => {
  const onPointPress = vi.fn();
  await show({ onPointPress, compareCurve: [] });
  // The first tap selects 3600 s, so the marker is there for the second one, but its point has no
  // workout to open.
  tap(x(3600), y(200));
  tap(x(3600), y(200));
  expect(readout()).toContain('200');
  expect(onPointPress).not.toHaveBeenCalled();
});

it('reads the shortest length of a curve that has no highest value at all', async () => {
  const highest = [...curve({ 0: [900] }), ...current];
  const { rerender } = await show({ currentCurve: highest });
  tap(0, 150);
  expect(readout()).toContain('900');
  // The card keeps length 0 as chosen while its new curve begins at 60 s, so it has to fall back
  // to a length that exists.
  await act(async () => rerender(card({})));
  expect(readout()).toContain('400');
});
