/*
 * Renders one button while loading and again afterwards, clicking it each time.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { DSButton } from './DSButton';

test('a button at work keeps its label, says that it is busy and takes no presses', async () => {
  const onPress = vi.fn();
  const show = (loading: boolean) =>
    act(async () => view.rerender(<DSButton loading={loading} onPress={onPress} label="Save" />));
  const view = render(null);
  await show(true);
  const button = screen.getByRole('button', { name: 'Save' });
  fireEvent.click(button);
  expect(button.getAttribute('aria-busy')).toBe('true');
  expect(button.textContent).toBe('Save');
  await show(false);
  fireEvent.click(button);
  // One call in total, from the second click, and with no arguments: the press event isn't handed
  // on to the caller.
  expect(onPress.mock.calls).toEqual([[]]);
});
