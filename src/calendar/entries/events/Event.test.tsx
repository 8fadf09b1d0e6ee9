import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { GET_ATHLETE, GET_ME } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { CalendarEvent } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigate } from '#/shell/navigation/navigate';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { Event } from './Event';
import { UpcomingEvents } from './UpcomingEvents';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const race = { id: 8, user_id: 5, name: 'Tour', event_date: '2026-03-11 00:00:00' };
const read = vi.fn();
const remove = vi.fn();
const home = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  vi.spyOn(ApiService, 'getEventDay').mockImplementation(read);
  vi.spyOn(ApiService, 'deleteEvent').mockImplementation(remove);
  vi.spyOn(ApiService, 'getAthleteHome').mockImplementation(home);
  read.mockReset().mockImplementation(async (id) => ({ data: { event: { ...race, id } } }));
  remove.mockReset().mockResolvedValue({});
  home.mockReset().mockResolvedValue({ data: { up_coming_events: [] } });
  dispatch({ type: GET_ME, payload: { user: { id: 5, role: 'athlete', is_coach: false } } });
  dispatch({ type: GET_ATHLETE, payload: { id: 5 } });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const Form = () => null;
const screens = { upcoming: UpcomingEvents, event: Event, eventForm: Form };
/** Without the marks that keep numbers in their order. */
const page = () => (document.body.textContent ?? '').replace(/[\u200E\u200F\u2060-\u2069]/g, '');
const toShow = (text: string) => waitFor(() => expect(page()).toContain(text));
const press = (name: string, at = 0) =>
  act(async () => screen.getAllByRole('button', { name })[at]?.click());

const ahead = { code: 8, year: 1403, month: 1, day: 5, bool: true, untilEvent: '4 days to go' };

test.each<[Partial<CalendarEvent>, object, string]>([
  [{ participation_status: 'participated' }, ahead, 'Participated'],
  [{ participation_status: '' }, ahead, '4 days to go'],
  [{}, { code: 8 }, 'Not reported'],
])('an event of %o opened with %o says "%s"', async (event, params, status) => {
  read.mockResolvedValue({ data: { event: { ...race, ...event } } });
  await showInTabs(screens, 'event', params);
  await toShow(`Tour${status}`);
});

test('only what was said of an event is shown, and the form gets its day', async () => {
  const event = { ...race, sport_type_id: { id: 9 }, result_rank: 3, athlete_feedback: '  ' };
  read.mockResolvedValue({ data: { event } });
  await showInTabs(screens, 'event', ahead);
  await toShow('Place3');
  expect(page()).not.toMatch(/Result|feedback/);
  await press('Edit');
  expect(navigationRef.getCurrentRoute()?.params).toEqual({
    data: { ...event, eventId: 8, id: 9, date: '1403/01/05' },
  });
  await act(async () => navigationRef.goBack());
  expect(read).toHaveBeenCalledTimes(2);
});

test('the list of races is read anew when the app is looked at again', async () => {
  await showInTabs(screens, 'upcoming', { data: [race] });
  home.mockRejectedValueOnce(new ApiError('', '', {}));
  await act(async () => noteSignedInAgain());
  expect(page()).toContain('Tour');
  home.mockResolvedValue({ data: { up_coming_events: [{ ...race, name: 'By the coach' }] } });
  await act(async () => noteSignedInAgain());
  await toShow('By the coach');
});

test('an event deleted from the list of races is gone there too', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 7), toFake: ['Date'] });
  await showInTabs(screens, 'upcoming', { data: [race] });
  expect(page()).toContain('Tour\u26FF2026-03-11 00:00:004 days to go');
  await act(async () => screen.getByText(/Tour/).click());
  await toShow('4 days to go');
  remove.mockRejectedValueOnce(new ApiError('', '', { status: 500 }));
  await press('Delete');
  await press('Delete', 1);
  expect(page()).toContain('Try again');
  await press('Delete');
  await press('Delete', 1);
  expect(remove.mock.calls).toEqual([
    [8, true],
    [8, true],
  ]);
  expect(read).toHaveBeenCalledTimes(1);
  expect(place()).toBe('calendarStack › calendar › upcoming');
  await waitFor(() => expect(page()).not.toContain('Tour'));
});

test('a race that couldn’t be deleted is told of where the user is by then', async () => {
  let refuse = () => {};
  const refusal = new ApiError('', '', { status: 422, data: { message: 'Not yours' } });
  remove.mockReturnValue(new Promise((_, reject) => (refuse = () => reject(refusal))));
  await showInTabs(screens, 'event', ahead);
  await toShow('4 days to go');
  await press('Delete');
  await press('Delete', 1);
  await act(async () => navigationRef.navigate('upcoming', { data: [] }));
  await act(async () => refuse());
  const said = expect.objectContaining({ type: 'error', text2: 'Not yours' });
  expect(Toaster).toHaveBeenCalledExactlyOnceWith(said, refusal);
});

test('the list of races shows those that it was opened with last', async () => {
  await showInTabs(screens, 'upcoming', { data: [race] });
  await toShow('Tour');
  const data = [{ ...race, id: 9, name: 'Marathon' }];
  await act(async () => navigate(navigationRef as never, 'upcoming', { data }, 'calendarStack'));
  await toShow('Marathon');
  expect(page()).not.toContain('Tour');
});

test('a refresh shows the event as it is now, and a failed one keeps it', async () => {
  await showInTabs(screens, 'event', { code: 8 });
  await toShow('Tour');
  read.mockResolvedValueOnce({ data: { event: { ...race, name: 'Grand tour' } } });
  act(() => void noteSaved(5));
  await toShow('Grand tour');
  read.mockRejectedValueOnce(new ApiError('', '', { status: 503 }));
  act(() => void noteSaved(5));
  await toShow('Try again');
  expect(page()).toContain('Grand tour');
});
