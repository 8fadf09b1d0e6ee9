import { NavigationContext } from '@react-navigation/native';
import { renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, test, vi } from 'vitest';
import { noteSaved } from '#/backend/store/saved';
import { useSaves } from './useSignals';

test('a covered screen reloads once it is in front again', async () => {
  let focused = true;
  let onFocus = () => {};
  const navigation = {
    isFocused: () => focused,
    addListener(_: 'focus', listener: () => void) {
      onFocus = listener;
      return () => {};
    },
  } as never;
  const wrapper = ({ children }: PropsWithChildren) => (
    <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
  );
  const reload = vi.fn();
  renderHook(() => useSaves(3, reload), { wrapper });
  noteSaved(3);
  await waitFor(() => expect(reload).toHaveBeenCalledTimes(1));
  onFocus();
  expect(reload).toHaveBeenCalledTimes(1);

  focused = false;
  noteSaved(3);
  noteSaved(3);
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(reload).toHaveBeenCalledTimes(1);
  onFocus();
  onFocus();
  expect(reload).toHaveBeenCalledTimes(2);
});
