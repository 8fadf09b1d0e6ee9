/*
 * Plays a phone's Bluetooth radio in memory, with simulated peers as the devices in reach. A scan
 * announces them on a timer, connect waits in `attempts` until its peer can be reached, and a
 * `Connection` then carries writes to the peer's link and notifications back to the subscribers.
 * The maps are keyed by device id and shared by the methods: `passes` draws on one budget for both
 * directions and ends the connection at the first packet that exceeds it. Loss and notifications
 * reach the app in microtasks, after the call that caused them.
 */
import type { BluetoothState, FoundDevice, Radio } from '../../src/platform/bluetoothRadio.ts';
import type { Peer, PeerLink } from './peer.ts';

/** What phones pass on of a single write; the rest is lost without a word. */
const LONGEST_WRITE = 512;
const SMALLEST_MTU = 23;
/** What many phones ask for, whatever number the app gave them. */
const LARGEST_MTU = 517;
const ANNOUNCE_MS = 100;
const FIRST_ANNOUNCE_MS = 5;
const CONNECT_MS = 5;

const failure = (errorCode: number, message: string) =>
  Object.assign(new Error(message), { errorCode });

/**
 * The object itself is the proof of being current: `end` and `notify` compare it with the map's
 * entry, so a leftover of an earlier connection can't touch a later one under the same id.
 */
interface Connection {
  peer: Peer;
  link: PeerLink;
  mtu: number;
  subscribers: Map<string, Set<(bytes: Uint8Array) => void>>;
  end(): void;
}

/**
 * Android looks for one device after the other and asks for the MTU that the app wants. An iPhone looks
 * for all of them at once, and has agreed on an MTU by the time it knows the services.
 */
export type PhoneKind = 'android' | 'iphone';

export interface Air extends Radio {
  /** Switches the phone's Bluetooth off or on. */
  power(isOn: boolean): void;
  /** Ends the connection after so many more bytes, counted both ways. */
  breakAfter(id: string, bytes: number): void;
  /** Loses the packets that `lost` picks, of those that nobody confirms. */
  lose(id: string, lost: (packet: Uint8Array) => boolean): void;
}

