import { hexToBytes } from '@noble/hashes/utils.js';
import { expect, it } from 'vitest';
import { garminConfirm } from './confirm';
import { garminXxtea } from './xxtea';

it.each([
  ['0102040810204080fffefcf8f0e0c080', '0000000000000000', 'd1e78be2c746728a'],
  ['9e3779b99b9773e9b979379e6b695156', 'ffffffffffffffff', '67ed0ea8e8973fc5'],
  ['9e3779b99b9773e9b979379e6b695156', '157c13a850ba5e57306d7791', '579016d143ed6247ac6710dd'],
  [
    '9e3779b99b9773e9b979379e6b695156',
    '0102040810204080fffefcf8f0e0c080',
    '01b815fd2e4894d13555da434c9d868a',
  ],
])('agrees with the published examples under %s', (keyText, plainText, sealedText) => {
  const [key, plain, sealed] = [keyText, plainText, sealedText].map(hexToBytes) as [
    Uint8Array,
    Uint8Array,
    Uint8Array,
  ];
  expect(garminXxtea(plain, key)).toEqual(sealed);
  expect(garminXxtea(sealed, key, true)).toEqual(plain);
});

it('refuses data and keys that it cannot divide into words', () => {
  for (const [data, key] of [
    [4, 16],
    [10, 16],
    [8, 15],
  ] as const) {
    expect(() => garminXxtea(new Uint8Array(data), new Uint8Array(key))).toThrow(
      'GARMIN_AUTH_LENGTH',
    );
  }
});

it('binds a random value to the key and to the address, its last octet first', () => {
  const random = Uint8Array.from({ length: 16 }, (_, at) => at + 1);
  const key = new Uint8Array(16).fill(9);
  const mixed = garminXxtea(random, key);
  for (let at = 0; at < 16; at += 1) mixed[at] = (mixed[at] as number) ^ (at + 1);
  [0xf6, 0xe5, 0xd4, 0xc3, 0xb2, 0xa1].forEach((octet, at) => {
    mixed[at] = (mixed[at] as number) ^ octet;
  });
  const expected = garminXxtea(mixed, key);
  expect(garminConfirm(random, key, 'A1:B2:C3:D4:E5:F6')).toEqual(expected);
  expect(garminConfirm(random, key, 'a1:b2:c3:d4:e5:f6')).toEqual(expected);
  expect(() => garminConfirm(random, key, 'A1:B2:C3:D4:E5')).toThrow('GARMIN_AUTH_ADDRESS');
});
