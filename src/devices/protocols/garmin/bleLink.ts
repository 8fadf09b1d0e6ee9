/*
 * Opens a Bluetooth Low Energy link to a watch and hands it over once the watch has said what it
 * is. After connecting, a route is chosen among the offered services, and `converse` wires the
 * link, the conversation and the secure session together. What the watch sends passes the pipe and
 * the channel, where the route has them, on its way to the conversation; frames go out through one
 * queue of writes. Failures of the link, the channel and the timer meet in `conversation.fail`,
 * which either rejects the wait for the introduction or reaches `plan.onError`.
 */
import { createQueue } from '#/backend/storage/queue';
import { bluetooth } from '#/platform/bluetooth';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import { cancelled } from '../wire/deviceRequest';
import { writeSize } from '../wire/writeSize';
import { GarminConversation } from './conversation';
import { type GarminDeviceInfo, garminSyncCapabilities } from './deviceInfo';
import { GarminFileAccess } from './fileAccess';
import { garminKeyStore } from './keyStore';
import { MessageChannel, writePieces } from './messageChannel';
import { Gfdi } from './messages';
import { onGarminOob, takeGarminOob } from './outOfBand';
import { afterPatience } from './patience';
import { GarminMlPipe } from './pipe';
import { chooseRoute, type GarminRoute } from './routes';
import { GarminSecureSession } from './secureSession';
import { GARMIN_ML } from './services';
import type { GarminTransportOptions } from './transport';

const CONNECT_MS = 20_000;
const HANDSHAKE_SECONDS = 45;
const WISHED_MTU = 515;

interface BlePlan extends GarminTransportOptions {
  owner: string;
  /** Ends the attempt to connect; later `disconnect` does. */
  signal: AbortSignal;
  /** The watch waits for a key that its Classic link brings. */
  requestOob(deviceName: string | null): void;
  onError(error: Error): void;
}

/** A watch that has introduced itself over Bluetooth Low Energy. */
export interface GarminBleLink {
  conversation: GarminConversation;
  /** Only where several channels share the link. */
  access: GarminFileAccess | null;
  services: string[];
  identity: GarminDeviceInfo;
  disconnect(): Promise<void>;
}

export async function openGarminBleLink(address: string, plan: BlePlan): Promise<GarminBleLink> {
  const { signal, onRoutes } = plan;
  const central = bluetooth();
  // Grows with what has been opened: nothing, then the bare link, then the whole conversation, so
  // that the `catch` undoes just as much.
  let close = async () => {};
  try {
    if ((await central.state()) !== 'on') throw new Error('DEVICE_BLUETOOTH');
    const options = { timeoutMs: CONNECT_MS, announces: null, mtu: WISHED_MTU, signal };
    const link = await central.connect(address, options);
    close = () => link.close();
    await link.hurry().catch(() => undefined);
    const offered = await link.services();
    // From here to the listener that `listen` adds nothing is awaited any more, and a listener
    // added to a signal that has already aborted would not be called.
    if (signal.aborted) throw cancelled();
    const services = offered.map(({ uuid }) => uuid);
    // Told before the choice, so that the plan knows the offered services even if choosing a route
    // fails.
    onRoutes?.(services);
    const route = chooseRoute(offered, plan.service);
    onRoutes?.(services, route.service);
    const talk = converse(link, route, plan);
    close = talk.disconnect;
    const identity = await talk.listen();
    return { ...talk, services, identity };
  } catch (error) {
    await close().catch(() => undefined);
    throw signal.aborted ? cancelled() : error;
  }
}

