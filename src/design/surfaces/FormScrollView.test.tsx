import { act, fireEvent, render, screen } from '@testing-library/react';
import { TextInput } from 'react-native';
import { expect, test } from 'vitest';
import { FormScrollView } from './FormScrollView';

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
