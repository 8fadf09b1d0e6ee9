/*
 * Feeds row heights into the hook by hand and checks where it scrolls. Timers are faked because
 * the hook waits a moment after each measurement before it scrolls.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import type { LayoutChangeEvent, ScrollViewInstance } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useScrollToDay } from './useScrollToDay';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const heightOf = (height: number) => ({ nativeEvent: { layout: { height } } }) as LayoutChangeEvent;

/** A week of two days, of which the second is selected, before its plan is known. */
function openWeek() {
  const scrollTo = vi.fn();
  const scrollRef = { current: { scrollTo } as unknown as ScrollViewInstance };
  const { result, rerender } = renderHook(
    (settled: boolean) =>
      useScrollToDay({
        scrollRef,
        dateKeys: ['1405/10/12', '1405/10/13'],
        selected: '1405/10/13',
        request: '',
        settled,
        paused: false,
      }),
    { initialProps: false },
  );
  const measure = (key: string, height: number) =>
    act(() => {
      // Each measurement starts the delay again, so the timers have to run before a scroll can be
      // seen.
      result.current.onRowLayout(key, heightOf(height));
      vi.runAllTimers();
    });
  measure('', 50);
  measure('1405/10/12', 100);
  return { scrollTo, measure, rerender, letGo: () => result.current.letGo() };
}

test('a day stays in its place when what stands above it comes late, and then no more', () => {
  const { scrollTo, measure, rerender } = openWeek();
  // 50 above the rows and 100 for the first day make 150, less the 8 of room kept above.
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 142 });
  rerender(true);
  // Now 98 + 100 - 8 = 190. This scroll is the first after settling and ends the request.
  measure('', 98);
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 190 });
  // Were the request still open, this would scroll to 98 + 300 - 8 = 390.
  measure('1405/10/12', 300);
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 190 });
});

test('what comes late moves nothing under the finger of a user who scrolls', () => {
  const { scrollTo, measure, rerender, letGo } = openWeek();
  letGo();
  scrollTo.mockClear();
  rerender(true);
  measure('', 98);
  expect(scrollTo).not.toHaveBeenCalled();
});
