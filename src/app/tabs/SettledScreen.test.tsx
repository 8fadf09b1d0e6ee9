import { act, screen } from '@testing-library/react';
import { Platform, Text } from 'react-native';
import { expect, onTestFinished, test } from 'vitest';
import { createHeld, useHeld } from '#/backend/store/held';
import { AppModal } from '#/design/sheets/AppModal';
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

const asked = createHeld(false);
const Asking = () => (
  <SettledScreen>
    <AppModal visible={useHeld(asked)}>
      <Text>question</Text>
    </AppModal>
  </SettledScreen>
);

test('a late question of a covered screen waits on iPhones until that is in front again', async () => {
  const system = Platform.OS;
  onTestFinished(() => {
    Platform.OS = system;
  });
  Platform.OS = 'ios' as typeof system;
  await showInTabs({ notes: Asking, comment: Empty }, 'notes');
  await act(async () => navigationRef.navigate('comment', { data: 1 }));
  await act(async () => asked.set(true));
  expect(screen.queryByText('question')).toBeNull();
  await act(async () => navigationRef.goBack());
  expect(screen.getByText('question')).toBeTruthy();
});
