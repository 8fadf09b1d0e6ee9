/*
 * Drives the card as a user would, by arrow keys on the plot and clicks on the tabs, and reads the
 * result from the accessible text. The helpers build peak tables in the server's shape from plain
 * pairs of seconds and value.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, it } from 'vitest';
import { ComparisonPdcChart } from './ComparisonPdcChart';

/**
 * Each entry repeats its length inside, so { 5: 900 } becomes an entry under 5 with interval 5 and
 * value 900.
 */
const peaks = (values: Record<number, number>) =>
  Object.fromEntries(
    Object.entries(values).map(([interval, value]) => [interval, { interval, value }]),
  );
const detail = (maps: Record<string, Record<number, number>>) => ({
  details: {
    peaks: Object.fromEntries(Object.entries(maps).map(([type, map]) => [type, peaks(map)])),
  },
});

/**
 * Empty objects are enough as workouts, since the card only asks whether both are there.
 */
const card = (props: Partial<ComponentProps<typeof ComparisonPdcChart>>) => (
  <ComparisonPdcChart
    workoutA={{}}
    workoutB={{}}
    detailA={null}
    detailB={null}
    legendLabelA="Climb"
    legendLabelB="Race"
    {...props}
  />
);

/** Also waits for what the system says about motion. */
const show = (props: Parameters<typeof card>[0]) => act(async () => render(card(props)));

it('reads both values and their difference at each length', async () => {
  await show({
    detailA: detail({ pw_peak: { 5: 900, 300: 330 } }),
    detailB: detail({ pw_peak: { 300: 300, 1200: 250 } }),
  });
  const plot = screen.getByRole('slider');
  const read = () => plot.getAttribute('aria-valuetext');
  // The first key press goes to the shortest length, 5 s, which only Climb has; Race is then left
  // out of the text.
  fireEvent.keyDown(plot, { key: 'ArrowRight' });
  expect(read()).toMatch(/Climb 900 W$/);
  // At 300 s both have a value, and 330 over 300 is the +10% expected below.
  fireEvent.keyDown(plot, { key: 'ArrowRight' });
  expect(read()).toMatch(/Race 300 W, Climb 330 W$/);
  // In the read-out, and as the mean of the only length that both have.
  expect(screen.getAllByText('+10%')).toHaveLength(2);
});

it('stands where either workout has peaks, also of another kind', async () => {
  // A peak of 0 is no peak, so nothing is drawn at all.
  const { container, rerender } = await show({ detailA: detail({ pw_peak: { 5: 0 } }) });
  expect(container.textContent).toBe('');
  // The server may also send the tables alone.
  await act(async () => rerender(card({ detailB: { hr_peak: peaks({ 60: 171 }) } })));
  // Power is chosen at first and has no curve here, yet the tabs remain, so the heart rate can be
  // reached.
  expect(screen.queryByRole('slider')).toBeNull();
  fireEvent.click(screen.getAllByRole('tab')[1] as HTMLElement);
  expect(screen.getByRole('slider')).toBeTruthy();
});
