/*
 * Runs the sensor manager against simulated sensors on a simulated radio, with faked time. Each
 * test starts with a new ride, new peers, a new `air` and a new manager; tests then switch a peer
 * to `away` or break its link and let time pass. Connecting is mostly not awaited, because an
 * attempt needs the faked clock to move on before it can end. The waits follow from the manager's
 * time limits, so changing those means working out the waits again.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { plugRadio } from '#/platform/radio.fixture';
import { type Air, createAir } from '../../../../sandbox/radio/air';
import type { Peer } from '../../../../sandbox/radio/peer';
import {
  emptyPowerMeter,
  evenRide,
  powerMeter,
  type Ride,
  speedSensor,
  strap,
} from '../../../../sandbox/radio/sensors';
import { BleManagerService, type SensorScanResult } from './BleManagerService';

let ride: Ride;
let peers: Record<'strap' | 'power' | 'speed' | 'empty', Peer>;
let air: Air;
let manager: BleManagerService;

/**
 * Also lets promises settle between timers, which plain advancing wouldn't.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  // Must come before the peers, the radio and the manager, so that none of them sets a real timer.
  vi.useFakeTimers();
  ride = evenRide();
  peers = {
    strap: strap(ride),
    power: powerMeter(ride),
    speed: speedSensor(ride),
    empty: emptyPowerMeter(),
  };
  air = createAir(Object.values(peers));
  plugRadio(air);
  manager = new BleManagerService();
});
afterEach(async () => {
  await manager.destroy();
  // A timer that outlives `destroy` fails whichever test left it behind.
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});

it('finds sensors for fifteen seconds, each at most twice a second', async () => {
  const found: SensorScanResult[] = [];
  manager.startScan((result) => found.push(result));
  await pass(1000);
  // The second `power` is the meter without readings: the suggestion rests on the announced
  // service alone.
  expect(found.map(({ suggestedType }) => suggestedType).slice(0, 4)).toEqual([
    'hr',
    'power',
    'csc',
    'power',
  ]);
  expect(found.filter(({ device }) => device.id === peers.strap.id)).toHaveLength(2);
  // Together with the first second this is the full length of a scan, after which nothing more may
  // be reported.
  await pass(14_000);
  const total = found.length;
  await pass(5000);
  expect(found).toHaveLength(total);
});

it('reads each kind of sensor as it rides', async () => {
  const heard: Record<string, (number | null)[]> = { pulse: [], watts: [], rpm: [], kmh: [] };
  const into = (name: string) => (value: number | null) => heard[name]?.push(value);
  const rpmOfSpeedSensor: (number | null)[] = [];
  void manager.connectById(peers.strap.id, 'hr', into('pulse'));
  void manager.connectById(peers.power.id, 'power', into('watts'), undefined, into('rpm'));
  void manager.connectById(peers.speed.id, 'speed', into('kmh'), undefined, (value) =>
    rpmOfSpeedSensor.push(value),
  );
  // Past the turn of every counter.
  await pass(70_000);
  expect(new Set(heard.pulse)).toEqual(new Set([142]));
  expect(new Set(heard.watts)).toEqual(new Set([215]));
  // A precision of -1 allows a difference below 5, and the 0 for speed one below 0.5.
  for (const rpm of [...(heard.rpm ?? []), ...rpmOfSpeedSensor]) expect(rpm).toBeCloseTo(90, -1);
  for (const kmh of heard.kmh ?? []) expect(kmh).toBeCloseTo(31, 0);
  expect(heard.kmh?.length).toBeGreaterThan(60);

  // Standing still must be heard as zero instead of leaving the last values in place.
  Object.assign(ride, { cadence: 0, kmh: 0 });
  await pass(5000);
  expect([heard.rpm?.at(-1), heard.kmh?.at(-1)]).toEqual([0, 0]);
});

it('comes back to a lost sensor until nobody wants it', async () => {
  const heard: (number | null)[] = [];
  const connected = vi.fn();
  void manager.connectById(peers.strap.id, 'hr', (value) => heard.push(value), connected);
  await pass(2500);
  expect([heard, connected.mock.calls.length]).toEqual([[142, 142], 1]);

  // Set before the break, so that the first attempt to come back already fails.
  peers.strap.away = true;
  air.breakAfter(peers.strap.id, 0);
  await pass(1000);
  expect(heard).toEqual([142, 142, null]);
  expect(manager.isConnected(peers.strap.id)).toBe(false);
  await pass(60_000);
  peers.strap.away = false;
  // In the worst case the sensor returns just as an attempt has begun in vain: eight seconds until
  // that ends and three of pause make 11, and the rest is for the first reading.
  await pass(11_000 + 1500);
  expect(heard.at(-1)).toBe(142);

  await manager.disconnect(peers.strap.id);
  const total = heard.length;
  await pass(30_000);
  expect(heard).toHaveLength(total);
});

it('connects a sensor on Android though another one is not there', async () => {
  peers.strap.away = true;
  const pulse = vi.fn();
  const watts = vi.fn();
  void manager.connectById(peers.strap.id, 'hr', pulse);
  void manager.connectById(peers.power.id, 'power', watts);
  // The strap's attempt may hold the radio for eight seconds before it is the power meter's turn.
  await pass(10_000);
  expect(watts).toHaveBeenLastCalledWith(215);

  air.breakAfter(peers.power.id, 0);
  // Three seconds of pause and up to eight behind the strap's next attempt still fit in.
  await pass(15_000);
  expect(watts).toHaveBeenLastCalledWith(215);
  peers.strap.away = false;
  await pass(15_000);
  expect(pulse).toHaveBeenLastCalledWith(142);
});

it('lets the user find sensors while Android tries one that is not there', async () => {
  peers.strap.away = true;
  const pulse = vi.fn();
  const watts = vi.fn();
  void manager.connectById(peers.strap.id, 'hr', pulse);
  // Short of the eight seconds, so the strap is still being tried when the scan begins and has to
  // give way.
  await pass(6000);
  const found = new Set<string>();
  manager.startScan(({ device }) => found.add(device.id));
  await pass(200);
  expect(found).toContain(peers.power.id);
  // What was found can be used at once; the other one is tried when the search is over.
  void manager.connectById(peers.power.id, 'power', watts);
  const connect = vi.spyOn(air, 'connect');
  await pass(14_000);
  expect(watts).toHaveBeenLastCalledWith(215);
  // The one call is for the power meter. The scan has run for 14.2 of its 15 seconds, so the strap
  // is still held back.
  expect(connect).toHaveBeenCalledOnce();
  peers.strap.away = false;
  await pass(6000);
  expect(pulse).toHaveBeenLastCalledWith(142);
});

it('saves the battery while a sensor that was left at home is looked for', async () => {
  const scan = vi.spyOn(air, 'scan');
  peers.strap.away = true;
  void manager.connectById(peers.strap.id, 'hr', vi.fn());
  await pass(60_000);
  // The fifth argument of a scan tells whether it is sparing: only the first search is not.
  expect(scan.mock.calls.map(([, , , , sparing]) => sparing)).toEqual([false, true, true, true]);
});

it('waits for a lost sensor on an iPhone without a timer, which a locked screen would stop', async () => {
  air = createAir(Object.values(peers), 'iphone');
  plugRadio(air);
  const pulse = vi.fn();
  void manager.connectById(peers.strap.id, 'hr', pulse);
  await pass(1500);
  // Watched only from here on, so the first connection doesn't count.
  const connect = vi.spyOn(air, 'connect');
  peers.strap.away = true;
  air.breakAfter(peers.strap.id, 0);
  await pass(1000);
  expect(pulse).toHaveBeenLastCalledWith(null);
  expect(connect).toHaveBeenCalledOnce();
  // Five minutes on it is still the same attempt, since reconnecting has no time limit here.
  await pass(300_000);
  expect(connect).toHaveBeenCalledOnce();
  peers.strap.away = false;
  await pass(1500);
  expect(pulse).toHaveBeenLastCalledWith(142);
});

it('starts anew after an attempt was given up', async () => {
  peers.strap.away = true;
  const early = vi.fn();
  const late = vi.fn();
  void manager.connectById(peers.strap.id, 'hr', early);
  await pass(1000);
  // Gives up the sensor in the middle of its attempt. The next request must get a new entry, and
  // the first listener hears nothing, not even null.
  await manager.disconnect(peers.strap.id);
  peers.strap.away = false;
  void manager.connectById(peers.strap.id, 'hr', late);
  await pass(1500);
  expect(early).not.toHaveBeenCalled();
  expect(late).toHaveBeenCalledWith(142);
});

it('hands a connected sensor to the next listener with its last value', async () => {
  // Throws at its first value, which must disturb neither the readings nor the next listener.
  const first = vi.fn(() => {
    throw new Error('Faulty');
  });
  void manager.connectById(peers.strap.id, 'hr', first);
  await pass(1500);
  const next = vi.fn();
  // Can be awaited, because the link already stands and no time has to pass. The 142 comes from
  // the kept last value, not from a new reading.
  await manager.connectById(peers.strap.id, 'hr', next);
  expect(next).toHaveBeenCalledExactlyOnceWith(142);
  await pass(1000);
  expect([first.mock.calls.length, next.mock.calls.length]).toEqual([1, 2]);
});

it('asks a device without the wanted readings ever more rarely', async () => {
  const subscribe = vi.spyOn(air, 'subscribe');
  void manager.connectById(peers.empty.id, 'power', vi.fn());
  await pass(1000);
  // At once, after 300 ms and after 600 ms more.
  expect(subscribe).toHaveBeenCalledTimes(3);
  await pass(3_600_000);
  // The pauses double up to 30 seconds, which makes about 120 tries in the hour; at a steady 300
  // ms it would be 12,000.
  expect(subscribe.mock.calls.length).toBeLessThan(150);
});

it('leaves the connection to others who use the same device', async () => {
  const heard = vi.fn();
  // Another user of the phone's Bluetooth holds a link to the strap first. Time has to pass
  // alongside, or the connection would never be made.
  const sync = await Promise.all([manager.getNativeManager().connect(peers.strap.id), pass(10)]);
  void manager.connect(peers.strap, 'hr', heard);
  await pass(1500);
  // Closing that link must not end the manager's: a second reading follows.
  await sync[0].close();
  await pass(1000);
  expect(heard.mock.calls).toEqual([[142], [142]]);
});

it('tells the battery where it is asked for', async () => {
  const battery = vi.fn();
  void manager.connect(peers.strap, 'hr', vi.fn(), battery);
  await pass(100);
  expect(battery).toHaveBeenCalledExactlyOnceWith(87);
});
