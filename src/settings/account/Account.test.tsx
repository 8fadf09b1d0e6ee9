/*
 * Tests the account page inside the tabs, with the real store but with mocked server calls. Before
 * each test the mocks are reset and the store is filled with a coach, his athletes and a selected
 * athlete. The tests open the page with type 1 for the own profile or type 2 for the athlete in
 * view, and then check the requests, the store or what the fields show. What the stored mock
 * answers is what the server holds at that moment, and a save reads it before it sends.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, GET_PROFILE } from '#/backend/store/actions';
import * as loaders from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import * as alerts from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { leaveForAthlete } from '#/shell/navigation/unsavedForms';
import { Account } from './Account';

// Vitest lifts vi.mock above the imports, so the page is built with these mocks although they
// stand below it.
vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

const coach = {
  id: 1,
  role_id: 2,
  first_name: 'Reza',
  last_name: 'Kazemi',
  email: 'reza@example.com',
  birthday: '1945-05-05 00:00:00',
  gender: 1,
  setting: { weight: 76 },
};
const sara = { id: 7, first_name: 'Sara', last_name: 'M', email: 'sara@example.com' };
/**
 * Shared by the tests, so that each can set the next answer and read the calls. The reset in
 * beforeEach is needed, or calls and prepared answers would leak into the next test.
 */
const profile = vi.fn();
const weight = vi.fn();
const stored = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  vi.mocked(Toaster).mockReset();
  vi.spyOn(ApiService, 'updateProfile').mockImplementation(profile);
  vi.spyOn(ApiService, 'updateSettingZone').mockImplementation(weight);
  vi.spyOn(ApiService, 'getMe').mockImplementation(stored);
  // The line breaks right after the save.
  vi.spyOn(loaders, 'getMe').mockResolvedValue(undefined);
  vi.spyOn(loaders, 'getAthletes').mockResolvedValue(undefined);
  profile.mockReset().mockResolvedValue({});
  weight.mockReset().mockResolvedValue({});
  stored.mockReset().mockResolvedValue({ data: { user: coach } });
  dispatch({ type: GET_ME, payload: { user: coach } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [sara, { ...coach }] } });
  // Someone other than the user is in view, so a page of type 1 that wrongly took the selected
  // athlete would show up at once.
  dispatch({ type: GET_ATHLETE, payload: sara });
});

const open = (type: 1 | 2) => showInTabs({ account: Account }, 'account', { data: { type } });
const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name });
const write = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
/**
 * The async act lets the promises started by the press settle, so the checks that follow see the
 * save after its several awaits.
 */
const press = (name: string | RegExp) =>
  act(async () => screen.getByRole('button', { name }).click());

test('a coach who corrects his own profile keeps the athlete, and sees what he saved', async () => {
  await open(1);
  write('Email', 'new@example.com');
  // Typed with Persian digits and the Persian decimal sign; the request below must carry the plain
  // number 75.5.
  write('Weight (kg)', '۷۵٫۵');
  await press('Save');
  expect(profile.mock.calls).toEqual([
    [expect.objectContaining({ first_name: 'Reza', email: 'new@example.com' }), 1],
  ]);
  expect(weight.mock.calls).toEqual([[{ weight: 75.5 }, 1]]);
  // The saved person has id 1 and the athlete in view id 7, so this fails if the result of a save
  // is written over the selected athlete.
  expect(getState().athlete).toMatchObject(sara);
  expect(getState().Me?.user).toMatchObject({
    email: 'new@example.com',
    setting: { weight: 75.5 },
  });
  expect(field('Email').value).toBe('new@example.com');
});

test('an athlete of whom only the id is selected sees and keeps the own data', async () => {
  dispatch({ type: GET_ME, payload: { user: { ...coach, role_id: 3 } } });
  // The selected record holds no name or email, so the form has to find them in the user with the
  // same id. The email in the request shows that they were not sent empty.
  dispatch({ type: GET_ATHLETE, payload: { id: 1 } });
  await open(2);
  write('Weight (kg)', '80');
  await press('Save');
  expect(profile.mock.calls[0]?.[0]).toMatchObject({ email: 'reza@example.com' });
});

