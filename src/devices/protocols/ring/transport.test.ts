import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Peer } from '../../../../sandbox/radio/peer';
import { isRingCandidate } from './recognition';
import { scriptedRing } from './ring.fixture';
import { createRingTransport } from './transport';

const phone = vi.hoisted(() => ({ os: 'ios', position: 'found', allowed: true }));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  get platformName() {
    return phone.os;
  },
}));
vi.mock('#/platform/location', () => ({ lookForPosition: async () => phone.position }));
vi.mock('#/platform/bluetooth', async () => ({
  ...(await vi.importActual<object>('#/platform/bluetooth.web')),
  askBluetoothPermission: async () => phone.allowed,
}));

const RING_SERVICE = '6e40fff0-b5a3-f393-e0a9-e50e24dcca9e';
const FULL = [3, 100, 1, ...Array(12).fill(0), 104];

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, { os: 'ios', position: 'found', allowed: true });
});
afterEach(() => void vi.useRealTimers());

/** What becomes of the work within a while: its result or the code of its failure. */
async function outcome(work: Promise<unknown>, waitMs = 50): Promise<unknown> {
  const settled = work.catch((error) => error.code ?? error);
  await vi.advanceTimersByTimeAsync(waitMs);
  return Promise.race([settled, 'still waiting']);
}

async function connected(id: string, lost = vi.fn()) {
  const connecting = createRingTransport().connect(id, lost);
  await vi.advanceTimersByTimeAsync(50);
  return connecting;
}

it.each([
  ['R02_1A2B', true],
  ['COLMI R10', true],
  ['tch-r06', true],
  ['R20', true],
  ['R021', false],
  ['XR02', false],
  ['COLMI  R02', false],
  ['R11', false],
  [null, false],
])('tells by its name whether %s is a ring', (name, isRing) => {
  expect(isRingCandidate(name, [])).toBe(isRing);
  expect(isRingCandidate(name, [RING_SERVICE.toUpperCase()])).toBe(true);
});

it('finds rings until it is to stop', async () => {
  const lamp: Peer = {
    id: 'lamp',
    name: 'Lamp',
    advertises: [],
    services: {},
    connect: () => ({}),
  };
  const { id } = scriptedRing({ name: null, advertises: [RING_SERVICE] }, [lamp]);
  const transport = createRingTransport();
  const found = vi.fn();
  await transport.scan(found, vi.fn());
  await vi.advanceTimersByTimeAsync(500);
  expect(found.mock.calls).toEqual([[{ id, name: 'COLMI / QRing', rssi: -60 }]]);

  // A scan that was called off before it began finds nothing.
  const late = vi.fn();
  const beginning = transport.scan(late, vi.fn());
  transport.stopScan();
  await beginning;
  await vi.advanceTimersByTimeAsync(500);
  expect(late).not.toHaveBeenCalled();
  expect(vi.getTimerCount()).toBe(0);
});

it.each([
  ['found', undefined],
  ['late', undefined],
  ['denied', 'permission'],
  ['unavailable', 'location'],
])('scans on Android when the position is %s', async (position, code) => {
  Object.assign(phone, { os: 'android', position });
  scriptedRing();
  const transport = createRingTransport();
  expect(await outcome(transport.scan(vi.fn(), vi.fn()))).toBe(code);
  await transport.dispose();
});

it('says why it does not begin', async () => {
  const { id, air } = scriptedRing();
  const transport = createRingTransport();
  phone.allowed = false;
  expect(await outcome(transport.connect(id, vi.fn()))).toBe('permission');
  phone.allowed = true;
  vi.spyOn(air, 'state').mockResolvedValueOnce('off');
  expect(await outcome(transport.connect(id, vi.fn()))).toBe('bluetooth');
  await transport.dispose();
  expect(await outcome(transport.scan(vi.fn(), vi.fn()))).toBe('connection');
});

it('reports a scan that breaks down once', async () => {
  const { air } = scriptedRing();
  const failed = vi.fn();
  vi.spyOn(air, 'scan').mockImplementation((_services, _repeats, _found, fail) => {
    fail(new Error('off'));
    setTimeout(() => fail(new Error('off')), 10);
    return () => undefined;
  });
  await createRingTransport().scan(vi.fn(), failed);
  await vi.advanceTimersByTimeAsync(50);
  expect(failed.mock.calls.map(([error]) => error.code)).toEqual(['scan']);
});

it('leaves no connection to a device that it cannot read', async () => {
  const ring = scriptedRing({ commands: ['read'] });
  expect(await outcome(createRingTransport().connect(ring.id, vi.fn()))).toBe('unsupported');
  expect(ring.isConnected()).toBe(false);
});

it.each([0, 12])('connects nothing more once disposed of, after %i ms', async (ms) => {
  const ring = scriptedRing();
  const transport = createRingTransport();
  // The ring tells slowly what it offers.
  vi.spyOn(ring.air, 'services').mockImplementation(
    () => new Promise((_, reject) => setTimeout(reject, 30)),
  );
  const connecting = outcome(transport.connect(ring.id, vi.fn()), 100);
  await vi.advanceTimersByTimeAsync(ms);
  await transport.dispose();
  expect(ring.isConnected()).toBe(false);
  expect(await connecting).toBe('connection');
});

it.each(['write', 'writeWithoutResponse'] as const)('reads the battery by %s', async (ability) => {
  const { id } = scriptedRing({
    commands: [ability],
    hear(_, say) {
      say([...FULL.slice(0, 15), 0]);
      say(FULL);
    },
  });
  const link = await connected(id);
  expect(await outcome(link.readBattery())).toEqual({ level: 100, charging: true });
});

it('ends a battery read that cannot succeed', async () => {
  const ring = scriptedRing();
  const lost = vi.fn();
  const link = await connected(ring.id, lost);
  const silent = link.readBattery();
  expect(await outcome(silent, 7900)).toBe('still waiting');
  expect(await outcome(silent, 100)).toBe('timeout');

  const older = link.readBattery();
  const newer = link.readBattery();
  expect(await outcome(older)).toBe('connection');
  ring.hangUp();
  expect(await outcome(newer)).toBe('connection');
  expect(lost).toHaveBeenCalledOnce();
  expect(await outcome(link.readBattery())).toBe('battery');
});

it('does not report a connection that the app ends', async () => {
  const ring = scriptedRing();
  const lost = vi.fn();
  const link = await connected(ring.id, lost);
  await link.disconnect();
  expect(ring.isConnected()).toBe(false);
  await vi.advanceTimersByTimeAsync(50);
  expect(lost).not.toHaveBeenCalled();
});
