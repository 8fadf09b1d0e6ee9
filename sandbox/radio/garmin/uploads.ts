/*
 * Receives workout files in pieces and files them in the watch's memory. Creating one reserves an
 * empty file under a number, beginning one selects it by that number and tells how much is already
 * held, and each piece of data is then appended to the selected file. Unfinished uploads stay in
 * the memory apart from finished ones, so one can be taken up again where it stopped.
 */
import { checksum } from '../../data/fit.ts';
import { readU16, readU32, u16, u32 } from '../numbers.ts';
import { joined } from '../protobuf.ts';
import { isWorkout } from '../rides.ts';
import type { SentWorkout, WatchMemory } from './memory.ts';
import { answerTo, Message, type Send } from './messages.ts';

const FIT = 128;
const WORKOUT = 5;
const FIRST_NUMBER = 2000;
const ROOM = 0x40000;

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

/** Takes workouts from the phone, each in three steps: create, begin and the data. */
export function workoutReceiver(memory: WatchMemory, send: Send) {
  let current: SentWorkout | undefined;
  const all = () => [...memory.workouts, ...memory.begun];
  const answer = (id: number, status: number, content: Uint8Array = u16(0)) =>
    send(Message.answer, answerTo(id, 0, joined(Uint8Array.of(status), content)));

  function accepts(body: Uint8Array): boolean {
    // The body holds the size at 0, the kind of file at 4 and 5 and, in its last eight bytes, the
    // id by which a workout is recognised.
    if (memory.refusesWorkouts || body.length !== 22) return false;
    const size = readU32(body, 0);
    const isNew = readU32(body, 10) === 0xffff;
    return isNew && body[4] === FIT && body[5] === WORKOUT && size > 0 && size <= ROOM;
  }

  function create(body: Uint8Array): void {
    if (!accepts(body)) {
      answer(Message.createFile, 2);
      return;
    }
    const id = hex(body.subarray(14));
    const size = readU32(body, 0);
    // The same id and size mean the same workout, which keeps its number and the bytes it already
    // holds.
    const known = all().find((each) => each.id === id && each.file.length === size);
    // One above the highest in use, finished or not: 2001 in an empty memory, 2004 when 2001 and
    // 2003 exist.
    const number = known?.number ?? Math.max(FIRST_NUMBER, ...all().map((each) => each.number)) + 1;
    if (!known) memory.begun.push({ id, number, file: new Uint8Array(size), held: 0 });
    const about = joined(u16(number), Uint8Array.of(FIT, WORKOUT), u16(number));
    answer(Message.createFile, known ? 1 : 0, about);
  }

  function begin(body: Uint8Array): void {
    const number = readU16(body, 0);
    current = all().find((each) => each.number === number);
    if (!current || body.length !== 12 || readU32(body, 2) !== current.file.length) {
      answer(Message.beginUpload, 1);
      return;
    }
    const { file, held } = current;
    // Covers only the bytes held, so that the phone can compare them with its own before it goes
    // on from there.
    const crc = checksum(file.subarray(0, held));
    answer(Message.beginUpload, 0, joined(u32(held), u32(ROOM), u16(crc)));
  }

  /** 0 when the piece was kept. */
  function keep(upload: SentWorkout, body: Uint8Array): number {
    const { file, held } = upload;
    const piece = body.subarray(7);
    const end = held + piece.length;
    // Pieces must follow each other without a gap or overlap: with 100 bytes held, only a piece
    // for offset 100 is kept.
    if (piece.length === 0 || readU32(body, 3) !== held || end > file.length) return 4;
    // The checksum runs on from the bytes held, so the one sent with a piece covers the whole file
    // up to its end.
    if (checksum(piece, checksum(file.subarray(0, held))) !== readU16(body, 1)) return 3;
    file.set(piece, held);
    upload.held = end;
    if (end < file.length) return 0;
    // Leaves the unfinished ones before its content is judged, so a complete file that is no
    // workout is forgotten.
    memory.begun = memory.begun.filter((each) => each !== upload);
    if (!isWorkout(file)) return 4;
    memory.workouts.push(upload);
    return 0;
  }

  function take(body: Uint8Array): void {
    const status = current ? keep(current, body) : 2;
    // Tells the bytes held even after a failure, so that the phone knows where to continue.
    answer(Message.fileData, status, u32(current?.held ?? 0));
  }

  return { create, begin, take };
}
