/*
 * Runs the Classic transport, and the session that falls back on it, against a fake of the phone's
 * native module. `classicWatch` puts a module into `phone`, whose `open` lets the watch speak and
 * whose events go to the listeners collected there. Each test names the messages the watch begins
 * with, which decides how far the handshake gets: the introduction alone isn't enough, the
 * settings complete it. Timers are fake, so that waiting for a timeout takes no real time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createGarminClassicTransport } from './classicTransport';
import { ADDRESS, nearbyWatch } from './nearbyWatch.fixture';
import { takeGarminOob } from './outOfBand';
import { createGarminTransportSession } from './transportSession';
import { agree, introduction, streamingWatch } from './watch.fixture';

const CLASSIC = 'A0:00:00:00:00:02';
const ADDRESSES = [ADDRESS, CLASSIC].map((address) =>
  address.split(':').map((octet) => Number.parseInt(octet, 16)),
);
const KEY = Array.from({ length: 16 }, (_, at) => at + 1);

/**
 * Hoisted because `vi.mock` is moved above the imports, and its module would otherwise use a
 * variable that doesn't exist yet.
 */
const phone = vi.hoisted(() => ({
  module: null as null | Record<string, (...args: string[]) => Promise<unknown>>,
  listeners: new Set<[name: string, listener: (event: object) => void]>(),
}));
vi.mock('#/platform/nativeModules', () => ({
  ownNativeModule: () => phone.module,
  onOwnNativeEvent: (_: string, name: string, listener: (event: object) => void) => {
    const entry: [string, typeof listener] = [name, listener];
    phone.listeners.add(entry);
    return () => phone.listeners.delete(entry);
  },
}));

/** Stands in for the phone's Classic module, with one watch in reach that begins as told. */
function classicWatch(begin: [id: number, body: number[]][], bonded: string[] = []) {
  let session = '';
  const emit = (name: string, event: object) => {
    for (const [wanted, listener] of [...phone.listeners]) {
      if (wanted === name) listener({ session, ...event });
    }
  };
  const watch = streamingWatch((bytes) => {
    // An event's own `session` wins over the current one. These bytes belong to another link, and
    // the transport must drop them before each real message.
    emit('GarminClassicData', { session: 'another', data: btoa('\0\x05\0') });
    emit('GarminClassicData', { data: Buffer.from(bytes).toString('base64') });
  }, agree);
  const close = vi.fn(async () => {});
  phone.module = {
    async open(address = '', name = '') {
      if (address !== CLASSIC) throw new Error('GARMIN_CLASSIC_CONNECTION');
      session = name;
      // The watch speaks before `open` has resolved, so the transport must be listening by the
      // time it calls `open`.
      for (const [id, body] of begin) watch.tell(id, body);
    },
    write: async (_, data = '') => watch.read(Buffer.from(data, 'base64')),
    close,
    bondedDevices: async () => bonded.map((address) => ({ address, name: 'Edge 530' })),
  };
  return { told: watch.told, close, lose: () => emit('GarminClassicClosed', {}) };
}
const hello: [number, number[]] = [5024, introduction(ADDRESSES)];
const settings: [number, number[]] = [5050, [1, 41]];
const key: [number, number[]] = [5112, KEY];

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
});
afterEach(() => void vi.useRealTimers());

it('starts a session once the watch has named its settings, and ends it once', async () => {
  const { told, close, lose } = classicWatch([hello, settings]);
  const onError = vi.fn();
  const link = createGarminClassicTransport({ classicAddress: CLASSIC }, onError, '1');
  expect(await link.connect()).toMatchObject({ bleAddress: ADDRESS, classicAddress: CLASSIC });
  const events = told.filter(({ id }) => id === 5030).map(({ body }) => body[0]);
  expect(events).toEqual([6, 4, 14, 8]);
  expect(await link.listWorkouts()).toEqual([]);
  await link.finishSync();
  // An unexpected loss is told once; the two calls of `disconnect` after it add no error, and the
  // second finds nothing left to close.
  lose();
  expect(onError.mock.calls).toEqual([[new Error('DEVICE_DISCONNECTED')]]);
  await link.disconnect();
  await link.disconnect();
  expect(close).toHaveBeenCalledOnce();
  expect(phone.listeners.size).toBe(0);
});

