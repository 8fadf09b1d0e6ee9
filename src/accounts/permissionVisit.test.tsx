/*
 * Checks when the question about notifications opens, closes and reports back, with the push
 * service and the app state mocked. The hoisted phone object is what the tests steer: they set its
 * state or swap its functions, let pending promises run with settled, then look at prompt and
 * dismissals. The last test renders the sheet itself; the others call the visit directly.
 */
import { act, render } from '@testing-library/react';
import { useEffect } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { PushPermissionState } from '#/backend/services/push';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { NotificationPermissionSheet } from './NotificationPermissionSheet';
import { closedPrompt, type PermissionPrompt, startPermissionVisit } from './permissionVisit';

/**
 * Vitest lifts vi.mock above the imports, so what its factories use has to be hoisted as well.
 */
const phone = vi.hoisted(() => ({
  state: 'request' as PushPermissionState,
  read: async (): Promise<PushPermissionState> => 'request',
  enable: vi.fn(),
  openSettings: vi.fn(),
  // Replaced as soon as a visit subscribes; calling it then acts as a return to the app.
  returnToApp: (): void => undefined,
}));
vi.mock('#/backend/services/push', () => ({
  // Looks up phone.read at each call, so a test can still swap the reader after the module was
  // mocked.
  getPushPermissionState: () => phone.read(),
  enablePushNotifications: phone.enable,
  openPushNotificationSettings: phone.openSettings,
}));
vi.mock('#/platform/appState', () => ({
  subscribeAppActive: (listener: (active: boolean) => void) => {
    phone.returnToApp = () => listener(true);
    return () => undefined;
  },
}));
vi.mock('@react-navigation/native', () => ({
  // There is no navigator here, so mounting counts as getting the focus.
  useFocusEffect: (effect: () => undefined | (() => void)) => useEffect(effect, [effect]),
}));

let prompt: PermissionPrompt;
let dismissals: number;
/**
 * A timer fires only after the promise callbacks already queued, which lets the visit finish
 * reading the state.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

function focus(state: PushPermissionState) {
  phone.state = state;
  return startPermissionVisit(
    (next) => {
      prompt = next;
    },
    () => {
      dismissals += 1;
    },
  );
}

beforeEach(async () => {
  await loadAllTexts();
  prompt = closedPrompt;
  dismissals = 0;
  phone.read = async () => phone.state;
  phone.enable.mockReset().mockImplementation(async () => phone.state);
  phone.openSettings.mockReset().mockResolvedValue(undefined);
});

test.each([
  ['granted', false],
  ['unsupported', false],
  ['request', true],
  ['settings', true],
  ['channel', true],
] as const)('with the permission %j the sheet opens: %j', async (state, visible) => {
  const visit = focus(state);
  await settled();
  expect(prompt.visible).toBe(visible);
  // For granted and unsupported the visit has already dismissed itself, for the others the first
  // call does it; either way onDismiss is counted once.
  visit.dismiss();
  visit.dismiss();
  expect([prompt.visible, dismissals]).toEqual([false, 1]);
});

test('a state that cannot be read asks nothing', async () => {
  phone.read = async () => {
    throw new Error('no answer');
  };
  focus('request');
  await settled();
  expect([prompt.visible, dismissals]).toEqual([false, 1]);
});

test('a refusal leaves the way to the settings, whose permission counts on return', async () => {
  const visit = focus('request');
  await settled();
  // The first call sets loading before it waits, so the second returns at once and the phone is
  // asked a single time.
  await Promise.all([visit.enable(), visit.enable()]);
  expect(phone.enable).toHaveBeenCalledOnce();
  expect(prompt).toMatchObject({ visible: true, message: t('pushPermission.denied') });
  phone.openSettings.mockRejectedValueOnce(new Error('no settings'));
  await visit.openSettings();
  expect(prompt.message).toBe(t('pushPermission.failed'));

  // The failed attempt above was call one. Of these two only the first gets through, which makes
  // 2.
  await Promise.all([visit.openSettings(), visit.openSettings()]);
  expect(phone.openSettings).toHaveBeenCalledTimes(2);
  // The state is still request, so this return neither closes the sheet nor enables anything.
  // After granted, the next return does both, and enable reaches its second call.
  phone.returnToApp();
  await settled();
  expect([prompt.visible, phone.enable.mock.calls.length]).toEqual([true, 1]);
  phone.state = 'granted';
  phone.returnToApp();
  await settled();
  expect([prompt.visible, dismissals, phone.enable.mock.calls.length]).toEqual([false, 1, 2]);
});

test('the sheet stays while the system asks, and hears nothing after it was left', async () => {
  let answer = (_state: PushPermissionState): void => undefined;
  phone.enable.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const visit = focus('request');
  await settled();
  const asked = visit.enable();
  // Has no effect while loading is set, so the sheet stays under the system's own question.
  visit.dismiss();
  expect(prompt).toMatchObject({ visible: true, loading: true });
  visit.end();
  // Comes after end, so the refusal leaves no message and onDismiss is not called.
  answer('request');
  await asked;
  expect([prompt.visible, prompt.message, dismissals]).toEqual([false, '', 0]);
});

test('whoever waits for the answer goes on when nobody is signed in', async () => {
  const onDismiss = vi.fn();
  const sheet = () => <NotificationPermissionSheet onDismiss={onDismiss} />;
  const { rerender } = render(sheet());
  // The second render must not report the dismissal again.
  await act(async () => rerender(sheet()));
  expect(onDismiss).toHaveBeenCalledOnce();
});
