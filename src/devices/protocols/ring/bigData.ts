import { joinBytes } from '#/platform/joinBytes';

/** Histories that are too long for packets come in frames through a service of their own. */
export const RING_BIG_DATA_SERVICE = 'de5bf728-d711-4e47-af26-65e3012a5dc7';
export const RING_BIG_DATA_WRITE = 'de5bf72a-d711-4e47-af26-65e3012a5dc7';
export const RING_BIG_DATA_NOTIFY = 'de5bf729-d711-4e47-af26-65e3012a5dc7';

export const BIG_DATA_MAGIC = 0xbc;
export const BIG_DATA_TEMPERATURE_ID = 37;
export const BIG_DATA_SLEEP_ID = 39;
export const BIG_DATA_SPO2_ID = 42;

const HEADER = 6;
const LONGEST_FRAME = 0xffff + HEADER;
const LONGEST_REPLY = 262_144;

export const bigDataRequestPacket = (id: number): Uint8Array =>
  Uint8Array.of(BIG_DATA_MAGIC, id, 1, 0, 255, 0, 255);

/** Newer rings tell of their nights only when asked in this form. */
export const sleepRequest = (name: string): Uint8Array =>
  /R20(?:[ _-]|$)/i.test(name)
    ? Uint8Array.of(BIG_DATA_MAGIC, BIG_DATA_SLEEP_ID, 2, 0, 129, 128, 255, 1)
    : bigDataRequestPacket(BIG_DATA_SLEEP_ID);

/** Puts the frames of one reply together from what the ring notifies. */
export class BigDataReply {
  /** What the frames held. */
  readonly payloads: Uint8Array[] = [];
  private pieces: Uint8Array[] = [];
  private buffered = 0;
  /** So much must have come before there is anything to read. */
  private needed = HEADER;
  private total = 0;

  constructor(private readonly id: number) {}

  /** Whether the reply may be over: it has whole frames and nothing else. */
  push(bytes: Uint8Array): boolean {
    this.pieces.push(bytes);
    this.buffered += bytes.length;
    if (this.buffered > LONGEST_FRAME) throw new Error('Invalid Big Data length');
    if (this.buffered >= this.needed) this.takeFrames();
    return this.buffered === 0 && this.payloads.length > 0;
  }

  private takeFrames(): void {
    let rest: Uint8Array = joinBytes(this.pieces);
    this.needed = HEADER;
    while (rest.length >= HEADER) {
      const [magic, id, low = 0, high = 0] = rest;
      if (magic !== BIG_DATA_MAGIC || id !== this.id) {
        throw new Error('Unexpected Big Data response');
      }
      const length = low | (high << 8);
      this.needed = HEADER + length;
      if (rest.length < this.needed) break;
      this.total += length;
      if (this.total > LONGEST_REPLY) throw new Error('History exceeds bounded archive');
      this.payloads.push(rest.subarray(HEADER, this.needed));
      rest = rest.subarray(this.needed);
      this.needed = HEADER;
    }
    this.pieces = [rest];
    this.buffered = rest.length;
  }
}