/** A phone's radio with nothing but these devices around it. */
export function createAir(peers: readonly Peer[], kind: PhoneKind = 'android'): Air {
  const oneAtATime = kind === 'android';
  const connections = new Map<string, Connection>();
  // Insertion order makes this the queue of waiting connects. The value cancels the attempt and
  // rejects its promise.
  const attempts = new Map<string, () => void>();
  // Bytes left per device. No entry means no limit, and an entry may be set before the device is
  // connected.
  const budgets = new Map<string, number>();
  const losses = new Map<string, (packet: Uint8Array) => boolean>();
  // Ids reported by a scan since Bluetooth was last switched. On Android, a peer with a random
  // address can't be connected before it is in here.
  const heard = new Set<string>();
  const watchers = new Set<(state: BluetoothState) => void>();
  let isOn = true;
  const state = () => (isOn ? 'on' : 'off');

  const connected = (id: string): Connection => {
    const connection = connections.get(id);
    if (!connection) throw failure(205, `${id} is not connected`);
    return connection;
  };

  /** Whether the bytes still get through; a packet arrives whole or not at all. */
  function passes(id: string, length: number): boolean {
    // With 40 bytes left, a packet of 23 passes and leaves 17; the next 23 don't fit, so they
    // vanish and the connection ends. A packet that uses up the budget exactly still arrives.
    const left = budgets.get(id);
    if (left === undefined) return true;
    budgets.set(id, left - length);
    if (length <= left) return true;
    connections.get(id)?.end();
    return false;
  }

  function abilities(id: string, service: string, characteristic: string) {
    const found = connected(id).peer.services[service]?.[characteristic];
    if (!found) throw failure(404, `${characteristic} not found`);
    return found;
  }

  const announcement = ({ id, name, advertises, rssi = -60 }: Peer): FoundDevice => ({
    id,
    name,
    localName: name,
    rssi,
    serviceUUIDs: advertises,
  });

  return {
    oneAtATime,
    breakAfter: (id, bytes) => void budgets.set(id, bytes),
    lose: (id, lost) => void losses.set(id, lost),
    // Switching in either direction ends the connections and empties `heard`. Waiting connects
    // stay in the queue and go on looking once Bluetooth is on.
    power(on) {
      isOn = on;
      heard.clear();
      for (const { end } of [...connections.values()]) end();
      for (const watcher of [...watchers]) watcher(state());
    },
    state: async () => state(),
    watchState(listener) {
      watchers.add(listener);
      // The listener first hears the state after `watchState` has returned, unless it was removed
      // by then.
      queueMicrotask(() => watchers.has(listener) && listener(state()));
      return () => void watchers.delete(listener);
    },
    switchOn: async () => undefined,

    scan(services, repeats, found) {
      const reported = new Set<string>();
      // An Android that tries a device begins no scan until that is over.
      const isFree = () => !oneAtATime || attempts.size === 0;
      let begun = isFree();
      const report = () => {
        // Once begun, a scan stays begun, even if a connect starts to wait later on.
        begun ||= isFree();
        if (!begun || !isOn) return;
        for (const peer of peers) {
          // A silent peer is missing from scans but can still be connected, since connect checks
          // only `away`.
          const hidden = peer.away || peer.silent || connections.has(peer.id);
          // `reported` belongs to this one scan, whereas `heard` outlives it.
          if (hidden || (!repeats && reported.has(peer.id))) continue;
          if (services && !peer.advertises.some((uuid) => services.includes(uuid))) continue;
          reported.add(peer.id);
          heard.add(peer.id);
          found(announcement(peer));
        }
      };
      const first = setTimeout(report, FIRST_ANNOUNCE_MS);
      const timer = setInterval(report, ANNOUNCE_MS);
      return () => {
        clearTimeout(first);
        clearInterval(timer);
      };
    },

    async connect(id, wantedMtu, lost) {
      if (connections.has(id) || attempts.has(id)) throw failure(203, `${id} already connected`);
      // There is no time limit: the promise stays open until the peer can be reached or
      // `disconnect` cancels. The executor runs at once, so a second connect to the same id is
      // refused while this one waits.
      const peer = await new Promise<Peer>((resolve, reject) => {
        const look = () => {
          // On Android only the oldest attempt may look. If A is away, B waits behind it, even
          // when B is near, until A is cancelled.
          if (oneAtATime && attempts.keys().next().value !== id) return;
          const there = peers.find((each) => each.id === id && !each.away);
          const isKnown = !oneAtATime || !there?.hasRandomAddress || heard.has(id);
          if (!there || !isKnown || !isOn) return;
          // Leaving the queue gives the next attempt its turn.
          stop();
          resolve(there);
        };
        const timer = setInterval(look, CONNECT_MS);
        const stop = () => {
          clearInterval(timer);
          attempts.delete(id);
        };
        attempts.set(id, () => {
          stop();
          reject(failure(2, 'Cancelled'));
        });
      });

      const asked = kind === 'android' && wantedMtu;
      // Thrown before the connection is registered, so nothing has to be undone.
      if (asked && peer.refusesMtu) throw failure(206, `${id} refuses an MTU of ${wantedMtu}`);
      // Asking for 185 on Android still gives min(517, 247) = 247 with a peer that names no MTU of
      // its own. An iPhone starts at 23 here and gets the peer's value in `services`.
      const mtu = Math.min(asked ? LARGEST_MTU : SMALLEST_MTU, peer.mtu ?? 247);
      const subscribers: Connection['subscribers'] = new Map();
      const connection: Connection = {
        peer,
        mtu,
        subscribers,
        link: {},
        end() {
          // Makes a second end harmless, so `lost` is called once per connection.
          if (connections.get(id) !== connection) return;
          connections.delete(id);
          budgets.delete(id);
          connection.link.ended?.();
          queueMicrotask(lost);
        },
      };
      // Registered before the peer learns of it, because a peer may notify or hang up while its
      // `connect` is still running. Until that returns, the empty link stands in.
      connections.set(id, connection);
      connection.link = peer.connect({
        // A getter, so that the peer sees an MTU that grows later.
        get mtu() {
          return connection.mtu;
        },
        notify(characteristic, bytes) {
          if (connections.get(id) !== connection) return;
          // A notification spends three bytes of the MTU on its header: at 247, 244 are left. A
          // longer one is a mistake in the simulated peer and throws instead of being cut.
          if (bytes.length > connection.mtu - 3) {
            throw new Error(
              `${peer.name} notifies ${bytes.length} bytes at an MTU of ${connection.mtu}`,
            );
          }
          const listeners = subscribers.get(characteristic);
          // The order counts: without listeners nothing is charged to the budget, while a packet
          // picked by `lose` has been charged already.
          if (!listeners?.size || !passes(id, bytes.length) || losses.get(id)?.(bytes)) return;
          // Copied now because delivery comes later, when the peer may have reused its buffer. The
          // listeners share this copy.
          const copy = bytes.slice();
          for (const received of [...listeners]) {
            queueMicrotask(() => listeners.has(received) && received(copy));
          }
        },
        hangUp: () => connection.end(),
      });
      return { name: peer.name, mtu };
    },

    async disconnect(id) {
      // A waiting connect rejects with code 2, an existing connection ends and calls `lost`. With
      // neither, nothing happens.
      attempts.get(id)?.();
      connections.get(id)?.end();
    },

    async requestMtu(id, wanted) {
      const connection = connected(id);
      if (kind === 'iphone') return connection.mtu;
      if (connection.peer.refusesMtu) throw failure(206, `${id} refuses an MTU of ${wanted}`);
      // The MTU never shrinks: from 23, a wish for 185 gives 185, but at 247 a wish for 100 leaves
      // 247.
      connection.mtu = Math.max(connection.mtu, Math.min(wanted, connection.peer.mtu ?? 247));
      return connection.mtu;
    },
    hurry: async () => undefined,

    async services(id) {
      const connection = connected(id);
      if (kind === 'iphone') connection.mtu = connection.peer.mtu ?? 247;
      const services = Object.entries(connection.peer.services).map(([uuid, characteristics]) => ({
        uuid,
        characteristics: Object.entries(characteristics).map(([each, can]) => ({
          uuid: each,
          read: can.includes('read'),
          write: can.includes('write'),
          writeWithoutResponse: can.includes('writeWithoutResponse'),
          notify: can.includes('notify'),
          indicate: can.includes('indicate'),
        })),
      }));
      return { services, mtu: connection.mtu };
    },

    async read(id, service, characteristic) {
      const { link } = connected(id);
      const answer = abilities(id, service, characteristic).includes('read')
        ? link.read?.(characteristic)
        : undefined;
      if (!answer) throw failure(402, `${characteristic} can't be read`);
      return answer;
    },

    async write(id, service, characteristic, bytes, withResponse) {
      const { link, mtu } = connected(id);
      const ability = withResponse ? 'write' : 'writeWithoutResponse';
      // Without a response the bytes must fit in one packet. With one, longer values are accepted
      // up to `LONGEST_WRITE`.
      const fits = withResponse || bytes.length <= mtu - 3;
      if (!abilities(id, service, characteristic).includes(ability) || !fits) {
        throw failure(401, `${characteristic} can't be written so`);
      }
      if (bytes.length > LONGEST_WRITE) return;
      // A write with a response learns of the break by an error, one without returns as if it had
      // been sent.
      if (!passes(id, bytes.length)) {
        if (withResponse) throw failure(201, `${id} disconnected`);
        return;
      }
      if (withResponse || !losses.get(id)?.(bytes)) link.write?.(characteristic, bytes.slice());
    },

    subscribe(id, service, characteristic, received, failed) {
      let ended = false;
      const connection = connections.get(id);
      try {
        const can = abilities(id, service, characteristic);
        if (!can.includes('notify') && !can.includes('indicate')) {
          throw failure(403, `${characteristic} can't notify`);
        }
      } catch (error) {
        // Failures go to `failed` and aren't thrown, and not before the caller holds the function
        // that ends the subscription. Calling that in time silences them.
        queueMicrotask(() => ended || failed(error as Error));
        return () => {
          ended = true;
        };
      }
      // `abilities` has thrown if there was no connection, so the cast holds.
      const { link, subscribers } = connection as Connection;
      const listeners = subscribers.get(characteristic) ?? new Set();
      subscribers.set(characteristic, listeners);
      // A wrapper of its own lets the same function subscribe twice and count as two listeners.
      const listener = (bytes: Uint8Array) => received(bytes);
      listeners.add(listener);
      // The peer hears of the first listener and of the last one leaving, not of those between.
      if (listeners.size === 1) link.subscribed?.(characteristic);
      return () => {
        if (!listeners.delete(listener) || listeners.size > 0) return;
        if (connections.get(id) === connection) link.unsubscribed?.(characteristic);
      };
    },
  };
}
