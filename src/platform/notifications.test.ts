/*
 * Plays the phone's notification service and checks who hears of a press, how often and with what
 * data. The tests share one loaded module, so its handlers and the last press it saw carry over
 * from one test to the next.
 */
import { expect, it, vi } from 'vitest';
import * as notifications from './notifications.ts';

/** What the phone's own notification service does. */
const system = vi.hoisted(() => ({
  // Replaced by the module's own listener as soon as it begins to watch.
  press: (_response: object): void => undefined,
  last: null as object | null,
}));
vi.mock('expo-notifications', () => ({
  addNotificationResponseReceivedListener: (listener: (response: object) => void) => {
    system.press = listener;
  },
  getLastNotificationResponse: () => system.last,
  clearLastNotificationResponse: () => {
    system.last = null;
  },
}));

vi.mock('react-native', () => ({ AppRegistry: {}, NativeModules: {} }));

const response = (identifier: string) => ({
  actionIdentifier: 'default',
  notification: { date: 1, request: { identifier, content: { data: { id: identifier } } } },
});

it('hands on the press that started the app once, though it is reported twice', () => {
  const background = vi.fn();
  const inApp = vi.fn();
  const launch = response('launch');
  system.last = launch;
  // No screen listens yet, so the waiting launch press goes to the background handler and is
  // cleared.
  notifications.onBackgroundNotificationEvent(background);
  const stop = notifications.subscribeNotificationPresses(inApp);
  // The same press as an event: its id is again 'launch 1 default', so neither handler hears of
  // it.
  system.press(launch);
  expect(background.mock.calls).toEqual([[{ id: 'launch 1 default', data: { id: 'launch' } }]]);

  system.press(response('next'));
  expect(inApp.mock.calls).toEqual([[{ id: 'next 1 default', data: { id: 'next' } }]]);
  stop();
  system.press(response('later'));
  expect(background).toHaveBeenCalledTimes(2);
});

const data = { type: 'note' };
it.each([
  ['one of the app', { content: { data }, trigger: { channelId: 'any' } }],
  ['a message that Android showed', { content: { data }, trigger: { type: 'push' } }],
  [
    'a message on an iPhone',
    { content: { data: null }, trigger: { type: 'push', payload: { aps: {}, ...data } } },
  ],
])('hands on the data of %s', (identifier, request) => {
  const inApp = vi.fn();
  const stop = notifications.subscribeNotificationPresses(inApp);
  // Each case needs its own identifier, because the date is always 1 and an equal id would be
  // dropped as a repeat.
  system.press({ notification: { date: 1, request: { identifier, ...request } } });
  expect(inApp).toHaveBeenCalledWith(
    expect.objectContaining({ data: expect.objectContaining(data) }),
  );
  stop();
});
