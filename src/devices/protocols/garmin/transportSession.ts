/*
 * Opens the link to a watch over Low Energy or Bluetooth Classic and passes lists, downloads and
 * uploads on to it. `connect` chooses by the prefix of the address and gathers what it opens in
 * one Connection, which the other methods look up when they are called. A Classic link takes
 * precedence, except for downloads by reference; over Low Energy they first wait until the
 * conversation has started. Every ending, be it a failed or aborted `connect` or a new one, goes
 * through `disconnect`, which closes all the links gathered so far.
 */
import { ownNativeModule } from '#/platform/nativeModules';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { cancelled } from '../wire/deviceRequest';
import { type GarminBleLink, openGarminBleLink } from './bleLink';
import { createGarminClassicTransport, type GarminClassicTransport } from './classicTransport';
import { bondedDevices, openKeyLink, sameAddress } from './keyLink';
import { garminKeyStore } from './keyStore';
import { GARMIN_ML } from './services';
import {
  CLASSIC,
  type GarminFiles,
  type GarminIdentity,
  type GarminTransport,
  type GarminTransportOptions,
} from './transport';

/** Refusals after which a watch may still tell its files over Bluetooth Classic. */
const LISTED_ELSEWHERE = ['GARMIN_FILE_LIST_REJECTED', 'GARMIN_PROTOBUF_TIMEOUT'];

type OnError = (error: Error) => void;

const disconnected = () => new Error('DEVICE_DISCONNECTED');

/** What one call of `connect` has opened. */
interface Connection {
  /**
   * Aborted by `disconnect`. Steps still running stop on its signal, and `keep` sees by it that a
   * link came too late.
   */
  closing: AbortController;
  links: Pick<GarminFiles, 'disconnect'>[];
  ble: GarminBleLink | null;
  /** Carries everything where there is one. */
  classic: GarminClassicTransport | null;
}

