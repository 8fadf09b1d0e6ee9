import { after } from './after';
import { BluetoothError, BluetoothFailure, type GattService, type Radio } from './bluetoothRadio';
import { type Scan, shareScans } from './bluetoothScans';
import { createSearch } from './bluetoothSearch';
import { createTurns, type Turn } from './bluetoothTurns';

export interface ConnectOptions {
  /**
   * Counted from when the radio looks for the device. Without it that goes on until the signal or
   * the phone gives up.
   */
  timeoutMs?: number;
  /**
   * The device announces one of these; null where its name may be all that tells it. Android looks for
   * it first, for it may not know the address otherwise.
   */
  announces?: readonly string[] | null;
  /** Wanted for hours, if need be: after a search in vain the next ones save the battery. */
  isLasting?: boolean;
  /** Asked of the device; `link.mtu` tells what it agreed to. */
  mtu?: number;
  signal?: AbortSignal;
}

/** One user's hold of a device. Others may hold it too: the last one to close it disconnects. */
export interface BluetoothLink {
  readonly id: string;
  readonly name: string | null;
  readonly mtu: number;
  /** Quicker exchanges at the cost of both batteries; iPhones decide by themselves. */
  hurry(): Promise<void>;
  services(): Promise<GattService[]>;
  read(service: string, characteristic: string, signal?: AbortSignal): Promise<Uint8Array>;
  write(
    service: string,
    characteristic: string,
    bytes: Uint8Array,
    withResponse: boolean,
  ): Promise<void>;
  /** Notifications or indications, whichever the device has. Ends with the link. */
  subscribe(
    service: string,
    characteristic: string,
    received: (bytes: Uint8Array) => void,
    failed?: (error: Error) => void,
  ): () => void;
  /** Called once if the device goes, never after `close`. */
  onLost(listener: () => void): () => void;
  close(): Promise<void>;
}

/** The phone's Bluetooth, shared by all who use it. */
export interface BluetoothCentral
  extends Pick<Radio, 'oneAtATime' | 'state' | 'watchState' | 'switchOn'> {
  scan: Scan;
  connect(id: string, options?: ConnectOptions): Promise<BluetoothLink>;
}

interface Connection {
  users: Set<{ lost: () => void }>;
  /** Settles once the radio looks for the device. */
  begun: Promise<void>;
  opened: Promise<{ name: string | null; mtu: number }>;
  unwanted: AbortController;
  /** Lets the next device be tried. */
  pass: () => void;
  services: Promise<GattService[]> | null;
}

const disconnected = () => new BluetoothError(BluetoothFailure.disconnected, 'Device disconnected');

