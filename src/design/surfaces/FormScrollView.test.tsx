/*
 * Checks two rules of the form scroller: scrolling in a browser leaves the focused field focused
 * although the caller asks for dismissal on drag, and a held drag on Android switches the refresh
 * control off until it is released.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Platform, type RefreshControlProps, TextInput, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { FormScrollView, useHeldPage } from './FormScrollView';

test('a field keeps the keyboard while the browser scrolls to it', () => {
  render(
    <FormScrollView testID="form" keyboardDismissMode="on-drag">
      <TextInput aria-label="Name" />
    </FormScrollView>,
  );
  const field = screen.getByLabelText('Name');
  act(() => field.focus());
  fireEvent.scroll(screen.getByTestId('form'));
  expect(document.activeElement).toBe(field);
});

function Dragged() {
  const hold = useHeldPage();
  return <View testID="dragged" onPointerDown={() => hold(true)} onPointerUp={() => hold(false)} />;
}

/**
 * Shows its `enabled` prop as a test id, so the test can read what the scroller passed down.
 */
const Pull = ({ enabled = true, children }: RefreshControlProps) => (
  <View testID={enabled ? 'ready' : 'off'}>{children}</View>
);

test('a page is not pulled down by a finger that something follows', () => {
  // Must come before the press: on the web the hold function returns without doing anything.
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('android');
  render(
    <FormScrollView refreshControl={<Pull refreshing={false} />}>
      <Dragged />
    </FormScrollView>,
  );
  fireEvent.pointerDown(screen.getByTestId('dragged'));
  screen.getByTestId('off');
  fireEvent.pointerUp(screen.getByTestId('dragged'));
  screen.getByTestId('ready');
});
