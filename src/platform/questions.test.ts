import { expect, it, vi } from 'vitest';
import { subscribeAppFront } from './appState';

/** Android takes the app out of front for as long as it asks the user. */
const ask = vi.hoisted(() => async () => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  return { granted: true };
});

vi.mock('expo-location/next', () => ({
  Location: { requestForegroundPermissions: ask },
  LocationAccuracy: {},
}));
vi.mock('expo-notifications', () => ({ requestPermissionsAsync: ask }));
vi.mock('expo-constants', () => ({ default: {} }));
vi.mock('expo', () => ({ requireOptionalNativeModule: () => null }));
vi.mock('expo-audio', () => ({ requestRecordingPermissionsAsync: ask }));

it.each([
  ['the place', async () => (await import('./locationAccess.ts')).askLocationAccess()],
  [
    'notifications',
    async () => (await import('./notificationPermission.ts')).askNotificationPermission(),
  ],
  ['the microphone', async () => (await import('./audioRecorder.ts')).askMicrophone()],
])('the answer to a question about %s is no return to the app', async (_, question) => {
  const returned = vi.fn();
  const stop = subscribeAppFront(returned);
  await question();
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
  expect(returned).not.toHaveBeenCalled();
  stop();
});
