/*
 * Checks with a fake clock that the children stay away at first and appear once the delay has
 * passed.
 */
import { act, render } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { AfterMoment } from './AfterMoment';

afterEach(() => void vi.useRealTimers());

test('only a wait that lasts gets a loader', () => {
  vi.useFakeTimers();
  const { container, unmount } = render(
    <AfterMoment>
      <Text>busy</Text>
    </AfterMoment>,
  );
  const shown = [container.textContent];
  // 200 ms is past the 150 ms delay; `act` flushes the state change.
  act(() => void vi.advanceTimersByTime(200));
  expect([...shown, container.textContent]).toEqual(['', 'busy']);
  unmount();
});
