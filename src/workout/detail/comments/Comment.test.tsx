import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { Comment } from './Comment';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));

beforeAll(loadAllTexts);
afterEach(cleanup);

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