/** The link to a watch over one of its routes, or over Bluetooth Classic. */
export function createGarminTransportSession(
  owner = '',
  options: GarminTransportOptions = {},
): GarminTransport {
  // Replaced by each `connect`, never reused, so a step that has waited can compare it with its
  // own record to learn whether it is still wanted.
  let connection: Connection | null = null;

  async function disconnect(): Promise<void> {
    const ended = connection;
    // Cleared before anything is awaited, so that calls made during the closing no longer find the
    // old links and a second `disconnect` has nothing to do.
    connection = null;
    ended?.closing.abort();
    // The link opened last closes first, and one that fails to close does not keep the others
    // open.
    for (const link of ended?.links.reverse() ?? []) await link.disconnect().catch(() => undefined);
  }

  async function connect(
    address: string,
    signal?: AbortSignal,
    onError: OnError = () => {},
  ): Promise<GarminIdentity> {
    await disconnect();
    if (signal?.aborted) throw cancelled();
    const current: Connection = {
      closing: new AbortController(),
      links: [],
      ble: null,
      classic: null,
    };
    connection = current;
    const cancel = () => void disconnect();
    signal?.addEventListener('abort', cancel);
    try {
      const identity = address.startsWith(CLASSIC)
        ? await connectClassic(current, address.slice(CLASSIC.length), onError)
        : await connectBle(current, address, onError);
      // A `disconnect` or another `connect` may have come in the meantime. The links are closed
      // then, so the identity is not handed out.
      if (connection !== current) throw cancelled();
      return identity;
    } catch (error) {
      // Closes only what this call has opened; a newer `connect` may own `connection` by now.
      if (connection === current) await disconnect();
      throw error;
    } finally {
      // The caller's signal counts only while connecting. Aborting it later leaves the link open.
      signal?.removeEventListener('abort', cancel);
    }
  }

  async function connectBle(
    current: Connection,
    address: string,
    onError: OnError,
  ): Promise<GarminIdentity> {
    const { signal } = current.closing;
    // At most one key link per connection, and none when a Classic link is open already.
    let keyAsked = options.classicAlreadyOpen === true;
    const ble = await openGarminBleLink(address, {
      ...options,
      owner,
      signal,
      onError,
      requestOob(name) {
        if (keyAsked) return;
        keyAsked = true;
        // It stays open until all is over. Without it the pairing fails by itself.
        openKeyLink(owner, address, name, signal)
          .then((link) => link && keep(current, link))
          .catch(() => undefined);
      },
    });
    // A key link opened during the pairing stands before this one in `links`, and so closes after
    // it.
    current.ble = await keep(current, ble);
    return ble.identity;
  }

  async function connectClassic(
    current: Connection,
    classicAddress: string,
    onError: OnError,
  ): Promise<GarminIdentity> {
    const { signal } = current.closing;
    const classic = createGarminClassicTransport({ classicAddress }, onError, owner);
    // Kept before it connects, so that a `disconnect` during the handshake closes it too.
    current.classic = await keep(current, classic);
    const identity = await classic.connect(signal);
    const { bleAddress, product, unit } = identity;
    if (!bleAddress || sameAddress(bleAddress, classicAddress)) return identity;

    // From now on the watch is to be reached over Low Energy, which takes a pairing of its own.
    const pairing = createGarminTransportSession(owner, {
      classicAlreadyOpen: true,
      authOnly: true,
      expected: { product, unit },
    });
    // This inner session is not among the links of the outer one, so it is closed here whatever
    // happens. It shares the outer signal and ends with it.
    try {
      await pairing.connect(bleAddress, signal, onError);
      // The new address is handed out only if a key is stored or the system knows a bond.
      // Otherwise the whole `connect` fails and the Classic link closes as well.
      if (!(await isPaired(owner, bleAddress))) throw new Error('GARMIN_PAIRING_KEY_NOT_SAVED');
    } finally {
      await pairing.disconnect();
    }
    return { ...identity, reconnectAddress: bleAddress };
  }

  // Waits for the Low Energy conversation and passes on the reason if that has failed. Without
  // such a link, or with an aborted signal, it reports a disconnected device.
  async function started(signal?: AbortSignal): Promise<GarminBleLink> {
    const ble = connection?.ble;
    await ble?.conversation.whenStarted(signal);
    if (!ble || signal?.aborted) throw disconnected();
    return ble;
  }

  // Asks up to three places, each only if the one before had nothing: the directory, then
  // `access`, then Classic. If the directory is empty and `access` fails with
  // GARMIN_PROTOBUF_TIMEOUT, Classic is tried, provided its address and the native module are
  // there; otherwise that error goes to the caller.
  async function listWorkouts(signal?: AbortSignal): Promise<DeviceWorkoutItem[]> {
    const current = connection;
    if (current?.classic) return current.classic.listWorkouts(signal);
    const { conversation, access, services, identity } = await started(signal);
    const items = await conversation.transfer.list(signal);
    if (items.length > 0) return items;

    const { classicAddress } = identity;
    const elsewhere = classicAddress && ownNativeModule('XeltoGarminClassic');
    if (access) {
      try {
        // The `await` is needed here: without it a rejection would bypass the `catch`.
        return await access.list(signal);
      } catch (error) {
        const refused = error instanceof Error && LISTED_ELSEWHERE.includes(error.message);
        if (!refused || !elsewhere || signal?.aborted) throw error;
      }
    } else if (services.includes(GARMIN_ML)) {
      throw new Error('GARMIN_FILE_ACCESS_UNSUPPORTED');
    }
    if (!elsewhere || !current) return [];
    const classic = createGarminClassicTransport({ ...identity, classicAddress }, undefined, owner);
    await keep(current, classic);
    await classic.connect(signal);
    // Set only once it is connected, because from here on uploads and further lists go over
    // Classic. If connecting fails, Low Energy stays in use.
    current.classic = classic;
    return classic.listWorkouts(signal);
  }

  return {
    connect,
    disconnect,
    listWorkouts,
    async prepare(signal) {
      if (!connection?.classic) await started(signal);
    },
    async download(item, signal, progress) {
      if (item.reference) {
        // With Classic alone, `started` would report a disconnected device; this way the caller
        // hears that file access is unsupported. If a list has added Classic to Low Energy,
        // `access` is still used.
        const onlyClassic = connection?.classic && !connection.ble;
        const access = onlyClassic ? null : (await started(signal)).access;
        if (!access) throw new Error('GARMIN_FILE_ACCESS_UNSUPPORTED');
        return access.download(item, signal, progress);
      }
      const { classic } = connection ?? {};
      if (classic) return classic.download(item, signal, progress);
      return (await started(signal)).conversation.transfer.download(item, signal, progress);
    },
    async uploadWorkout(bytes, id, signal, progress) {
      const { classic } = connection ?? {};
      if (classic) return classic.uploadWorkout(bytes, id, signal, progress);
      return (await started(signal)).conversation.upload.upload(bytes, id, signal, progress);
    },
    async finishSync() {
      await (connection?.classic ?? connection?.ble?.conversation)?.finishSync();
    },
  };
}

/** Leaves the link to `disconnect`, or closes it at once when that came first. */
async function keep<Link extends Pick<GarminFiles, 'disconnect'>>(
  { closing, links }: Connection,
  link: Link,
): Promise<Link> {
  if (!closing.signal.aborted) {
    links.push(link);
    return link;
  }
  // `disconnect` has already been through `links`, so nobody else would close this one.
  await link.disconnect();
  throw cancelled();
}

async function isPaired(owner: string, bleAddress: string): Promise<boolean> {
  const key = await garminKeyStore(owner, bleAddress).load();
  // Only the existence of the key matters here, so its bytes are wiped at once. `key` itself still
  // counts as found.
  key?.ltk.fill(0);
  return (
    Boolean(key) || (await bondedDevices()).some((each) => sameAddress(each.address, bleAddress))
  );
}
