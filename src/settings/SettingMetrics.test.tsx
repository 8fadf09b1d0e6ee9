import { act, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { SettingMetrics } from './SettingMetrics';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const options = [
  { id: 3, name: 'Weight', persian_name: 'وزن' },
  { id: '5', name: 'Sleep', persian_name: ' ' },
  { id: 7, name: 'Mood' },
];
const details = vi.fn();
const save = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(async () => {
  vi.spyOn(ApiService, 'getMetricOptions').mockResolvedValue({ data: { metrics: options } });
  vi.spyOn(ApiService, 'getAthleteDetails').mockImplementation(details);
  vi.spyOn(ApiService, 'updateSettingMetrics').mockImplementation(save);
  details
    .mockReset()
    .mockResolvedValue({ data: { details: { id: 8, metrics: [{ id: '3' }, null, 5] } } });
  save.mockReset().mockResolvedValue({});
  dispatch({ type: GET_ME, payload: { user: { id: 1, role_id: 2 } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 8 }, { id: 9 }] } });
  dispatch({ type: GET_ATHLETE, payload: { id: 8 } });
  await showInTabs({ SettingMetrics }, 'SettingMetrics');
});

const ticked = () => screen.queryAllByRole('checkbox', { checked: true }).length;
const press = (role: string, name: string) =>
  act(async () => screen.getByRole(role, { name }).click());

test('the choice is saved in the order in which it was made, and kept for the athlete', async () => {
  expect(ticked()).toBe(2);
  await press('checkbox', 'Mood');
  await press('checkbox', 'Weight');
  await press('button', 'Save metrics');
  expect(save.mock.calls).toEqual([[{ data: [5, 7] }, 8]]);
  expect(getState().header?.athletes?.[0]).toEqual({ id: 8, metrics: [5, 7] });
  expect(screen.getByText('Metrics updated')).toBeTruthy();
});

test('a metric that is unticked and ticked again goes last', async () => {
  await press('checkbox', 'Weight');
  await press('checkbox', 'Weight');
  // One was taken out of the server's list.
  details.mockResolvedValue({ data: { details: { id: 8, metrics: { 0: 3, 2: 5, 3: 7 } } } });
  await press('button', 'Save metrics');
  expect(save.mock.calls).toEqual([[{ data: [5, 7, 3] }, 8]]);
});

test('a save leaves alone what was chosen elsewhere meanwhile', async () => {
  await press('checkbox', 'Weight');
  details.mockResolvedValue({ data: { details: { id: 8, metrics: [3, 5, 7] } } });
  await press('button', 'Save metrics');
  expect(save.mock.calls).toEqual([[{ data: [5, 7] }, 8]]);
  expect(screen.getByRole('checkbox', { name: 'Mood', checked: true })).toBeTruthy();
});

test('a metric that a lost save has stored goes when it is unticked again', async () => {
  save.mockRejectedValueOnce(new ApiError('No answer', '', {}));
  await press('checkbox', 'Mood');
  await press('button', 'Save metrics');
  details.mockResolvedValue({ data: { details: { id: 8, metrics: [3, 5, 7] } } });
  await press('checkbox', 'Mood');
  await press('button', 'Save metrics');
  expect(save.mock.lastCall).toEqual([{ data: [3, 5] }, 8]);
});

test('nothing can be saved for an athlete whose choice could not be read', async () => {
  details.mockRejectedValueOnce(new ApiError('No answer', '', {}));
  await act(async () => void dispatch({ type: GET_ATHLETE, payload: { id: 9 } }));
  expect(screen.queryByRole('button', { name: 'Save metrics' })).toBeNull();
  await press('button', 'Try again');
  expect(ticked()).toBe(2);
});

test('a coach who has gone on to another athlete hears that the choice was not saved', async () => {
  const answer = Promise.withResolvers();
  save.mockReturnValueOnce(answer.promise);
  await press('button', 'Save metrics');
  await act(async () => void dispatch({ type: GET_ATHLETE, payload: { id: 9 } }));
  await act(async () => answer.reject(new ApiError('No answer', '', {})));
  const text1 = 'Could not save the metrics.';
  expect(vi.mocked(Toaster).mock.calls[0]?.[0]).toMatchObject({ type: 'error', text1 });
  expect(screen.queryByText(text1)).toBeNull();
});
