/*
 * Renders modals into a DOM and checks what the rest of the app relies on: the count behind
 * `isAppModalOpen`, the name a dialog goes by, how soon a press beside it counts, and that a
 * leaving sheet lets presses through to nothing inside it.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { AppModal, isAppModalOpen } from './AppModal';
import { LoadingModal } from './Loading';
import { ModalBase } from './ModalBase';

test('a prompt finds a modal open until the last one has closed', () => {
  const modals = (first: boolean, second?: boolean) => (
    <>
      <AppModal visible={first} />
      <AppModal visible={second} />
    </>
  );
  const { rerender, unmount } = render(modals(false, false));
  const seen = [isAppModalOpen()];
  // One that doesn't say whether it is visible, is.
  for (const next of [modals(true), modals(false), modals(false, false), modals(true, false)]) {
    rerender(next);
    seen.push(isAppModalOpen());
  }
  unmount();
  // In order: both closed; both open; the second alone, with `visible` undefined; none; the first
  // alone. After unmounting, the effect's cleanup has taken the open one off the count.
  expect([...seen, isAppModalOpen()]).toEqual([false, true, true, false, true, false]);
});

test('a dialog is called by its heading, or by the name it is given', async () => {
  const sheet = (title?: string) => (
    <AppModal>
      <Text>Before it</Text>
      {title && <Text accessibilityRole="header">{title}</Text>}
    </AppModal>
  );
  const { rerender } = render(sheet());
  // The first pass adds a heading to a modal that had none, the second changes it while the modal
  // stays open; the name has to follow both times.
  for (const title of ['Add a note', 'Change the note']) {
    await act(async () => rerender(sheet(title)));
    expect(screen.getByRole('dialog', { name: title })).toBeTruthy();
  }
  await act(async () => rerender(<LoadingModal visible message="Saving" />));
  expect(screen.getByRole('dialog', { name: 'Saving' })).toBeTruthy();
});

test('the second half of a double press leaves open what the first one opened', () => {
  // Faked before rendering, since ModalBase reads the clock when it opens. The first press then
  // comes after 0 ms, within the 350 it ignores, the second after 400.
  vi.useFakeTimers();
  const close = vi.fn();
  render(<ModalBase visible closeLabel="Close" onRequestClose={close} />);
  const beside = screen.getByRole('button', { name: 'Close' });
  fireEvent.click(beside);
  expect(close).not.toHaveBeenCalled();
  vi.advanceTimersByTime(400);
  fireEvent.click(beside);
  expect(close).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});

test('a sheet on its way out takes no more presses', () => {
  const sheet = (leaving: boolean) => (
    <AppModal leaving={leaving}>
      <Text>Delete</Text>
    </AppModal>
  );
  const { rerender } = render(sheet(false));
  // The style sits on a view around the text, which inherits it.
  const takes = () => getComputedStyle(screen.getByText('Delete')).pointerEvents !== 'none';
  expect(takes()).toBe(true);
  rerender(sheet(true));
  expect(takes()).toBe(false);
});
