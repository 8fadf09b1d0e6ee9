/*
 * Checks how typed text and server values become the local form of a mobile number, eleven digits
 * from 09.
 */
import { expect, test } from 'vitest';
import { localMobile, typedMobile } from './mobileNumber';

test.each([
  ['۰۹۱۲ ۳۴۵ ۶۷۸۹', '09123456789'],
  ['(0912) 345-6789', '09123456789'],
  ['0912345678901', '09123456789'],
  ['+98 912 345 6789', '09123456789'],
  ['00989123456789', '09123456789'],
  ['٩٨٩١٢٣٤٥٦٧٨٩', '09123456789'],
  ['+98 (0)912 345 6789', '09123456789'],
  ['0912', '0912'],
])('the typed number %j is %j', (text, number) => {
  expect(typedMobile(text)).toBe(number);
});

// Each key goes through the field's previous result, so a half-typed country prefix must survive
// until the number is whole.
test.each(['09123456789', '+989123456789', '0098 912 345 6789'])(
  '%s arrives whole when it is typed key by key',
  (text) => {
    const typed = [...text].reduce((field, key) => typedMobile(field + key), '');
    expect(typed).toBe('09123456789');
  },
);

// A plain number has lost its leading zero; another country's number or null gives undefined.
test.each([
  ['+98 912 345 6789', '09123456789'],
  ['00989123456789', '09123456789'],
  [9123456789, '09123456789'],
  ['09123456789', '09123456789'],
  ['+44 7911 123456', undefined],
  [null, undefined],
])('the server calls a user %j, the app %j', (number, local) => {
  expect(localMobile(number)).toBe(local);
});
