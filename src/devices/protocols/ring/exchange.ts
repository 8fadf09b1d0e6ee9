import { after } from '#/platform/after';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import type { RingChannel } from './channels';
import { RingError } from './ringError';

/** Makes a result of what the ring notifies. */
export interface ReplyReader<Result> {
  /** Tells after how long a silence the reply is over; undefined while it can't be. */
  push(bytes: Uint8Array): number | undefined;
  finish(): Result;
}

type ExchangeStep = 'notification' | 'write' | 'setup';

interface Exchange<Result> {
  request: Uint8Array;
  reader: ReplyReader<Result>;
  /** For the whole exchange, however much the ring says meanwhile. */
  limitMs: number;
  signal: AbortSignal;
  /** What the caller hears of a failing link. */
  failed(step: ExchangeStep, error: unknown): Error;
}

/** Asks the ring for something and reads all it notifies until that is answered. */
export function exchange<Result>(
  link: BluetoothLink,
  { service, write, notify, confirms }: RingChannel,
  { request, reader, limitMs, signal, failed }: Exchange<Result>,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    let open = true;
    let stopListening = () => {};
    let stopSilence = () => {};
    const end = (tell: () => void) => {
      if (!open) return;
      open = false;
      stopLimit();
      stopSilence();
      stopListening();
      signal.removeEventListener('abort', cancel);
      tell();
    };
    const fail = (error: unknown) => end(() => reject(error));
    const cancel = () => fail(new RingError('connection'));
    const attempt = (work: () => void) => {
      try {
        work();
      } catch (error) {
        fail(error);
      }
    };
    const finish = () =>
      attempt(() => {
        const result = reader.finish();
        end(() => resolve(result));
      });
    const receive = (bytes: Uint8Array) =>
      attempt(() => {
        if (!open) return;
        stopSilence();
        const silence = reader.push(bytes);
        if (silence === 0) finish();
        else if (silence) stopSilence = after(silence, finish);
      });

    const stopLimit = after(limitMs, () => fail(new RingError('timeout')));
    if (signal.aborted) return cancel();
    signal.addEventListener('abort', cancel);
    try {
      stopListening = link.subscribe(service, notify, receive, (error) =>
        fail(failed('notification', error)),
      );
    } catch (error) {
      return fail(failed('setup', error));
    }
    link
      .write(service, write, request, confirms)
      .catch((error) => open && fail(failed('write', error)));
  });
}
