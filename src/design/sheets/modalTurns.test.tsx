import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Platform, Text } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppModal, ModalFront } from './AppModal';

const phone = Platform.OS;
beforeEach(() => {
  vi.useFakeTimers();
  Platform.OS = 'ios' as typeof phone;
});
afterEach(async () => {
  cleanup();
  await act(async () => vi.runAllTimers());
  Platform.OS = phone;
  vi.useRealTimers();
});

interface Sheets {
  menu?: boolean;
  confirm?: boolean;
  form?: boolean;
}

/** A menu with a question on top of it, and a form beside them. */
function Page({ menu = false, confirm = false, form = false }: Sheets) {
  return (
    <>
      <AppModal visible={menu} animationType="slide">
        <Text>menu</Text>
        <AppModal visible={confirm} animationType="slide">
          <Text>confirm</Text>
        </AppModal>
      </AppModal>
      <AppModal visible={form} animationType="slide">
        <Text>form</Text>
      </AppModal>
    </>
  );
}

const box = (name: string) => screen.queryByText(name);
/** Lets a modal reach the end of its way out. */
const leave = (name: string) =>
  act(async () => {
    for (let at = box(name) as Element | null; at; at = at.parentElement)
      fireEvent.animationEnd(at);
  });

test('a sheet opens once the one before it has left', async () => {
  const { rerender } = render(<Page menu />);
  rerender(<Page form />);
  expect([box('menu') !== null, box('form')]).toEqual([true, null]);
  await leave('menu');
  expect([box('menu'), box('form') !== null]).toEqual([null, true]);
});

test('a sheet leaves after what stands on top of it', async () => {
  const { rerender } = render(<Page menu confirm />);
  expect(box('confirm')).not.toBeNull();
  rerender(<Page form />);
  await leave('confirm');
  expect([box('confirm'), box('menu') !== null, box('form')]).toEqual([null, true, null]);
  await leave('menu');
  expect([box('menu'), box('form') !== null]).toEqual([null, true]);
});

test('what stands in front of all opens over a sheet', () => {
  const front = (
    <ModalFront value={null}>
      <AppModal>
        <Text>front</Text>
      </AppModal>
    </ModalFront>
  );
  render(
    <ModalFront value={front}>
      <Page menu />
    </ModalFront>,
  );
  expect([box('menu') !== null, box('front') !== null]).toEqual([true, true]);
});

test('a sheet that was removed with its screen holds up no other one for long', async () => {
  const { rerender } = render(<Page key="one" menu />);
  rerender(<Page key="two" form />);
  expect(box('form')).toBeNull();
  await act(async () => vi.advanceTimersByTime(1000));
  expect(box('form')).not.toBeNull();
});
