import { createQueue } from '#/backend/storage/queue';
import { after } from '#/platform/after';
import { type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { type GarminDeviceInfo, garminIdentityReply, garminInfo } from './deviceInfo';
import { GarminFileTransfer } from './fileTransfer';
import { cobsEncode, GarminFrames } from './frames';
import { answeredId, Gfdi } from './messages';
import { garminReply, gfdiPacket, parseGfdi } from './packets';
import type { GarminSecureSession } from './secureSession';
import { GarminWorkoutUpload } from './workoutUpload';

const FINISH_MS = 1000;
const START_MS = 30_000;
const UNHANDLED = 2;

/** A part of the conversation with a matter of its own. */
interface GarminService {
  /** Whether the message was about it. */
  message(id: number, body: Uint8Array): boolean | Promise<boolean>;
  cancel(error?: unknown): void;
}

/** What the device has to be, as far as it is known. */
export interface ExpectedDevice {
  product?: number;
  unit?: number;
  bleAddress?: string;
}

interface ConversationPlan {
  /** Sends a whole frame. */
  write(frame: Uint8Array): Promise<void>;
  secure(
    sendPlain: (packet: Uint8Array) => Promise<void>,
    fail: (error: unknown) => void,
  ): GarminSecureSession;
  expected?: ExpectedDevice;
  /** What the phone says that it can do; nothing keeps the session from starting. */
  configuration: Uint8Array | null;
  /** Otherwise it waits until the device has named its own. */
  configuresFirst: boolean;
  /** What is sent to start the session, once the device has accepted. */
  opening: readonly (readonly [id: number, body: readonly number[]])[];
  /** Called each time the device introduces itself. */
  introduced?(info: GarminDeviceInfo): void;
  started?(): void;
  /** Called once. Whatever was under way has failed with the same error. */
  failed(error: Error): void;
}

/** What phone and watch say to each other, over whatever link. */
export class GarminConversation {
  readonly transfer = new GarminFileTransfer((packet) => this.send(packet));
  readonly upload = new GarminWorkoutUpload((packet) => this.send(packet));
  readonly secure: GarminSecureSession;
  info: GarminDeviceInfo | null = null;
  private readonly plan: ConversationPlan;
  private readonly services: GarminService[] = [this.upload, this.transfer];
  private readonly frames = new GarminFrames();
  private readonly sendInTurn = createQueue();
  private readonly receiveInTurn = createQueue();
  private readonly waiting = new Set<DeviceRequest<void>>();
  private failure: Error | null = null;
  private configured = false;
  isStarted = false;
  private endFinish: (() => void) | null = null;

  constructor(plan: ConversationPlan) {
    this.plan = plan;
    this.secure = plan.secure(
      (packet) => this.send(packet, true),
      (error) => this.fail(error),
    );
  }

  /** Offers every message to this service before the others. */
  join(service: GarminService): void {
    this.services.unshift(service);
  }

  send(packet: Uint8Array, plain = false): Promise<void> {
    return this.sendInTurn(async () => {
      if (this.failure) throw this.failure;
      await this.plan.write(cobsEncode(plain ? packet : this.secure.encode(packet)));
    });
  }

  /** Does something about what arrived, after all that arrived before. */
  inTurn(work: () => Promise<void> | void): void {
    this.receiveInTurn(async () => {
      if (!this.failure) await work();
    }).catch((error) => this.fail(error));
  }

  /** To be called in turn. */
  async receive(bytes: Uint8Array): Promise<void> {
    for (const frame of this.frames.push(bytes)) {
      if (this.failure) return;
      const { id, body } = parseGfdi(this.secure.decode(frame));
      if (!(await this.secure.message(id, body))) await this.handle(id, body);
    }
  }

  /** Ends the conversation, and all that is under way in it. */
  fail(reason: unknown): void {
    if (this.failure) return;
    const error = reason instanceof Error ? reason : new Error('GARMIN_PROTOCOL');
    this.failure = error;
    this.secure.close();
    this.finished();
    for (const service of this.services) service.cancel(error);
    for (const request of [...this.waiting]) request.reject(error);
    this.plan.failed(error);
  }

  /** Resolves once files and workouts can be exchanged. */
  async whenStarted(signal?: AbortSignal): Promise<void> {
    if (this.failure) throw this.failure;
    if (this.isStarted) return;
    const request = openRequest<void>(
      { signal, silence: START_MS, late: 'GARMIN_CONFIGURATION_TIMEOUT' },
      () => this.waiting.delete(request),
    );
    this.waiting.add(request);
    await request.answer;
  }

  /** Tells the device that the sync is over, and gives it a moment to agree. */
  async finishSync(): Promise<void> {
    if (!this.isStarted || this.failure) return;
    const finished = new Promise<void>((resolve) => {
      this.endFinish = resolve;
    });
    const stopTimer = after(FINISH_MS, () => this.finished());
    try {
      const told = this.send(gfdiPacket(Gfdi.systemEvent, [0, 0]));
      await Promise.race([finished, told.then(() => finished)]);
    } finally {
      stopTimer();
      this.endFinish = null;
    }
  }

  /** Whether the end of the link is what the phone is waiting for. */
  finished(): boolean {
    const end = this.endFinish;
    this.endFinish = null;
    end?.();
    return end !== null;
  }

  private async handle(id: number, body: Uint8Array): Promise<void> {
    const answered = body.length >= 3 ? answeredId(id, body) : undefined;
    const accepted = body[2] === 0;
    if (answered === Gfdi.systemEvent && accepted) this.finished();
    if (answered === Gfdi.configuration && this.configured) {
      if (!accepted) throw new Error('GARMIN_CONFIGURATION_REJECTED');
      if (this.info) await this.start();
      return;
    }
    for (const service of this.services) if (await service.message(id, body)) return;
    switch (id) {
      case Gfdi.reply:
        return;
      case Gfdi.deviceInformation:
        return this.introduce(body);
      case Gfdi.configuration:
        if (body[0] !== body.length - 1) throw new Error('GARMIN_CONFIGURATION');
        await this.send(garminReply(id));
        return this.configure();
      case Gfdi.synchronization:
      case Gfdi.fileReady:
      case Gfdi.systemEvent:
        return this.send(garminReply(id));
      default:
        return this.send(garminReply(id, [], UNHANDLED));
    }
  }

  private async introduce(body: Uint8Array): Promise<void> {
    const info = garminInfo(body);
    this.upload.setMaxPacketSize(info.maxPacketSize);
    if (!isExpected(info, this.plan.expected)) throw new Error('GARMIN_CLASSIC_IDENTITY');
    await this.send(garminReply(Gfdi.deviceInformation));
    await this.send(garminIdentityReply(info.protocol));
    this.info = info;
    if (this.plan.configuresFirst) await this.configure();
    this.plan.introduced?.(info);
  }

  private async configure(): Promise<void> {
    const { configuration, configuresFirst } = this.plan;
    if (!configuration || this.configured || (configuresFirst && !this.info)) return;
    this.configured = true;
    await this.send(gfdiPacket(Gfdi.configuration, configuration));
  }

  private async start(): Promise<void> {
    if (this.isStarted) return;
    for (const [id, body] of this.plan.opening) await this.send(gfdiPacket(id, body));
    this.isStarted = true;
    for (const request of [...this.waiting]) request.resolve();
    this.plan.started?.();
  }
}

function isExpected(info: GarminDeviceInfo, expected: ExpectedDevice = {}): boolean {
  const { product = info.product, unit = info.unit, bleAddress } = expected;
  const sameAddress = !bleAddress || bleAddress.toUpperCase() === info.bleAddress?.toUpperCase();
  return product === info.product && unit === info.unit && sameAddress;
}
