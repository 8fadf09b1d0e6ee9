/*
 * Draws `RingDataPlot` and checks what can be read from the result: the number of pieces in each
 * line, the labels of the value axis and the spoken readout. `draw` gives a week in May with a
 * longest gap of a day and a half, which a test can override.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { DAY_MS } from '../kit/days';
import { RingDataPlot, type RingPlotPoint } from './RingDataPlot';

beforeEach(() => setRuntimeLocale('en'));

const may = (day: number) => Date.UTC(2024, 4, day);
const draw = (points: readonly RingPlotPoint[], more: object = {}) =>
  render(
    <RingDataPlot
      points={points}
      width={366}
      start={may(1)}
      end={may(7)}
      maxGap={1.5 * DAY_MS}
      color="#DF2063"
      dateOnly
      {...more}
    />,
  ).container;
/**
 * The strokes are the paths without a fill, and each piece of a line begins with its own `M`. So
 * this gives the number of pieces for each line.
 */
const lines = (chart: Element) =>
  [...chart.querySelectorAll('path[fill=none]')].map(
    (path) => path.getAttribute('d')?.match(/M/g)?.length,
  );
const labels = (chart: Element) =>
  [...chart.querySelectorAll('text')].map((text) => text.textContent);
const readout = () => screen.getByTestId('ring-trace-value').getAttribute('aria-label');

// From the 3rd to the 5th is two days, more than the gap allows: the values fall into two pieces.
// The missing top on the 2nd also parts the 1st from the 3rd, which makes three.
test('breaks the line where a day is missing and the ranges where a top is', () => {
  const points = [1, 2, 3, 5].map((day) => ({
    time: may(day),
    value: 50,
    high: day === 2 ? null : 60,
  }));
  expect(lines(draw(points))).toEqual([2, 3]);
});

// The last case has no points: its axis comes from a range of 0 to 1 with a tenth added at both
// ends.
test.each<[RingPlotPoint[], object, string[]]>([
  [[{ time: may(1), value: 50 }], {}, ['52.5', '50', '47.5']],
  [[{ time: may(1), value: 0 }], {}, ['1', '0', '-1']],
  [[{ time: may(1), value: 40, high: 50 }], { bars: true }, ['55', '27.5', '0']],
  [[], {}, ['1.1', '0.5', '-0.1']],
])('the axis of %j %j', (points, more, ticks) => {
  expect(labels(draw(points, more))).toEqual(ticks);
});

test('reads the last value, and others step by step', () => {
  const points = [
    { time: may(1) + 3_600_000, value: 12.25, high: 14 },
    { time: may(2), value: 12 },
  ];
  draw(points, { dateOnly: false });
  expect(readout()).toBe('2 May · 00:00 · 12');
  const press = (key: string) => fireEvent.keyDown(screen.getByRole('slider'), { key });
  // The first press goes from the last point to the one before; the second finds no earlier one
  // and stays.
  press('ArrowLeft');
  press('ArrowLeft');
  expect(readout()).toBe('1 May · 01:00 · 12.3 – 14');
  cleanup();
  draw([]);
  press('ArrowLeft');
  expect(readout()).toBe('—');
});
