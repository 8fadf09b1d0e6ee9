import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import {
  calendarAddParams,
  getCalendarAddDate,
  setCalendarAddDate,
  useCalendarAddDate,
} from './addDate';
import {
  registerCalendarDate,
  registerCalendarUpload,
  requestCalendarDate,
  requestCalendarUpload,
} from './requests';

afterEach(() => vi.useRealTimers());

test('a request waits for the calendar, and only the last one', () => {
  for (const date of ['2024-03-25', '2024-03-26', '2024-3-27']) requestCalendarDate(date);
  const [former, latter] = [vi.fn(), vi.fn()];
  const leave = registerCalendarDate(former);
  registerCalendarDate(latter);
  leave();
  requestCalendarDate('2024-03-28');
  expect(former.mock.calls).toEqual([['2024-03-26']]);
  expect(latter.mock.calls).toEqual([['2024-03-28']]);

  requestCalendarUpload();
  requestCalendarUpload();
  const open = vi.fn();
  registerCalendarUpload(open);
  expect(open).toHaveBeenCalledTimes(1);
});

test('the chosen day is kept, today moves on, and nobody inherits either', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 25, 20) });
  const addDay = () => calendarAddParams('add')?.data.date;
  setCalendarAddDate('1403/1/6');
  expect(addDay()).toBe('1403/01/06');
  vi.setSystemTime(new Date(2024, 2, 26, 8));
  expect(addDay()).toBe('1403/01/07');
  setCalendarAddDate('1403/1/6');
  expect(addDay()).toBe('1403/01/06');
  // Saved workouts are put on that day too.
  expect(calendarAddParams('library')).toEqual({ data: { date: '1403/01/06' } });
  invalidateAuthSessionScope();
  expect(getCalendarAddDate()).toBe('1403/1/7');
  expect(calendarAddParams('batchComparison')).toBeUndefined();
});

test('an open menu names the new day after midnight: that is where it adds to', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 25, 23, 59) });
  setCalendarAddDate('');
  const { result, unmount } = renderHook(useCalendarAddDate);
  expect(result.current).toBe('1403/1/6');
  act(() => void vi.advanceTimersByTime(60_000));
  expect(result.current).toBe('1403/1/7');
  unmount();
});