export function createCentral(radio: Radio): BluetoothCentral {
  const connections = new Map<string, Connection>();
  const closing = new Map<string, Promise<void>>();
  const nextTurn = createTurns();
  const scan = shareScans(radio, (id) => search?.hear(id));
  const search = radio.oneAtATime ? createSearch(radio, scan, nextTurn) : null;

  function open(id: string, options: ConnectOptions): Connection {
    const users: Connection['users'] = new Set();
    const lost = () => {
      if (connections.get(id) !== connection) return;
      connections.delete(id);
      const left = [...users];
      users.clear();
      for (const user of left) user.lost();
    };
    const unwanted = new AbortController();
    let turn: Turn | null = null;
    const begin = async () => {
      await search?.find(id, options, unwanted.signal);
      if (radio.oneAtATime && !unwanted.signal.aborted) turn = nextTurn();
      await turn?.before;
      await closing.get(id);
      if (unwanted.signal.aborted) {
        throw new BluetoothError(BluetoothFailure.cancelled, 'Not wanted');
      }
    };
    const begun = begin();
    const opened = begun.then(() => radio.connect(id, options.mtu, lost));
    const pass = () => turn?.pass();
    const connection: Connection = { users, begun, opened, unwanted, pass, services: null };
    connections.set(id, connection);
    const succeed = () => {
      search?.hear(id);
      pass();
    };
    opened.then(succeed, () => end(id, connection));
    return connection;
  }

  async function leave(id: string, connection: Connection, user: { lost: () => void }) {
    if (connection.users.delete(user) && connection.users.size === 0) await end(id, connection);
  }

  /** Also calls off an attempt, and clears up after one that failed half way. */
  async function end(id: string, connection: Connection): Promise<void> {
    if (connections.get(id) !== connection) return;
    connections.delete(id);
    connection.unwanted.abort();
    const closed = radio
      .disconnect(id)
      .catch(() => undefined)
      .then(() => {
        connection.pass();
        if (closing.get(id) === closed) closing.delete(id);
      });
    closing.set(id, closed);
    await closed;
  }

  async function connect(id: string, options: ConnectOptions = {}) {
    const { timeoutMs, mtu, signal } = options;
    const lostListeners = new Set<() => void>();
    const subscriptions = new Set<() => void>();
    let held = true;
    let gone = false;
    const release = () => {
      held = false;
      for (const stop of subscriptions) stop();
      subscriptions.clear();
    };
    const user = {
      lost() {
        release();
        gone = true;
        const listeners = [...lostListeners];
        lostListeners.clear();
        for (const listener of listeners) listener();
      },
    };

    const shared = connections.get(id);
    const connection = shared ?? open(id, options);
    connection.users.add(user);
    let device: { name: string | null; mtu: number };
    try {
      device = await within(connection, timeoutMs, signal);
      // Whoever came first may have been content with less. A refusal leaves what there is.
      if (shared && mtu && mtu > device.mtu) {
        device.mtu = await radio.requestMtu(id, mtu).catch(() => device.mtu);
      }
      if (!held) throw disconnected();
    } catch (error) {
      await leave(id, connection, user);
      throw error;
    }

    const whileHeld = async <Result>(run: () => Promise<Result>): Promise<Result> => {
      if (!held) throw disconnected();
      return run();
    };

    const link: BluetoothLink = {
      id,
      name: device.name,
      get mtu() {
        return device.mtu;
      },
      hurry: () => whileHeld(() => radio.hurry(id)),
      services: () =>
        whileHeld(() => {
          connection.services ??= radio.services(id).then(
            (found) => {
              device.mtu = found.mtu;
              return found.services;
            },
            (error) => {
              connection.services = null;
              throw error;
            },
          );
          return connection.services;
        }),
      read: (service, characteristic, cancel) =>
        whileHeld(() => radio.read(id, service, characteristic, cancel)),
      write: (service, characteristic, bytes, withResponse) =>
        whileHeld(() => radio.write(id, service, characteristic, bytes, withResponse)),
      subscribe(service, characteristic, received, failed) {
        if (!held) throw disconnected();
        const end = radio.subscribe(
          id,
          service,
          characteristic,
          (bytes) => subscriptions.has(stop) && received(bytes),
          (error) => {
            if (subscriptions.delete(stop)) failed?.(error);
          },
        );
        const stop = () => {
          if (subscriptions.delete(stop)) end();
        };
        subscriptions.add(stop);
        return stop;
      },
      onLost(listener) {
        lostListeners.add(listener);
        if (gone) queueMicrotask(() => lostListeners.delete(listener) && listener());
        return () => void lostListeners.delete(listener);
      },
      async close() {
        release();
        lostListeners.clear();
        await leave(id, connection, user);
      },
    };
    return link;
  }

  return {
    oneAtATime: radio.oneAtATime,
    state: () => radio.state(),
    watchState: (listener) => radio.watchState(listener),
    switchOn: () => radio.switchOn(),
    scan,
    connect,
  };
}

async function within(
  { begun, opened }: Connection,
  timeoutMs: number | undefined,
  signal: AbortSignal | undefined,
): Connection['opened'] {
  const cancelled = () =>
    new BluetoothError(BluetoothFailure.cancelled, 'Connecting was cancelled');
  if (signal?.aborted) throw cancelled();
  let waiting = true;
  let stopTimer = () => {};
  let abort = () => {};
  const end = new Promise<never>((_, reject) => {
    abort = () => reject(cancelled());
    signal?.addEventListener('abort', abort);
    if (timeoutMs === undefined) return;
    const late = () =>
      reject(new BluetoothError(BluetoothFailure.timedOut, 'Device did not answer'));
    const startTimer = () => {
      if (waiting) stopTimer = after(timeoutMs, late);
    };
    begun.then(startTimer, () => undefined);
  });
  try {
    return await Promise.race([opened, end]);
  } finally {
    waiting = false;
    stopTimer();
    signal?.removeEventListener('abort', abort);
  }
}
