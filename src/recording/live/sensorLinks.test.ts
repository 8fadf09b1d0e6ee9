import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { dispatch } from '#/backend/store/store';
import { plugRadio } from '#/platform/radio.fixture';
import { type Air, createAir } from '../../../sandbox/radio/air';
import { evenRide, powerMeter, speedSensor, strap } from '../../../sandbox/radio/sensors';
import type { RecordingServiceClass } from '../engine/RecordingService';
import type { RecordingSport, RecordingStatus } from '../types';
import type { PairedSensor } from './pairedSensors';
import { sensorFeeds } from './sensorFeeds';
import { SensorLinks } from './sensorLinks';
import { updatePairedSensors } from './storeActions';

const peers = {
  hr: strap(evenRide()),
  power: powerMeter(evenRide()),
  csc: speedSensor(evenRide()),
};
const paired = (type: keyof typeof peers): PairedSensor => ({
  id: peers[type].id,
  name: type,
  type,
});

it.each<[RecordingSport, PairedSensor['type'][], string]>([
  ['cycling', ['hr', 'power', 'csc', 'speed'], 'hr power cadence speed'],
  ['cycling', ['power', 'csc'], 'power cadence+speed'],
  ['cycling', ['power', 'speed'], 'power+cadence speed+cadence'],
  ['running', ['hr', 'power', 'csc', 'speed'], 'hr power'],
  ['heartRate', ['hr', 'power'], 'hr'],
])('uses the sensors that %s needs', (sport, types, expected) => {
  const sensors = types.map((type) => ({ id: type, name: type, type }));
  const told = sensorFeeds(sensors, sport).map(
    ({ reading, alsoCadence, alsoSpeed }) =>
      (reading ?? '') + (alsoCadence ? '+cadence' : '') + (alsoSpeed ? '+speed' : ''),
  );
  expect(told.join(' ').trim()).toBe(expected);
});

let air: Air;
let engine: ReturnType<typeof createEngine>;
let links: SensorLinks;

/** What the links need of the engine. */
function createEngine() {
  let tell = () => {};
  const state = { status: 'idle' as RecordingStatus, sportType: 'cycling' as RecordingSport };
  return {
    on(_: string, listener: () => void) {
      tell = listener;
    },
    getStatus: () => state.status,
    getState: () => state,
    setHr: vi.fn(),
    setPower: vi.fn(),
    setCadence: vi.fn(),
    setSpeed: vi.fn(),
    become(status: RecordingStatus) {
      state.status = status;
      tell();
    },
  };
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const pair = (...types: (keyof typeof peers)[]) =>
  void dispatch(updatePairedSensors(types.map(paired)));

beforeEach(async () => {
  await import('#/devices/protocols/sensors/BleManagerService');
  vi.useFakeTimers();
  air = createAir(Object.values(peers));
  plugRadio(air);
  engine = createEngine();
  links = new SensorLinks(engine as unknown as RecordingServiceClass);
});
afterEach(async () => {
  engine.become('idle');
  pair();
  await pass(10_000);
  vi.useRealTimers();
});

it('hands a strap over from screen to recording, and keeps it when no screen is left', async () => {
  const disconnect = vi.spyOn(air, 'disconnect');
  pair('hr');
  await pass(5000);
  expect(links.connected.size).toBe(0);
  const release = links.hold('heartRate');
  await pass(3000);
  expect([...links.connected]).toEqual([peers.hr.id]);
  engine.become('recording');
  release();
  await pass(60_000);
  expect(engine.setHr).toHaveBeenLastCalledWith(142);
  expect(disconnect).not.toHaveBeenCalled();
  engine.become('finished');
  await pass(1000);
  expect(disconnect).toHaveBeenCalledTimes(1);
  expect(engine.setHr).toHaveBeenLastCalledWith(null);
});

it('lets a strap go while the app is away, unless it records', async () => {
  const turn = async (state: 'hidden' | 'visible') => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
    await pass(3000);
  };
  pair('hr');
  const release = links.hold('heartRate');
  await pass(3000);
  await turn('hidden');
  expect(links.connected.size).toBe(0);
  await turn('visible');
  expect(links.connected.size).toBe(1);
  engine.become('recording');
  await turn('hidden');
  expect(engine.setHr).toHaveBeenLastCalledWith(142);
  await turn('visible');
  release();
});

it('leaves the others alone when one sensor is unpaired during a ride', async () => {
  pair('hr', 'power');
  engine.become('recording');
  await pass(3000);
  const disconnect = vi.spyOn(air, 'disconnect');
  pair('hr');
  await pass(2000);
  expect(disconnect.mock.calls).toEqual([[peers.power.id]]);
  expect(engine.setPower).toHaveBeenLastCalledWith(null);
  expect(engine.setHr).toHaveBeenLastCalledWith(142);
});
