/*
 * Checks with fake timers that the countdown falls second by second to 0 and leaves no timer
 * behind.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { secondsFromNow, useCooldown } from './cooldown';

test('a wait is counted down to its end, and then nothing runs', () => {
  vi.useFakeTimers();
  const { result, rerender } = renderHook((until) => useCooldown(until, (seconds) => seconds), {
    initialProps: 0,
  });
  const shown = [result.current];
  rerender(secondsFromNow(3));
  // Four rounds for three seconds: each notes the value before the clock moves, so the last one
  // sees the 0.
  for (const _second of [1, 2, 3, 4]) {
    shown.push(result.current);
    act(() => void vi.advanceTimersByTime(1000));
  }
  expect(shown).toEqual([0, 3, 2, 1, 0]);
  expect(vi.getTimerCount()).toBe(0);
  cleanup();
  vi.useRealTimers();
});
