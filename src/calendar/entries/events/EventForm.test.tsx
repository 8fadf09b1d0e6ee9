import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME } from '#/backend/store/actions';
import { subscribeSaves } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { Event } from './Event';
import { EventForm } from './EventForm';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const Messages = () => null;

const event = { id: 8, name: 'Tour', event_date: '2024-03-24 09:30:00', sport_type_id: 9 };
const add = vi.fn();
const change = vi.fn();
const read = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  const types = { data: { sportTypes: [{ id: 3, persian_name: 'Running', child: [{ id: 9 }] }] } };
  vi.spyOn(ApiService, 'getEventTypes').mockResolvedValue(types);
  vi.spyOn(ApiService, 'getEventDay').mockImplementation(read);
  vi.spyOn(ApiService, 'addEvent').mockImplementation(add);
  vi.spyOn(ApiService, 'updateEventDay').mockImplementation(change);
  for (const call of [add, change]) call.mockReset().mockResolvedValue({});
  read.mockReset().mockResolvedValue({ data: { event } });
  vi.mocked(Toaster).mockClear();
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach', is_coach: true } } });
  select(5);
});

const select = (id: number) => act(() => void dispatch({ type: GET_ATHLETE, payload: { id } }));
const open = async (params: object) => {
  await showInTabs({ eventForm: EventForm, notification: Messages }, 'eventForm', params);
  await screen.findByLabelText('Event name (required)');
};
const type = (value: string) =>
  fireEvent.change(screen.getByLabelText('Event name (required)'), { target: { value } });
const save = () => act(async () => screen.getByRole('button', { name: 'Save' }).click());
const newRace = { data: { date: '1403/01/05', sport_type_id: 3 } };
const said = () => vi.mocked(Toaster).mock.calls.map(([{ text2 }]) => text2);

test('a new event goes once to the athlete selected last, and then the calendar shows', async () => {
  const reload = vi.fn();
  const stop = subscribeSaves(6, reload);
  await open(newRace);
  await save();
  expect(said()).toEqual(['Event name is required']);
  type('Race');
  select(6);
  const button = screen.getByRole('button', { name: 'Save' });
  await act(async () => {
    button.click();
    button.click();
  });
  expect(add.mock.calls).toEqual([[expect.objectContaining({ user_id: 6 }), false]]);
  expect(said().at(-1)).toBe('Event saved for 24 Mar 2024.');
  expect(place()).toBe('calendarStack › calendar');
  await waitFor(() => expect(reload).toHaveBeenCalledOnce());
  stop();
});

test('a change goes to the athlete whose event was opened, and leads back', async () => {
  await open({ eventId: 8 });
  select(6);
  type('Grand tour');
  // Somebody else has noted the result meanwhile.
  read.mockResolvedValue({ data: { event: { ...event, name: 'Tour!', result_rank: 3 } } });
  await save();
  const day = { event_date: '2024-03-24 00:00:00' };
  const data = expect.objectContaining({ ...day, name: 'Grand tour', result_rank: 3 });
  expect(change.mock.calls).toEqual([[8, { user_id: 5, data }, false]]);
  expect(place()).toBe('calendarStack › calendar');
});

test.each([
  ['a message about somebody else', 7, { userId: 7 }],
  ['the day of the selected athlete', 5, {}],
])('an event opened from %s stays with athlete %i', async (_, owner, whose) => {
  const params = { code: 8, ...whose };
  await showInTabs({ event: Event, eventForm: EventForm }, 'event', params);
  await screen.findByText('Tour');
  select(6);
  await act(async () => screen.getByRole('button', { name: 'Edit' }).click());
  await screen.findByLabelText('Event name (required)');
  type('Grand tour');
  await save();
  expect(change.mock.calls).toEqual([[8, expect.objectContaining({ user_id: owner }), false]]);
});

test('what an answer leaves out of an event isn’t taken from it', async () => {
  read.mockResolvedValueOnce({ data: { event: { ...event, description: 'Hilly' } } });
  await open({ eventId: 8 });
  type('Grand tour');
  read.mockResolvedValueOnce({ data: { event: { id: 8, sport_type_id: null } } });
  await save();
  const kept = { event_date: '2024-03-24 00:00:00', description: 'Hilly' };
  const data = { ...kept, name: 'Grand tour', sport_type_id: undefined };
  expect(change.mock.lastCall?.[1]).toMatchObject({ data });
});

test('a refused event stays as it was typed', async () => {
  add.mockRejectedValue(new ApiError('', '', { status: 422, data: { message: 'Too late' } }));
  await open(newRace);
  type('Race');
  await save();
  expect(said()).toEqual(['Too late']);
  expect(screen.getByDisplayValue('Race')).toBeTruthy();
});

test('an event saved behind another screen doesn’t take the user away from there', async () => {
  let answer = (_: object) => {};
  add.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await open(newRace);
  type('Race');
  await save();
  const inside = { screen: 'notification' };
  await act(async () => navigationRef.navigate('Tab', { screen: 'calendarStack', params: inside }));
  await act(async () => answer({}));
  expect(place()).toBe('calendarStack › calendar › eventForm › notification');
  await act(async () => navigationRef.goBack());
  expect(place()).toBe('calendarStack › calendar');
});

test('an event that can’t be loaded can’t be saved either', async () => {
  read.mockRejectedValueOnce(new ApiError('', '', { status: 500 }));
  await showInTabs({ eventForm: EventForm }, 'eventForm', { eventId: 8 });
  const retry = await screen.findByRole('button', { name: 'Try again' });
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await act(async () => retry.click());
  expect(screen.getByDisplayValue('Tour')).toBeTruthy();
});
