import { expect, test } from 'vitest';
import type { SensorScanResult } from '#/devices/protocols/sensors/BleManagerService';
import { sensorSignal, updateScannedSensor, withPaired } from './sensorLists';

test.each([
  [-60, 4, -60],
  [-60.4, 3, -60],
  [-75, 3, -75],
  [-85, 2, -85],
  [-86, 1, -86],
  [-128, 0, undefined],
  [21, 0, undefined],
  [null, 0, undefined],
])('a signal of %s has %d bars', (measured, bars, rssi) => {
  expect(sensorSignal(measured)).toEqual(rssi === undefined ? { bars } : { bars, rssi });
});

test('devices keep their place and their kind while a search goes on', () => {
  const seen = (id: string, rssi: number, suggestedType?: 'hr' | 'power') =>
    ({ device: { id, rssi }, suggestedType }) as SensorScanResult;
  const first = [seen('a', -50, 'hr'), seen('b', -60, 'power')];
  const list = updateScannedSensor(first, seen('a', -70));
  expect(list).toEqual([seen('a', -70, 'hr'), first[1]]);
  expect(updateScannedSensor(list, seen('c', -80))).toHaveLength(3);
});

test('there is one sensor of each kind, and no device serves as two', () => {
  const old = { id: 'old', name: 'Old', type: 'power' as const };
  const strap = { id: 'strap', name: 'Strap', type: 'hr' as const };
  expect(withPaired([old, strap], { id: 'new', name: null }, 'power')).toEqual([
    strap,
    { id: 'new', name: 'new', type: 'power' },
  ]);
  const [only] = withPaired([{ ...strap, id: 'wheel' }], { id: 'wheel', name: 'W' }, 'speed');
  expect(only).toEqual({ id: 'wheel', name: 'W', type: 'speed' });
});
