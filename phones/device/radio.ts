import type { Peer, PeerLink } from '../../sandbox/radio/peer.ts';
import { now } from './clock.ts';
import type { Presence } from './presence.ts';
import type { System, Tell } from './system.ts';

const ANNOUNCED_MS = 1000;
const CONNECTS_AFTER_MS = 600;
const LOOKS_EVERY_MS = 250;
/** So long Android looks for a device, and nobody else gets a turn meanwhile. */
const ANDROID_GIVES_UP_MS = 35_000;
const DISCOVERY_MS = 400;
/** Until something written has arrived, and until its answer is back. */
const SENT_MS = 8;
const ANSWERED_MS = 30;
const SMALLEST_MTU = 23;
const LARGEST_MTU = { android: 517, ios: 185 };
const USUAL_MTU = 247;
/** Android refuses more scans than these. */
const MOST_SCANS = 5;
const SCANS_WITHIN_MS = 30_000;

/** Numbers of react-native-ble-plx. */
const CODE = {
  unknown: 0,
  cancelled: 2,
  timedOut: 3,
  unauthorised: 101,
  switchedOff: 102,
  disconnected: 201,
  notConnected: 205,
  serviceMissing: 302,
  notDiscovered: 303,
  notWritten: 401,
  unreadable: 402,
  notMonitored: 403,
  scanRefused: 600,
};
const EVENTS = {
  ScanEvent: 'ScanEvent',
  ReadEvent: 'ReadEvent',
  StateChangeEvent: 'StateChangeEvent',
  RestoreStateEvent: 'RestoreStateEvent',
  DisconnectionEvent: 'DisconnectionEvent',
};

const failure = (errorCode: number) => {
  const about = { errorCode, attErrorCode: null, iosErrorCode: null, androidErrorCode: null };
  const text = JSON.stringify({ ...about, reason: 'played' });
  return Object.assign(new Error(text), { code: String(errorCode) });
};

export type Air = ReturnType<typeof createAir>;

/** The devices around the phone, and what its Bluetooth remembers of them. */
export function createAir(peers: Peer[]) {
  return {
    peers,
    on: true,
    /** Whether the app may use Bluetooth. */
    allowed: true,
    /** Heard since Bluetooth came on: Android finds no others by a random address. */
    heard: new Set(peers.map(({ id }) => id)),
    /** Breaks off what is connected to this device. */
    drop: (_id: string) => {},
    switch: (_on: boolean) => {},
  };
}

interface Link {
  peer: Peer | undefined;
  connected: boolean;
  discovered: boolean;
  ended: boolean;
  device: PeerLink;
  mtu: number;
  /** By the names that the script gave them. */
  monitors: Map<string, { characteristic: string; fail: (error: Error) => void }>;
  end(code: number): void;
}

/**
 * The native module of react-native-ble-plx. On Android one thing at a time is done: an attempt to
 * connect, or the beginning of a scan.
 */
