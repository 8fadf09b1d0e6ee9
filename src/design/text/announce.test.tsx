import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { Announcements, announce } from './announce';

test('browsers find each announcement as a change, also the same one twice, and only for a while', () => {
  vi.useFakeTimers();
  const region = render(<Announcements />).container.firstElementChild;
  expect(region?.outerHTML).toContain('="polite"');
  const say = (text: string) => {
    act(() => announce(text));
    return region?.textContent;
  };
  const [first, second] = [say('Warm up: position 2'), say('Warm up: position 2')];
  expect(first?.trim()).toBe(second?.trim());
  expect(first).not.toBe(second);
  act(() => vi.advanceTimersByTime(5000));
  expect(region?.textContent).toBe('');
  vi.useRealTimers();
});
