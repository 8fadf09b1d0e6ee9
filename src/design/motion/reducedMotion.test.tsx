/*
 * Checks how the hooks settle between the system's first answer and its later notifications.
 * `system` replaces both platform calls, so each test decides when either arrives. The module
 * keeps its last value between tests, so their order matters.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
import { expect, test, vi } from 'vitest';
import { useReducedMotion, useReducedMotionPreference } from './reducedMotion';

/** The system's side: an answer that comes when the test wants it, and later changes. */
function system() {
  let change: (value: boolean) => void = () => undefined;
  const answer = Promise.withResolvers<boolean>();
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(answer.promise);
  vi.spyOn(AccessibilityInfo, 'addEventListener').mockImplementation((_name, listener) => {
    change = listener as typeof change;
    return { remove: vi.fn() } as never;
  });
  return {
    answer: (value: boolean) => act(async () => answer.resolve(value)),
    fail: () => act(async () => answer.reject(new Error('no answer'))),
    change: (value: boolean) => act(async () => change(value)),
  };
}

test('nothing moves until the system has answered', async () => {
  const { answer } = system();
  const { result } = renderHook(() => [useReducedMotion(), useReducedMotionPreference()]);
  // Holds only while nothing has answered yet, so this test has to come first.
  expect(result.current).toEqual([true, undefined]);
  await answer(false);
  expect(result.current).toEqual([false, false]);
});

test('a late answer does not undo a newer change', async () => {
  const { answer, change } = system();
  const { result } = renderHook(() => useReducedMotionPreference());
  // The change raises the report count past the one noted with the question, so the answer that
  // follows is dropped.
  await change(true);
  await answer(false);
  expect(result.current).toBe(true);
});

test('a question that fails counts as reduced', async () => {
  const { fail, change } = system();
  const { result } = renderHook(() => useReducedMotionPreference());
  await change(false);
  // Unmounting the last listener ends the watch; the next hook asks anew, and its failed question
  // reports true. The unmounted hook keeps its false.
  cleanup();
  const again = renderHook(() => useReducedMotionPreference());
  await fail();
  expect(again.result.current).toBe(true);
  expect(result.current).toBe(false);
});
