/*
 * Checks which devices the home shows for an athlete, which of their readings count, and how names
 * and hours are written. The builders make sound readings and connected devices, and each case
 * changes just what it is about. The current time is passed in, so the ages of readings stay
 * fixed.
 */
import { expect, it } from 'vitest';
import type { HealthReading, LinkedDevice } from '#/backend/types';
import { deviceSleepValue, homeDeviceName, homeDeviceState, withRing } from './homeDevices';

const NOW = new Date('2026-05-14T09:00:00').getTime();
const sleep = (change: HealthReading = {}): HealthReading => ({
  value: 7.5,
  unit: 'h',
  recorded_at: '2026-05-14 06:30:00',
  ...change,
});
/**
 * Builds on `sleep` and so shares its time, unless a case gives another.
 */
const hrv = (change: HealthReading = {}) =>
  sleep({ value: 42, unit: 'ms', measurement_type: 'RMSSD', ...change });
const device = (provider: string, readings: Partial<LinkedDevice> = {}): LinkedDevice => ({
  provider,
  connected: true,
  ...readings,
});
/**
 * The list belongs to user 3, the athlete asked for, so ownership doesn't interfere with these
 * cases.
 */
const stateOf = (recovery: LinkedDevice[], flags = {}) =>
  homeDeviceState({ user_id: 3, cycling: [device('coros')], recovery }, 3, flags, NOW);

// In the last case the sleep lies in the future, and the other reading is 15 days and 2.5 hours
// old, just beyond the 14 days allowed.
it.each([
  ['fresh ones', sleep(), hrv(), 7.5, 42],
  ['what can be no night', sleep({ value: 25 }), hrv({ value: 0 }), undefined, undefined],
  ['texts and other units', sleep({ value: '7' }), hrv({ unit: 's' }), undefined, undefined],
  ['an unknown measure', null, hrv({ measurement_type: null }), undefined, undefined],
  [
    'tomorrow and two weeks ago',
    sleep({ recorded_at: '2026-05-15 06:30:00' }),
    hrv({ recorded_at: '2026-04-29 06:30:00' }),
    undefined,
    undefined,
  ],
])('takes of readings only %s', (_, night, variability, hours, milliseconds) => {
  const { recovery } = stateOf([device('whoop', { sleep: night, hrv: variability })]);
  // The device stays even when both its readings are refused.
  expect(recovery?.provider).toBe('whoop');
  expect([recovery?.sleep?.value, recovery?.hrv?.value]).toEqual([hours, milliseconds]);
});

// WHOOP comes first in the list, yet Oura's reading is a day newer and wins. The flag '0' then
// rules Oura out although its entry says connected.
it('asks the source that was heard of last', () => {
  const older = device('whoop', { sleep: sleep({ recorded_at: '2026-05-13 06:00:00' }) });
  expect(stateOf([older, device('oura', { hrv: hrv() })]).recovery?.provider).toBe('oura');
  expect(stateOf([older, device('oura', { hrv: hrv() })], { oura: '0' }).recovery?.provider).toBe(
    'whoop',
  );
});

it('shows nobody the devices of somebody else', () => {
  const devices = { cycling: [device('garmin')], recovery: [device('whoop')] };
  expect(homeDeviceState({ ...devices, user_id: 4 }, 3, {}, NOW)).toEqual({ cycling: [] });
  // A list that names no user is treated like one of somebody else.
  expect(homeDeviceState(devices, 3, {}, NOW)).toEqual({ cycling: [] });
});

// Flags come in several forms: true and 1 count as linked, false and '0' don't.
it('knows linked accounts without the server’s list', () => {
  const flags = { garmin: true, whoop: 1, oura: false, wahoo: '0' };
  const { cycling, recovery } = homeDeviceState(null, 3, flags, NOW);
  expect(cycling.map(homeDeviceName)).toEqual(['Garmin']);
  expect(recovery?.provider).toBe('whoop');
});

// The ring replaces a silent WHOOP if it has a sleep reading of its own, but not one that has told
// something. Where there is no source at all, even a ring without readings is taken.
it('lets the own ring speak where all else is silent', () => {
  const ring = { provider: 'ring', sleep: { value: 8, recorded_at: '2026-05-14T06:00:00Z' } };
  expect(withRing(stateOf([device('whoop')]), ring).recovery).toBe(ring);
  expect(withRing(stateOf([device('whoop')]), { provider: 'ring' }).recovery?.provider).toBe(
    'whoop',
  );
  expect(withRing(stateOf([device('whoop', { hrv: hrv() })]), ring).recovery?.provider).toBe(
    'whoop',
  );
  expect(withRing(stateOf([]), { provider: 'ring' }).recovery?.provider).toBe('ring');
});

it('writes names and hours', () => {
  expect(homeDeviceName({ provider: 'apple', device_name: '  ' })).toBe('Apple Watch');
  // The name of an inherited object property must not be found among the known names.
  expect(homeDeviceName({ provider: 'constructor' })).toBe('constructor');
  // 7.999 hours are 479.94 minutes, rounded to 480 before they are split, so the result is 8:00
  // and not 7:60.
  expect([7.5, 7.999].map(deviceSleepValue)).toEqual(['7:30', '8:00']);
});
