import { beforeEach, expect, it, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  location: 'precise',
  bluetooth: true,
  active: true,
  locationOn: true,
  /** Of the service: whether nothing is left to begin. */
  whole: true,
  /** The texts of what was shown, and the ends of the service. */
  shown: [] as string[],
}));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  platformName: 'android',
  androidApiLevel: 34,
}));
vi.mock('#/platform/appState', () => ({ isAppActive: () => phone.active }));
vi.mock('#/platform/locationAccess', () => ({ locationAccess: async () => phone.location }));
vi.mock('#/platform/bluetooth', () => ({ isBluetoothAllowed: async () => phone.bluetooth }));
vi.mock('#/platform/foregroundService', () => ({
  canFollow: async () => phone.locationOn,
  async showForegroundService({ body }: { body: string }, types: string[]) {
    phone.shown.push(`${types.join('+')} ${body}`);
    return { kept: true, whole: phone.whole };
  },
  stopForegroundService: async () => void phone.shown.push('end'),
}));
vi.mock('#/locale/translate', async (original) => ({
  ...(await original<object>()),
  t: (_: string, values?: { p0: string }) => values?.p0 ?? '',
}));

const {
  completeForegroundService,
  startForegroundService,
  stopForegroundService,
  updateForegroundNotification,
} = await import('./foregroundService');

beforeEach(async () => {
  await stopForegroundService();
  Object.assign(phone, { location: 'precise', bluetooth: true, whole: true, shown: [] });
});

it('tells how long the recording has run, once for each time', async () => {
  phone.bluetooth = false;
  await updateForegroundNotification(5);
  await startForegroundService();
  for (const seconds of [10, 10, 3599, 3600]) await updateForegroundNotification(seconds);
  await stopForegroundService();
  await updateForegroundNotification(3610);
  expect(phone.shown.join()).toBe(
    'location 00:00,location 00:10,location 59:59,location 60:00,end',
  );
});

it.each([
  ['location', { location: 'refused' }, 'Location permission is required'],
  ['connectedDevice', { bluetooth: false }, 'Bluetooth permission is required'],
] as const)('refuses without the permission: %s', async (type, lacks, reason) => {
  Object.assign(phone, lacks);
  await expect(startForegroundService(0, type)).rejects.toThrow(reason);
  expect(phone.shown).toEqual([]);
});

it('has the rest of the service begin once location is on and the app in front', async () => {
  Object.assign(phone, { whole: false, locationOn: false });
  await startForegroundService();
  await completeForegroundService(1);
  Object.assign(phone, { active: false, locationOn: true });
  await completeForegroundService(2);
  Object.assign(phone, { active: true, whole: true });
  // Android may take seconds to begin it.
  await Promise.all([completeForegroundService(3), completeForegroundService(4)]);
  await completeForegroundService(5);
  expect(phone.shown).toEqual(['location+connectedDevice 00:00', 'location+connectedDevice 00:03']);
});

it('leaves nothing behind when it is stopped before it has started', async () => {
  const start = startForegroundService();
  await Promise.all([
    expect(start).rejects.toThrow('Recording service start was cancelled'),
    stopForegroundService(),
  ]);
  expect(phone.shown).toEqual(['end']);
});
