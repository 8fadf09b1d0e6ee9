import { expect, it, vi } from 'vitest';
import { deletePushToken } from './pushMessages.ts';

const phone = vi.hoisted(() => ({ name: '', messaging: null as object | null, ends: [''] }));
vi.mock('expo-notifications', () => ({
  setNotificationHandler: () => undefined,
  unregisterForNotificationsAsync: async () => void phone.ends.push('the system'),
}));
vi.mock('expo-task-manager', () => ({}));
vi.mock('./device', () => ({
  get platformName() {
    return phone.name;
  },
}));
vi.mock('./nativeModules', () => ({ ownNativeModule: () => phone.messaging }));

const service = { deleteToken: async () => void phone.ends.push('the service') };
it.each([
  ['Android', 'android', null, 'the system'],
  ['an iPhone', 'ios', service, 'the service'],
  ['an iPhone whose build lacks the messaging service', 'ios', null, 'the system'],
])('ends the messages to %s', async (_, name, messaging, end) => {
  Object.assign(phone, { name, messaging, ends: [] });
  await deletePushToken();
  expect(phone.ends).toEqual([end]);
});
