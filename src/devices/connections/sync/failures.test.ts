/*
 * Feeds a table of errors, each with the stage it struck in, through deviceSyncFailure and
 * compares the whole result, so the stage has to come back as it went in.
 */
import { expect, test } from 'vitest';
import { HttpFailure } from '#/backend/http/client';
import { ApiError } from '#/backend/http/errors';
import { BluetoothError } from '#/platform/bluetoothRadio';
import { deviceSyncFailure } from './failures';

const http = (status?: number) =>
  new HttpFailure(
    'x',
    'ERR',
    { method: 'GET', url: '/' },
    status ? ({ status } as never) : undefined,
  );
const full = Object.assign(new Error('write failed'), { code: 'ENOSPC' });

// Sixty characters after the prefix still pass as a code and 61 fall back to the default. A status
// of 302 is told as a network failure, because just 400 to 599 are told by number.
test.each([
  [new Error('GARMIN_CRC'), 'archive', 'GARMIN_CRC'],
  [new Error('garmin_crc'), 'receive', 'DEVICE_SYNC_FAILED'],
  [new Error(`DEVICE_${'A'.repeat(60)}`), 'receive', `DEVICE_${'A'.repeat(60)}`],
  [new Error(`DEVICE_${'A'.repeat(61)}`), 'receive', 'DEVICE_SYNC_FAILED'],
  [http(503), 'processing', 'DEVICE_HTTP_503'],
  [new ApiError('No', '/', { status: 403 }), 'send', 'DEVICE_HTTP_403'],
  [http(302), 'processing', 'DEVICE_NETWORK'],
  [http(), 'archive', 'DEVICE_NETWORK'],
  [Object.assign(new Error('offline'), { code: 'ERR_NETWORK' }), 'send', 'DEVICE_SYNC_FAILED'],
  [full, 'archive', 'DEVICE_STORAGE_ENOSPC'],
  [full, 'receive', 'DEVICE_SYNC_FAILED'],
  [new Error('?'), 'archive', 'DEVICE_STORAGE'],
  [new BluetoothError(133, 'GATT'), 'connect', 'DEVICE_BLE_133'],
  [null, 'connect', 'DEVICE_SYNC_FAILED'],
] as const)('%s while it %ss is told as %s', (error, stage, code) => {
  expect(deviceSyncFailure(error, stage)).toEqual({ code, stage });
});
