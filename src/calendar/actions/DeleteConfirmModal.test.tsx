import { act, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { DeleteConfirmModal } from './DeleteConfirmModal';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const workout = { id: 7, colorSelect: '', title: 'Hills', year: 1405, month: 10, day: 12 };
const now = (total_time: number) => Promise.resolve({ data: { workout: { id: 7, total_time } } });
const offline = () => Promise.reject(new ApiError('No line', '', {}));

test.each([
  ['is still only planned', false, () => now(0), false],
  ['was done since it was seen', false, () => now(3600), true],
  ['was seen to be done', true, () => now(3600), false],
  ['can’t be read', false, offline, false],
])('a workout that %s', async (_case, isDone, newest, asksAgain) => {
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(newest);
  const remove = vi.spyOn(ApiService, 'deleteWorkout').mockResolvedValue({});
  const item = { type: 3, data: { ...workout, isDone } } as const;
  const nothing = () => undefined;
  render(<DeleteConfirmModal item={item} athleteId={3} onClose={nothing} onDeleted={nothing} />);
  const yes = () =>
    act(async () => screen.getByRole('button', { name: t('native.n13159f8c7432') }).click());
  await yes();
  if (asksAgain) {
    // A quick second tap was meant for the first question.
    await yes();
    await screen.findByText(t('calendar.doneMeanwhile'));
    expect(remove).not.toHaveBeenCalled();
    await yes();
  }
  expect(remove).toHaveBeenCalledTimes(1);
});
