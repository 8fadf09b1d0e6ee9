/*
 * Drives the whole chart with pointer events and a fake clock, and checks what it reports and
 * draws. `open` renders it inside a small parent that owns the selection, as a screen would, and
 * returns helpers that act as the finger. The ride has one sample per second and per pixel, so a
 * position in the plot is also an index and a time. Reported ranges gather in `told`, the cursor
 * in `hover`.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { sampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';
import { createStreamHover } from './hover';
import { MobileWorkoutStreamChart, type StreamChartProps } from './MobileWorkoutStreamChart';

// The tests compare English labels and units, so the texts must be there before the first render.
beforeAll(async () => {
  await Promise.all([loadTexts('en', 'start'), loadTexts('en', 'app')]);
  setRuntimeLocale('en');
});
beforeEach(() => void vi.useFakeTimers());
// Unmounts while the fake clock is still in place, and only then brings back the real one.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const visible = { power: true, hr: true, cadence: false, speed: false, elevation: false };

/** One sample for each of the 312 points that the plot is wide. */
const recorded = () =>
  Array.from({ length: 313 }, (_, at) => ({
    timestamp: 1.76e9 + at,
    power: 100 + at,
    heart_rate: 140,
  }));
/**
 * Pixels between the side of the control and the plot: 4 + 312 + 4 fill the width of 320.
 */
const EDGE = 4;

interface TabProps extends Partial<StreamChartProps> {
  first: StreamSelection | null;
  told: string[];
}

/** A screen that keeps what the chart tells. */
function Tab({ first, told, ...chart }: TabProps) {
  // `first` counts only when mounting. Later changes come from the chart itself, from the clear
  // button, or from a `selection` prop, which overrides this state.
  const [selection, select] = useState(first);
  return (
    <>
      <MobileWorkoutStreamChart
        samples={sampledWorkout(RIDE)}
        visible={visible}
        selection={selection}
        onSelectionChange={(range) => {
          told.push(`${range.start}–${range.end}`);
          select(range);
        }}
        {...chart}
      />
      <button type="button" aria-label="clear" onClick={() => select(null)} />
    </>
  );
}

function open(props: Partial<StreamChartProps> = {}, first: StreamSelection | null = null) {
  const told: string[] = [];
  const hover = createStreamHover();
  const reports = { onHoverIndex: hover.index.set, onHoverData: hover.data.set };
  // Props given to `open` are not remembered: `show` renders with its own only, so whatever should
  // last has to be passed again.
  const tab = (own: Partial<StreamChartProps>) => (
    <Tab first={first} told={told} {...reports} {...own} />
  );
  const view = render(tab(props));
  // The test DOM computes no layout, so the control gets a fixed box before each event. Without it
  // positions could not be turned into samples.
  const chart = () => {
    const touch = screen.getByRole('slider');
    touch.getBoundingClientRect = () => new DOMRect(0, 0, 320, 280);
    return touch;
  };
  // Only finger 1 is the primary one. The step to the next frame lets work that waits for it
  // finish before anything is checked.
  const point = (type: 'Down' | 'Move' | 'Up' | 'Cancel', at: number, y = 30, id = 1) => {
    const place = { clientX: EDGE + at, clientY: y, pointerId: id, isPrimary: id === 1 };
    fireEvent[`pointer${type}`](chart(), { ...place, pointerType: 'touch' });
    act(() => vi.advanceTimersToNextFrame());
  };
  return {
    told,
    hover,
    point,
    chart,
    rest: () => act(() => vi.advanceTimersByTime(250)),
    clear: () => fireEvent.click(screen.getByLabelText('clear')),
    show: (next: Partial<StreamChartProps>) => view.rerender(tab(next)),
    path: () => view.container.querySelector('path[stroke="#da17d8"]')?.getAttribute('d'),
    ...view,
  };
}

/**
 * Shared on purpose: each render passes this same list, and the zoom has to outlast that. A fresh
 * list with equal numbers counts as other samples and ends it.
 */
const RIDE = recorded();

// Sample 100 holds 100 + 100 = 200 W. The cursor stays after the finger has left, and goes only
// with the chart.
test('a tap reads a sample and selects nothing', () => {
  const { told, hover, point, unmount } = open();
  point('Down', 100);
  point('Up', 100);
  expect(hover.index.get()).toBe(100);
  expect(hover.data.get()).toMatchObject({
    timeSeconds: 100,
    rows: [
      { key: 'power', value: '200 W', label: 'Power' },
      { key: 'hr', value: '140 bpm' },
    ],
  });
  expect(told).toEqual([]);
  unmount();
  expect([hover.index.get(), hover.data.get()]).toEqual([null, null]);
});

