/*
 * Drives the guard through its hook, inside a navigation context whose focus the tests can switch.
 * Requests stay open until a test finishes them, so that a second press, another record, a closed
 * screen or a new session can come in between. The checks handed to a write are then read to see
 * what its answer may still do.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, test, vi } from 'vitest';
import { isRestartHeld } from '#/backend/services/restartHolds';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import type { AnswerChecks } from './requestGuard';
import { useRequestGuard } from './useRequestGuard';

let focused = true;
const navigation = { isFocused: () => focused } as never;
const Screen = ({ children }: PropsWithChildren) => (
  <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
);
const open = () =>
  renderHook(({ id }: { id: number }) => useRequestGuard(id, 'note'), {
    initialProps: { id: 1 },
    wrapper: Screen,
  });

/**
 * Returning `finish` by value works because a promise runs its executor at once: by then it is
 * already the real `resolve`, not the empty placeholder.
 */
const held = () => {
  let finish = (_: string) => {};
  const promise = new Promise<string>((resolve) => (finish = resolve));
  return { promise, finish };
};
/**
 * The three checks build on each other, so the result only gets shorter from its end: `session
 * screen front`, `session screen`, `session`, or nothing.
 */
const whatCounts = ({ isSameSession, isCurrent, isInFront }: AnswerChecks) =>
  [isSameSession() && 'session', isCurrent() && 'screen', isInFront() && 'front']
    .filter(Boolean)
    .join(' ');

test('a second press does nothing while the first is at work', async () => {
  const { result } = open();
  const server = held();
  const send = vi.fn(() => server.promise);
  let first: unknown;
  await act(async () => {
    first = result.current.write(send);
    // Answers while the first write is still open. If it waited for the first one instead, this
    // `act` would never end, as `finish` is called only after it.
    expect(await result.current.write(send)).toBeUndefined();
  });
  expect(result.current.busy).toBe(true);
  expect(isRestartHeld()).toBe(true);
  await act(async () => server.finish('saved'));
  expect(await first).toBe('saved');
  expect(send).toHaveBeenCalledTimes(1);
  expect(result.current.busy).toBe(false);
  expect(isRestartHeld()).toBe(false);

  // A write that throws has to free the guard as well, or the screen would stay busy for good.
  const refused = act(() => result.current.write(() => Promise.reject(new Error('refused'))));
  await expect(refused).rejects.toThrow('refused');
  expect(result.current.busy).toBe(false);
});

test.each<[string, (screen: ReturnType<typeof open>) => void, string]>([
  ['the screen is as it was', () => {}, 'session screen front'],
  ['another screen covers it', () => (focused = false), 'session screen'],
  [
    'the screen has shown another athlete meanwhile',
    ({ rerender }) => {
      // Going to 2 and back to 1 shows the same id again, yet the answer stays out of date: the
      // guard compares a count of visits, not ids.
      for (const id of [2, 1]) rerender({ id });
    },
    'session',
  ],
  ['the screen is closed', ({ unmount }) => unmount(), 'session'],
  ['somebody else signed in', () => invalidateAuthSessionScope(), ''],
])('an answer finds that %s', async (_, change, expected) => {
  // The variable outlives a case, and the one with a covering screen leaves it false.
  focused = true;
  const screen = open();
  const server = held();
  let checks: AnswerChecks | undefined;
  await act(async () => {
    void screen.result.current.write((answer) => {
      checks = answer;
      return server.promise;
    });
  });
  change(screen);
  expect(checks && whatCounts(checks)).toBe(expected);
  // Ends the write, so that its hold on restarts doesn't last into the next case.
  await act(async () => server.finish(''));
});

test('a write about one athlete does not hold up the next one’s', async () => {
  const { result, rerender } = open();
  const [first, second] = [held(), held()];
  await act(async () => void result.current.write(() => first.promise));
  rerender({ id: 2 });
  expect(result.current.busy).toBe(false);
  await act(async () => void result.current.write(() => second.promise));
  // The first write ends while the second is under way. It clears the busy state only if that is
  // still its own, so the second one keeps it.
  await act(async () => first.finish(''));
  expect(result.current.busy).toBe(true);
  await act(async () => second.finish(''));
  expect(result.current.busy).toBe(false);
});

test('only the newest read counts', () => {
  const { result } = open();
  // Both reads belong to the same visit, numbered 1 and 2. The newest number is 2, so only the
  // second is current.
  const [old, fresh] = [result.current.startRead(), result.current.startRead()];
  expect([old.isCurrent(), fresh.isCurrent()]).toEqual([false, true]);
});
