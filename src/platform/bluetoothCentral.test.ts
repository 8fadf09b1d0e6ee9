/*
 * Runs `createCentral` on a simulated radio with a fake clock, to check how users share
 * connections, turns and scans. Each test puts peers into `createAir`, hands the result to a
 * central and moves time on by hand; nothing that waits for a timer settles otherwise. Outcomes
 * show in the links, in spies on the radio, and in the `met` record that `echo` keeps from the
 * device's side.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createAir } from '../../sandbox/radio/air';
import type { Peer, Phone } from '../../sandbox/radio/peer';
import { createCentral } from './bluetoothCentral';
import { BluetoothFailure } from './bluetoothRadio';

const SERVICE = '0000180d-0000-1000-8000-00805f9b34fb';
const OTHER = '00001818-0000-1000-8000-00805f9b34fb';
const VALUE = '00002a37-0000-1000-8000-00805f9b34fb';

/** Answers each write with the same bytes. */
function echo(id: string, more: Partial<Peer> = {}) {
  // Holds the phone's end of the latest connection, so a test can hang up from the device's side,
  // and counts how often the device was really connected.
  const met: { phone?: Phone; connections: number } = { connections: 0 };
  const peer: Peer = {
    id,
    name: id,
    advertises: [SERVICE],
    services: { [SERVICE]: { [VALUE]: ['write', 'writeWithoutResponse', 'notify'] } },
    connect(phone) {
      met.phone = phone;
      met.connections += 1;
      return { write: (characteristic, bytes) => phone.notify(characteristic, bytes) };
    },
    ...more,
  };
  // The peer is handed out itself, so a test can still change it once it is in the air, as with
  // `away` below.
  return { peer, met };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Lets a connection come about. */
async function soon<Result>(work: Promise<Result>): Promise<Result> {
  // The async variant also runs promise callbacks between timers, which a connection made in
  // several awaited steps needs.
  await vi.advanceTimersByTimeAsync(10);
  return work;
}

it('shares a device among its users until the last one closes it', async () => {
  const { peer, met } = echo('a');
  const radio = createAir([peer]);
  const disconnect = vi.spyOn(radio, 'disconnect');
  const central = createCentral(radio);
  const [first, second] = await soon(
    Promise.all([central.connect('a'), central.connect('a', { mtu: 185 })]),
  );
  // Both links read the mtu from one shared object, so the 185 asked for by the second shows in
  // the first as well.
  expect([met.connections, first.mtu, second.mtu]).toEqual([1, 185, 185]);

  const heard: number[][] = [];
  const afterClose = vi.fn();
  first.subscribe(SERVICE, VALUE, afterClose);
  second.subscribe(SERVICE, VALUE, (bytes) => heard.push([...bytes]));
  await first.close();
  await second.write(SERVICE, VALUE, Uint8Array.of(7), true);
  await vi.advanceTimersByTimeAsync(0);
  expect(heard).toEqual([[7]]);
  expect(afterClose).not.toHaveBeenCalled();
  // The device is still connected, but a closed link refuses by itself and doesn't reach the
  // radio.
  await expect(first.services()).rejects.toMatchObject({
    errorCode: BluetoothFailure.disconnected,
  });
  // One user was left after the first close, and only an empty set of users leads to a disconnect.
  expect(disconnect).not.toHaveBeenCalled();

  await second.close();
  expect(disconnect).toHaveBeenCalledOnce();
  await soon(central.connect('a'));
  expect(met.connections).toBe(2);
});

it('tells every user of a lost device once, and connects it anew', async () => {
  const { peer, met } = echo('a');
  const central = createCentral(createAir([peer]));
  const links = await soon(Promise.all([central.connect('a'), central.connect('a')]));
  const lost = links.map((link) => {
    const listener = vi.fn();
    link.onLost(listener);
    return listener;
  });
  met.phone?.hangUp();
  await vi.advanceTimersByTimeAsync(0);
  for (const listener of lost) expect(listener).toHaveBeenCalledOnce();
  const again = await soon(central.connect('a'));
  // Losing the device emptied the old set of users, so closing an old link finds nothing to leave
  // and the new connection stays up.
  await links[0]?.close();
  expect(await again.services()).toHaveLength(1);
});

it('gives up a device out of range for each user in their own time', async () => {
  const { peer } = echo('a', { away: true });
  const central = createCentral(createAir([peer]));
  const patient = new AbortController();
  // The catch is attached at once because the rejection comes while the clock is being moved,
  // before anything awaits the promise.
  const hasty = central.connect('a', { timeoutMs: 1000 }).catch((error) => error.errorCode);
  const waiting = central
    .connect('a', { signal: patient.signal })
    .catch((error) => error.errorCode);
  await vi.advanceTimersByTimeAsync(1000);
  // Running out of time removes just this user. The attempt goes on for the other one, and its
  // abort, as the last, calls the attempt off.
  expect(await hasty).toBe(BluetoothFailure.timedOut);
  patient.abort();
  expect(await waiting).toBe(BluetoothFailure.cancelled);

  peer.away = false;
  expect((await soon(central.connect('a'))).name).toBe('a');
});

it('gives each device its time in full on a phone that looks for one after the other', async () => {
  const peers = ['a', 'b', 'c'].map((id) => echo(id, { away: id !== 'c' }).peer);
  const central = createCentral(createAir(peers));
  const giveUp = new AbortController();
  const absent = central.connect('a', { timeoutMs: 1000 }).catch((error) => error.errorCode);
  const unwanted = central
    .connect('b', { signal: giveUp.signal })
    .catch((error) => error.errorCode);
  // These 100 ms would be long over when the first device gives up after 1000. They count only
  // from this device's own turn, and the attempt abandoned in between must not hold it up.
  const there = central.connect('c', { timeoutMs: 100 });
  giveUp.abort();
  expect(await unwanted).toBe(BluetoothFailure.cancelled);
  await vi.advanceTimersByTimeAsync(1000);
  expect(await absent).toBe(BluetoothFailure.timedOut);
  expect((await soon(there)).name).toBe('c');
});

it('finds devices that an Android knows only once it has heard them', async () => {
  const [strap, meter, absent] = ['strap', 'meter', 'absent'].map((id) =>
    echo(id, { hasRandomAddress: true, away: id === 'absent' }),
  );
  const watch = echo('watch', { silent: true });
  const air = createAir([strap, meter, absent, watch].flatMap((each) => each?.peer ?? []));
  const central = createCentral(air);
  const connect = (id: string) => central.connect(id, { announces: [SERVICE], timeoutMs: 8000 });

  const missing = connect('absent').catch((error) => error.errorCode);
  const silent = connect('watch');
  await soon(connect('strap'));
  // The 8000 ms start once the search for the device is over, so the wait has to cover both.
  await vi.advanceTimersByTimeAsync(13_000);
  expect(await missing).toBe(BluetoothFailure.timedOut);
  expect((await silent).name).toBe('watch');

  air.power(false);
  await vi.advanceTimersByTimeAsync(0);
  air.power(true);
  // Nothing is heard before this one has had its time.
  const blocked = central.connect('absent', { timeoutMs: 8000 }).catch(() => undefined);
  const links = Promise.all([connect('strap'), connect('meter')]);
  // The blocked attempt uses up 8000 ms, which leaves about 100 for hearing and connecting the
  // other two.
  await vi.advanceTimersByTimeAsync(8100);
  await blocked;
  expect((await links).map(({ name }) => name)).toEqual(['strap', 'meter']);
});

it('leaves the user a scan, of the few that Android allows in half a minute', async () => {
  const air = createAir([]);
  const scan = vi.spyOn(air, 'scan');
  const central = createCentral(air);
  const starts: number[] = [];
  for (let second = 0; second < 90; second += 1) {
    // Each second brings a new attempt for another service, given up before the next, to press for
    // as many scans as possible.
    const giveUp = new AbortController();
    const options = { announces: [`${second}`], signal: giveUp.signal };
    const attempt = central.connect('absent', options).catch(() => undefined);
    await vi.advanceTimersByTimeAsync(1000);
    starts.push(scan.mock.calls.length);
    giveUp.abort();
    await attempt;
  }
  // Entry n is the total after n + 1 seconds, so subtracting the entry 30 places earlier gives the
  // starts within each half minute.
  const inHalfAMinute = starts.slice(30).map((total, at) => total - (starts[at] ?? 0));
  // Android allows five starts in 30 seconds; searches stop at four. Over 90 seconds that makes 3
  // times 4, the 12 below, and the user's own scan still starts at once as the 13th.
  expect(Math.max(...inHalfAMinute)).toBe(4);
  expect(starts.at(-1)).toBe(12);
  central.scan({}, vi.fn());
  expect(scan).toHaveBeenCalledTimes(13);
});

it('lets each scan stop only itself and see only what it asked for', async () => {
  const strap = echo('strap').peer;
  const meter = echo('meter', { advertises: [OTHER] }).peer;
  const central = createCentral(createAir([strap, meter]));
  const sensors: string[] = [];
  const all: string[] = [];
  const stopSensors = central.scan({ services: [SERVICE], repeats: true }, ({ id }) =>
    sensors.push(id),
  );
  await vi.advanceTimersByTimeAsync(250);
  const stopAll = central.scan({}, ({ id }) => all.push(id));
  await vi.advanceTimersByTimeAsync(250);
  expect(new Set(sensors)).toEqual(new Set(['strap']));
  expect(sensors.length).toBeGreaterThan(2);
  // Without `repeats` each device is reported once, although the other scan keeps hearing the
  // strap over and over.
  expect(all).toEqual(['strap', 'meter']);

  stopAll();
  const before = sensors.length;
  await vi.advanceTimersByTimeAsync(250);
  expect(sensors.length).toBeGreaterThan(before);
  stopSensors();
  // With the last scan stopped no timer may be left, neither in the central nor in the simulated
  // air.
  expect(vi.getTimerCount()).toBe(0);
});
