/*
 * Checks how version texts are packed into numbers and read back, which bundles fit a build, and
 * that the app configuration and the script agree. Most tests feed tables of made-up versions to
 * the functions; the last two read the real configuration.
 */
import { expect, test } from 'vitest';
import { APP_VERSION } from '#/backend/config';
import build from '../../app.config';
import {
  APK_VERSION_NAME,
  decodeOtaVersion,
  encodeAppVersion,
  encodeOtaVersion,
  formatSemVer,
  getVersionBaseline,
  isNewerVersion,
  isOtaBaselineCompatible,
} from './otaVersion';

test.each([
  ['3.14.76', 31476, '3.14'],
  [' 03.014.076\n', 31476, '3.14'],
  ['3.99.99', 39999, '3.99'],
  ['3.14', null, null],
  ['3.14.76.1', null, null],
  ['3.14.76-rc1', null, null],
  ['v3.14.76', null, null],
])('the version text %j packs to %j', (text, packed, baseline) => {
  expect(encodeAppVersion(text)).toBe(packed);
  expect(getVersionBaseline(text)).toBe(baseline);
});

// Below 10000 the minor number takes one digit: 9999 is divided by 1000 and gives 9, 9 and 99,
// while 10000 is divided by 10000 and gives 1, 0 and 0.
test.each([
  [31476, '3.14.76'],
  [10000, '1.0.0'],
  [9999, '9.9.99'],
  [3176, '3.1.76'],
  [0, '0.0.0'],
])('the packed version %i reads as %s', (packed, text) => {
  expect(formatSemVer(decodeOtaVersion(packed))).toBe(text);
});

test('a number that would run into its neighbour is refused', () => {
  const message = 'OTA version supports minor and patch values from 0 to 99';
  expect(() => encodeOtaVersion({ major: 3, minor: 100, patch: 0 })).toThrow(message);
  expect(() => encodeAppVersion('3.14.100')).toThrow(message);
});

// The patch doesn't count: 31480 is 3.14.80 and fits 3.14.76, but 31500 is 3.15.0. A running
// version of two numbers has no baseline, so nothing fits it.
test.each([
  [31480, '3.14.76', true],
  [31500, '3.14.76', false],
  [3176, '3.1.0', true],
  [31480, '3.14', false],
])('the bundle %i in the build %s: fits %s', (packed, running, fits) => {
  expect(isOtaBaselineCompatible(packed, running)).toBe(fits);
});

test('the native build has the version that the script was made for, and its number', () => {
  const number = encodeAppVersion(APK_VERSION_NAME);
  expect(build.version).toBe(APK_VERSION_NAME);
  expect([build.android?.versionCode, Number(build.ios?.buildNumber)]).toEqual([number, number]);
});

test('the script says a version that isn’t older than the build it comes in', () => {
  expect(isNewerVersion(String(build.version), APP_VERSION)).toBe(false);
});
