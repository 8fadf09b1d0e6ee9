/*
 * Runs the notices screen inside the tabs, with the calls to the server replaced by spies. A test
 * sets what `list` answers for a page, opens the screen, presses buttons by their English names
 * and then looks at the screen, the alerts and the calls. The store, the spies and the counter of
 * ids outlive a single test, so what matters of them is set again before each one. Many tests let
 * a call fail and have the list tell what really happened, because the screen is to believe the
 * list.
 */
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { persistAuthToken } from '#/backend/session/authSession';
import { GET_ME, GET_PROFILE, RESET_HEADER, RESET_NOTIFICATION } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import type { NotificationItem } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { AlertChoice } from '#/platform/alert';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { Notification } from './Notification';

/**
 * Made with `vi.hoisted` because `vi.mock` is moved above the imports, where an ordinary constant
 * wouldn't exist yet.
 */
const alerted = vi.hoisted(() => vi.fn());
vi.mock('#/platform/alert', () => ({ systemAlert: alerted }));

const signals = vi.hoisted(() => ({ comeBack: () => {} }));
vi.mock('#/backend/services/appReturn', async (original) => ({
  ...(await original<object>()),
  // Keeps the listener so that a test can play the return to the app by calling `comeBack`. Only
  // the one that subscribed last is held, and unsubscribing does nothing.
  subscribeAppReturn(listener: () => void) {
    signals.comeBack = listener;
    return () => {};
  },
}));

/**
 * A failure that brings no answer from the server, so the screen can't know whether the request
 * was carried out.
 */
const silence = () => new ApiError('', '', {});
const list = vi.fn();
/**
 * Never set back, so notices of different tests don't share an id.
 */
let ids = 0;

/**
 * An unread piece of news, unless `more` says otherwise.
 */
const notice = (more: Partial<NotificationItem>): NotificationItem => ({
  id: (ids += 1),
  notifiable_type: 'News',
  is_read: false,
  ...more,
});
/**
 * The request has the id 9 whatever the id of its notice, and the coach's name becomes part of the
 * buttons' labels.
 */
const request = (status: string) =>
  notice({
    notifiable_type: 'CoachAthleteRequest',
    notifiable: { id: 9, status, coach: { full_name: 'Dana' } },
  });
/**
 * One page as the server sends it, grouped by day. Without `next_page` it is the last one, and the
 * unread count covers this page alone.
 */
const page = (items: NotificationItem[], next_page: number | null = null) => ({
  data: {
    notifications: { '2025-03-02': items },
    pagination: { next_page },
    unread_count: items.filter(({ is_read }) => is_read === false).length,
  },
});

const Nothing = () => null;
const open = () => showInTabs({ notification: Notification, event: Nothing }, 'notification');
/**
 * All clicks fall in one go with no waiting between them, so two of them are a double press made
 * before any answer is in.
 */
const press = async (name: string | RegExp, times = 1) => {
  const button = await screen.findByRole('button', { name });
  await act(async () => {
    for (let time = 0; time < times; time += 1) fireEvent.click(button);
  });
};
const unread = () => screen.queryAllByTestId('unread-notice').length;

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  await persistAuthToken('a-token-1234');
  dispatch({ type: RESET_NOTIFICATION });
  dispatch({ type: GET_ME, payload: { user: { id: 5, role: 'athlete' } } });
  vi.spyOn(ApiService, 'getNotification').mockImplementation(list);
  vi.spyOn(ApiService, 'getMe').mockResolvedValue({ data: { user: { id: 5, role: 'athlete' } } });
  // Drops the answers as well as the calls of the test before, unused single answers included.
  list.mockReset();
  alerted.mockReset();
});

test('there are no notices only once the server has said so', async () => {
  // The first reading fails, which must not look like an empty list; the second succeeds with no
  // notices.
  list.mockRejectedValueOnce(silence());
  await open();
  expect(screen.queryByText('No notifications yet.')).toBeNull();
  list.mockResolvedValue(page([]));
  await press('Try again');
  expect(await screen.findByText('No notifications yet.')).toBeTruthy();
});

test('whoever opens them after the session has ended is led to the sign-in', async () => {
  const ended = Object.assign(new Error(), { response: { status: 401 } });
  list.mockRejectedValue(ended);
  vi.mocked(ApiService.getMe).mockRejectedValue(ended);
  // The navigation is stubbed, so nothing moves and the route is searched for in the recorded
  // calls.
  const led = vi.spyOn(navigationRef, 'dispatch').mockReturnValue();
  await open();
  await waitFor(() => expect(JSON.stringify(led.mock.calls)).toContain('loginRegister'));
});

