import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { BleSingleton } from '#/devices/protocols/sensors/BleManagerService';
import { textFor } from '#/locale/translate';
import { BluetoothError, BluetoothFailure } from '#/platform/bluetoothRadio';
import { plugRadio } from '#/platform/radio.fixture';
import { createAir } from '../../../sandbox/radio/air';
import { useSensorScan } from './useSensorScan';

const phone = vi.hoisted(() => ({ openSettings: vi.fn(async () => undefined) }));
vi.mock('#/platform/links', async (original) => ({
  ...(await original<object>()),
  openAppSettings: phone.openSettings,
}));

it.each([
  [BluetoothFailure.placeOff, 'sensorPair.locationOff'],
  [BluetoothFailure.unsupported, 'native.n1d4be03936a5'],
])('says why a search has failed, by the code %i', async (code, text) => {
  const said: string[] = [];
  vi.stubGlobal('alert', (message: string) => said.push(message));
  vi.stubGlobal('confirm', (message: string) => said.push(message));
  plugRadio({
    ...createAir([]),
    scan(_services, _repeats, _found, failed) {
      queueMicrotask(() => failed(new BluetoothError(code, 'Refused')));
      return () => undefined;
    },
  });
  const { result } = renderHook(useSensorScan);
  await act(async () => result.current.scan());
  await vi.waitFor(() => expect(said).toEqual([expect.stringContaining(textFor(text))]));
  expect(result.current.scanning).toBe(false);
});

it('leads who has refused Bluetooth to the settings', async () => {
  vi.spyOn(BleSingleton, 'requestPermissions').mockResolvedValue(false);
  vi.stubGlobal('confirm', () => true);
  const { result } = renderHook(useSensorScan);
  await act(async () => result.current.scan());
  expect(phone.openSettings).toHaveBeenCalledOnce();
  expect(result.current.scanning).toBe(false);
});
