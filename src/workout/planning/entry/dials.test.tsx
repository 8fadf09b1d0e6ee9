/*
 * Renders the minute dial and the distance bar, the latter also as a load bar, inside small owners
 * that hold the value, then works them by touch, key and typing. A change goes through the owner's
 * state and back into the picker, while two shared spies record what was reported and what was
 * committed. Both spies are emptied before each test, so exact call lists can be compared.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { DistanceBarPicker } from './DistanceBarPicker';
import { MinuteDialPicker } from './MinuteDialPicker';

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const changed = vi.fn();
const committed = vi.fn();
beforeEach(() => {
  changed.mockReset();
  committed.mockReset();
});

interface Start {
  value: number;
  disabled?: boolean;
}

/**
 * Stands in for a parent that controls the picker: the new value is recorded and then handed back
 * as a prop. Without that return trip the picker would keep seeing its starting value during a
 * drag.
 */
function useOwner({ value, disabled }: Start) {
  const [held, hold] = useState(value);
  const onValueChange = (next: number) => {
    changed(next);
    hold(next);
  };
  return { value: held, onValueChange, onValueCommit: committed, disabled };
}

const Dial = (start: Start) => <MinuteDialPicker {...useOwner(start)} />;
const Distance = (start: Start) => <DistanceBarPicker {...useOwner(start)} precision={3} />;
const Load = (start: Start) => (
  <DistanceBarPicker
    {...useOwner(start)}
    scale="load"
    maximumValue={1010}
    highestTyped={10_000}
    precision={0}
  />
);

const area = () => screen.getByRole('slider');

/** Moves the finger to each place in turn, counted from where it went down. */
function drag(...travels: [x: number, y?: number][]) {
  // Every touch keeps identifier 1 and is offset from the same point (100, 50), so travels are
  // totals from the start and not steps from the previous place.
  const touch = ([x, y = 0]: [number, number?]) => {
    const changedTouches = [{ identifier: 1, pageX: 100 + x, pageY: 50 + y, target: area() }];
    return { changedTouches, touches: changedTouches };
  };
  fireEvent.touchStart(area(), touch([0]));
  for (const travel of travels) fireEvent.touchMove(area(), touch(travel));
  // A lifted finger is still listed in changedTouches but no longer in touches, hence the
  // override.
  fireEvent.touchEnd(area(), { ...touch(travels.at(-1) ?? [0]), touches: [] });
}

describe('a drag', () => {
  test('tells of each minute once, and of the end', () => {
    render(<Dial value={30} />);
    // The expected calls fit eight points a minute: 5, 8 and 9 all round to 31, 40 gives 35, and
    // 79 already rounds to 40, so 80 adds no call.
    drag([5], [8], [9], [40], [79], [80]);
    expect(changed.mock.calls).toEqual([[31], [35], [40]]);
    expect(committed.mock.calls).toEqual([[40]]);
  });

  test('stops at the ends, and stays with what it came back to', () => {
    render(<Dial value={3} />);
    // Travel past the end isn't stored up: returning to 0 gives 3 again, and the second move
    // beyond the end reports nothing.
    drag([-100], [-200], [0]);
    expect(changed.mock.calls).toEqual([[1], [3]]);
  });

  test.each<[string, [number, number?][], boolean]>([
    ['a press', [[3]], false],
    ['a scroll of the page', [[20, 18]], false],
    ['one while nothing may change', [[80]], true],
  ])('is not %s', (_, travels, disabled) => {
    render(<Dial value={30} disabled={disabled} />);
    drag(...travels);
    expect([changed.mock.calls, committed.mock.calls]).toEqual([[], []]);
  });
});

// Steps start from the nearest grid value. 42.5 minutes rounds to 43, so one more is 44. The
// marathon lies nearest to 40 on the 5 km grid, so one less is 35. Above 200 a load moves by 30:
// 237 rounds to 230 and then goes to 260.
test.each<[string, typeof Dial, number, string, number]>([
  ['a minute more', Dial, 42.5, 'ArrowRight', 44],
  ['ten minutes less', Dial, 42, 'PageDown', 32],
  ['the shortest time', Dial, 42, 'Home', 1],
  ['a tenth of a short way', Distance, 19.9, 'ArrowUp', 20],
  ['five kilometres of a long one', Distance, 20, 'ArrowUp', 25],
  ['the grid again after a marathon', Distance, 42.195, 'ArrowLeft', 35],
  ['thirty points of a high load', Load, 237, 'ArrowUp', 260],
])('a key chooses %s', (_, Picker, value, key, expected) => {
  render(<Picker value={value} />);
  fireEvent.keyDown(area(), { key });
  expect(changed.mock.calls).toEqual([[expected]]);
});

// Typed numbers needn't lie on the grid, so 87 stays 87. Text that gives no usable number leaves
// the old value, which is still committed.
test.each<[string, typeof Dial, number, string, number]>([
  ['a marathon', Distance, 10, '42.195', 42.195],
  ['one with a decimal comma', Distance, 10, '42,195', 42.195],
  ['Persian digits', Distance, 10, '۱۲٫۵', 12.5],
  ['more than the bar holds', Distance, 10, '250', 200],
  ['more than a bar holds that grows', Load, 10, '1200', 1200],
  ['a load between two steps', Load, 10, '87', 87],
  ['a minus', Distance, 42.195, '-5', 42.195],
  ['an unfinished number', Distance, 42.195, '7.', 42.195],
  ['nothing', Distance, 42.195, '', 42.195],
])('%s can be typed', (_, Picker, value, typed, expected) => {
  render(<Picker value={value} />);
  fireEvent.click(screen.getByRole('button', { name: 'Edit Distance' }));
  const field = screen.getByRole('textbox', { name: 'Distance' });
  fireEvent.change(field, { target: { value: typed } });
  fireEvent.keyDown(field, { key: 'Enter' });
  // Enter and the blur after it must together commit once, which the exact call list below checks.
  act(() => field.blur());
  expect(committed.mock.calls).toEqual([[expected]]);
  // No change needs to be reported when the value stays the same, so the starting value stands in
  // for a missing call.
  expect(changed.mock.lastCall?.[0] ?? value).toBe(expected);
});
