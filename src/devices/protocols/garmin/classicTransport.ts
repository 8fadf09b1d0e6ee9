/*
 * Talks to a watch over Bluetooth Classic through the phone's native module, and offers listing,
 * downloading and uploading on top of it. `connect` listens to the module's events, opens the link
 * and waits until the conversation has started; the events feed the conversation, and its frames
 * go back to the module in base64. Timeout, loss, cancelling and `disconnect` end the conversation
 * by the same `fail`. A pairing key that arrives on the way is handed on for the Low Energy
 * address.
 */
import { after } from '#/platform/after';
import { fromBase64, toBase64 } from '#/platform/base64';
import { onOwnNativeEvent, ownNativeModule } from '#/platform/nativeModules';
import { cancelled } from '../wire/deviceRequest';
import { type ExpectedDevice, GarminConversation } from './conversation';
import type { GarminDeviceInfo } from './deviceInfo';
import { garminKeyStore } from './keyStore';
import { Gfdi } from './messages';
import { offerGarminOob } from './outOfBand';
import { GarminSecureSession } from './secureSession';
import type { GarminFiles } from './transport';

const MODULE = 'XeltoGarminClassic';
const HANDSHAKE_MS = 75_000;

export interface GarminClassicTarget extends ExpectedDevice {
  classicAddress: string;
}

export interface GarminClassicTransport extends GarminFiles {
  connect(signal?: AbortSignal): Promise<GarminDeviceInfo>;
}

/**
 * One link to a watch over Bluetooth Classic; it can't be opened twice. With `keyOnly` it stays open
 * only for the key that the watch sends for pairing over Bluetooth Low Energy.
 */
export function createGarminClassicTransport(
  target: GarminClassicTarget,
  onError?: (error: Error) => void,
  owner = '',
  keyOnly = false,
): GarminClassicTransport {
  const { classicAddress } = target;
  // Marks this link in the module's events, which reach the listeners of other links too.
  const session = `garmin-${Date.now()}-${Math.random().toString(36).slice(2)}`;
  const stops: (() => void)[] = [];
  let open = true;
  let settle: { resolve(): void; reject(error: unknown): void } | null = null;
  let heldKey: Uint8Array | null = null;

  const dropKey = () => {
    heldKey?.fill(0);
    heldKey = null;
  };
  /** The key is for the watch's other address, which it may name later than the key. */
  const handOver = () => {
    // Runs when the key comes and when the introduction comes: the first time one of the two is
    // still missing, the second time both are there.
    const bleAddress = conversation.info?.bleAddress;
    if (!heldKey || !bleAddress) return;
    // Must have its own copy when it returns, for `dropKey` overwrites these same bytes with
    // zeros.
    offerGarminOob(owner, bleAddress, heldKey);
    dropKey();
  };

  const conversation: GarminConversation = new GarminConversation({
    async write(frame) {
      await ownNativeModule(MODULE)?.write(session, toBase64(frame));
    },
    secure: (sendPlain, fail) =>
      new GarminSecureSession({
        address: classicAddress,
        store: garminKeyStore(owner, classicAddress),
        writePlain: sendPlain,
        fail,
        receiveOob(key) {
          dropKey();
          // A copy, so that wiping it later leaves the sender's bytes alone.
          heldKey = key.slice();
          handOver();
        },
      }),
    expected: target,
    configuration: Uint8Array.of(1, 41),
    configuresFirst: false,
    opening: keyOnly
      ? []
      : [
          [Gfdi.supportedTypes, []],
          [Gfdi.deviceSettings, [1, 6, 1, 1]],
          ...[6, 4, 14, 8].map((event) => [Gfdi.systemEvent, [event, 0]] as const),
        ],
    introduced: handOver,
    started: () => settle?.resolve(),
    failed(error) {
      if (conversation.isStarted && open) onError?.(error);
      settle?.reject(error);
    },
  });

  async function disconnect(): Promise<void> {
    if (!open) return;
    // Set before `fail`, so that a wanted end isn't reported through `onError`, and a second call
    // returns at once.
    open = false;
    conversation.fail(cancelled());
    for (const stop of stops) stop();
    dropKey();
    await ownNativeModule(MODULE)
      ?.close(session)
      .catch(() => undefined);
  }

  async function connect(signal?: AbortSignal): Promise<GarminDeviceInfo> {
    const module = ownNativeModule(MODULE);
    if (!module) throw new Error('GARMIN_CLASSIC_NATIVE_REQUIRED');
    if (!classicAddress) throw new Error('GARMIN_CLASSIC_ADDRESS');
    if (signal?.aborted) throw cancelled();
    // Aborting ends the attempt through `disconnect`, whose `fail` rejects `ready`; the listener
    // goes once connecting is over.
    const cancel = () => void disconnect();
    signal?.addEventListener('abort', cancel);
    const ready = new Promise<void>((resolve, reject) => {
      settle = { resolve, reject };
    });
    const fail = (code: string) => conversation.fail(new Error(code));
    const stopTimer = after(HANDSHAKE_MS, () => fail('GARMIN_CLASSIC_TIMEOUT'));
    // Listening begins before `open`, because the watch may send data while that is still under
    // way.
    stops.push(
      stopTimer,
      onOwnNativeEvent(MODULE, 'GarminClassicClosed', (event) => {
        if (event.session === session) fail('DEVICE_DISCONNECTED');
      }),
      onOwnNativeEvent(MODULE, 'GarminClassicData', (event) => {
        if (event.session !== session) return;
        conversation.inTurn(() => conversation.receive(fromBase64(event.data)));
      }),
    );
    try {
      // Whichever fails first ends the wait, so the timeout also helps when `open` itself doesn't
      // return.
      await Promise.all([ready, module.open(classicAddress, session)]);
      return { ...(conversation.info as GarminDeviceInfo), classicAddress };
    } catch (error) {
      await disconnect();
      throw error;
    } finally {
      // Else the timer would fail a working link 75 seconds after `connect` began.
      stopTimer();
      signal?.removeEventListener('abort', cancel);
    }
  }

  return {
    connect,
    disconnect,
    listWorkouts: (signal) => conversation.transfer.list(signal),
    download: (item, signal, progress) => conversation.transfer.download(item, signal, progress),
    uploadWorkout: (bytes, id, signal, progress) =>
      conversation.upload.upload(bytes, id, signal, progress),
    finishSync: () => conversation.finishSync(),
  };
}