export function bluetoothModule(system: System, air: Air, presence: Presence, tell: Tell) {
  const links = new Map<string, Link>();
  let before: Promise<unknown> = Promise.resolve();
  let stopScan = () => {};

  const inTurn = (work: () => Promise<void> | void) => {
    if (system === 'ios') void work();
    else before = before.then(work);
  };
  const emit = (event: keyof typeof EVENTS, about: unknown) => {
    presence.noteEvent();
    tell(event, about);
  };
  const state = () => {
    if (system === 'ios' && !air.allowed) return 'Unauthorized';
    return air.on ? 'PoweredOn' : 'PoweredOff';
  };
  const deviceOf = (id: string, name: string | null | undefined, more = {}) => ({
    ...{ id, name: name ?? null, rssi: null, mtu: 23, localName: null, manufacturerData: null },
    ...{ serviceUUIDs: null, serviceData: null, ...more },
  });
  const isThere = (peer: Peer | undefined): peer is Peer => air.on && !!peer && !peer.away;

  function connected(id: string): Link & { peer: Peer } {
    const link = links.get(id);
    if (!link?.connected) throw failure(CODE.notConnected);
    return link as Link & { peer: Peer };
  }

  function createLink(id: string, settle: (fault: Error) => void): Link {
    const link: Link = {
      peer: air.peers.find((each) => each.id === id),
      ...{ connected: false, discovered: false, ended: false, device: {}, monitors: new Map() },
      mtu: SMALLEST_MTU,
      end(code) {
        if (link.ended) return;
        const was = link.connected;
        link.ended = true;
        link.connected = false;
        if (links.get(id) === link) links.delete(id);
        link.device.ended?.();
        for (const { fail } of link.monitors.values()) fail(failure(CODE.disconnected));
        if (!was) settle(failure(code));
        if (was || system === 'android') emit('DisconnectionEvent', [null, { id }]);
      },
    };
    return link;
  }

  /** Until the device is there, or the attempt has ended. */
  async function look(id: string, link: Link): Promise<void> {
    const begun = now();
    const wait = (ms: number) => new Promise((go) => void setTimeout(go, ms));
    if (!air.allowed) return link.end(system === 'ios' ? CODE.unauthorised : CODE.unknown);
    for (await wait(CONNECTS_AFTER_MS); !link.ended; await wait(LOOKS_EVERY_MS)) {
      const isKnown = system === 'ios' || !isRandom(id) || air.heard.has(id);
      if (!air.on) link.end(system === 'ios' ? CODE.switchedOff : CODE.disconnected);
      else if (isThere(link.peer) && isKnown) return open(id, link, link.peer);
      else if (system === 'android' && now() - begun > ANDROID_GIVES_UP_MS) link.end(CODE.timedOut);
    }
  }
  /** An iPhone does it by itself, an Android where it is asked. */
  function agreeOnMtu(link: Link): void {
    link.mtu = Math.min(link.peer?.mtu ?? USUAL_MTU, LARGEST_MTU[system]);
  }
  function open(id: string, link: Link, peer: Peer): void {
    link.connected = true;
    if (system === 'ios') agreeOnMtu(link);
    presence.noteEvent();
    link.device = peer.connect({
      get mtu() {
        return link.mtu;
      },
      hangUp: () => link.end(CODE.disconnected),
      notify(characteristic, bytes) {
        for (const [transaction, monitor] of link.monitors) {
          if (monitor.characteristic !== characteristic) continue;
          const value = Buffer.from(bytes).toString('base64');
          const about = { id: 2, uuid: characteristic, deviceID: id, value };
          emit('ReadEvent', [null, about, transaction]);
        }
      },
    });
  }

  let begunAt: number[] = [];
  function beginScan(services: string[] | null): () => void {
    begunAt = [...begunAt.filter((at) => now() - at < SCANS_WITHIN_MS), now()];
    const isRefused = system === 'android' && begunAt.length > MOST_SCANS;
    if (isRefused || !air.allowed) {
      const { message } = failure(air.allowed ? CODE.scanRefused : CODE.unauthorised);
      emit('ScanEvent', [message, null]);
      return () => {};
    }
    const report = () => {
      for (const peer of air.peers) {
        const { id, name, advertises } = peer;
        const isAsked = !services || advertises.some((each) => services.includes(each));
        if (!isThere(peer) || !isAsked || links.get(id)?.connected) continue;
        air.heard.add(id);
        emit('ScanEvent', [null, deviceOf(id, name, { rssi: -60, serviceUUIDs: advertises })]);
      }
    };
    const timer = setInterval(report, ANNOUNCED_MS);
    return () => clearInterval(timer);
  }

  Object.assign(air, {
    drop: (id: string) => links.get(id)?.end(CODE.disconnected),
    switch(on: boolean) {
      air.on = on;
      if (!on) air.heard.clear();
      for (const link of on ? [] : links.values()) link.end(CODE.switchedOff);
      emit('StateChangeEvent', state());
    },
  });

  return {
    ...EVENTS,
    getConstants: () => EVENTS,
    addListener() {},
    removeListeners() {},
    createClient() {
      if (system === 'ios') setTimeout(() => emit('StateChangeEvent', state()), 200);
    },
    state: async () => state(),

    async startDeviceScan(services: string[] | null) {
      stopScan();
      const scan = { wanted: true, stop: () => {} };
      stopScan = () => {
        scan.wanted = false;
        scan.stop();
      };
      inTurn(() => {
        if (scan.wanted) scan.stop = beginScan(services);
      });
      return null;
    },
    async stopDeviceScan() {
      stopScan();
      return null;
    },

    isDeviceConnected: async (id: string) => links.get(id)?.connected ?? false,
    connectToDevice: (id: string, { requestMTU = 0 } = {}) =>
      new Promise((resolve, reject) => {
        links.get(id)?.end(CODE.cancelled);
        const link = createLink(id, reject);
        links.set(id, link);
        inTurn(async () => {
          if (!link.ended) await look(id, link);
          if (link.connected && requestMTU > 0) agreeOnMtu(link);
          if (link.connected) resolve(deviceOf(id, link.peer?.name, { mtu: link.mtu }));
        });
      }),
    async cancelDeviceConnection(id: string) {
      const link = links.get(id);
      if (!link) throw failure(system === 'ios' ? CODE.cancelled : CODE.notConnected);
      const was = link.connected;
      link.end(CODE.cancelled);
      if (system === 'ios' && !was) throw failure(CODE.cancelled);
      return deviceOf(id, link.peer?.name);
    },
    requestConnectionPriorityForDevice: async (id: string) => deviceOf(id, connected(id).peer.name),
    async requestMTUForDevice(id: string) {
      const link = connected(id);
      agreeOnMtu(link);
      return deviceOf(id, link.peer.name, { mtu: link.mtu });
    },

    async discoverAllServicesAndCharacteristicsForDevice(id: string) {
      const link = connected(id);
      await new Promise((go) => void setTimeout(go, DISCOVERY_MS));
      if (!link.connected) throw failure(CODE.disconnected);
      link.discovered = true;
      return deviceOf(id, link.peer.name, { mtu: link.mtu });
    },
    async servicesForDevice(id: string) {
      const { discovered, peer } = connected(id);
      if (!discovered) throw failure(CODE.notDiscovered);
      return Object.keys(peer.services).map((uuid) => ({ id: 1, uuid, deviceID: id }));
    },
    async characteristicsForDevice(id: string, service: string) {
      const found = connected(id).peer.services[service];
      if (!found) throw failure(CODE.serviceMissing);
      return Object.entries(found).map(([uuid, can]) => ({
        ...{ id: 2, uuid, isReadable: can.includes('read') },
        isWritableWithResponse: can.includes('write'),
        isWritableWithoutResponse: can.includes('writeWithoutResponse'),
        isNotifiable: can.includes('notify'),
        isIndicatable: can.includes('indicate'),
      }));
    },
    async readCharacteristicForDevice(id: string, _service: string, uuid: string) {
      const value = connected(id).device.read?.(uuid);
      if (!value) throw failure(CODE.unreadable);
      return { id: 2, uuid, deviceID: id, value: Buffer.from(value).toString('base64') };
    },
    async writeCharacteristicForDevice(
      ...[id, service, uuid, value, answers]: [string, string, string, string, boolean]
    ) {
      const link = connected(id);
      if (!link.discovered) throw failure(CODE.notDiscovered);
      const bytes = Uint8Array.from(Buffer.from(value, 'base64'));
      const can = link.peer.services[service]?.[uuid] ?? [];
      const fits = answers || bytes.length <= link.mtu - 3;
      if (!fits || !can.includes(answers ? 'write' : 'writeWithoutResponse')) {
        throw failure(CODE.notWritten);
      }
      await new Promise((go) => void setTimeout(go, answers ? ANSWERED_MS : SENT_MS));
      if (!link.connected) throw failure(CODE.disconnected);
      link.device.write?.(uuid, bytes);
      return { id: 2, uuid, deviceID: id, value };
    },
    /** Settles only when it ends, and then fails. */
    async monitorCharacteristicForDevice(
      ...[id, service, characteristic, transaction]: [string, string, string, string]
    ) {
      const { discovered, peer, monitors, device } = connected(id);
      if (!discovered) throw failure(CODE.notDiscovered);
      if (!peer.services[service]?.[characteristic]) throw failure(CODE.notMonitored);
      await new Promise((_, fail) => {
        monitors.set(transaction, { characteristic, fail });
        setTimeout(
          () => monitors.has(transaction) && device.subscribed?.(characteristic),
          ANSWERED_MS,
        );
      });
    },
    async cancelTransaction(transaction: string) {
      for (const { monitors } of links.values()) {
        const monitor = monitors.get(transaction);
        monitors.delete(transaction);
        monitor?.fail(failure(CODE.cancelled));
      }
      return null;
    },
  };
}

/** The two highest bits of a random address that stays are set, as most sensors have them. */
const isRandom = (id: string) => Number.parseInt(id.slice(0, 2), 16) >= 0xc0;
