/*
 * Answers protobuf requests for the list of rides and for single downloads. `asked` confirms a
 * request, builds the reply with `list` or `prepare` and keeps it in `leaving`, from where it goes
 * out in pieces, each prompted by `confirmed`. A download reply carries just a number; the
 * compressed ride waits in `transfers` until `file` fetches it by that number.
 */
import { deflateSync } from 'node:zlib';
import { readU16, readU32, sameBytes, u32 } from '../numbers.ts';
import { bytesOf, type Field, joined, numberOf, readMessage, writeMessage } from '../protobuf.ts';
import { type RecordedRide, stampOf } from '../rides.ts';
import type { WatchMemory } from './memory.ts';
import { answerTo, Message, type Send } from './messages.ts';

const FILES = 43;
const DOWNLOAD = 1;
const LIST = 9;
const WINDOW_BITS = 15;
const ACTIVITY = 4;
const A_PAGE = 3;
const PIECE = 300;

/** Two numbers of eight bytes each, the same for as long as the file exists. */
function fileId({ startsAt, file }: RecordedRide): Uint8Array {
  // The tags are those of protobuf fields 1 and 2 with eight fixed bytes each, so an id is 18
  // bytes long. It is derived from start and length alone, which lets `prepare` compute it again
  // to find the ride.
  const half = (tag: number, one: number, other: number) =>
    joined(Uint8Array.of(tag), u32(one), u32(other));
  return joined(half(0x09, startsAt, 0x5eed), half(0x11, file.length, startsAt));
}

/** Only the first entry of a list names the kind, the others have its number. */
function entry(ride: RecordedRide, first: boolean): Uint8Array {
  const name: Field[] = first ? [[2, new TextEncoder().encode('FIT_TYPE_4')]] : [];
  return writeMessage(
    [1, fileId(ride)],
    [2, writeMessage(...name, [3, ACTIVITY])],
    [3, ride.file.length],
    [7, stampOf(ride)],
  );
}

/** Lists files on pages and prepares them for a channel of their own. */
export function fileService(memory: WatchMemory, send: Send) {
  const transfers: Uint8Array[] = [];
  // One reply at a time: a new request replaces a reply that is still on its way.
  let leaving: { request: Uint8Array; message: Uint8Array; sent: number } | null = null;

  function sendPiece(): void {
    if (!leaving) return;
    const { request, message, sent } = leaving;
    // `subarray` stops at the end, so 700 bytes leave as 300, 300 and 100.
    const piece = message.subarray(sent, sent + PIECE);
    const about = joined(request, u32(sent), u32(message.length), u32(piece.length));
    send(Message.protobufResponse, joined(about, piece));
  }

  function list(request: Uint8Array): Field {
    const { rides } = memory;
    const from = numberOf(readMessage(request), 1) ?? 0;
    const page = rides.slice(from, from + A_PAGE);
    // With seven rides the pages start at 0, 3 and 6. The first two name the start of the next,
    // the last names none.
    const next: Field[] = from + A_PAGE < rides.length ? [[2, from + A_PAGE]] : [];
    const entries = page.map((ride, at): Field => [4, entry(ride, from + at === 0)]);
    return [LIST + 1, writeMessage([1, 0], ...next, ...entries)];
  }

  function prepare(request: Uint8Array): Field {
    const wanted = readMessage(bytesOf(readMessage(request), 1));
    const id = bytesOf(wanted, 1);
    const ride = memory.rides.find((each) => sameBytes(fileId(each), id));
    // The phone must name the right length along with the id, or it gets status 3.
    if (!ride || numberOf(wanted, 3) !== ride.file.length) {
      return [DOWNLOAD + 1, writeMessage([1, 3])];
    }
    // `push` returns the new length, so numbers start at 1 and `file` subtracts one. Asking again
    // for the same ride adds another transfer.
    const transfer = transfers.push(deflateSync(ride.file));
    return [DOWNLOAD + 1, writeMessage([1, 0], [3, transfer], [7, WINDOW_BITS])];
  }

  return {
    file: (transfer: number) => transfers[transfer - 1],

    asked(body: Uint8Array): void {
      const request = body.slice(0, 2);
      const confirmed = joined(body.subarray(0, 6), new Uint8Array(2));
      send(Message.answer, answerTo(Message.protobufRequest, 0, confirmed));
      // The protobuf content starts after 14 bytes, as many as `sendPiece` puts before its own
      // pieces: two for the request and three numbers of four.
      const service = readMessage(bytesOf(readMessage(body.subarray(14)), FILES));
      const [kind, content] = service[0] ?? [];
      if (!(content instanceof Uint8Array)) return;
      const reply = kind === LIST ? list(content) : kind === DOWNLOAD ? prepare(content) : null;
      if (!reply) return;
      leaving = { request, message: writeMessage([FILES, writeMessage(reply)]), sent: 0 };
      sendPiece();
    },

    /** The next piece follows once the phone has the one before. */
    confirmed(answer: Uint8Array): void {
      const fits =
        leaving && answer.length >= 9 && sameBytes(answer.subarray(3, 5), leaving.request);
      // A repeated confirmation is ignored: after the one for offset 0, `sent` is 300, so another
      // for 0 no longer matches.
      if (!leaving || !fits || answer[2] !== 0 || readU32(answer, 5) !== leaving.sent) return;
      leaving.sent += PIECE;
      // Cleared before `sendPiece`, which then finds nothing to send.
      if (leaving.sent >= leaving.message.length) leaving = null;
      sendPiece();
    },
  };
}

export const isAnswerToFiles = (body: Uint8Array) => readU16(body, 0) === Message.protobufResponse;
