import { act, fireEvent, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { Add } from './Add';

vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

test('another sport takes along what was typed only when the user agrees', async () => {
  await showInTabs({ add: Add }, 'add', { data: { date: '1403/01/05' } });
  const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
  const sport = (name: string) => act(async () => screen.getByText(name).click());
  const title = () => screen.getByLabelText<HTMLInputElement>('Workout name');
  await press('Run');
  await press('Quick workout');
  await sport('Bike');
  fireEvent.change(title(), { target: { value: 'Hills' } });
  await sport('Bike');
  expect(systemAlert).not.toHaveBeenCalled();
  await sport('Swim');
  expect(title().value).toBe('Hills');
  await act(async () => vi.mocked(systemAlert).mock.lastCall?.[2]?.[1]?.onPress?.());
  expect(title().value).toBe('');
});
