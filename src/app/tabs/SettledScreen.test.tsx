import { act, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Empty, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { SettledScreen } from './SettledScreen';

const Below = () => (
  <SettledScreen>
    <Text>below</Text>
  </SettledScreen>
);

test('no key leads to a screen that another one covers', async () => {
  await showInTabs({ notes: Below, comment: Empty }, 'notes');
  const covered = screen.getByText('below').parentElement?.parentElement;
  expect(covered?.inert).toBe(false);
  await act(async () => navigationRef.navigate('comment', { data: 1 }));
  expect(covered?.inert).toBe(true);
  await act(async () => navigationRef.goBack());
  expect(covered?.inert).toBe(false);
});

test('a screen is called by its name in the language that was chosen on it', async () => {
  await loadAllTexts();
  setRuntimeLocale('fa');
  await showInTabs({ language: Below }, 'language');
  expect(screen.getByRole('group', { name: 'زبان' })).toBeTruthy();
  act(() => setRuntimeLocale('en'));
  expect(screen.getByRole('group', { name: 'Language' })).toBeTruthy();
});
