// @vitest-environment node
import { expect, it } from 'vitest';
import { createCentral } from '../../../src/platform/bluetoothCentral';
import { readFit, workoutFile } from '../../data/fit.ts';
import { createAir } from '../air.ts';
import { joined, numberOf, readMessage, writeMessage } from '../protobuf.ts';
import { rideFile } from '../rides.ts';
import type { IgpComputer } from './computer.ts';
import { crc8, frame } from './frames.ts';
import { olderBikeComputer } from './splitFrames.ts';
import { bikeComputer } from './wholeFrames.ts';

/**
 * Takes bytes parted by single spaces, unlike a plain string of hex.
 */
const bytes = (hex: string) => Uint8Array.from(hex.split(' ').map((each) => parseInt(each, 16)));
/**
 * Picks the ending by channel: 0 gives 9e and 3 gives 6e.
 */
const uuid = (part: number, channel: number) =>
  `6e40000${part}-b5a3-f393-e0a9-e50e24dcca${'9876'[channel]}e`;

/** Writes to a computer as a phone would, and keeps all that it answers on each channel. */
async function meet(computer: IgpComputer) {
  const link = await createCentral(createAir([computer])).connect(computer.id, { mtu: 247 });
  const heard = [0, 1, 2, 3].map((channel) => {
    const pieces: Uint8Array[] = [];
    link.subscribe(uuid(1, channel), uuid(3, channel), (piece) => pieces.push(piece));
    return pieces;
  });
  return {
    async write(channel: number, data: Uint8Array) {
      // Three bytes of each write go to its own header, so at most mtu - 3 are left for the data.
      for (let at = 0; at < data.length; at += link.mtu - 3) {
        const piece = data.subarray(at, at + link.mtu - 3);
        await link.write(uuid(1, channel), uuid(2, channel), piece, false);
      }
      // Gives answers that are still under way a turn to arrive before the test looks at them.
      await new Promise((resolve) => setTimeout(resolve));
    },
    // Empties what was heard, so that each call gives only the answers since the last one.
    take: (channel: number) => joined(...(heard[channel]?.splice(0) ?? [])),
  };
}

/**
 * A header of 20 bytes and a payload of 4: its length stands at 7 and 8, its checksum, 7F, at 9
 * and that of the header, 91, at 19.
 */
const LIST = '01 06 FF 55 01 FF FF 00 04 7F 01 FF FF FF FF FF FF FF FF 91 08 06 10 01';
/**
 * Asks for one ride by its stamp: 80 94 EB DC 03 is 1,000,000,000 as a varint, seven bits to a
 * byte with the lowest first.
 */
const FILE_OF_BILLION =
  '01 06 FF 55 03 FF FF 00 0C 1C 01 FF FF FF FF FF FF FF FF 8C 08 06 10 03 1A 06 08 80 94 EB DC 03';
const plan = workoutFile('Tempo', { structure: [] } as never, 250, 2);

it('makes the checksum of the published catalogue', () => {
  expect(crc8(new TextEncoder().encode('123456789'))).toBe(0xa1);
});

