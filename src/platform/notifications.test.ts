import { expect, it, vi } from 'vitest';
import * as notifications from './notifications.ts';

/** What the phone's own notification service does. */
const system = vi.hoisted(() => ({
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
  notifications.onBackgroundNotificationEvent(background);
  const stop = notifications.subscribeNotificationPresses(inApp);
  system.press(launch);
  expect(background.mock.calls).toEqual([[{ data: { id: 'launch' } }]]);

  system.press(response('next'));
  expect(inApp.mock.calls).toEqual([[{ data: { id: 'next' } }]]);
  stop();
  system.press(response('later'));
  expect(background).toHaveBeenCalledTimes(2);
});
