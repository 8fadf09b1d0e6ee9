import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { useKept } from './useKept';

/** Begins with the key ride:1, on a phone whose reads end when the test says so. */
function show() {
  const reads = new Map<string, PromiseWithResolvers<string>>();
  const { result, rerender } = renderHook(
    (about: { key: string }) =>
      useKept({
        key: about.key,
        read() {
          const answer = Promise.withResolvers<string>();
          reads.set(about.key, answer);
          return answer.promise;
        },
        usual: '',
      }),
    { initialProps: { key: 'ride:1' } },
  );
  return {
    now: () => ({ value: result.current[0], ...result.current[2] }),
    choose: (next: string, write?: (chosen: string) => Promise<unknown>) =>
      act(async () => result.current[1]((before) => before + next, write)),
    answer: (about: string, value: string) => act(async () => reads.get(about)?.resolve(value)),
    refuse: (about: string) => act(async () => reads.get(about)?.reject(new Error('locked'))),
    turnTo: (about: string) => rerender({ key: about }),
    chooser: () => result.current[1],
  };
}

it('lets a choice stand that was made before the phone said what it keeps', async () => {
  const { now, choose, answer } = show();
  const write = vi.fn(async () => undefined);
  expect(now()).toEqual({ value: '', ready: false, failed: false });
  await choose('a', write);
  await answer('ride:1', 'old');
  expect(now()).toEqual({ value: 'a', ready: true, failed: false });
  expect(write).toHaveBeenCalledWith('a');
});

it('shows nothing of another key, however late it comes', async () => {
  const { now, answer, turnTo, chooser } = show();
  await answer('ride:1', 'one');
  const chooseForOne = chooser();
  turnTo('ride:2');
  expect(now()).toMatchObject({ value: '', ready: false });
  await act(async () => chooseForOne(() => 'changed'));
  expect(now()).toMatchObject({ value: '', ready: false });
  turnTo('ride:3');
  await answer('ride:3', 'three');
  await answer('ride:2', 'two');
  expect(now()).toMatchObject({ value: 'three', ready: true });
});

it('says what could not be read or written, until a later choice was', async () => {
  const { now, choose, refuse } = show();
  await refuse('ride:1');
  expect(now()).toEqual({ value: '', ready: true, failed: true });

  const first = Promise.withResolvers<void>();
  const written: string[] = [];
  await choose('a', () => first.promise);
  await choose('b', async (chosen) => written.push(chosen));
  expect(written).toEqual([]);
  await act(async () => first.reject(new Error('full')));
  expect(written).toEqual(['ab']);
  expect(now()).toEqual({ value: 'ab', ready: true, failed: false });

  await choose('c', () => Promise.reject(new Error('full')));
  expect(now()).toEqual({ value: 'abc', ready: true, failed: true });
});
