import { act, fireEvent, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ATHLETE, GET_PROFILE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { Comment } from './Comment';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));

beforeAll(loadAllTexts);

test('what is typed while a comment is on its way stays', async () => {
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout: { id: 7 } } });
  let arrive = (_: object) => {};
  vi.spyOn(ApiService, 'addComment').mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  await showInTabs({ comment: Comment }, 'comment', { data: 7 });
  const field = () => screen.getByPlaceholderText<HTMLInputElement>(t('native.n25df0954f935'));
  const write = (value: string) => fireEvent.change(field(), { target: { value } });
  write('Well done');
  await act(async () => screen.getByRole('button', { name: t('native.n0af8ea5bd05f') }).click());
  write('See you');
  await act(async () => arrive({ data: { comment: { id: 1, description: 'Well done' } } }));
  expect(field().value).toBe('See you');
});

test('a thread says whose workout it is about, whoever is selected by now', async () => {
  const workout = { id: 7, user_id: 5 };
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout } });
  const [sara, ali] = [
    { id: 5, full_name: 'Sara' },
    { id: 6, full_name: 'Ali' },
  ];
  dispatch({ type: GET_PROFILE, payload: { athletes: [sara, ali] } });
  dispatch({ type: GET_ATHLETE, payload: sara });
  await showInTabs({ comment: Comment }, 'comment', { data: 7 });
  act(() => void dispatch({ type: GET_ATHLETE, payload: ali }));
  expect(await screen.findByText('Sara')).toBeTruthy();
});
