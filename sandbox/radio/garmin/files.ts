/*
 * Sends the directory or a ride to the phone, chosen by index. `asked` picks the bytes, resets the
 * shared position and checksum and sends the first piece; each `confirmed` then moves on by one
 * piece. `sent` equal to the file's length means that nothing is under way.
 */
import { checksum } from '../../data/fit.ts';
import { readU16, readU32, u16, u32 } from '../numbers.ts';
import { joined } from '../protobuf.ts';
import { stampOf } from '../rides.ts';
import type { WatchMemory } from './memory.ts';
import { answerTo, Message, type Send } from './messages.ts';

const FIT = 128;
const ACTIVITY = 4;
const WORKOUT = 5;
const PIECE = 483;

const entry = (index: number, kind: number, size: number, time: number) =>
  joined(u16(index), Uint8Array.of(FIT, kind), u16(index), u16(0), u32(size), u32(time));

/** What the watch shows of its files, each under the number by which it is fetched. */
const directory = ({ rides, workouts }: WatchMemory): Uint8Array =>
  joined(
    ...rides.map((ride, at) => entry(at + 1, ACTIVITY, ride.file.length, stampOf(ride))),
    ...workouts.map(({ file, number }) => entry(number, WORKOUT, file.length, 0)),
  );

/** Sends files piece by piece, each once the phone has confirmed the one before. */
export function fileSender(memory: WatchMemory, send: Send, listsRides: boolean) {
  let file = new Uint8Array();
  let sent = 0;
  let crc = 0;
  let next = 0;

  function sendNext(): void {
    if (sent === file.length) return;
    // A copy, so that the damage below stays out of the ride in memory.
    const piece = file.slice(sent, sent + PIECE);
    // The checksum runs on over the pieces so far and is taken before the damage, so a damaged
    // piece doesn't match it.
    crc = checksum(piece, crc);
    next = sent + piece.length;
    if (memory.damagesPiece) piece[0] = (piece[0] ?? 0) ^ 1;
    memory.damagesPiece = false;
    send(Message.fileData, joined(Uint8Array.of(0), u16(crc), u32(sent), piece));
  }

  return {
    asked(body: Uint8Array): void {
      const index = readU16(body, 0);
      const held = index === 0 ? directory(memory) : memory.rides[index - 1]?.file;
      // Without `listsRides` the directory counts as found but is empty: the answer says length 0
      // and no piece follows.
      file = new Uint8Array(index === 0 && !listsRides ? [] : (held ?? []));
      sent = 0;
      crc = 0;
      const found = held && body.length === 14;
      const about = joined(Uint8Array.of(found ? 0 : 1), u32(file.length));
      send(Message.answer, answerTo(Message.download, 0, about));
      if (found) sendNext();
    },
    /** An answer that isn't a plain yes ends the transfer. */
    confirmed(answer: Uint8Array): void {
      const fits = answer.length === 8 && answer[2] === 0 && answer[3] === 0;
      // A file of 1000 bytes expects 483, 966 and 1000 in turn. Any other number jumps to the end,
      // which stops the sending.
      sent = fits && readU32(answer, 4) === next ? next : file.length;
      sendNext();
    },
  };
}