test.each([
  [50, '4.00 W/kg'],
  [null, '200 W'],
])('in watts per kilogram a rider of %j kg reads %s', (weightKg, value) => {
  const { hover, point } = open({ powerUnit: 'wkg', weightKg });
  point('Down', 100);
  expect(hover.data.get()?.rows[0]).toMatchObject({ key: 'power', value });
});

describe('a stretch is', () => {
  const old = { start: 100, end: 200 };
  /** The handles stand in the middle of the plot. */
  const MIDDLE = 118;
  type Chart = ReturnType<typeof open>;

  test.each<[string, StreamSelection | null, (chart: Chart) => void, string[]]>([
    [
      'drawn by a finger that has rested, also upwards',
      null,
      ({ point, rest }) => {
        // Once the finger has rested, the 50 pixels downwards no longer make this a swipe.
        point('Down', 50);
        rest();
        point('Move', 70, 80);
        point('Up', 150, 80);
      },
      ['50–150'],
    ],
    [
      'not drawn when nothing was dragged',
      null,
      ({ point, rest }) => {
        point('Down', 50);
        rest();
        point('Up', 50);
      },
      [],
    ],
    [
      'moved at one end, which keeps its distance from the finger',
      old,
      ({ point }) => {
        // The finger takes hold 10 before the end at 200, so letting go at 140 puts that end at
        // 150.
        point('Down', 190, MIDDLE);
        point('Move', 165, MIDDLE);
        point('Up', 140, MIDDLE);
      },
      ['100–150'],
    ],
    [
      'turned round when an end passes the other',
      old,
      ({ point }) => {
        // The end goes from 200 to 50, past the start at 100. The range is told in order, and
        // once.
        point('Down', 200, MIDDLE);
        point('Move', 120, MIDDLE);
        point('Up', 50, MIDDLE);
      },
      ['50–100'],
    ],
    [
      'left alone by a tap on its end',
      old,
      ({ point }) => {
        point('Down', 190, MIDDLE);
        point('Up', 192, MIDDLE);
      },
      [],
    ],
    [
      'carried as a whole',
      old,
      ({ point, rest }) => {
        // Away from the handles and after a rest, the whole range moves by 180 - 150 = 30 and
        // keeps its length.
        point('Down', 150);
        rest();
        point('Move', 170);
        point('Up', 180);
      },
      ['130–230'],
    ],
    [
      'left to the page by a swipe',
      old,
      ({ point, rest }) => {
        // The finger moves 30 down before it has rested, so the later rest starts nothing.
        point('Down', 190, MIDDLE);
        point('Move', 192, MIDDLE + 30);
        rest();
        point('Cancel', 192, MIDDLE + 60);
      },
      [],
    ],
    [
      'given up for a second finger',
      null,
      ({ point, rest }) => {
        // The range is lost for good: the first finger tells nothing either when it leaves last.
        point('Down', 50);
        rest();
        point('Move', 90);
        point('Down', 200, 30, 2);
        point('Up', 200, 30, 2);
        point('Up', 90);
      },
      [],
    ],
  ])('%s', (_, first, gesture, told) => {
    // The whole list is compared, so a report too many fails as well. The hint has to be back at
    // its resting text, which shows that no pending range is left.
    const chart = open({}, first);
    gesture(chart);
    expect(chart.told).toEqual(told);
    expect(screen.getByText(/^Hold and drag/)).toBeTruthy();
  });
});

test('a wheel with the control key zooms, other samples and a cleared selection show all again', () => {
  const { chart, path, show, clear } = open({}, { start: 10, end: 20 });
  const whole = path();
  const zoom = () => {
    const turn = new Event('wheel', { cancelable: true });
    Object.assign(turn, { ctrlKey: true, deltaY: -30, clientX: 160, clientY: 50 });
    act(() => void chart().dispatchEvent(turn));
    expect(path()).not.toBe(whole);
  };
  zoom();
  show({});
  expect(path()).not.toBe(whole);
  show({ samples: sampledWorkout(recorded()) });
  expect(path()).toBe(whole);
  zoom();
  clear();
  expect(path()).toBe(whole);
});

test('goes to each new selection when asked to', () => {
  const { path, show } = open({ autoZoomOnSelection: true, selection: null });
  const whole = path();
  // Given back to front, this is still 100 to 200 seconds. A twentieth is 5, so the plot runs from
  // 95 to 205 seconds, which the two labels below confirm.
  show({ autoZoomOnSelection: true, selection: { start: 200, end: 100 } });
  expect(path()).not.toBe(whole);
  // The selection and a twentieth of it on either side.
  expect(screen.getByText('00:01:35')).toBeTruthy();
  expect(screen.getByText('00:03:25')).toBeTruthy();
});

test('one sample is no line', () => {
  open({ samples: sampledWorkout([{ power: 200 }]) });
  expect(screen.getByText('—')).toBeTruthy();
  expect(screen.queryByRole('slider')).toBeNull();
});
