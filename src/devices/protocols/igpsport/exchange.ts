import { createQueue } from '#/backend/storage/queue';
import { after } from '#/platform/after';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import { cancelled, type DeviceRequest, openRequest } from '../wire/deviceRequest';
import { writeSize } from '../wire/writeSize';
import type { IgpChannel } from './channels';
import { HEADER, isHeaderSound, Kind } from './frame';
import { FILES, HEADERS, igpRx, igpTx } from './services';
import { type AnsweredFrame, Igp520Stream, igp520Header } from './splitFrames';
import { IgpStream } from './stream';

const LEGACY_WRITE = 20;
const PATIENCE_MS = 20_000;
const LONGEST_REQUEST_MS = 900_000;
const REPORT_EVERY_MS = 100;

type Progress = (bytes: number) => void;

interface Asking<Answer> {
  /** Sees every frame that comes meanwhile: undefined is not the answer, an error ends the request. */
  match(frame: Uint8Array): Answer | undefined;
  signal?: AbortSignal;
  service?: number;
  /** How long the device may be silent. */
  patienceMs?: number;
  /** What has come of the answer. Only for whole frames. */
  received?: Progress;
  /** What has been handed over of the question. */
  sent?: Progress;
}

interface Pending {
  service: number;
  stream: IgpStream;
  offer(frame: Uint8Array): void;
  progress(bytes: number): void;
  reject(error: unknown): void;
}

/** The frames that go to and fro during one connection. */
export interface IgpExchange {
  readonly channels: ReadonlyMap<number, IgpChannel>;
  readonly legacy: boolean;
  write(service: number, packet: Uint8Array, signal?: AbortSignal, sent?: Progress): Promise<void>;
  request<Answer>(packet: Uint8Array, asking: Asking<Answer>): Promise<Answer>;
  /** Disconnects. Later requests fail with the code, if there is one. */
  close(refusal?: string): Promise<void>;
}

export function openExchange(
  link: BluetoothLink,
  channels: ReadonlyMap<number, IgpChannel>,
  legacy: boolean,
  lost: () => void,
): IgpExchange {
  const inTurn = createQueue();
  const split = new Igp520Stream();
  let pending: Pending | null = null;
  let ended = false;
  let refused: string | undefined;

  const end = () => {
    ended = true;
    pending?.reject(new Error('DEVICE_DISCONNECTED'));
  };
  link.onLost(() => {
    end();
    lost();
  });
  for (const [number, { service }] of channels) {
    link.subscribe(
      service,
      igpRx(service),
      (bytes) => receive(number, bytes),
      () => pending?.reject(new Error('DEVICE_DISCONNECTED')),
    );
  }

  function receive(service: number, bytes: Uint8Array): void {
    if (bytes.length === 0) return;
    try {
      if (legacy) receiveSplit(service, bytes);
      else receiveWhole(service, bytes);
    } catch (error) {
      split.reset();
      pending?.reject(error);
    }
  }

  /** What comes while nothing was asked belongs to no answer. */
  function receiveWhole(service: number, bytes: Uint8Array): void {
    const asked = pending;
    if (!asked) return;
    const frames = service === asked.service ? asked.stream.push(bytes) : [];
    if (service === FILES) asked.progress(asked.stream.receivedBytes);
    for (const frame of frames) asked.offer(frame);
  }

  function receiveSplit(service: number, bytes: Uint8Array): void {
    if (service === HEADERS && bytes[0] === Kind.acknowledgement) {
      if (bytes.length !== HEADER || !isHeaderSound(bytes)) throw new Error('IGP_HEADER_CRC');
      pending?.offer(bytes);
      return;
    }
    if (service === FILES) pending?.progress(0);
    for (const answered of split.push(service, bytes)) void acknowledge(answered);
  }

  /** The device waits for this before it goes on. */
  async function acknowledge({ frame, ack }: AnsweredFrame): Promise<void> {
    const asked = pending;
    try {
      await inTurn(() => writeRaw(HEADERS, ack));
      const wanted = frame[1] === 6 || frame[1] === 15;
      if (asked && asked === pending && wanted) asked.offer(frame);
    } catch (error) {
      pending?.reject(error);
    }
  }

  async function writeRaw(
    number: number,
    bytes: Uint8Array,
    signal?: AbortSignal,
    sent?: Progress,
  ): Promise<void> {
    const channel = channels.get(number);
    if (!channel) throw new Error('DEVICE_UNSUPPORTED');
    const { service, confirms } = channel;
    const size = legacy ? LEGACY_WRITE : writeSize(link.mtu);
    for (let at = 0; at < bytes.length; at += size) {
      if (signal?.aborted) throw cancelled();
      if (ended) throw new Error('DEVICE_DISCONNECTED');
      const piece = bytes.subarray(at, at + size);
      sent?.(at + piece.length);
      await link.write(service, igpTx(service), piece, confirms);
    }
  }

  const write: IgpExchange['write'] = (service, packet, signal, sent) =>
    inTurn(async () => {
      if (!legacy) return writeRaw(service, packet, signal, sent);
      await writeRaw(service, packet.subarray(HEADER), signal);
      await writeRaw(HEADERS, igp520Header(packet), signal, () => sent?.(packet.length));
    });

  async function request<Answer>(packet: Uint8Array, asking: Asking<Answer>): Promise<Answer> {
    if (pending) throw new Error('DEVICE_BUSY');
    if (ended) throw new Error(refused ?? 'DEVICE_DISCONNECTED');
    const { match, signal, service = FILES, patienceMs = PATIENCE_MS, received, sent } = asking;
    const writing = new AbortController();
    let written = false;
    let answer: Answer | undefined;
    let reportedAt = Number.NEGATIVE_INFINITY;
    const asked: DeviceRequest<Answer> = openRequest(
      { signal, silence: patienceMs, late: 'DEVICE_TIMEOUT' },
      () => {
        stopLimit();
        writing.abort();
        pending = null;
      },
    );
    const stopLimit = after(LONGEST_REQUEST_MS, () => asked.reject(new Error('DEVICE_TIMEOUT')));
    const finish = () => {
      if (written && answer !== undefined) asked.resolve(answer);
    };
    split.reset(service);
    pending = {
      service,
      stream: new IgpStream(),
      reject: asked.reject,
      offer(frame) {
        try {
          answer = match(frame) ?? answer;
          finish();
        } catch (error) {
          asked.reject(error);
        }
      },
      progress(bytes) {
        asked.touch();
        if (!received || performance.now() - reportedAt < REPORT_EVERY_MS) return;
        reportedAt = performance.now();
        received(bytes);
      },
    };
    write(service, packet, writing.signal, (bytes) => {
      asked.touch();
      sent?.(bytes);
    }).then(() => {
      written = true;
      finish();
    }, asked.reject);
    return asked.answer;
  }

  return {
    channels,
    legacy,
    write,
    request,
    async close(refusal) {
      refused ??= refusal;
      end();
      await link.close().catch(() => undefined);
    },
  };
}
