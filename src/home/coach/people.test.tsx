import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { persistAuthToken } from '#/backend/session/authSession';
import type { AssistantAssignment } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { AlertChoice } from '#/platform/alert';
import * as toaster from '#/shell/chrome/Toaster';
import { AddAthleteModal } from './AddAthleteModal';
import { AddCoachModal } from './AddCoachModal';
import { CoachAssistantModal } from './CoachAssistantModal';

const asked = vi.hoisted(() => vi.fn());
vi.mock('#/platform/alert', () => ({ systemAlert: asked }));
const confirm = () => {
  const choices: AlertChoice[] = asked.mock.lastCall?.[2] ?? [];
  return act(async () => choices.find(({ cancel }) => !cancel)?.onPress?.());
};

const refusal = (message: string) =>
  Object.assign(new Error(message), { status: 422, response: { status: 422, data: { message } } });
const press = async (name: string) => {
  const button = await screen.findByRole('button', { name });
  await act(async () => void fireEvent.click(button));
};
const type = (text: string) =>
  act(async () => {
    const field = screen.getByRole('textbox', { name: /mobile number/i });
    fireEvent.change(field, { target: { value: text } });
  });

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  await persistAuthToken('a-token-1234');
  asked.mockClear();
});

test('an athlete who turns out to have a coach is asked once whether to change', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  vi.spyOn(ApiService, 'getRecommendedCoaches').mockResolvedValue({
    data: { coaches: [{ id: 3, full_name: 'Dana' }] },
  });
  const send = vi
    .spyOn(ApiService, 'sendAthleteCoachRequest')
    .mockRejectedValue(refusal('COACH_CHANGE_confirmation_required'));
  const close = vi.fn();
  render(<AddCoachModal visible isCoached={false} onClose={close} />);
  await press('Dana');
  await press('Send request');
  expect(asked).toHaveBeenCalledTimes(1);
  await confirm();
  expect(send.mock.calls).toEqual([
    [3, false],
    [3, true],
  ]);
  expect(asked).toHaveBeenCalledTimes(1);
  expect(toast.mock.lastCall?.[0].text2).toBe('COACH_CHANGE_confirmation_required');
  expect(close).not.toHaveBeenCalled();
  send.mockResolvedValue({});
  await press('Send request');
  expect(close).toHaveBeenCalledTimes(1);
});

test.each([
  ['refused', refusal('No'), 'No'],
  [
    'refused until a change is agreed to',
    refusal('coach_change_confirmation_required'),
    'You already have a coach. Send the request again to change to Dana.',
  ],
  ['sent', undefined, expect.anything()],
])('a request that is %s after the sheet was closed is told', async (_, failure, text2) => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  toast.mockClear();
  const coaches = [{ id: 3, full_name: 'Dana' }];
  vi.spyOn(ApiService, 'getRecommendedCoaches').mockResolvedValue({ data: { coaches } });
  let end = () => {};
  const late = new Promise<object>((resolve, reject) => {
    end = () => (failure ? reject(failure) : resolve({}));
  });
  vi.spyOn(ApiService, 'sendAthleteCoachRequest').mockReturnValue(late);
  const sheet = { isCoached: false, onClose: vi.fn() };
  const { rerender } = render(<AddCoachModal visible {...sheet} />);
  await press('Dana');
  await press('Send request');
  rerender(<AddCoachModal visible={false} {...sheet} />);
  await act(async () => end());
  expect(toast.mock.calls.map(([said]) => said.text2)).toEqual([text2]);
  expect(asked).not.toHaveBeenCalled();
});

test('nobody can be chosen while a number is looked for, and typing leaves the choice alone', async () => {
  const omid = { id: 9, full_name: 'Omid' };
  const coaches = [{ id: 3, full_name: 'Dana' }, omid];
  vi.spyOn(ApiService, 'getRecommendedCoaches').mockResolvedValue({ data: { coaches } });
  let answer = () => {};
  vi.spyOn(ApiService, 'findCoachByMobile').mockReturnValue(
    new Promise((found) => {
      answer = () => found({ data: { coach: omid } });
    }),
  );
  const send = vi.spyOn(ApiService, 'sendAthleteCoachRequest').mockReset().mockResolvedValue({});
  render(<AddCoachModal visible isCoached={false} onClose={vi.fn()} />);
  const chosen = () =>
    screen
      .queryAllByRole('button', { pressed: true })
      .map((card) => card.getAttribute('aria-label'));
  await press('Dana');
  await type('09123456789');
  expect(chosen()).toEqual(['Dana']);
  await press('Search');
  await press('Dana');
  expect(chosen()).toEqual([]);
  await act(async () => answer());
  expect(chosen()).toEqual(['Omid']);
  await type('0912345678');
  expect(chosen()).toEqual([]);
  await press('Dana');
  await press('Send request');
  expect(send.mock.calls).toEqual([[3, false]]);
});

