import {
  garminClosedStatus,
  garminCloseServices,
  garminHandle,
  garminRegister,
  isGarminCloseResponse,
} from './multiLink';
import { GarminReliable } from './reliable';

interface Wire {
  /** The most bytes that one write may have. */
  size: number;
  write(bytes: Uint8Array): Promise<void>;
  failed(error: unknown): void;
  /** The device has ended the channel. */
  closed(): void;
}

const RELIABLE = 0x80;

/** Writes bytes in pieces, each after the other has arrived and behind the same first bytes. */
export async function writePieces(
  wire: Pick<Wire, 'size' | 'write'>,
  bytes: Uint8Array,
  ...first: number[]
) {
  const length = wire.size - first.length;
  for (let from = 0; from < bytes.length; from += length) {
    await wire.write(Uint8Array.of(...first, ...bytes.subarray(from, from + length)));
  }
}

/** The channel for messages among those that share the multi-link service. */
export class MessageChannel {
  private readonly wire: Wire;
  private closePending = true;
  private handle: number | undefined;
  private reliable: GarminReliable | null = null;

  constructor(wire: Wire) {
    this.wire = wire;
  }

  /** Begins by closing what an earlier connection may have left open. */
  open(): Promise<void> {
    return this.wire.write(garminCloseServices());
  }

  async send(frame: Uint8Array): Promise<void> {
    if (this.reliable) this.reliable.send(frame);
    else await writePieces(this.wire, frame, this.handle ?? 0);
  }

  /** What a notification brings for the messages, if anything. */
  async receive(value: Uint8Array): Promise<Uint8Array | undefined> {
    const first = value[0] ?? 0;
    if (first === 0) {
      await this.control(value);
      return undefined;
    }
    if (this.reliable && first & RELIABLE) return this.reliable.receive(value);
    return first === this.handle ? value.subarray(1) : undefined;
  }

  close(): void {
    this.reliable?.close();
    this.reliable = null;
  }

  private async control(message: Uint8Array): Promise<void> {
    if (this.closePending && isGarminCloseResponse(message)) {
      this.closePending = false;
      await this.wire.write(garminRegister(true));
      return;
    }
    // However it was closed, nothing answers there any more.
    if (garminClosedStatus(message, this.handle) !== undefined) {
      this.wire.closed();
      return;
    }
    const handle = garminHandle(message);
    if (handle === undefined || handle === this.handle) return;
    this.close();
    this.handle = handle;
    if (message[14]) {
      const { size, write, failed } = this.wire;
      this.reliable = new GarminReliable(handle, size, write, failed);
    }
  }
}
