/*
 * Runs one request at a time, held in a single pending slot that is freed when the request ends.
 * Listing first sets a filter and then fetches index 0 as a file; an activity takes the same path
 * with its listed size to compare. What the watch sends must be handed to message: the reply to a
 * download sets the size and makes the buffer, then each piece is judged and answered with the
 * offset wanted next. The request settles when the last byte is in or a piece is wrong.
 */
import { viewOf } from '#/platform/viewOf';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { validateFitInTurns } from '../fit/validateFit';
import { cancelled, type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { LARGEST_DIRECTORY, parseGarminDirectory } from './directory';
import { answeredId, Gfdi, type SendGfdi } from './messages';
import { garminCrc, garminReply, gfdiPacket } from './packets';
import { LARGEST_ACTIVITY, validGarminWorkout } from './workoutItem';

const SILENCE_MS = 30_000;
const DIRECTORY_INDEX = 0;
const NOTHING = new Uint8Array();

/** How the phone judges a piece of a file. */
const Piece = { taken: 0, unasked: 2, damaged: 3, misplaced: 4 } as const;
/**
 * One byte that must be 0, the CRC in bytes 1 and 2, the offset in bytes 3 to 6.
 */
const PIECE_HEADER = 7;

interface Download {
  limit: number;
  /** The size that the list gave, where it did. */
  expected?: number;
  progress?: (received: number) => void;
}

interface Pending {
  request: DeviceRequest<Uint8Array>;
  /** Nothing while the device is only asked for what kinds of files it is to list. */
  file: Download | null;
  /** Made once the device has said how much will come. */
  data: Uint8Array | null;
  /**
   * Where the next piece must begin, and so the number of bytes taken so far.
   */
  offset: number;
  crc: number;
}

/** Fetches the directory of a watch and its files, piece by piece. */
export class GarminFileTransfer {
  private readonly send: SendGfdi;
  private pending: Pending | null = null;

  constructor(send: SendGfdi) {
    this.send = send;
  }

  async list(signal?: AbortSignal): Promise<DeviceWorkoutItem[]> {
    await this.request(gfdiPacket(Gfdi.filter, [0]), null, signal);
    return parseGarminDirectory(
      await this.file(DIRECTORY_INDEX, { limit: LARGEST_DIRECTORY }, signal),
    );
  }

  async download(
    item: DeviceWorkoutItem,
    signal?: AbortSignal,
    progress?: (received: number) => void,
  ): Promise<Uint8Array> {
    // Items of GarminFileList carry index 0 and so are refused here; 0 would fetch the directory.
    if (!validGarminWorkout(item) || !item.fileIndex) throw new Error('GARMIN_DIRECTORY');
    const wanted = { limit: LARGEST_ACTIVITY, expected: item.size, progress };
    const bytes = await this.file(item.fileIndex, wanted, signal);
    await validateFitInTurns(bytes);
    return bytes;
  }

  /** Whether the message was about files; those of others are left to them. */
  async message(id: number, body: Uint8Array): Promise<boolean> {
    if (id === Gfdi.fileData) {
      await this.receive(body);
      return true;
    }
    const { pending } = this;
    if (id !== Gfdi.reply || !pending) return false;
    if (body.length < 3) throw new Error('GARMIN_RESPONSE');
    const answered = answeredId(id, body);
    if (answered !== (pending.file ? Gfdi.download : Gfdi.filter)) return false;
    if (pending.file) this.announce(pending, pending.file, body);
    else if (body[2] === 0) pending.request.resolve(NOTHING);
    else pending.request.reject(new Error('GARMIN_FILTER_REJECTED'));
    return true;
  }

  cancel(error: unknown = cancelled()): void {
    this.pending?.request.reject(error);
  }

  private file(index: number, wanted: Download, signal?: AbortSignal): Promise<Uint8Array> {
    const body = new Uint8Array(14);
    viewOf(body).setUint16(0, index, true);
    body[6] = 1;
    return this.request(gfdiPacket(Gfdi.download, body), wanted, signal);
  }

  private async request(
    packet: Uint8Array,
    file: Download | null,
    signal: AbortSignal | undefined,
  ): Promise<Uint8Array> {
    // Checked and filled without an await between, so two calls in a row can't both get the slot.
    if (this.pending) throw new Error('GARMIN_TRANSFER_BUSY');
    const request = openRequest<Uint8Array>(
      { signal, silence: SILENCE_MS, late: 'GARMIN_TRANSFER_TIMEOUT' },
      () => {
        this.pending = null;
      },
    );
    // In place before sending, as the watch may answer before the send has settled.
    this.pending = { request, file, data: null, offset: 0, crc: 0 };
    this.send(packet).catch(request.reject);
    return request.answer;
  }

  private announce(pending: Pending, file: Download, body: Uint8Array): void {
    const { request } = pending;
    if (body[2] !== 0 || body.length < 8 || body[3] !== 0) {
      request.reject(new Error('GARMIN_DOWNLOAD_REJECTED'));
      return;
    }
    const size = viewOf(body).getUint32(4, true);
    // A second announcement would swap out a half-filled buffer; without a listed size only the
    // limit counts.
    if (pending.data || size > file.limit || size !== (file.expected ?? size)) {
      request.reject(new Error('GARMIN_FILE_SIZE'));
      return;
    }
    pending.data = new Uint8Array(size);
    request.touch();
    // No piece will come for an empty file, so it is complete here.
    if (size === 0) request.resolve(pending.data);
  }

  private async receive(body: Uint8Array): Promise<void> {
    const { pending } = this;
    const judgement = pending?.data ? take(pending, pending.data, body) : Piece.unasked;
    const answer = new Uint8Array(5);
    answer[0] = judgement;
    // After a good piece this is the offset behind it, 20 after the first 20 bytes; a bad one
    // leaves it unchanged, and without a download it is 0.
    viewOf(answer).setUint32(1, pending?.data ? pending.offset : 0, true);
    await this.send(garminReply(Gfdi.fileData, answer));
    // While the answer was being sent, the request may have ended or given way to another.
    if (!pending?.data || this.pending !== pending) return;

    const { request, file, data, offset } = pending;
    if (judgement === Piece.damaged) request.reject(new Error('GARMIN_TRANSFER_CRC'));
    else if (judgement === Piece.misplaced) request.reject(new Error('GARMIN_TRANSFER_OFFSET'));
    else {
      file?.progress?.(offset);
      request.touch();
      if (offset === data.length) request.resolve(data);
    }
  }
}

/** Puts a piece in its place if it is the next one and whole. */
function take(pending: Pending, data: Uint8Array, body: Uint8Array): number {
  const piece = body.subarray(PIECE_HEADER);
  const { offset } = pending;
  // A body shorter than the header leaves an empty piece and stops here, before the numbers are
  // read out of it.
  if (piece.length === 0 || body[0] !== 0 || offset + piece.length > data.length) {
    return Piece.misplaced;
  }
  const view = viewOf(body);
  if (view.getUint32(3, true) !== offset) return Piece.misplaced;
  // The CRC runs on from the earlier pieces; it is stored only after it matches, so a damaged
  // piece changes nothing.
  const crc = garminCrc(piece, pending.crc);
  if (view.getUint16(1, true) !== crc) return Piece.damaged;
  data.set(piece, offset);
  pending.crc = crc;
  pending.offset += piece.length;
  return Piece.taken;
}
