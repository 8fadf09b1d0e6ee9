import { viewOf } from '#/platform/viewOf';
import { ByteBuffer } from '../wire/byteBuffer';
import { fileStart, IGP_MAX_FILE, META, readMeta, SMALLEST_FILE } from './file';
import { crc8, HEADER, isHeaderSound, Kind, Marker } from './frame';

const LARGEST_BUFFER = IGP_MAX_FILE + 8192;

/** Cuts the notifications of one service into frames. */
export class IgpStream {
  private buffer = new ByteBuffer(LARGEST_BUFFER);
  /** With fewer bytes there is nothing new to see. */
  private wanted = HEADER;

  get receivedBytes(): number {
    return this.buffer.length;
  }

  reset(): void {
    this.buffer = new ByteBuffer(LARGEST_BUFFER);
    this.wanted = HEADER;
  }

  /** The frames that these bytes complete. What can't be read is dropped with all that came before. */
  push(bytes: Uint8Array): Uint8Array[] {
    try {
      if (this.buffer.length + bytes.length > LARGEST_BUFFER) throw new Error('IGP_FRAME_LIMIT');
      this.buffer.append(bytes);
      return this.buffer.length < this.wanted ? [] : this.cut();
    } catch (error) {
      this.reset();
      throw error;
    }
  }

  private cut(): Uint8Array[] {
    const frames: Uint8Array[] = [];
    let at = 0;
    for (;;) {
      const rest = this.buffer.bytes.subarray(at);
      this.wanted = frameLength(rest);
      if (rest.length < this.wanted) break;
      const frame = rest.slice(0, this.wanted);
      if (isPlainData(frame) && crc8(frame.subarray(HEADER)) !== frame[9]) {
        throw new Error('IGP_PAYLOAD_CRC');
      }
      frames.push(frame);
      at += frame.length;
    }
    this.buffer.drop(at);
    return frames;
  }
}

const isPlainData = (frame: Uint8Array) => frame[0] === Kind.data && frame[3] !== Marker.file;

/** The length of the frame that begins here, or how many bytes it takes to tell. */
function frameLength(bytes: Uint8Array): number {
  if (bytes.length < HEADER) return HEADER;
  if (bytes[0] === Kind.acknowledgement || bytes[0] === Kind.bareHeader) return HEADER;
  if (bytes[0] !== Kind.data) throw new Error('IGP_HEADER');
  if (!isHeaderSound(bytes)) throw new Error('IGP_HEADER_CRC');
  if (isPlainData(bytes)) return HEADER + viewOf(bytes).getUint16(7);
  if (bytes.length < META) return META;
  const start = fileStart(bytes);
  if (bytes.length < start) return start;
  const { size } = readMeta(bytes);
  if (size < SMALLEST_FILE || size > IGP_MAX_FILE) throw new Error('IGP_FILE_SIZE');
  return start + size;
}
