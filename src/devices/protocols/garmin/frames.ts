import { ByteBuffer } from '../wire/byteBuffer';

/** Packets travel between zero bytes, with the zeros inside them written as distances (COBS). */

/** A block's first byte says how far the next zero is; this one says that none follows. */
const FULL_BLOCK = 255;
const LONGEST_FRAME = 65_536;

export function cobsEncode(packet: Uint8Array): Uint8Array<ArrayBuffer> {
  const framed = new Uint8Array(packet.length + Math.floor(packet.length / 254) + 3);
  let to = 1;
  const addBlock = (from: number, end: number) => {
    framed[to] = end - from + 1;
    framed.set(packet.subarray(from, end), to + 1);
    to += end - from + 1;
  };
  for (let from = 0; from <= packet.length; ) {
    const zero = packet.indexOf(0, from);
    const end = zero < 0 ? packet.length : zero;
    for (; end - from >= FULL_BLOCK - 1; from += FULL_BLOCK - 1) {
      addBlock(from, from + FULL_BLOCK - 1);
    }
    addBlock(from, end);
    from = end + 1;
  }
  return framed.subarray(0, to + 1);
}

/** Puts the zeros back where the encoded bytes lie, since most blocks are short; copies the rest. */
function cobsDecode(encoded: Uint8Array): Uint8Array {
  const packet = new Uint8Array(encoded.length);
  let to = 0;
  let copied = 1;
  let code = encoded[0] as number;
  for (let at = code; ; at += code) {
    if (at > encoded.length) throw new Error('GARMIN_COBS');
    const full = code === FULL_BLOCK;
    if (full || at === encoded.length) {
      packet.set(encoded.subarray(copied, at), to);
      to += at - copied;
      copied = at + 1;
    }
    if (at === encoded.length) break;
    code = encoded[at] as number;
    if (!full) encoded[at] = 0;
  }
  return packet.subarray(0, to);
}

/** Cuts what a device sends into frames, however it arrives in pieces. */
export class GarminFrames {
  /** Whether the beginning of a frame has been seen; what comes before it is half a frame. */
  started = false;
  private readonly buffer = new ByteBuffer(LONGEST_FRAME);

  /** What has come of the unfinished frame. */
  get bytes(): Uint8Array {
    return this.buffer.bytes;
  }

  push(received: Uint8Array): Uint8Array[] {
    const frames: Uint8Array[] = [];
    for (let from = 0; from < received.length; ) {
      const zero = received.indexOf(0, from);
      const end = zero < 0 ? received.length : zero;
      if (this.started) this.append(received.subarray(from, end));
      from = end + 1;
      if (zero < 0) break;
      this.started = true;
      if (this.buffer.length === 0) continue;
      const encoded = this.bytes;
      this.buffer.drop();
      frames.push(cobsDecode(encoded));
    }
    return frames;
  }

  private append(piece: Uint8Array): void {
    if (this.buffer.length + piece.length > LONGEST_FRAME) {
      this.buffer.drop();
      this.started = false;
      throw new Error('GARMIN_LENGTH');
    }
    this.buffer.append(piece);
  }
}