test('a number is found in any digits, and nobody behind it is an answer', async () => {
  vi.spyOn(ApiService, 'getRecommendedCoaches').mockResolvedValue({ data: { coaches: [] } });
  const find = vi.spyOn(ApiService, 'findCoachByMobile').mockResolvedValue({ data: {} });
  render(<AddCoachModal visible isCoached={false} onClose={vi.fn()} />);
  await type('۰۹۱۲۳۴۵');
  await press('Search');
  expect(find).not.toHaveBeenCalled();
  expect(screen.getByRole('alert').textContent).toMatch(/11/);
  await type('۰۹۱۲ ۳۴۵ ۶۷۸۹');
  await press('Search');
  expect(find).toHaveBeenCalledWith('09123456789');
  expect(screen.getByRole('alert').textContent).toMatch(/No coach/);
  find.mockResolvedValue({ data: { coach: { id: 9, full_name: 'Omid', mobile: '09123456789' } } });
  await press('Search');
  expect(screen.getByRole('button', { name: 'Omid' })).toBeTruthy();
  expect(screen.queryByRole('alert')).toBeNull();
});

test('who may see an athlete is never said to be nobody without knowing', async () => {
  const list = vi
    .spyOn(ApiService, 'getAthleteAssistantCoaches')
    .mockRejectedValue(new Error('offline'));
  render(<CoachAssistantModal visible athlete={{ id: 5 }} onClose={vi.fn()} />);
  await act(async () => undefined);
  expect(screen.queryByText('No assistant coaches yet.')).toBeNull();
  list.mockResolvedValue({ data: { assignments: [{ id: 1, coach_id: 8 }] } });
  await press('Try again');
  expect(await screen.findByText('Coach #8')).toBeTruthy();
  list.mockRejectedValue(new Error('offline'));
  vi.spyOn(ApiService, 'removeAssistantCoach').mockResolvedValue({});
  await press('Delete · Coach #8');
  await confirm();
  expect(screen.getByText('Coach #8')).toBeTruthy();
  expect(await screen.findByText('Could not load the data.')).toBeTruthy();
});

test('an assistant whose answer was lost is added, and after a refusal the list tells who is', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  const assignments: object[] = [];
  vi.spyOn(ApiService, 'getAthleteAssistantCoaches').mockImplementation(async () => ({
    data: { assignments: [...assignments] as AssistantAssignment[] },
  }));
  vi.spyOn(ApiService, 'searchAssistantCoachByMobile').mockResolvedValue({
    data: { coach: { id: 8, full_name: 'Omid' } },
  });
  const add = vi.spyOn(ApiService, 'addAssistantCoach').mockImplementation(async () => {
    assignments.push({ id: 1, coach_id: 8 });
    throw new ApiError('', '', {});
  });
  const search = async () => {
    await type('09123456789');
    await press('Search');
    await press('Add');
  };
  render(<CoachAssistantModal visible athlete={{ id: 5 }} onClose={vi.fn()} />);
  await search();
  expect(toast.mock.lastCall?.[0].type).toBe('success');
  expect(await screen.findByText('Coach #8')).toBeTruthy();

  assignments.push({ id: 2, coach_id: 9 });
  add.mockRejectedValue(refusal('No'));
  await search();
  expect(toast.mock.lastCall?.[0].text2).toBe('No');
  expect(await screen.findByText('Coach #9')).toBeTruthy();
});

test('a request without an answer isn’t said to have failed', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  const roster = vi.spyOn(ApiService, 'getAthletes').mockResolvedValue({ data: { athletes: [] } });
  vi.spyOn(ApiService, 'findAthleteByMobile').mockResolvedValue({ data: { athlete: { id: 5 } } });
  vi.spyOn(ApiService, 'sendCoachRequest').mockRejectedValue(new ApiError('', '', {}));
  render(<AddAthleteModal visible onClose={vi.fn()} />);
  await type('09123456789');
  await press('Search');
  await press('Send request');
  expect(toast.mock.lastCall?.[0].text2).toMatch(/may have been sent/);
  expect(roster).toHaveBeenCalledTimes(1);
});
