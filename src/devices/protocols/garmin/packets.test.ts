/*
 * Checks how packets are built and taken apart, with the checksum held against a known value for
 * the digits 1 to 9.
 */
import { expect, it } from 'vitest';
import { garminCrc, garminReply, gfdiPacket, parseGfdi } from './packets';

const ascii = (text: string) => new TextEncoder().encode(text);

it('computes the published checksum, also in parts', () => {
  expect(garminCrc(ascii('123456789'))).toBe(0xbb3d);
  // The checksum of the first part is the starting value for the second.
  expect(garminCrc(ascii('56789'), garminCrc(ascii('1234')))).toBe(0xbb3d);
});

it('writes packets that say their length and number', () => {
  const packet = gfdiPacket(5050, [1, 41]);
  // The length counts the whole packet: 2 bytes of body and 6 around it make 8.
  expect([...packet.subarray(0, 6)]).toEqual([8, 0, 5050 & 255, 5050 >> 8, 1, 41]);
  expect(parseGfdi(packet)).toEqual({ id: 5050, body: Uint8Array.of(1, 41) });
  expect(parseGfdi(garminReply(5009, [7], 2))).toEqual({
    id: 5000,
    body: Uint8Array.of(5009 & 255, 5009 >> 8, 2, 7),
  });
});

it('refuses damaged packets', () => {
  const packet = gfdiPacket(5050, [1, 41]);
  // Changes a byte of the body and leaves the length right, so only the checksum can tell.
  expect(() => parseGfdi(packet.slice().fill(3, 4, 5))).toThrow('GARMIN_CRC');
  expect(() => parseGfdi(packet.slice().fill(9, 0, 1))).toThrow('GARMIN_LENGTH');
  // The length is true to itself here, but 4 bytes cannot hold the envelope.
  expect(() => parseGfdi(Uint8Array.of(4, 0, 0, 0))).toThrow('GARMIN_LENGTH');
});
