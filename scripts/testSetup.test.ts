/*
 * Checks that the shared setup turns stray console messages into failures: `test.fails` passes
 * only if its test fails, here through a hook that runs after the body.
 */
import { cleanup, renderHook } from '@testing-library/react';
import { useEffect, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(cleanup);

const pause = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Counts on once `moment` has come. */
const countAfter = (moment: () => Promise<unknown>) =>
  renderHook(() => {
    const [count, setCount] = useState(0);
    useEffect(() => {
      void moment().then(() => setCount(1));
    }, []);
    return count;
  }).result;

test.fails('a warning fails the test that leaves it', () => console.warn('odd'));

test.fails('so does an update at once that the test does not await', async () => {
  // This moment is already settled, so the update follows in a microtask; the pause keeps the test
  // open until then.
  countAfter(async () => undefined);
  await pause();
});

test('a late update does not, nor does a message that is expected', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  console.error('odd');
  expect(told).toHaveBeenCalledOnce();
  // Restored before the late update, so the spy can't swallow its warning.
  told.mockRestore();
  const count = countAfter(pause);
  await vi.waitFor(() => expect(count.current).toBe(1));
});