test('a notice that can’t be drawn leaves the others to be read', async () => {
  // React can't draw an object as text, so this name makes the drawing of its notice throw.
  const odd = notice({ notifiable_type: 'Event', notifiable: { id: 3, name: {} } });
  list.mockResolvedValue(page([odd, request('pending')]));
  vi.spyOn(console, 'error').mockReturnValue();
  await open();
  expect(await screen.findByRole('button', { name: 'Accept, Dana' })).toBeTruthy();
});

test('a coach is told whom a notice is about, also where they have only a number so far', async () => {
  const user = { id: 5, role: 'coach' };
  // The user is read as a coach too, or a fresh reading would bring back the athlete from the
  // common setup.
  vi.mocked(ApiService.getMe).mockResolvedValue({ data: { user } });
  dispatch({ type: GET_ME, payload: { user } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 7, mobile: '09120000012' }] } });
  const about = (notifiable_type: string, notifiable: object) =>
    notice({ notifiable_type, notifiable: { id: 3, ...notifiable }, user_id: { id: 7 } });
  const items = [about('UserMetricData', { value: 70 }), about('Workout', { title: 'Hills' })];
  vi.spyOn(ApiService, 'getCoachNotifications').mockResolvedValue(page(items));
  vi.spyOn(ApiService, 'getWorkoutData').mockResolvedValue({});
  await open();
  // Both notices name athlete 7 by id alone, and the number comes from the coach's profile in the
  // store.
  expect(await screen.findAllByText('09120000012')).toHaveLength(2);
  // The screen is taken down first, so that it isn't drawn again by the reset of the store.
  cleanup();
  dispatch({ type: RESET_HEADER });
});

test('a metric that was emptied has no value', async () => {
  // The word 'null' and not the value: it must not be shown as if it had been measured.
  const notifiable = { id: 3, metric_type_name: 'Weight', value: 'null' };
  list.mockResolvedValue(page([notice({ notifiable_type: 'UserMetricData', notifiable })]));
  await open();
  expect(await screen.findByText(/Weight/)).toHaveProperty('textContent', 'Weight: ');
});

test('what was read stays read, also in answers that are older', async () => {
  const event = notice({ notifiable_type: 'Event', notifiable: { id: 3, name: 'Race' } });
  const items = [event, notice({ description: 'News' })];
  // The second page repeats the items of the first, still marked unread, like an answer made
  // before the press.
  list.mockImplementation(async (number: number) =>
    page(
      number === 1 ? items : [notice({ description: 'Older' }), ...items],
      number === 1 ? 2 : null,
    ),
  );
  const mark = vi.spyOn(ApiService, 'markNotificationsAsRead').mockResolvedValue({});
  await open();
  await press(/News/);
  expect(mark.mock.calls).toEqual([[false, [items[1]?.id]]]);
  await press('Show more');
  await screen.findByText('Older');
  // Older and Race. A third would mean that the repeated item had made News unread again.
  expect(unread()).toBe(2);

  // Marking fails this time, and the notice must open its event all the same.
  mark.mockRejectedValueOnce(silence());
  await press(/Race/);
  expect(place()).toBe('calendarStack › calendar › notification › event');
});

test('reading all has failed only if something is still unread', async () => {
  const items = [notice({}), notice({})];
  list.mockResolvedValue(page(items));
  vi.spyOn(ApiService, 'readAllNotifications').mockRejectedValue(silence());
  await open();
  await press('Mark all as read');
  expect(await screen.findByRole('alert')).toBeTruthy();
  expect(unread()).toBe(2);
  // The call goes on failing, but the list now says that everything is read, and that settles it.
  list.mockResolvedValue(page(items.map((item) => ({ ...item, is_read: true }))));
  await press('Mark all as read');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(unread()).toBe(0);
});

test('a request is answered once, and silence is no refusal', async () => {
  list.mockResolvedValue(page([request('pending')]));
  // No answer comes and the list still has the request pending, so this counts as failed. A second
  // call for the double press would show in the count below.
  const decline = vi.spyOn(ApiService, 'declineCoachRequest').mockRejectedValueOnce(silence());
  await open();
  await press('Decline, Dana', 2);
  expect(decline).toHaveBeenCalledTimes(1);
  expect(alerted.mock.calls).toEqual([['Error', 'Could not decline the request.']]);

  const accept = vi.spyOn(ApiService, 'acceptCoachRequest').mockRejectedValue(silence());
  // Again no answer, but the list read afterwards has request 9 as accepted. Its notice has a new
  // id, as only the request is the same.
  list.mockResolvedValue(page([request('accepted')]));
  await press('Accept, Dana');
  expect(accept).toHaveBeenCalledWith(9);
  expect(alerted.mock.lastCall?.[1]).toBe('The request was accepted.');
  expect(screen.queryByRole('button', { name: 'Accept, Dana' })).toBeNull();
});

