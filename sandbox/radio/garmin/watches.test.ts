// @vitest-environment node
import { expect, it } from 'vitest';
import { frameReader, pack, stuffed, unpack } from './messages.ts';
import { decrypt, encrypt } from './xxtea.ts';

const bytes = (hex: string) => Uint8Array.from(Buffer.from(hex, 'hex'));

// The published vectors of the cipher.
it.each([
  ['00000000000000000000000000000000', '0000000000000000', 'ab043705808c5d57'],
  ['0102040810204080fffefcf8f0e0c080', '0000000000000000', 'd1e78be2c746728a'],
  ['9e3779b99b9773e9b979379e6b695156', 'ffffffffffffffff', '67ed0ea8e8973fc5'],
  [
    '31323334353637383930000000000000',
    `${Buffer.from('Hello World! 你好，中国！').toString('hex')}001f000000`,
    Buffer.from('QncB1C0rHQoZ1eRiPM4dsZtRi9pNrp7sqvX76cFXvrrIHXL6', 'base64').toString('hex'),
  ],
])('encrypts with the key %s', (key, plain, secret) => {
  // Both directions are checked against the vector, as a mistake made alike in both would still
  // survive a round trip.
  expect(encrypt(bytes(plain), bytes(key))).toEqual(bytes(secret));
  expect(decrypt(bytes(secret), bytes(key))).toEqual(bytes(plain));
});

it('finds its messages in a stream, wherever it is cut', () => {
  // Each run without zeros is preceded by its length plus one, so 17 becomes 2, 17. Zeros then
  // occur only as borders.
  expect([...stuffed(Uint8Array.of(17, 0, 34))]).toEqual([0, 2, 17, 2, 34, 0]);
  // Lengths around 250 bring a run close to the longest that one byte can count; 600 goes well
  // past it.
  const bodies = [0, 248, 249, 250, 251, 600].map((length) => new Uint8Array(length).fill(7));
  const heard: Uint8Array[] = [];
  const read = frameReader((frame) => heard.push(unpack(frame)?.body ?? new Uint8Array()));
  // Stray bytes before the first border must not be heard as a message.
  read(Uint8Array.of(9, 9));
  const stream = bodies.flatMap((body) => [...stuffed(pack(0x0707, body))]);
  for (const byte of stream) read(Uint8Array.of(byte));
  expect(heard).toEqual(bodies);
  const damaged = pack(5050, Uint8Array.of(1, 41));
  // Changed after packing, so the checksum no longer agrees.
  damaged[5] = 42;
  expect(unpack(damaged)).toBeUndefined();
});
