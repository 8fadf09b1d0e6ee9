import { viewOf } from '#/platform/viewOf';
import { cancelled, type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { answeredId, Gfdi, type SendGfdi } from './messages';
import { garminCrc, gfdiPacket } from './packets';
import { validateGarminWorkoutFit } from './workoutFit';

const SILENCE_MS = 30_000;
const LARGEST_PACKET = 512;
const SMALLEST_PACKET = 28;
const PIECE_HEADER = 7;
/** What a packet has besides a piece of the file. */
const PACKET_REST = PIECE_HEADER + 6;
const ID_LENGTH = 8;
const FIT_FILE = 128;
const WORKOUT = 5;

/** What the watch has to answer next. */
type Stage = typeof Gfdi.createFile | typeof Gfdi.upload | typeof Gfdi.fileData;

interface Pending {
  request: DeviceRequest<void>;
  bytes: Uint8Array;
  stage: Stage;
  progress: ((sent: number) => void) | undefined;
  /** How much the watch has confirmed, and how much it will have after the piece under way. */
  offset: number;
  next: number;
  crc: number;
}

const broken = () => new Error('GARMIN_UPLOAD_RESPONSE');

/** Writes planned workouts to a watch, each as a new file. */
export class GarminWorkoutUpload {
  private readonly send: SendGfdi;
  private packetSize = LARGEST_PACKET;
  private pending: Pending | null = null;

  constructor(send: SendGfdi) {
    this.send = send;
  }

  setMaxPacketSize(size = LARGEST_PACKET): void {
    if (size < SMALLEST_PACKET || size > 0xffff) throw broken();
    this.packetSize = Math.min(LARGEST_PACKET, size);
  }

  /** The id is the caller's: the watch tells workouts apart by it. */
  async upload(
    bytes: Uint8Array,
    id: Uint8Array,
    signal?: AbortSignal,
    progress?: (sent: number) => void,
  ): Promise<void> {
    if (this.pending) throw new Error('GARMIN_TRANSFER_BUSY');
    if (signal?.aborted) throw cancelled();
    validateGarminWorkoutFit(bytes);
    if (id.length !== ID_LENGTH) throw new Error('GARMIN_WORKOUT_ID');
    const request = openRequest<void>(
      { signal, silence: SILENCE_MS, late: 'GARMIN_UPLOAD_TIMEOUT' },
      () => {
        this.pending = null;
      },
    );
    const stage = Gfdi.createFile;
    this.pending = { request, bytes, stage, progress, offset: 0, next: 0, crc: 0 };
    this.tell(this.pending, stage, createBody(bytes.length, id));
    return request.answer;
  }

  /** Whether the message answered the transfer under way. */
  message(id: number, body: Uint8Array): boolean {
    const { pending } = this;
    const answered = answeredId(id, body);
    const ours: (number | undefined)[] = [Gfdi.createFile, Gfdi.upload, Gfdi.fileData];
    if (!pending || !ours.includes(answered)) return false;
    try {
      checkStatus(body, answered === Gfdi.createFile);
      if (answered !== pending.stage) throw broken();
      if (answered === Gfdi.createFile) this.begin(pending, body);
      else if (answered === Gfdi.upload) this.resume(pending, body);
      else this.confirm(pending, body);
    } catch (error) {
      pending.request.reject(error);
    }
    return true;
  }

  cancel(error: unknown = cancelled()): void {
    this.pending?.request.reject(error);
  }

  private begin(pending: Pending, reply: Uint8Array): void {
    const index = reply.length >= 10 ? viewOf(reply).getUint16(4, true) : 0;
    if (index === 0 || reply[6] !== FIT_FILE || reply[7] !== WORKOUT) throw broken();
    const body = new Uint8Array(12);
    viewOf(body).setUint16(0, index, true);
    viewOf(body).setUint32(2, pending.bytes.length, true);
    this.tell(pending, Gfdi.upload, body);
  }

  /** The watch may have a part of the file from an earlier attempt. */
  private resume(pending: Pending, reply: Uint8Array): void {
    const { bytes } = pending;
    if (reply.length < 14) throw broken();
    const view = viewOf(reply);
    const offset = view.getUint32(4, true);
    const crc = view.getUint16(12, true);
    if (offset > bytes.length || view.getUint32(8, true) < bytes.length) throw broken();
    if (garminCrc(bytes.subarray(0, offset)) !== crc) throw broken();
    pending.next = offset;
    pending.crc = crc;
    this.goOn(pending, offset === bytes.length);
  }

  private confirm(pending: Pending, reply: Uint8Array): void {
    if (reply.length !== 8 || viewOf(reply).getUint32(4, true) !== pending.next) {
      throw new Error('GARMIN_UPLOAD_OFFSET');
    }
    this.goOn(pending, true);
  }

  private goOn(pending: Pending, progressed: boolean): void {
    const { request, bytes, progress } = pending;
    pending.offset = pending.next;
    if (progressed) progress?.(pending.offset);
    if (pending.offset === bytes.length) request.resolve();
    else this.sendPiece(pending);
  }

  private sendPiece(pending: Pending): void {
    const { bytes, offset } = pending;
    const piece = bytes.subarray(offset, offset + this.packetSize - PACKET_REST);
    pending.crc = garminCrc(piece, pending.crc);
    pending.next = offset + piece.length;
    const body = new Uint8Array(PIECE_HEADER + piece.length);
    viewOf(body).setUint16(1, pending.crc, true);
    viewOf(body).setUint32(3, offset, true);
    body.set(piece, PIECE_HEADER);
    this.tell(pending, Gfdi.fileData, body);
  }

  private tell(pending: Pending, stage: Stage, body: Uint8Array): void {
    if (this.pending !== pending) return;
    pending.stage = stage;
    pending.request.touch();
    this.send(gfdiPacket(stage, body)).catch(pending.request.reject);
  }
}

function createBody(size: number, id: Uint8Array): Uint8Array {
  const body = new Uint8Array(22);
  const view = viewOf(body);
  view.setUint32(0, size, true);
  body[4] = FIT_FILE;
  body[5] = WORKOUT;
  view.setUint16(10, 0xffff, true);
  body.set(id, 14);
  return body;
}

/** A watch that makes a new file may say so with 1. */
function checkStatus(reply: Uint8Array, created: boolean): void {
  const [, , status, second = 255] = reply;
  if (status !== 0 || second > (created ? 1 : 0)) throw new Error('GARMIN_UPLOAD_REJECTED');
}
