/*
 * Deals with frames whose headers travel on a channel of their own. `igp520Header` makes such a
 * header for sending; `Igp520Stream` queues arriving headers and contents by the channel of the
 * contents and, after every push, hands out the frames that have become complete, each with its
 * acknowledgement. Headers and contents are matched by order alone, so each channel must be pushed
 * in the order of arrival.
 */
import { joinBytes } from '#/platform/joinBytes';
import { viewOf } from '#/platform/viewOf';
import { crc8, HEADER, igpHeader, isHeaderSound, Kind, Marker, sealHeader } from './frame';
import { CONTROL, FILES, HEADERS, TRAINING } from './services';

/**
 * Both limits hold for each channel by itself. A length has 16 bits, so even the longest frame
 * fits.
 */
const MOST_BYTES = 0xffff;
const MOST_HEADERS = 32;

/** A frame's header as an iGS520 wants it. */
export function igp520Header(frame: Uint8Array): Uint8Array {
  if (frame.length < HEADER) throw new Error('IGP_HEADER');
  // A copy, so the caller's frame keeps its marker. The change below makes a new seal necessary.
  const header = frame.slice(0, HEADER);
  header[3] = Marker.plain;
  return sealHeader(header);
}

/** Where the contents of a frame travel. */
const CHANNELS: Record<number, number> = { 6: FILES, 15: TRAINING };

/**
 * `bytes` is the sum of the lengths of `pieces`; `headers` has the oldest first.
 */
interface Waiting {
  pieces: Uint8Array[];
  bytes: number;
  headers: Uint8Array[];
}

export interface AnsweredFrame {
  frame: Uint8Array;
  /** What the device is to be told about it. */
  ack: Uint8Array;
}

/** Brings headers and contents together, whichever comes first. */
export class Igp520Stream {
  private readonly waiting = new Map<number, Waiting>();

  /** Forgets what came in half, on one channel or on all. */
  reset(channel?: number): void {
    if (channel === undefined) this.waiting.clear();
    else this.waiting.delete(channel);
  }

  push(channel: number, bytes: Uint8Array): AnsweredFrame[] {
    if (channel < CONTROL || channel > TRAINING || bytes.length === 0) {
      throw new Error('IGP_HEADER');
    }
    if (channel === HEADERS) return this.pushHeader(bytes);
    const waiting = this.at(channel);
    if (waiting.bytes + bytes.length > MOST_BYTES) throw new Error('IGP_FRAME_LIMIT');
    // Copied, so that the caller may use its buffer again.
    waiting.pieces.push(bytes.slice());
    waiting.bytes += bytes.length;
    return this.drain(channel);
  }

  private pushHeader(header: Uint8Array): AnsweredFrame[] {
    if (header.length !== HEADER || !isHeaderSound(header)) throw new Error('IGP_HEADER_CRC');
    if (header[0] === Kind.acknowledgement) return [];
    if (header[0] !== Kind.data) throw new Error('IGP_HEADER');
    // Command 6 waits for contents on the files channel, 15 on the training one, all others on
    // control.
    const channel = CHANNELS[header[1] as number] ?? CONTROL;
    const { headers } = this.at(channel);
    if (headers.length === MOST_HEADERS) throw new Error('IGP_FRAME_LIMIT');
    headers.push(header.slice());
    return this.drain(channel);
  }

  /**
   * Takes frames off the front while the oldest header has all its contents. With headers for 3
   * and 2 bytes and 4 bytes waiting, it gives the first frame and keeps 1 byte. A header of length
   * 0 is complete at once.
   */
  drain(channel: number): AnsweredFrame[] {
    const waiting = this.at(channel);
    const done: AnsweredFrame[] = [];
    for (;;) {
      const [header] = waiting.headers;
      const length = header ? viewOf(header).getUint16(7) : 0;
      if (!header || waiting.bytes < length) return done;
      // Header and contents go before the checksum is compared, so a damaged frame doesn't stay at
      // the front.
      waiting.headers.shift();
      const payload = take(waiting, length);
      if (crc8(payload) !== header[9]) throw new Error('IGP_PAYLOAD_CRC');
      done.push({ frame: joinBytes([header, payload]), ack: acknowledge(header) });
    }
  }

  private at(channel: number): Waiting {
    const waiting = this.waiting.get(channel) ?? { pieces: [], bytes: 0, headers: [] };
    // Stored even when new, since callers change the object in place.
    this.waiting.set(channel, waiting);
    return waiting;
  }
}

function take(waiting: Waiting, length: number): Uint8Array {
  const all = joinBytes(waiting.pieces);
  // What is left over begins the next frame.
  waiting.pieces = length < all.length ? [all.subarray(length)] : [];
  waiting.bytes -= length;
  return all.subarray(0, length);
}

function acknowledge(header: Uint8Array): Uint8Array {
  // Repeats bytes 1, 2, 4 and 5 of the frame's header, and is sealed last, when all bytes are set.
  const ack = igpHeader(Kind.acknowledgement, header[1] ?? 0, Marker.plain, header[4] ?? 0);
  ack[2] = header[2] ?? 0;
  ack[5] = header[5] ?? 0;
  ack[7] = 0;
  return sealHeader(ack);
}
