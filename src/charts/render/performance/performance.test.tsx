/*
 * Checks the axis and bar arithmetic directly, and the plot component through its slider and its
 * drawn path. The small builders make daily series that begin on 1 May 2024, so a value's index is
 * also its distance in days. The expected numbers follow from a drawing 330 wide and 260 high,
 * whose plot is 255 wide.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { DAY_MS } from '../kit/days';
import { tickLabels } from '../kit/formats';
import { performanceAxes, performanceBars } from './geometry';
import { PerformancePlot } from './PerformancePlot';
import type { PerformanceSeries } from './series';

// The expected dates are written in English.
beforeEach(() => setRuntimeLocale('en'));

/**
 * Months count from zero in `Date.UTC`, so 4 is May.
 */
const may = (day: number) => Date.UTC(2024, 4, day);
const series = (values: (number | null)[], more: Partial<PerformanceSeries> = {}) => ({
  key: 'a',
  label: 'Load',
  color: '#4DA5FF',
  points: values.map((y, at) => ({ x: may(1) + at * DAY_MS, y })),
  ...more,
});
const loads = { right: true, bars: true } as const;

const axes = (drawn: PerformanceSeries[], days: number, more = {}) =>
  performanceAxes(drawn, {
    width: 330,
    height: 260,
    domain: [may(1), may(days)],
    rightLabels: true,
    rightTssAxis: true,
    ...more,
  });

// With its headroom 600 becomes 672, and the axis of loads ends at the 700 above it. No series at
// all leaves 0 to 1.12 at the left, in quarters from the top.
test('an axis of training loads has room for its labels', () => {
  const { right, plot, rightTicks } = axes([series([600], loads)], 7);
  expect(right.invert(plot.top)).toBeCloseTo(700);
  expect(rightTicks).toEqual([100, 200, 300, 400, 500, 600, 700]);
  expect(tickLabels(axes([], 7).leftTicks)).toEqual(['1.1', '0.8', '0.6', '0.3', '0']);
});

// Ten bars have slots of 25.5, of which 0.7 is 17.85. For 200 bars that would be 0.9 and for five
// 35.7, so the limits of 2 and 26 apply.
test.each([
  [10, 10, 17.85],
  [200, 200, 2],
  [5, 5, 26],
  // Half of the days are over.
  [10, 20, 0.7 * (255 / 19)],
])('%d bars over %d days are %d wide', (count, days, width) => {
  const bars = series(Array(count).fill(50), loads);
  expect(performanceBars(bars, axes([bars], days))[0]?.width).toBeCloseTo(width);
});

test('breaks a line without a value, and reads it day by day', () => {
  const onCursor = vi.fn();
  const { container } = render(
    <PerformancePlot
      series={[series([40, 41, null, 43])]}
      domain={[may(1), may(4)]}
      cursor={may(2)}
      onCursor={onCursor}
    />,
  );
  const line = container.querySelector('path[fill=none]')?.getAttribute('d');
  // The missing third value splits the path, and each part starts with its own move.
  expect(line?.match(/M/g)).toHaveLength(2);
  const slider = screen.getByRole('slider');
  expect(slider.getAttribute('aria-valuetext')).toBe('2 May 2024. Load 41');
  // The step lands on 3 May although that day has no value.
  fireEvent.keyDown(slider, { key: 'ArrowRight' });
  expect(onCursor).toHaveBeenLastCalledWith(may(3));
});

test('begins at what is described beside it, rather than at the end of a plan', () => {
  const onCursor = vi.fn();
  render(
    <PerformancePlot
      series={[series([40, 41, 42, 43])]}
      domain={[may(1), may(4)]}
      cursor={null}
      described={may(2)}
      onCursor={onCursor}
    />,
  );
  const slider = screen.getByRole('slider');
  expect(slider.getAttribute('aria-valuetext')).toBe('2 May 2024. Load 41');
  fireEvent.keyDown(slider, { key: 'ArrowLeft' });
  expect(onCursor).toHaveBeenLastCalledWith(may(1));
});

// The cursor stands 8 hours before 4 May, which is nearer than 3 May. The second series ends on 2
// May and gets a dash instead of its last value.
test('says nothing of days that a series has not reached', () => {
  render(
    <PerformancePlot
      series={[series([40, 41, 42, 43], { label: 'Plan' }), series([38, 39], { key: 'b' })]}
      domain={[may(1), may(4)]}
      cursor={may(4) - DAY_MS / 3}
      onCursor={() => undefined}
    />,
  );
  expect(screen.getByRole('slider').getAttribute('aria-valuetext')).toContain('Plan 43, Load —');
});