it.each([
  ['before', [key, hello, settings]],
  ['after', [hello, key, settings]],
])('passes on a pairing key that comes %s the introduction', async (_, begin) => {
  const { told } = classicWatch(begin);
  // The last argument asks for the key alone: connecting still waits for the settings, but the
  // opening messages stay out.
  const link = createGarminClassicTransport({ classicAddress: CLASSIC }, undefined, '1', true);
  await link.connect();
  expect(takeGarminOob('1', ADDRESS)).toEqual(Uint8Array.from(KEY));
  expect(told.some(({ id }) => id === 5031 || id === 5030)).toBe(false);
  await link.disconnect();
});

it('fails for another watch, for one that never agrees and without the module', async () => {
  // The watch introduces itself with `ADDRESS` for Low Energy, while the target expects `CLASSIC`
  // there.
  const { close } = classicWatch([hello]);
  const target = { classicAddress: CLASSIC, bleAddress: CLASSIC };
  await expect(createGarminClassicTransport(target).connect()).rejects.toThrow(
    'GARMIN_CLASSIC_IDENTITY',
  );
  // Without the settings the conversation doesn't start, and the 75 seconds run out.
  const late = createGarminClassicTransport({ classicAddress: CLASSIC }).connect();
  // Attached before the clock moves, or the rejection would come while nobody handles it.
  const failure = expect(late).rejects.toThrow('GARMIN_CLASSIC_TIMEOUT');
  await vi.advanceTimersByTimeAsync(75_000);
  await failure;
  // Both failed attempts closed their session; the third finds no module and has none to close.
  expect(close).toHaveBeenCalledTimes(2);
  phone.module = null;
  await expect(createGarminClassicTransport(target).connect()).rejects.toThrow(
    'GARMIN_CLASSIC_NATIVE_REQUIRED',
  );
});

it('pairs a watch that was found over Classic, to reach it over Low Energy from then on', async () => {
  nearbyWatch();
  const session = createGarminTransportSession('1');
  const connect = async () => {
    const connecting = session.connect(`classic:${CLASSIC}`);
    connecting.catch(() => undefined);
    await vi.advanceTimersByTimeAsync(20);
    return connecting;
  };
  // No key came and the phone knows no bond, so pairing fails; with the Low Energy address among
  // the bonded devices it succeeds, though the phone gives it in lower case.
  classicWatch([hello, settings]);
  await expect(connect()).rejects.toThrow('GARMIN_PAIRING_KEY_NOT_SAVED');
  classicWatch([hello, settings], [ADDRESS.toLowerCase()]);
  expect(await connect()).toMatchObject({ product: 3122, reconnectAddress: ADDRESS });
  expect(await session.listWorkouts()).toEqual([]);
  await session.disconnect();
});

it('looks for files over Classic when there are none over Low Energy', async () => {
  const { told } = classicWatch([hello, settings]);
  nearbyWatch({ addresses: ADDRESSES });
  const session = createGarminTransportSession('1');
  const connecting = session.connect(ADDRESS);
  await vi.advanceTimersByTimeAsync(10);
  await connecting;
  expect(await session.listWorkouts()).toEqual([]);
  // Shows that the empty list came after asking the Classic watch as well.
  expect(told.at(-2)).toEqual({ id: 5007, body: [0] });
  // Without the module there is no other place to look.
  await session.disconnect();
  phone.module = null;
  const again = session.connect(ADDRESS);
  await vi.advanceTimersByTimeAsync(10);
  await again;
  expect(await session.listWorkouts()).toEqual([]);
  await session.disconnect();
});