test('a save leaves alone what was changed on another phone, and waits until that is known', async () => {
  await open(1);
  write('Weight (kg)', '77');
  stored.mockRejectedValueOnce(new ApiError('No answer', '', {}));
  await press('Save');
  // The read before the send failed, so neither request may go out, and the typed weight must
  // still be there for the next press.
  expect([profile, weight].flatMap(({ mock }) => mock.calls)).toEqual([]);
  expect(field('Weight (kg)').value).toBe('77');
  const newest = { first_name: 'Ali', email: null, birthday: '1950-01-02 00:00:00' };
  stored.mockResolvedValue({ data: { user: { ...coach, ...newest } } });
  await press('Save');
  // Only the weight was typed. The name, the empty email and the birthday in the request are
  // therefore the newest ones from the server, not those the page was opened with.
  expect(profile.mock.calls).toEqual([[{ last_name: 'Kazemi', gender: 1, ...newest }, 1]]);
  expect(weight).toHaveBeenCalledOnce();
});

test('a weight that did not arrive is said, and is sent again', async () => {
  await open(1);
  write('First name', 'Ali');
  write('Weight (kg)', '0');
  await press('Save');
  // A weight of 0 stops the whole save, so the changed first name is not sent either.
  expect(profile).not.toHaveBeenCalled();
  expect(screen.getByRole('alert').textContent).toContain('positive weight');
  write('Weight (kg)', '77');
  weight.mockRejectedValueOnce(new ApiError('No answer', '', {}));
  await press('Save');
  expect(vi.mocked(Toaster).mock.calls[0]?.[0].text1).toContain('weight could not be saved');
  // The two requests succeed or fail separately: the name went through and is in the store, though
  // the weight did not.
  expect(getState().Me?.user?.first_name).toBe('Ali');
  // It has arrived all the same.
  stored.mockResolvedValue({ data: { user: { ...coach, setting: { weight: '77.0' } } } });
  // 76 is the weight the page was opened with, but the server now holds 77.0. A comparison with
  // the first value alone would find nothing to send.
  write('Weight (kg)', '76');
  await press('Save');
  expect(weight.mock.calls.slice(1)).toEqual([[{ weight: 76 }, 1]]);
});

test('a name that is put back after a lost save goes back, also once the lost one has been read', async () => {
  await open(1);
  write('First name', 'Ali');
  profile.mockRejectedValueOnce(new ApiError('No answer', '', {}));
  await press('Save');
  write('First name', 'Reza');
  const user = { ...coach, first_name: 'Ali' };
  stored.mockResolvedValue({ data: { user } });
  // The name from the lost save now arrives as the stored one, and must not replace what was typed
  // since.
  act(() => void dispatch({ type: GET_ME, payload: { user } }));
  expect(field('First name').value).toBe('Reza');
  await press('Save');
  expect(profile.mock.lastCall?.[0]).toMatchObject({ first_name: 'Reza' });
});

test('what was typed for one athlete never reaches the next one', async () => {
  dispatch({ type: GET_ATHLETE, payload: { ...coach } });
  await open(2);
  write('First name', 'Ali');
  act(() => leaveForAthlete(7, () => void dispatch({ type: GET_ATHLETE, payload: sara })));
  // The form has unsaved typing, so the switch waits for an answer and the first athlete stays in
  // view.
  expect(field('First name').value).toBe('Ali');
  const [, , buttons = []] = vi.mocked(alerts.systemAlert).mock.lastCall ?? [];
  // The destructive button gives up the typing and lets the switch to Sara happen, whose form must
  // begin with her own name.
  await act(async () => buttons.find(({ destructive }) => destructive)?.onPress?.());
  expect(field('First name').value).toBe('Sara');
});

test('a birthday is taken only once a wheel has moved, also one of long ago', async () => {
  await open(1);
  await press(/^Date of birth/);
  const confirm = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Confirm' });
  // The fifth of May 1945 falls in the year 1324 of the Jalali calendar. No wheel has moved yet,
  // so the known day is shown but cannot be confirmed.
  expect(screen.getByRole('slider', { name: 'Year' }).getAttribute('aria-valuetext')).toBe('1324');
  expect(confirm().getAttribute('aria-disabled')).toBe('true');
});
