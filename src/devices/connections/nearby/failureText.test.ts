/*
 * Checks which explanation a failure code leads to. The table covers single codes for one device
 * kind; the two tests after it show that the same code can read differently for another kind or
 * another action. Expected texts are looked up through the same translations, so new wording
 * doesn't break them.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t, textFor } from '#/locale/translate';
import { failureText } from './failureText';

beforeAll(loadAllTexts);

test.each([
  ['GARMIN_CLASSIC_NATIVE_REQUIRED', 'garminConnection'],
  ['GARMIN_AUTH_PIN_REQUIRED', 'garminConnection'],
  ['GARMIN_AUTH_NATIVE_REQUIRED', 'garminVersion'],
  ['GARMIN_FILE_ACCESS_UNSUPPORTED', 'garminTransfer'],
  ['GARMIN_WORKOUT_OWNER', 'garminWorkout'],
  ['DEVICE_PERMISSION', 'permission'],
  ['permission', 'permission'],
  ['bluetooth', 'bluetooth'],
  ['location', 'location'],
  ['IGP_WORKOUT_UNSUPPORTED', 'workoutUnsupported'],
  ['IGP_WORKOUT_REJECTED', 'workout'],
  ['IGP_FIT_CRC', 'file'],
  ['DEVICE_STORAGE_ENOSPC', 'storageFull'],
  ['DEVICE_STORAGE_EACCES', 'storage'],
  ['DEVICE_HTTP_413', 'refused'],
  ['DEVICE_HTTP_503', 'upload'],
  ['DEVICE_DISCONNECTED', 'other'],
  ['RING_SYNC', 'other'],
])('%s is explained as %s', (code, text) => {
  // The kind is `igp` in every row, even for codes that start with `GARMIN_`, so those are told
  // apart by the code itself.
  expect(failureText(code, 'igp')).toBe(textFor(`nearby.error.${text}`));
});

test('a watch that hangs up may want to be paired', () => {
  const text = t('nearby.error.garminConnection');
  // For `igp` the same code gives the general text `other`.
  expect(failureText('DEVICE_DISCONNECTED', 'garmin')).toBe(text);
});

test('planned workouts that the server keeps back are no failed upload', () => {
  const text = t('nearby.error.workout');
  // The table expects `upload` for this code; the third argument, `send`, changes that to the
  // workout text.
  expect(failureText('DEVICE_HTTP_503', 'garmin', 'send')).toBe(text);
});
