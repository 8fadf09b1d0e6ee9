import { NavigationContext } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react';
import type { ComponentType, PropsWithChildren } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { useLoad } from './useLoad';
import { useRequestGuard } from './useRequestGuard';

const signals = vi.hoisted(() => ({ wake: () => {} }));
vi.mock('#/backend/services/appReturn', () => ({
  subscribeAppReturn: (wake: () => void) => {
    signals.wake = wake;
    return () => {};
  },
}));

const read = vi.fn<(id: number) => Promise<string>>();
const show = vi.fn();
const open = (first?: number, wrapper?: ComponentType<PropsWithChildren>) =>
  renderHook(
    ({ id }: { id?: number }) => {
      const { startRead } = useRequestGuard(id);
      const wanted = id !== undefined;
      return useLoad({ startRead, wanted, about: id, read: () => read(Number(id)), show });
    },
    { initialProps: { id: first }, wrapper },
  );

beforeEach(() => {
  read.mockReset().mockImplementation(async (id) => `athlete ${id}`);
  show.mockReset();
});

test('what failed is read again once the line is back, and what is there is left alone', async () => {
  read.mockRejectedValueOnce(new Error('offline'));
  const { result } = open(1);
  expect(result.current.loading).toBe(true);
  await act(async () => {});
  expect(result.current).toMatchObject({ loading: false, error: new Error('offline') });
  for (const _return of [1, 2]) await act(async () => signals.wake());
  expect(result.current).toMatchObject({ loading: false, error: undefined });
  expect([read.mock.calls.length, show.mock.calls]).toEqual([2, [['athlete 1']]]);
});

test('what failed is read again when its screen is opened once more', async () => {
  let onFocus = () => {};
  const listen = (_: 'focus', listener: () => void) => {
    onFocus = listener;
    return () => {};
  };
  const navigation = { isFocused: () => true, addListener: listen } as never;
  read.mockRejectedValueOnce(new Error('offline'));
  open(1, ({ children }) => (
    <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
  ));
  await act(async () => {});
  expect(show).not.toHaveBeenCalled();
  for (const _look of [1, 2]) await act(async () => onFocus());
  expect([read.mock.calls.length, show.mock.calls]).toEqual([2, [['athlete 1']]]);
});

test('only the answer about the present subject shows, and without one nothing is asked', async () => {
  const { result, rerender } = open();
  expect([result.current.loading, read.mock.calls.length]).toEqual([false, 0]);
  let answerLate = (_: string) => {};
  read.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  rerender({ id: 1 });
  rerender({ id: 2 });
  await act(async () => answerLate('athlete 1'));
  expect(show.mock.calls).toEqual([['athlete 2']]);
  expect(result.current.loading).toBe(false);
});
