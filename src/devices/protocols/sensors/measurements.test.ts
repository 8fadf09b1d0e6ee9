import { expect, it } from 'vitest';
import {
  CrankCadence,
  crankOfPowerMeter,
  crankOfSensor,
  readHeartRate,
  readPower,
  WheelSpeed,
} from './measurements';

const bytes = (hex: string) => Uint8Array.from(hex.split(' ').map((each) => parseInt(each, 16)));

it('reads pulse and power in the forms of the standard', () => {
  expect(readHeartRate(bytes('00 48'))).toBe(72);
  expect(readHeartRate(bytes('01 2C 01'))).toBe(300);
  // Contact, energy and beat intervals follow.
  expect(readHeartRate(bytes('1E 48 10 00 55 03'))).toBe(72);
  expect(readHeartRate(bytes('00'))).toBeNull();
  expect(readHeartRate(bytes('01 2C'))).toBeNull();
  expect(readPower(bytes('00 00 FA 00'))).toBe(250);
  expect(readPower(bytes('00 00 FF FF'))).toBe(-1);
  expect(readPower(bytes('00 00 FA'))).toBeNull();
});

it('finds the crank behind whatever else a sensor sends', () => {
  const crank = { turns: 0x0201, ticks: 0x0403 };
  expect(crankOfSensor(bytes('02 01 02 03 04'))).toEqual(crank);
  expect(crankOfSensor(bytes('03 00 00 00 00 00 00 01 02 03 04'))).toEqual(crank);
  expect(crankOfSensor(bytes('03 00 00 00 00 00 00 01 02 03'))).toBeNull();
  expect(crankOfSensor(bytes('01 00 00 00 00 00 00'))).toBeNull();
  expect(crankOfPowerMeter(bytes('20 00 FA 00 01 02 03 04'))).toEqual(crank);
  // Balance, torque and wheel come first; their marks 2 and 8 carry nothing.
  expect(crankOfPowerMeter(bytes('3F 00 FA 00 64 10 10 00 00 00 00 00 00 01 02 03 04'))).toEqual(
    crank,
  );
  expect(crankOfPowerMeter(bytes('00 00 FA 00 01 02 03 04'))).toBeNull();
});

it.each([
  ['an even turn', [10, 1000, 0], [11, 1683, 700], 90, 90],
  ['counters that start over', [65535, 64000, 0], [1, 1000, 2500], 48, 48],
  ['a jump', [10, 1000, 0], [20, 1683, 700], null, null],
  ['new time without a turn', [10, 1000, 0], [10, 1683, 700], null, 0],
  ['a crank at rest', [10, 1000, 0], [10, 1000, 3000], null, 0],
  ['a crank that may go on', [10, 1000, 0], [10, 1000, 2999], null, null],
  // 64.5 s pass; the time says half a second.
  ['the first turn after a long rest', [10, 1000, 0], [11, 1512, 64_500], null, null],
])('tells cadence from %s', (_, first, second, ofSensor, ofPowerMeter) => {
  for (const [tellsStanding, expected] of [
    [false, ofSensor],
    [true, ofPowerMeter],
  ] as const) {
    const cadence = new CrankCadence(tellsStanding);
    const read = ([turns = 0, ticks = 0, now = 0]: number[]) => cadence.read({ turns, ticks }, now);
    expect(read(first)).toBeNull();
    expect(read(second)).toBe(expected);
    // Whatever it was, the next turn counts from there.
    const [turns = 0, ticks = 0, now = 0] = second;
    if (turns !== first[0]) expect(read([turns + 1, ticks + 1024, now + 1000])).toBe(60);
  }
});

function wheel(turns: number, ticks: number): Uint8Array {
  const data = new DataView(new ArrayBuffer(7));
  data.setUint8(0, 1);
  data.setUint32(1, turns, true);
  data.setUint16(5, ticks, true);
  return new Uint8Array(data.buffer);
}

it('tells speed from the turns of the wheel', () => {
  const speed = new WheelSpeed();
  expect(speed.read(wheel(100, 0), 0)).toBeNull();
  expect(speed.read(wheel(102, 1024), 1000)).toBeCloseTo(15.156, 3);
  expect(speed.read(wheel(102, 1024), 3999)).toBeNull();
  expect(speed.read(wheel(102, 1024), 4000)).toBe(0);
  // Notifications go on at a red light, while the time of the wheel starts over.
  for (let now = 5000; now < 65_100; now += 1000) speed.read(wheel(102, 1024), now);
  expect(speed.read(wheel(103, 1126), 65_100)).toBeNull();
  expect(speed.read(wheel(105, 2150), 66_100)).toBeCloseTo(15.156, 3);
  // Nothing was heard for more than ten seconds.
  expect(speed.read(wheel(125, 12_390), 76_101)).toBeNull();
  expect(speed.read(wheel(326, 13_000), 77_000)).toBeNull();
  expect(speed.read(wheel(346, 14_024), 78_000)).toBeNull();
  expect(speed.read(bytes('03 64 00 00 00 00 00 01'), 79_000)).toBeNull();

  const wrapping = new WheelSpeed();
  wrapping.read(wheel(0xffff_ffff, 65_000), 0);
  expect(wrapping.read(wheel(1, 488), 1000)).toBeCloseTo(15.156, 3);
});
