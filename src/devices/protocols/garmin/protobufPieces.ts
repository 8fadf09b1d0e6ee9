import { viewOf } from '#/platform/viewOf';

const HEADER = 14;
const LONGEST_MESSAGE = 1024 * 1024;
const MOST_UNFINISHED = 4;

interface ProtobufPiece {
  /** Under what number the question was asked that this belongs to. */
  request: number;
  offset: number;
  total: number;
  bytes: Uint8Array;
}

export function readPiece(body: Uint8Array): ProtobufPiece {
  if (body.length < HEADER) throw new Error('GARMIN_PROTOBUF_TRUNCATED');
  const view = viewOf(body);
  const bytes = body.subarray(HEADER);
  const offset = view.getUint32(2, true);
  const total = view.getUint32(6, true);
  const fits = view.getUint32(10, true) === bytes.length && offset + bytes.length <= total;
  if (total === 0 || total > LONGEST_MESSAGE || !fits) throw new Error('GARMIN_PROTOBUF_SIZE');
  return { request: view.getUint16(0, true), offset, total, bytes };
}

/** A message in one piece, as the phone sends all of its own. */
export function wholePiece(request: number, message: Uint8Array): Uint8Array {
  const body = new Uint8Array(HEADER + message.length);
  const view = viewOf(body);
  view.setUint16(0, request, true);
  view.setUint32(6, message.length, true);
  view.setUint32(10, message.length, true);
  body.set(message, HEADER);
  return body;
}

/** Puts messages together that come in pieces, several at a time. */
export class ProtobufPieces {
  private readonly unfinished = new Map<string, { bytes: Uint8Array; filled: number }>();

  /** The whole message once its last piece is here. */
  add(id: number, { request, offset, total, bytes }: ProtobufPiece): Uint8Array | undefined {
    const key = `${id}/${request}`;
    let message = this.unfinished.get(key);
    if (offset === 0) {
      // Also when the device begins anew.
      if (!message && this.unfinished.size >= MOST_UNFINISHED) throw misplaced();
      message = { bytes: new Uint8Array(total), filled: 0 };
      this.unfinished.set(key, message);
    }
    if (message?.filled !== offset || message.bytes.length !== total) throw misplaced();
    message.bytes.set(bytes, offset);
    message.filled += bytes.length;
    if (message.filled < total) return undefined;
    this.unfinished.delete(key);
    return message.bytes;
  }

  clear(): void {
    this.unfinished.clear();
  }
}

const misplaced = () => new Error('GARMIN_PROTOBUF_OFFSET');
