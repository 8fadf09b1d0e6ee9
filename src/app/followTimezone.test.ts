import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { holdRestart, provideRecordingStatus } from '#/backend/services/restartHolds';
import { deviceTimezone } from '#/platform/device';
import { noteWayIn } from '#/platform/wayIn';
import { followTimezone } from './followTimezone';

const phone = vi.hoisted(() => ({
  zone: 'Asia/Tehran',
  restart: vi.fn(async () => undefined),
  comeBack: (): void => undefined,
  isSheetOpen: false,
}));
vi.mock('expo-localization', () => ({ getCalendars: () => [{ timeZone: phone.zone }] }));
// Tests otherwise get the browser's form of a module.
vi.mock('#/platform/device', () => import('#/platform/device.ts'));
vi.mock('#/design/sheets/AppModal', () => ({ isAppModalOpen: () => phone.isSheetOpen }));
vi.mock('#/platform/restart', () => ({ restartApp: phone.restart }));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => true,
  subscribeAppFront: (listener: () => void) => {
    phone.comeBack = listener;
    return () => undefined;
  },
}));

let stop: () => void;
beforeEach(() => {
  vi.useFakeTimers();
  phone.zone = 'Asia/Tehran';
  phone.restart.mockClear();
  stop = followTimezone();
});
afterEach(() => {
  stop();
  vi.useRealTimers();
});

/** How often the app has started anew after it. */
function comeBack(): number {
  phone.comeBack();
  vi.advanceTimersByTime(1000);
  return phone.restart.mock.calls.length;
}

it('starts anew after a flight, and goes by the zone of its start until then', () => {
  expect(comeBack()).toBe(0);
  phone.zone = 'Europe/Berlin';
  expect(deviceTimezone()).toBe('Asia/Tehran');
  expect(comeBack()).toBe(1);
});

it('has a new window start anew as well, in which a script from before the flight goes on', () => {
  stop();
  phone.zone = 'Europe/Berlin';
  stop = followTimezone();
  vi.advanceTimersByTime(1000);
  expect(phone.restart).toHaveBeenCalledOnce();
});

it.each([
  ['something typed', holdRestart],
  [
    'a sheet, whose frame iPhones might keep over the new start,',
    () => {
      phone.isSheetOpen = true;
      return () => {
        phone.isSheetOpen = false;
      };
    },
  ],
  [
    'a ride',
    () => {
      provideRecordingStatus(() => 'paused');
      return () => provideRecordingStatus(() => 'idle');
    },
  ],
  [
    'the way to what a notification is about',
    () => {
      // It is told after the return.
      setTimeout(noteWayIn, 100);
      return () => void vi.advanceTimersByTime(60_000);
    },
  ],
])('leaves %s alone until the next return', (_, begin) => {
  phone.zone = 'Europe/Berlin';
  const end = begin();
  expect(comeBack()).toBe(0);
  end();
  expect(comeBack()).toBe(1);
});
