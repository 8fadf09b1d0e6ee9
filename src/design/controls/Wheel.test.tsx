/*
 * Drives the wheel in a rendered page through scroll events, key presses and clicks, and checks
 * what it shows, what it reports and where it scrolls itself. `Pace` holds the chosen index as a
 * caller would, while the shared `onSelect` mock records each report. Time is faked: `turn` moves
 * the wheel without letting it settle, and `rest` then lets the settling timer run out, so a test
 * calls them in that order.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Wheel, type WheelProps } from './Wheel';

/**
 * Equals the wheel's default `rowHeight`, so row 200 lies at the offset 200 * 42 = 8400.
 */
const ROW_HEIGHT = 42;
const options = Array.from({ length: 901 }, (_, at) => `${at} s`);
const onSelect = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  onSelect.mockReset();
});
afterEach(() => {
  // Unmounting comes first, so that the wheel clears its timers on the same fake clock that
  // started them.
  cleanup();
  vi.useRealTimers();
});

/** Takes every option but the first. */
function Pace(props: Partial<WheelProps>) {
  const [selected, setSelected] = useState(300);
  const select = (at: number) => {
    // Recorded before the refusal, so a call that changes nothing is seen as well.
    onSelect(at);
    if (at > 0) setSelected(at);
  };
  return <Wheel label="Pace" options={options} selected={selected} onSelect={select} {...props} />;
}

const wheel = () => screen.getByRole('slider', { name: 'Pace' });
const shown = () => wheel().getAttribute('aria-valuetext');
/**
 * Each scroll restarts the wheel's 120 ms wait, and only 16 ms pass after it, so however many rows
 * are given, the wheel still counts as turning at the end.
 */
function turn(...rows: number[]) {
  const scroller = wheel().firstElementChild as Element;
  for (const row of rows) {
    scroller.scrollTop = row * ROW_HEIGHT;
    fireEvent.scroll(scroller);
    act(() => void vi.advanceTimersByTime(16));
  }
}
async function rest() {
  // Together 500 ms, well past the 120 ms wait; the short awaited steps let React run the effects
  // that a timer has caused before the clock goes on.
  for (let at = 0; at < 10; at += 1) await act(async () => void vi.advanceTimersByTime(50));
}

test('a long wheel draws the rows around the chosen one only, wherever it turns', () => {
  render(<Pace />);
  const drawn = () => options.filter((option) => screen.queryByText(option));
  expect(drawn()).toContain('300 s');
  turn(880);
  expect(drawn()).toContain('882 s');
  // With 2 neighbours and 12 spare rows on each side, row 880 draws 866 to 894, which is 29 rows.
  expect(drawn().length).toBeLessThan(40);
});

test('a wheel turns back from what the caller refuses', async () => {
  render(<Pace />);
  turn(200, 0);
  expect([shown(), onSelect.mock.calls]).toEqual(['0 s', [[200], [0]]]);
  const scroll = vi.spyOn(wheel().firstElementChild as Element, 'scroll');
  await rest();
  expect(scroll).toHaveBeenCalledWith(expect.objectContaining({ top: 200 * ROW_HEIGHT }));
});

test('a caller with much to do hears of the last option only', async () => {
  render(<Pace restsOnly />);
  turn(299, 280, 250);
  expect([shown(), onSelect.mock.calls]).toEqual(['250 s', []]);
  await rest();
  expect(onSelect.mock.calls).toEqual([[250]]);
});

test('each press of a key counts, also while the wheel is still on its way', () => {
  render(<Pace />);
  const scroll = vi.spyOn(wheel().firstElementChild as Element, 'scroll');
  const press = (key: string) => fireEvent.keyDown(wheel(), { key });
  for (let at = 0; at < 3; at += 1) press('ArrowDown');
  // Passing row 301 must not drop the target 303 of the first three presses, or the fourth would
  // lead to 302 instead of 304.
  turn(301);
  press('ArrowDown');
  expect(scroll).toHaveBeenLastCalledWith(expect.objectContaining({ top: 304 * ROW_HEIGHT }));
});

test('a press on the chosen row leaves nothing behind for the next key', async () => {
  const { rerender } = render(
    <Wheel label="Pace" options={options} selected={300} onSelect={onSelect} />,
  );
  fireEvent.click(screen.getByText('300 s'));
  // The click causes no scroll event, so only the timer started by the press itself can clear the
  // target 300; if it stayed, the key below would lead to 301.
  await rest();
  rerender(<Wheel label="Pace" options={options} selected={500} onSelect={onSelect} />);
  const scroll = vi.spyOn(wheel().firstElementChild as Element, 'scroll');
  fireEvent.keyDown(wheel(), { key: 'ArrowDown' });
  expect(scroll).toHaveBeenLastCalledWith(expect.objectContaining({ top: 501 * ROW_HEIGHT }));
});

test('nothing goes on after a wheel that is taken away while it turns', () => {
  const { unmount } = render(<Pace />);
  turn(280);
  unmount();
  // A rest timer left over would be at 116 of its 120 ms here, so it would still be counted below.
  vi.advanceTimersByTime(100);
  expect(vi.getTimerCount()).toBe(0);
});

test('browsers can have a list in its place', () => {
  render(<Pace listInBrowsers />);
  const list = screen.getByRole<HTMLSelectElement>('combobox', { name: 'Pace' });
  fireEvent.change(list, { target: { value: '42' } });
  expect([list.selectedOptions[0]?.text, onSelect.mock.calls]).toEqual(['42 s', [[42]]]);
});
