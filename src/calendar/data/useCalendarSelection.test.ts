/*
 * Follows the selected day through presses, midnight, changes of athlete and requests from other
 * screens. A fake clock starts at eight in the evening, so a few hours are enough to reach the
 * next day, and getCalendarAddDate shows whether the day for adding keeps up.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getCalendarAddDate } from '../addDate';
import { requestCalendarDate } from '../requests';
import { useCalendarSelection } from './useCalendarSelection';

// 25 March 2024 is 6 Farvardin 1403.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 25, 20) }));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const open = (athleteId?: number) =>
  renderHook(({ id }: { id?: number }) => useCalendarSelection(id), {
    initialProps: { id: athleteId },
  });

test('quick presses add up, and today moves on by itself', () => {
  const { result } = open(3);
  act(() => {
    // Both presses fall into one render, so each must start from the latest state: 6 Farvardin
    // less 14 days is 21 Esfand, as Esfand 1402 has 29 days.
    result.current.moveWeeks(-1);
    result.current.moveWeeks(-1);
  });
  expect(result.current.selectedDateKey).toBe('1402/12/21');
  expect(result.current.weekAnchor).toEqual({ year: 1402, month: 12, day: 21 });
  act(() => result.current.selectDay('1403/01/05'));
  expect([result.current.selectedDateKey, getCalendarAddDate()]).toEqual(['1403/1/5', '1403/1/5']);
  act(() => result.current.selectToday());
  // Choosing today stores no day at all, which is why the selection moves along at midnight.
  act(() => void vi.advanceTimersByTime(5 * 3_600_000));
  expect([result.current.selectedDateKey, getCalendarAddDate()]).toEqual(['1403/1/7', '1403/1/7']);
});

// The choice is made on 1403/1/6 and holds for that whole day. On the 7th, 1403/1/5 gives way to
// today, while 1403/1/8 is still ahead and stays.
test.each([
  ['yesterday', '1403/1/5', ['1403/1/5', '1403/1/7', '1403/1/8']],
  ['tomorrow', '1403/1/7', ['1403/1/7', '1403/1/7', '1403/1/8']],
  ['a day ahead', '1403/1/8', ['1403/1/8', '1403/1/8', '1403/1/8']],
])('whoever has looked at %s adds to it only until that is over', (_case, chosen, days) => {
  const { result } = open(3);
  act(() => result.current.selectDay(chosen));
  const seen = days.map(() => {
    const day = [result.current.selectedDateKey, getCalendarAddDate()];
    act(() => void vi.advanceTimersByTime(24 * 3_600_000));
    return day;
  });
  expect(seen).toEqual(days.map((day) => [day, day]));
});

test('every other athlete is met today, but a day asked for stays', () => {
  // Asked for before the hook is mounted and before an athlete is known; the first athlete to
  // arrive takes the day over.
  requestCalendarDate('2024-05-10');
  const { result, rerender } = open();
  const seen = () => result.current.selectedDateKey;
  expect(seen()).toBe('1403/2/21');
  rerender({ id: 3 });
  expect(seen()).toBe('1403/2/21');
  rerender({ id: 4 });
  expect(seen()).toBe('1403/1/6');
  rerender({ id: 3 });
  expect(seen()).toBe('1403/1/6');
  // The request leaves the selection without an owner, so athlete 4, arriving in the same moment,
  // keeps the day instead of starting on today.
  act(() => {
    requestCalendarDate('2024-05-11');
    rerender({ id: 4 });
  });
  expect(seen()).toBe('1403/2/22');
});

test('the day of an upload is shown, unless the user has gone on meanwhile', () => {
  const { result } = open(3);
  // Kept from the first render, this function compares the selection of that time with the latest.
  // Its own first call replaces the selection, so the second call is ignored.
  const { followTo } = result.current;
  act(() => followTo('1403/1/2'));
  expect(result.current.selectedDateKey).toBe('1403/1/2');
  act(() => followTo('1403/1/3'));
  expect(result.current.selectedDateKey).toBe('1403/1/2');
});
