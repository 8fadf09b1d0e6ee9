import { joinBytes } from '#/platform/joinBytes';
import { PACKET_LENGTH, type RingPacket } from './packets';

const NONE = 255;

interface ReplyHeader {
  /** How many packets the reply has, this one included. */
  count: number;
  /** Of one slot. */
  minutes: number;
}

/** Joins a reply whose packets are numbered from 0. The first of them only announces the others. */
export class NumberedReply {
  private next = 0;
  private count = 0;
  private readonly pieces: Uint8Array[] = [];

  constructor(
    private readonly command: number,
    private readonly name: string,
    /** Fails for a reply that can't be read. */
    private readonly check: (header: ReplyHeader) => void,
  ) {}

  /** The whole stream once it is complete; "none" when the ring has nothing of that day. */
  push(packet: RingPacket): Uint8Array | 'none' | null {
    if (packet.length !== PACKET_LENGTH || packet[0] !== this.command) {
      throw new Error(`Invalid ${this.name} packet`);
    }
    const [, index = 0, count = 0, minutes = 0] = packet;
    if (index === NONE) return 'none';
    if (index !== this.next) throw new Error(`Missing or duplicate ${this.name} packet`);
    this.next += 1;
    if (index === 0) {
      if (count <= 1) return 'none';
      this.count = count;
      this.check({ count, minutes });
      return null;
    }
    this.pieces.push(packet.subarray(2, 15));
    return index === this.count - 1 ? joinBytes(this.pieces) : null;
  }
}

export function requireDaysAgo(daysAgo: number, message: string): void {
  if (!Number.isInteger(daysAgo) || daysAgo < 0 || daysAgo > 30) throw new Error(message);
}