test('a request far down the list is seen to be answered', async () => {
  const [news, asked] = [notice({ description: 'News' }), request('pending')];
  const answered = { ...asked, notifiable: { ...asked.notifiable, status: 'accepted' } };
  // What the third page holds. It changes just before the call fails, as when the server did the
  // work and its answer was lost.
  let last = asked;
  list.mockImplementation(async (number: number) =>
    number === 3 ? page([last]) : page([number === 1 ? news : notice({})], number + 1),
  );
  vi.spyOn(ApiService, 'acceptCoachRequest').mockImplementation(async () => {
    last = answered;
    throw silence();
  });
  await open();
  await press('Show more');
  await press('Show more');
  await press('Accept, Dana');
  expect(alerted.mock.lastCall?.[1]).toBe('The request was accepted.');
  expect(screen.queryByRole('button', { name: 'Accept, Dana' })).toBeNull();
  // The third page is the last, so the list is still open down to its end after the answer.
  expect(screen.queryByText('Show more')).toBeNull();
});

test('a request that is gone from the list is looked for only as far down as it was read', async () => {
  // Nine notices, one to a page, with the request on the second. Accepting removes it, which moves
  // the later ones up by a page.
  const items = [notice({}), request('pending'), ...Array.from({ length: 7 }, () => notice({}))];
  list.mockImplementation(async (number: number) =>
    page(items.slice(number - 1, number), number < items.length ? number + 1 : null),
  );
  vi.spyOn(ApiService, 'acceptCoachRequest').mockImplementation(async () => {
    items.splice(1, 1);
    return {};
  });
  await open();
  await press('Show more');
  // Forgets the calls made by opening but keeps the answers, which `mockReset` would drop.
  list.mockClear();
  await press('Accept, Dana');
  expect(alerted.mock.lastCall?.[1]).toBe('The request was accepted.');
  // Eight pages are left, and those from the fourth on are not asked for.
  expect(list.mock.calls.map(([number]) => number)).toEqual([1, 2, 3, 1]);
  expect(screen.queryByRole('button', { name: 'Accept, Dana' })).toBeNull();
});

test('an athlete learns from the notices that a coach has accepted', async () => {
  const asked = { ...request('pending').notifiable, initiated_by: 'athlete' };
  const told = (status: string) =>
    page([notice({ notifiable_type: 'CoachAthleteRequest', notifiable: { ...asked, status } })]);
  list.mockResolvedValue(told('pending'));
  const readMe = vi.mocked(ApiService.getMe);
  // The spy may hold calls from the common setup or earlier tests, and the next check is that
  // there are none.
  readMe.mockClear();
  await open();
  expect(readMe).not.toHaveBeenCalled();
  list.mockResolvedValue(told('accepted'));
  const user = { id: 5, role: 'athlete', Is_coached: 1 };
  readMe.mockResolvedValue({ data: { user } });
  // The app is returned to twice with the same accepted notice; the first time reads the user
  // again, the second must not.
  for (let look = 0; look < 2; look += 1) await act(async () => signals.comeBack());
  expect(getState().Me?.user).toEqual(user);
  expect(readMe).toHaveBeenCalledTimes(1);
});

test('an athlete who has a coach is asked before another one takes the place', async () => {
  dispatch({ type: GET_ME, payload: { user: { id: 5, role: 'athlete', Is_coached: 1 } } });
  list.mockResolvedValue(page([request('pending')]));
  const accept = vi.spyOn(ApiService, 'acceptCoachRequest').mockResolvedValue({});
  // The same spy has served earlier tests, so their calls are cleared before counting.
  accept.mockClear();
  await open();
  await press('Accept, Dana');
  expect(accept).not.toHaveBeenCalled();
  // The third argument of the alert holds its buttons. Pressing the one that doesn't cancel is
  // what sends the acceptance.
  const choices: AlertChoice[] = alerted.mock.lastCall?.[2] ?? [];
  await act(async () => choices.find(({ cancel }) => !cancel)?.onPress?.());
  expect(accept).toHaveBeenCalledTimes(1);
});