it('lists, sends and takes rides in whole messages', async () => {
  // Rides are stamped in seconds from the start of FIT time, 631,065,600 seconds after that of
  // Unix, so this one gets exactly 1,000,000,000.
  const ride = { ...rideFile(1, 3), startsAt: 1_631_065_600 };
  const computer = bikeComputer([ride]);
  const { write, take } = await meet(computer);
  // With stray bytes before it, the same request must stay unanswered; the next write shows that
  // the computer still listens.
  await write(2, bytes(`00 13 37 ${LIST}`));
  expect(take(2)).toHaveLength(0);

  await write(2, bytes(LIST));
  const list = take(2);
  expect([...list.subarray(0, 7)]).toEqual([...bytes('01 06 FF FF 02 FF FF')]);
  const size = writeMessage([2, ride.file.length]);
  const entry = joined(bytes('08 80 94 EB DC 03'), size);
  // After the header come the command, the sub command and one entry, where 1A opens field 3 and
  // is followed by the entry's length.
  expect(list.subarray(20)).toEqual(
    joined(bytes('08 06 10 02 1A'), Uint8Array.of(entry.length), entry),
  );

  await write(2, bytes(FILE_OF_BILLION));
  const file = take(2);
  // The file starts after 20 bytes of header, 4 that hold the length of the description and the
  // description itself.
  const start = 24 + new DataView(file.buffer).getUint32(20);
  expect(numberOf(readMessage(file.subarray(24, start)), 3)).toBe(1_000_000_000);
  expect(file.subarray(start)).toEqual(ride.file);
  expect(readFit(file.subarray(start)).length).toBeGreaterThan(180);

  await write(
    3,
    bytes('01 0F FF FF 02 FF FF 00 06 E0 01 FF FF FF FF FF FF FF FF D7 08 0F 10 02 18 11'),
  );
  expect(take(3)[1]).toBe(15);
  const about = joined(
    bytes('08 15 10 03 18 01'),
    writeMessage([4, plan.length], [5, 1234], [6, new TextEncoder().encode('Tempo')]),
  );
  // The last three bytes here begin the length of the description, which has four with the highest
  // first. The next array supplies the fourth, which works as long as the description is shorter
  // than 256 bytes.
  const push = bytes('01 15 FF AA 03 FF FF 00 00 00 01 FF FF FF FF FF FF FF FF 57 00 00 00');
  const packet = joined(push, Uint8Array.of(about.length), about, plan);
  await write(3, packet);
  expect([...take(3).subarray(0, 8)]).toEqual([...bytes('02 15 FF FF 03 FF FF 00')]);
  expect(computer.memory.workouts).toEqual([{ id: 1234, name: 'Tempo', file: plan }]);
  // The very same packet is now refused, and the status at byte 7 turns from 0 to 1.
  computer.memory.refusesWorkouts = true;
  await write(3, packet);
  expect(take(3)[7]).toBe(1);
});

it('sends a ride piece by piece where headers go their own way', async () => {
  const ride = { ...rideFile(1, 5), startsAt: 1_631_065_600 };
  const computer = olderBikeComputer([ride]);
  const { write, take } = await meet(computer);
  // The payload goes out on its own channel before its header, so the computer has to hold it
  // until the header comes.
  await write(2, bytes('08 06 10 03 1A 06 08 80 94 EB DC 03'));
  const header = bytes(FILE_OF_BILLION).slice(0, 20);
  header[3] = 0xff;
  // The byte changed above is covered by the header's checksum, which has to be made again.
  header[19] = crc8(header.subarray(0, 19));
  await write(1, header);

  const pieces: Uint8Array[] = [];
  let sequence = 0;
  let headers = take(1);
  expect(headers[0]).toBe(2);
  // Behind the acknowledgement, the same channel already carries the header of the first piece.
  headers = headers.slice(20);
  while (headers.length > 0) {
    sequence = headers[10] ?? 0;
    const body = readMessage(take(2));
    pieces.push(body.find(([id]) => id === 4)?.[1] as Uint8Array);
    // Confirms the piece just read, which brings the next one; the loop ends when no header
    // follows.
    await write(1, bytes('02 06 FF FF 04 FF FF 00 FF FF FF FF FF FF FF FF FF FF FF 2E'));
    headers = take(1);
  }
  expect(pieces.length).toBeGreaterThan(1);
  // The header of the last piece carries the number 3, and the pieces in order make up the ride.
  expect([sequence, joined(...pieces)]).toEqual([3, ride.file]);

  const block = writeMessage([1, 7], [2, new TextEncoder().encode('Tempo')], [13, plan]);
  const request = frame(15, 3, writeMessage([1, 15], [2, 3], [3, 33], [4, block]), 3);
  await write(3, request.subarray(20));
  await write(1, request.subarray(0, 20));
  // The sixth byte, 0x21, is the 33 that the request gave in its field 3.
  expect([...take(1).subarray(0, 8)]).toEqual([...bytes('02 0F FF FF 03 21 FF 00')]);
  expect(computer.memory.workouts).toHaveLength(1);
});
