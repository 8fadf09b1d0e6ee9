import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import {
  calendarAddParams,
  getCalendarAddDate,
  setCalendarAddDate,
  useCalendarAddDate,
} from './addDate';

afterEach(() => vi.useRealTimers());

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
