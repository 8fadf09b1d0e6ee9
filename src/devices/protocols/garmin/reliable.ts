import { after } from '#/platform/after';

/** Packets are numbered modulo this. */
const NUMBERS = 64;
const MOST_UNACKNOWLEDGED = 32;
const MOST_WAITING_BYTES = 1024 * 1024;
const HEADER = 2;
const FIRST_DELAY_MS = 1000;
const LONGEST_DELAY_MS = 16_000;
const MOST_ATTEMPTS = 6;
const ACKNOWLEDGE_AT = 5;
const ACKNOWLEDGE_MS = 20;
const NOTHING = new Uint8Array();

const distance = (from: number, to: number): number => (to - from + NUMBERS) % NUMBERS;

/**
 * A channel whose packets are numbered and acknowledged, and sent again when they were lost.
 * Every packet also says which one this side expects next.
 */
export class GarminReliable {
  nextSend = 0;
  nextReceive = 0;
  /** The oldest packet that the device has not acknowledged. */
  acknowledged = 0;
  waiting: Uint8Array[] = [];
  /** What is on its way, in the order it was sent. */
  readonly sent = new Map<number, Uint8Array>();
  lastReceiveAck = 0;
  /** How often everything was sent again since the device last acknowledged something. */
  attempts = 0;
  closed = false;
  private timer?: () => void;
  private ackTimer?: () => void;

  constructor(
    readonly handle: number,
    readonly size: number,
    private readonly write: (packet: Uint8Array) => Promise<unknown>,
    private readonly failed: (error: unknown) => void,
  ) {}

  send(bytes: Uint8Array): void {
    if (this.closed) throw new Error('DEVICE_DISCONNECTED');
    const waiting = this.waiting.reduce((sum, piece) => sum + piece.length, 0);
    if (waiting + bytes.length > MOST_WAITING_BYTES) throw new Error('GARMIN_RELIABLE_SIZE');
    const room = Math.max(1, this.size - HEADER);
    for (let at = 0; at < bytes.length; at += room) {
      this.waiting.push(bytes.subarray(at, at + room));
    }
    this.flush();
  }

  /** The payload of the packet, when it is the one that comes next. */
  receive(packet: Uint8Array): Uint8Array | undefined {
    const [first = 0, second = 0] = packet;
    const isOurs = packet.length >= HEADER && first >> 4 === (8 | (this.handle & 7));
    if (this.closed || !isOurs) return undefined;
    this.settle(((first & 15) << 2) | (second >> 6));
    let payload: Uint8Array | undefined;
    if (packet.length > HEADER) {
      if ((second & 63) === this.nextReceive) {
        this.nextReceive = (this.nextReceive + 1) % NUMBERS;
        payload = packet.subarray(HEADER);
        this.acknowledge();
      } else {
        // A repeat, or one that follows a lost one: the device learns what is expected.
        this.output(0, NOTHING);
      }
    }
    this.flush();
    return payload;
  }

  close(): void {
    this.closed = true;
    this.timer?.();
    this.ackTimer?.();
    this.waiting = [];
    this.sent.clear();
  }

  private settle(expected: number): void {
    const count = distance(this.acknowledged, expected);
    if (count === 0 || count > this.sent.size) return;
    while (this.acknowledged !== expected) {
      this.sent.delete(this.acknowledged);
      this.acknowledged = (this.acknowledged + 1) % NUMBERS;
    }
    this.attempts = 0;
    this.deadline();
  }

  private packet(number: number, payload: Uint8Array): Uint8Array {
    const packet = new Uint8Array(HEADER + payload.length);
    packet[0] = 0x80 | ((this.handle & 7) << 4) | (this.nextReceive >> 2);
    packet[1] = ((this.nextReceive & 3) << 6) | number;
    packet.set(payload, HEADER);
    return packet;
  }

  private output(number: number, payload: Uint8Array): void {
    this.lastReceiveAck = this.nextReceive;
    this.ackTimer?.();
    this.ackTimer = undefined;
    this.write(this.packet(number, payload)).catch((error) => this.fail(error));
  }

  private acknowledge(): void {
    if (distance(this.lastReceiveAck, this.nextReceive) >= ACKNOWLEDGE_AT) {
      this.output(0, NOTHING);
      return;
    }
    this.ackTimer ??= after(ACKNOWLEDGE_MS, () => this.output(0, NOTHING));
  }

  private flush(): void {
    if (this.closed) return;
    for (const piece of this.waiting.splice(0, MOST_UNACKNOWLEDGED - this.sent.size)) {
      const number = this.nextSend;
      this.nextSend = (number + 1) % NUMBERS;
      this.sent.set(number, piece);
      this.output(number, piece);
    }
    if (!this.timer) this.deadline();
  }

  private deadline(): void {
    this.timer?.();
    this.timer = undefined;
    if (this.closed || this.sent.size === 0) return;
    const delay = Math.min(FIRST_DELAY_MS * 2 ** this.attempts, LONGEST_DELAY_MS);
    this.timer = after(delay, () => {
      this.attempts += 1;
      if (this.attempts > MOST_ATTEMPTS) {
        this.fail(new Error('GARMIN_RELIABLE_TIMEOUT'));
        return;
      }
      for (const [number, piece] of this.sent) this.output(number, piece);
      this.deadline();
    });
  }

  private fail(error: unknown): void {
    if (this.closed) return;
    this.close();
    this.failed(error);
  }
}
