/*
 * Renders the hook with a `read` that leaves each request open, so that the tests choose the order
 * in which records arrive or fail. They check which ids are asked for and when, and what is kept
 * across a retry, a longer list and another scope.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useEach } from './useEach';

function ask(first: { ids: number[]; scope?: string }) {
  const asked: {
    id: number;
    signal: AbortSignal;
    answer: (text: string) => void;
    fail: () => void;
  }[] = [];
  const hook = renderHook(
    (records: typeof first) =>
      useEach({
        ...records,
        read: (id, signal) =>
          new Promise<string>((answer, reject) => {
            asked.push({ id, signal, answer, fail: () => reject(new Error('offline')) });
          }),
      }),
    { initialProps: first },
  );
  return { ...hook, asked, ids: () => asked.map(({ id }) => id) };
}

test('reads three at a time, and one that fails holds up no other', async () => {
  const { result, asked, ids } = ask({ ids: [1, 2, 3, 4, 5] });
  expect(ids()).toEqual([1, 2, 3]);
  // Three loops share one queue. The one that read 2 goes on to 4 after the failure, and the one
  // that read 1 then takes 5.
  await act(async () => asked[1]?.fail());
  await act(async () => asked[0]?.answer('one'));
  expect(ids()).toEqual([1, 2, 3, 4, 5]);
  expect([...result.current.found]).toEqual([[1, 'one']]);
  expect(result.current).toMatchObject({ failed: [2], loading: true });
  for (const { answer } of asked.slice(2)) await act(async () => answer('more'));
  expect(result.current.loading).toBe(false);

  await act(async () => result.current.retry());
  // The first five requests are cut off. Only 2 is asked for again, because the other four are
  // already found.
  expect(ids().slice(5)).toEqual([2]);
  expect(result.current).toMatchObject({ failed: [], loading: true });
  await act(async () => asked[5]?.answer('two'));
  expect(result.current.found.size).toBe(5);
});

test('keeps what it knows when others are wanted, but not for another scope', async () => {
  const { result, rerender, asked, ids } = ask({ ids: [1], scope: 'March' });
  await act(async () => asked[0]?.answer('one'));
  rerender({ ids: [1, 2], scope: 'March' });
  // 1 is known in this scope, so the longer list asks only for 2.
  expect(ids()).toEqual([1, 2]);
  rerender({ ids: [1], scope: 'April' });
  expect(result.current.found.size).toBe(0);
  expect(asked[1]?.signal.aborted).toBe(true);
  // Too late.
  await act(async () => asked[1]?.answer('two'));
  expect(result.current.found.size).toBe(0);
  // The 1 found for March doesn't count for April, so it is read again.
  expect(ids()).toEqual([1, 2, 1]);
});
