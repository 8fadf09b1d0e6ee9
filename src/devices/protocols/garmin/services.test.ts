/*
 * Checks that a scanned device is recognised by its name, by an offered service or by its
 * manufacturer data, with the other two saying nothing.
 */
import { expect, it } from 'vitest';
import { isGarminCandidate } from './services';

it.each([
  ['Forerunner 255', true],
  ['BLE_Edge 1040', true],
  ['fēnix 7', true],
  [' VÍVOACTIVE5', true],
  ['My Garmin-watch', true],
  ['Garmingo', false],
  ['Edgewalker', false],
  ['My Edge', false],
  [null, false],
])('knows by the name %s whether it is a watch: %s', (name, known) => {
  expect(isGarminCandidate(name)).toBe(known);
});

it('knows a watch without a name by its services and its maker', () => {
  expect(isGarminCandidate('x', ['180D', '0000FE1F-0000-1000-8000-00805F9B34FB'])).toBe(true);
  expect(isGarminCandidate('x', ['6A4E2800-667B-11E3-949A-0800200C9A66'])).toBe(true);
  expect(isGarminCandidate('x', ['180d'])).toBe(false);
  // Bytes 0x87 0x00 encode to "hwA=", and a third byte moves the last of these letters no further
  // than D. 0x87 0x01 gives "hwE=", 0x87 alone "hw==".
  expect(isGarminCandidate('x', null, btoa('\x87\0'))).toBe(true);
  expect(isGarminCandidate('x', null, btoa('\x87\0\xff\x01'))).toBe(true);
  expect(isGarminCandidate('x', null, btoa('\x87\x01'))).toBe(false);
  expect(isGarminCandidate('x', null, btoa('\x87'))).toBe(false);
});