/** Listens to the watch, which leads, until it has said what it is. */
function converse(link: BluetoothLink, route: GarminRoute, plan: BlePlan) {
  const { owner, signal } = plan;
  const size = writeSize(link.mtu);
  const writeInTurn = createQueue();
  let open = true;
  let introduced = false;
  let pairing = false;
  const write = (bytes: Uint8Array) =>
    writeInTurn(async () => {
      // Checked when the turn comes, so that writes still queued at `disconnect` are refused
      // instead of reaching a closed link.
      if (!open) throw cancelled();
      await link.write(route.service, route.write, bytes, route.withResponse);
    });
  // `conversation` is declared further down, so this may be called only after that declaration has
  // run.
  const fail = (error: unknown) => conversation.fail(error);

  const shared = route.service === GARMIN_ML;
  const pipe = shared ? new GarminMlPipe(write, size) : null;
  const channel = shared
    ? new MessageChannel({
        size,
        write,
        failed: fail,
        closed: () => {
          if (!conversation.finished()) fail(new Error('GARMIN_CONTROL_CLOSED'));
        },
      })
    : null;

  // Does nothing until `listen` puts its promise here; once that is settled, further calls have no
  // effect.
  let settle = { resolve(_: GarminDeviceInfo) {}, reject(_: unknown) {} };
  const stops: (() => void)[] = [];
  const conversation: GarminConversation = new GarminConversation({
    write: (frame) => (channel ? channel.send(frame) : writePieces({ size, write }, frame)),
    secure: (writePlain, failed) =>
      new GarminSecureSession({
        address: link.id,
        store: garminKeyStore(owner, link.id),
        writePlain,
        fail: failed,
        getOob: () => takeGarminOob(owner, link.id),
        requestOob: () => plan.requestOob(link.name),
        timing: (running) => {
          pairing = running;
        },
      }),
    expected: plan.expected,
    configuration: configurationOf(shared, plan.authOnly),
    configuresFirst: true,
    opening: [
      [Gfdi.supportedTypes, []],
      [Gfdi.deviceSettings, [1, 6, 1, 1]],
      [Gfdi.systemEvent, [6, 0]],
      [Gfdi.systemEvent, [8, 0]],
    ],
    introduced(info) {
      introduced = true;
      settle.resolve(info);
    },
    // Before the introduction the rejected `listen` carries the error; afterwards `onError` does,
    // unless `disconnect` has already cleared `open`.
    failed(error) {
      channel?.close();
      pipe?.cancel(error);
      if (introduced && open) plan.onError(error);
      settle.reject(error);
    },
  });
  const access = pipe
    ? new GarminFileAccess(
        (packet) => conversation.send(packet),
        (transfer, signal, progress) => pipe.receive(transfer, signal, progress),
      )
    : null;
  if (access) conversation.join(access);

  // The pipe sees each value first, and what it takes goes no further. The channel then gives
  // bytes back once it has something for the conversation; without a channel the value goes there
  // as it came.
  const receive = async (value: Uint8Array) => {
    if (await pipe?.message(value)) return;
    const bytes = channel ? await channel.receive(value) : value;
    if (bytes) await conversation.receive(bytes);
  };

  /** Resolves once the watch has said what it is. */
  const listen = async () => {
    // A user who confirms a pairing on the watch may take longer than the watch itself.
    const stopPatience = afterPatience(
      HANDSHAKE_SECONDS,
      () => pairing,
      () => fail(new Error('GARMIN_HANDSHAKE_TIMEOUT')),
    );
    const cancel = () => fail(cancelled());
    signal.addEventListener('abort', cancel);
    try {
      return await new Promise<GarminDeviceInfo>((resolve, reject) => {
        settle = { resolve, reject };
        stops.push(
          onGarminOob(owner, link.id, () =>
            conversation.inTurn(() => conversation.secure.oobAvailable()),
          ),
          link.onLost(() => fail(new Error('DEVICE_DISCONNECTED'))),
          link.subscribe(
            route.service,
            route.notify,
            (value) => conversation.inTurn(() => receive(value)),
            () => fail(new Error('GARMIN_NOTIFICATION')),
          ),
        );
        // Comes after the subscription, so that what the watch answers is heard. Without a channel
        // nothing is sent here.
        channel?.open().catch(fail);
      });
    } finally {
      stopPatience();
      signal.removeEventListener('abort', cancel);
    }
  };

  return {
    conversation,
    access,
    listen,
    async disconnect() {
      // Cleared first: the `fail` below would otherwise report a wanted end through `onError`.
      open = false;
      fail(cancelled());
      for (const stop of stops) stop();
      await link.close();
    },
  };
}

/**
 * With `authOnly` there is no configuration at all, whatever the route.
 */
function configurationOf(shared: boolean, authOnly = false): Uint8Array | null {
  if (authOnly) return null;
  return shared ? garminSyncCapabilities() : Uint8Array.of(1, 41);
}
