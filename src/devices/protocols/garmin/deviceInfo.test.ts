/*
 * Checks the introductions of watch and phone byte by byte: reading a full one, refusing a short
 * one, and reading the phone's own with the same parser.
 */
import { expect, it } from 'vitest';
import { garminIdentityReply, garminInfo } from './deviceInfo';
import { parseGfdi } from './packets';

const text = (value: string) => [value.length, ...new TextEncoder().encode(value)];
/**
 * Little-endian numbers: 0x10, 0x0c is product 0x0c10, 0xfd, 8 is 2301 for firmware 23.01, and 0,
 * 2 is a packet size of 512.
 */
const fixed = [150, 0, 0x10, 0x0c, 0x78, 0x56, 0x34, 0x12, 0xfd, 8, 0, 2];
const texts = [...text('Forerunner'), ...text('x'), ...text('FR 255')];
const read = (...tail: number[]) => garminInfo(Uint8Array.from([...fixed, ...texts, ...tail]));

it('reads how a device introduces itself', () => {
  const known = {
    protocol: 150,
    product: 0x0c10,
    unit: 0x12345678,
    firmware: '23.01',
    maxPacketSize: 512,
    name: 'Forerunner',
    model: 'FR 255',
  };
  expect(read()).toEqual(known);
  // Without the flag 1 the bytes that follow are not taken for addresses.
  expect(read(2, 9, 9)).toEqual(known);
  expect(read(1, ...new Array(6).fill(0), ...new Array(6).fill(255))).toEqual(known);
  // Each address arrives with its last octet first, and the surplus 99 is ignored.
  expect(read(1, 6, 5, 4, 3, 2, 0xa1, 1, 2, 3, 4, 5, 6, 99)).toEqual({
    ...known,
    bleAddress: 'A1:02:03:04:05:06',
    classicAddress: '06:05:04:03:02:01',
  });
});

it('refuses an introduction that is cut off', () => {
  const whole = [...fixed, ...texts];
  // Too short overall, the last text one byte short, and eleven bytes where two addresses need
  // twelve.
  for (const body of [whole.slice(0, 14), whole.slice(0, -1), [...whole, 1, ...fixed.slice(1)]]) {
    expect(() => garminInfo(Uint8Array.from(body))).toThrow('GARMIN_DEVICE_INFO');
  }
});

it('introduces the phone in the same form', () => {
  const { body } = parseGfdi(garminIdentityReply(150));
  expect([...body.subarray(0, 3)]).toEqual([5024 & 255, 5024 >> 8, 0]);
  // Drops the three bytes of the reply in front and the closing flag.
  expect(garminInfo(body.subarray(3, -1))).toMatchObject({
    unit: 3_297_110,
    firmware: '1.00',
    maxPacketSize: 4096,
    name: 'XELTO',
    model: 'Mobile',
  });
  expect(body.at(-1)).toBe(1);
  expect(parseGfdi(garminIdentityReply(200)).body.at(-1)).toBe(0);
});
