import { joinBytes } from '#/platform/joinBytes';
import { cancelled, type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { ACCEPT_RELIABLE, CONTROL, garminControl, isControlOf } from './multiLink';
import { GarminReliable } from './reliable';

const FILE_SERVICE = 8216;
const LONGEST_SILENCE_MS = 30_000;
/** The largest activity, and some room for what packing adds. */
const MOST_BYTES = (20 * 1024 + 64) * 1024;

interface Transfer {
  request: DeviceRequest<Uint8Array>;
  transfer: number;
  progress(size: number): void;
  chunks: Uint8Array[];
  size: number;
  /** Whether the three zero bytes before the file have come. */
  started: boolean;
  /** Open on the device, which gets it back when the transfer ends early. */
  handle?: number;
}

/** Receives one file at a time over a channel of its own beside the messages. */
export class GarminMlPipe {
  pending?: Transfer;
  reliable?: GarminReliable;

  constructor(
    private readonly write: (packet: Uint8Array) => Promise<unknown>,
    private readonly packetSize = 20,
  ) {}

  /** The file of a transfer that the device has agreed to. */
  async receive(
    transfer: number,
    signal: AbortSignal | undefined,
    progress: (size: number) => void,
  ): Promise<Uint8Array> {
    if (this.pending) throw new Error('GARMIN_TRANSFER_BUSY');
    const request = openRequest<Uint8Array>(
      { signal, silence: LONGEST_SILENCE_MS, late: 'GARMIN_PIPE_TIMEOUT' },
      () => this.end(),
    );
    this.pending = { request, transfer, progress, chunks: [], size: 0, started: false };
    this.write(this.control(CONTROL.register, ACCEPT_RELIABLE)).catch(request.reject);
    return request.answer;
  }

  /** Takes what belongs to the file; the answer says whether the notification did. */
  async message(notification: Uint8Array): Promise<boolean> {
    const { pending } = this;
    if (!pending) return false;
    if (notification[0] !== 0) return this.takeData(pending, notification);
    if (!isControlOf(FILE_SERVICE, notification)) return false;
    if (notification[1] === CONTROL.registered) await this.open(pending, notification);
    if (notification[1] === CONTROL.closed) this.finish(pending, notification);
    return true;
  }

  cancel(error: unknown = cancelled()): void {
    this.pending?.request.reject(error);
  }

  private readonly control = (type: number, value: number) =>
    garminControl(type, FILE_SERVICE, value);

  private async open(pending: Transfer, reply: Uint8Array): Promise<void> {
    const [status, handle, isReliable] = reply.subarray(12);
    if (status !== 0 || !handle || isReliable === undefined) {
      this.cancel(new Error('GARMIN_PIPE_REGISTRATION'));
      return;
    }
    if (handle === pending.handle) return;
    this.reliable?.close();
    this.reliable = undefined;
    // Asked for on a new handle, the file comes from its beginning.
    Object.assign(pending, { handle, started: false, chunks: [], size: 0 });
    pending.request.touch();
    const request = [0, 0, pending.transfer & 0xff, pending.transfer >> 8, 0, 0];
    if (!isReliable) {
      await this.write(Uint8Array.of(handle, ...request));
      return;
    }
    this.reliable = new GarminReliable(handle, this.packetSize, this.write, (error) =>
      this.cancel(error),
    );
    this.reliable.send(Uint8Array.from(request));
  }

  private takeData(pending: Transfer, packet: Uint8Array): boolean {
    const { handle } = pending;
    const [first = 0] = packet;
    if (handle === undefined) return false;
    let payload: Uint8Array | undefined;
    if (this.reliable && first >> 4 === (8 | (handle & 7))) {
      payload = this.reliable.receive(packet);
      if (!payload) return true;
    } else if (first === handle) {
      payload = packet.subarray(1);
    } else {
      return false;
    }
    if (pending.started) {
      pending.size += payload.length;
      if (pending.size > MOST_BYTES) {
        this.cancel(new Error('GARMIN_FILE_SIZE'));
        return true;
      }
      pending.chunks.push(payload);
      pending.progress(pending.size);
    } else if (payload.length === 3 && payload.every((byte) => byte === 0)) {
      pending.started = true;
    } else {
      this.cancel(new Error('GARMIN_PIPE_HEADER'));
      return true;
    }
    pending.request.touch();
    return true;
  }

  /** The device closes the handle after the last byte. */
  private finish(pending: Transfer, message: Uint8Array): void {
    if (message.length < 14 || message[12] !== pending.handle) return;
    pending.handle = undefined;
    const { request, size, chunks } = pending;
    if (message[13] === 0 && size > 0) request.resolve(joinBytes(chunks));
    else request.reject(new Error('GARMIN_PIPE_TRUNCATED'));
  }

  private end(): void {
    const handle = this.pending?.handle;
    this.pending = undefined;
    this.reliable?.close();
    this.reliable = undefined;
    if (handle === undefined) return;
    // The link may be what failed.
    this.write(this.control(CONTROL.close, handle)).catch(() => undefined);
  }
}
