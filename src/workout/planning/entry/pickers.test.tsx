/*
 * Turns the wheels of the pace picker and the duration sheet through their select lists and checks
 * the numbers that come out. Pace is held in seconds and reported at each turn, whereas the sheet
 * works in minutes and reports on confirmation.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { RunningPacePicker } from './RunningPacePicker';
import { WorkoutDurationSheet } from './WorkoutDurationSheet';

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const list = (name: string) => screen.getByRole<HTMLSelectElement>('combobox', { name });
const turn = (name: string, value: number) =>
  fireEvent.change(list(name), { target: { value: String(value) } });

test('a pace is chosen by its parts, and is never nothing', () => {
  const onChange = vi.fn();
  const { rerender } = render(<RunningPacePicker value={3659} onChange={onChange} />);
  expect([list('Pace minutes').value, list('Pace seconds').value]).toEqual(['60', '59']);
  rerender(<RunningPacePicker value={59} onChange={onChange} />);
  // Minutes are at 0 here, so seconds at 0 would make a pace of 0, which must not be reported.
  turn('Pace seconds', 0);
  expect(onChange).not.toHaveBeenCalled();
  // Both before the first one is back.
  turn('Pace minutes', 5);
  // The prop is still 59 for both turns. The first gives 5 × 60 + 59 = 359, and the second must
  // build on that to reach 330; from the prop alone it would be 30.
  turn('Pace seconds', 30);
  expect(onChange.mock.calls).toEqual([[359], [330]]);
});

// Untouched parts survive a turn: 90.5 minutes with the minutes set to 5 are 1:05:30, or 65.5. In
// the last case 30 hours must still be on offer after turning to 2.
test.each<[string, number, [string, number][], string, number]>([
  ['a duration to the second', 90.5, [], '01:30:30', 90.5],
  ['one part of it', 90.5, [['Minutes', 5]], '01:05:30', 65.5],
  ['nothing', Number.NaN, [], '00:00:00', 0],
  ['less than nothing', -5, [], '00:00:00', 0],
  [
    'more than a day, there and back',
    1800,
    [
      ['Hours', 2],
      ['Hours', 30],
    ],
    '30:00:00',
    1800,
  ],
])('the sheet confirms %s', (_, minutes, turns, shown, confirmed) => {
  const onConfirm = vi.fn();
  render(<WorkoutDurationSheet minutes={minutes} onConfirm={onConfirm} onClose={vi.fn()} />);
  for (const [name, value] of turns) turn(name, value);
  screen.getByText(shown);
  fireEvent.click(screen.getByText('Confirm duration'));
  expect(onConfirm.mock.calls).toEqual([[confirmed]]);
});
