/*
 * Checks the frame format without a radio: the questions as exact bytes, the list decoder, the
 * stream that cuts frames out of incoming bytes, and the file decoder. Frames come from the
 * fixture, which has its own checksum code, so the app's code is not measured against itself. Bad
 * input must fail with a particular code, and the stream must still work afterwards.
 */
import { expect, it } from 'vitest';
import { fitFile } from '../fit/fit.fixture';
import { decodeIgpFile } from './file';
import { decodeIgpList, igpFileRequest, igpListRequest } from './fileList';
import { crc8, igpCommand, igpFields } from './frame';
import { ackFrame, dataFrame, fileFrame, hex, listPayload } from './frames.fixture';
import { IgpStream } from './stream';

it('writes what the devices expect', () => {
  // 0xA1 is the published check value of CRC-8/MAXIM for these nine digits.
  expect(crc8(new TextEncoder().encode('123456789'))).toBe(0xa1);
  expect(igpListRequest()).toEqual(
    hex('01 06 FF 55 01 FF FF 00 04 7F 01 FF FF FF FF FF FF FF FF 91 08 06 10 01'),
  );
  expect(igpFileRequest(1_000_000_000)).toEqual(
    hex(
      '01 06 FF 55 03 FF FF 00 0C 1C 01 FF FF FF FF FF FF FF FF 8C 08 06 10 03 1A 06 08 80 94 EB DC 03',
    ),
  );
  // Both values are one past the limit: times take 32 bits, and payload lengths the 16 bits they
  // have in the header.
  expect(() => igpFileRequest(2 ** 32)).toThrow('IGP_INTEGER');
  expect(() => igpCommand(1, 1, new Uint8Array(65_536))).toThrow('IGP_LENGTH');
});

// In order: a varint that doesn't end within ten bytes, one that ends but is too large for an
// exact number, field id 0, a lone tag with nothing behind it, and a field that promises two bytes
// but has one.
it.each([
  ['80 80 80 80 80 80 80 80 80 80', 'IGP_VARINT'],
  ['80 80 80 80 80 80 80 80 80 01', 'IGP_INTEGER'],
  ['00', 'IGP_TAG'],
  ['0B', 'IGP_TRUNCATED'],
  ['0A 02 01', 'IGP_TRUNCATED'],
])('refuses the field %s', (bytes, code) => {
  expect(() => igpFields(hex(bytes))).toThrow(code);
});

const listed = (payload: Iterable<number>) => {
  const { items, compatibilityTail } = decodeIgpList(Uint8Array.from(payload));
  return { sizes: items.map(({ timestamp, size }) => [timestamp, size]), compatibilityTail };
};

it('lists activities from the newest on', () => {
  const payload = Uint8Array.from(listPayload([10, 500], [1_000_000_000, 14], [10, 500]));
  expect(decodeIgpList(payload).items).toEqual([
    {
      timestamp: 1_000_000_000,
      size: 14,
      filename: 'igpsport-1000000000.fit',
      startedAt: '2021-09-08T01:46:40.000Z',
    },
    {
      timestamp: 10,
      size: 500,
      filename: 'igpsport-10.fit',
      startedAt: '1989-12-31T00:00:10.000Z',
    },
  ]);
  expect(listed(listPayload()).sizes).toEqual([]);
});

it('leaves out only what cannot be fetched', () => {
  // In order: an empty file, no time, one byte below the smallest size, one byte above 20 MiB, and
  // two sizes for time 4, of which the first is kept.
  const odd: [number, number][] = [
    [1, 0],
    [0, 100],
    [2, 13],
    [3, 20_971_521],
    [4, 100],
    [4, 200],
  ];
  expect(listed(listPayload(...odd, [5, 300])).sizes).toEqual([
    [5, 300],
    [4, 100],
  ]);
});

it('takes the odd end of some lists for an end, and nothing else', () => {
  const tail = hex('1A 0A 1A 0A 1A 0A 1A 0A 1A 0A 1A');
  const whole = listPayload([7, 100]);
  expect(listed([...whole, ...tail])).toEqual({ sizes: [[7, 100]], compatibilityTail: true });
  // Without an entry before it, the tail is read as a field and fails. So does a tail that lacks
  // its first byte.
  expect(() => listed([...listPayload(), ...tail])).toThrow('IGP_TRUNCATED');
  expect(() => listed([...whole, ...tail.slice(1)])).toThrow('IGP_TRUNCATED');
  expect(() => listed([8, 6, 16, 1])).toThrow('IGP_LIST_TYPE');
  // The entry holds bytes, though empty ones, where its time should be a number.
  expect(() => listed([8, 6, 16, 2, 26, 2, 10, 0])).toThrow('IGP_LIST_RECORD');
});

it('finds the frames in any pieces', async () => {
  const file = fitFile([1, 2, 3]);
  const frames = [dataFrame(6, 2, listPayload()), ackFrame(6, 1), fileFrame(7, file)];
  const bytes = frames.flatMap((frame) => [...frame]);
  // Single bytes, one byte less than a header, exactly a header, pieces that straddle the frames,
  // and everything at once.
  for (const size of [1, 19, 20, 33, bytes.length]) {
    const stream = new IgpStream();
    const found: Uint8Array[] = [];
    for (let at = 0; at < bytes.length; at += size) {
      found.push(...stream.push(Uint8Array.from(bytes.slice(at, at + size))));
    }
    expect(found).toEqual(frames);
    expect(stream.receivedBytes).toBe(0);
  }
  expect(await decodeIgpFile(fileFrame(7, file), 7)).toEqual(file);
});

const changed = (frame: Uint8Array, at: number, ...bytes: number[]) => {
  const copy = frame.slice();
  copy.set(bytes, at);
  return copy;
};
const file = fileFrame(7, fitFile([]));

// Each case breaks one check. The description claims 0x1388, or 5000 bytes, where 4096 are
// allowed, and is refused with just its length there. The last frame announces 13 bytes, one too
// few for a FIT file.
it.each([
  ['noise', new Uint8Array(20).fill(9), 'IGP_HEADER'],
  ['a changed header', changed(dataFrame(6, 2, []), 4, 9), 'IGP_HEADER_CRC'],
  ['a changed payload', changed(dataFrame(6, 2, [1]), 20, 2), 'IGP_PAYLOAD_CRC'],
  ['too long a description', changed(file, 20, 0, 0, 0x13, 0x88).slice(0, 24), 'IGP_META_LENGTH'],
  ['too short a file', fileFrame(7, [], 13), 'IGP_FILE_SIZE'],
])('refuses %s and reads on afresh', (_, bytes, code) => {
  // The same stream must take a good frame right after the failure, so nothing of the bad bytes
  // may stay behind.
  const stream = new IgpStream();
  expect(() => stream.push(bytes)).toThrow(code);
  expect(stream.push(file)).toEqual([file]);
});

// The first frame has the right command and step but the plain marker. The last one is whole and
// valid, but about time 8 where 7 was asked for.
it.each([
  ['another frame', dataFrame(6, 4, []), 'IGP_FILE_TYPE'],
  ['half a frame', file.slice(0, 22), 'IGP_TRUNCATED'],
  ['a file cut short', file.slice(0, -1), 'IGP_FILE_SIZE'],
  ['a damaged file', changed(file, file.length - 1, 1), 'IGP_FIT_CRC'],
  ['another activity', fileFrame(8, fitFile([])), 'IGP_FILE_ID'],
])('takes no file from %s', async (_, frame, code) => {
  await expect(decodeIgpFile(frame, 7)).rejects.toThrow(code);
});
