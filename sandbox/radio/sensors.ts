/*
 * Simulates Bluetooth sensors that all report one shared Ride. Each factory gives its identifiers
 * and a measure function to sensor(), which builds the peer around them. A connection starts a
 * timer that measures once a second and notifies the phone, until the connection ends. The ride is
 * read anew for each measurement, so a change to it shows in the next notification. Turn counts
 * belong to the peer and not to the connection, so they go on after a reconnect.
 */
import { commonUuid } from './gatt.ts';
import type { Ability, Peer, Phone } from './peer.ts';

const HEART_RATE = commonUuid('180d');
const HEART_RATE_MEASUREMENT = commonUuid('2a37');
const CYCLING_POWER = commonUuid('1818');
const CYCLING_POWER_MEASUREMENT = commonUuid('2a63');
const SPEED_AND_CADENCE = commonUuid('1816');
const SPEED_AND_CADENCE_MEASUREMENT = commonUuid('2a5b');
const BATTERY = commonUuid('180f');
const BATTERY_LEVEL = commonUuid('2a19');

/**
 * Metres per turn: 31 km/h is 8.61 m/s, or about 4.09 turns a second.
 */
const WHEEL_M = 2.105;

/** What the rider does now. Tests change it on the way. */
export interface Ride {
  pulse: number;
  watts: number;
  cadence: number;
  kmh: number;
}

export const evenRide = (): Ride => ({ pulse: 142, watts: 215, cadence: 90, kmh: 31 });

/** Counts whole turns and notes in 1/1024 s when the last of them ended, as a magnet switch does. */
function turnCounter(first: number) {
  // Keeps the part of a turn that is not finished, so 1.5 turns a second count as 1, then 2, then
  // 1 again.
  let exact = first;
  let lastTurnAt = 0;
  let now = 0;
  return (turnsPerSecond: number) => {
    const before = Math.floor(exact);
    // Each call stands for one second, whatever the real time.
    now += 1;
    exact += turnsPerSecond;
    const turns = Math.floor(exact);
    // Goes back by the time that the unfinished part took. From 0 at 1.5 turns a second, the first
    // call finds 1 turn that ended at 1 - 0.5 / 1.5 = 0.667 s, so 682 ticks. At a standstill no
    // turn is added, so nothing is divided by zero and the old time stays.
    if (turns > before) lastTurnAt = now - (exact - turns) / turnsPerSecond;
    return { turns, ticks: Math.floor(lastTurnAt * 1024) % 0x10000 };
  };
}

interface SensorParts {
  id: string;
  name: string;
  service: string;
  /** Missing in a device that only claims to be such a sensor. */
  measurement: string | null;
  /** The notification of the second that has just passed. */
  measure: () => Uint8Array;
}

function sensor({ id, name, service, measurement, measure }: SensorParts): Peer {
  const notify: Ability[] = ['notify'];
  const everySecond = (phone: Phone) =>
    setInterval(() => {
      const bytes = measure();
      if (measurement) phone.notify(measurement, bytes);
    }, 1000);
  return {
    id,
    name,
    advertises: [service],
    services: {
      [service]: measurement ? { [measurement]: notify } : {},
      [BATTERY]: { [BATTERY_LEVEL]: ['read', 'notify'] },
    },
    connect(phone) {
      const timer = everySecond(phone);
      return {
        read: () => Uint8Array.of(87),
        subscribed(characteristic) {
          // The timer sends the measurement only, so a subscriber gets the battery level once,
          // here.
          if (characteristic === BATTERY_LEVEL) phone.notify(BATTERY_LEVEL, Uint8Array.of(87));
        },
        ended: () => clearInterval(timer),
      };
    },
  };
}

export const strap = (ride: Ride): Peer =>
  sensor({
    id: 'C0:00:00:00:00:01',
    name: 'HR Strap 4711',
    service: HEART_RATE,
    measurement: HEART_RATE_MEASUREMENT,
    // Flags of 0 say that the pulse takes one byte, so it must stay below 256.
    measure: () => Uint8Array.of(0, ride.pulse),
  });

/** Tells its balance and torque as well, as most do. */
export function powerMeter(ride: Ride, firstTurn = 65_500): Peer {
  // From 65,500 at 90 turns a minute, the 16-bit count passes its end and is 0 after 24 seconds.
  const crank = turnCounter(firstTurn);
  let torque = 0;
  return sensor({
    id: 'C0:00:00:00:00:02',
    name: 'Crank Power',
    service: CYCLING_POWER,
    measurement: CYCLING_POWER_MEASUREMENT,
    measure() {
      const { turns, ticks } = crank(ride.cadence / 60);
      const data = new DataView(new ArrayBuffer(11));
      torque = (torque + ride.watts) % 0x10000;
      // Bits 0, 2 and 5 announce balance, torque and crank data, in the order written below.
      data.setUint16(0, 0b10_0101, true);
      data.setInt16(2, ride.watts, true);
      // Counted in half percent, so this is an even 50.
      data.setUint8(4, 100);
      data.setUint16(5, torque, true);
      data.setUint16(7, turns % 0x10000, true);
      data.setUint16(9, ticks, true);
      return new Uint8Array(data.buffer);
    },
  });
}

/**
 * By default the 32-bit wheel count starts 21 turns before it wraps to 0, which at 31 km/h happens
 * in the sixth second.
 */
export function speedSensor(ride: Ride, firstTurn = 0xffff_ffff - 20): Peer {
  const wheel = turnCounter(firstTurn);
  const crank = turnCounter(0);
  return sensor({
    id: 'C0:00:00:00:00:03',
    name: 'Speed & Cadence',
    service: SPEED_AND_CADENCE,
    measurement: SPEED_AND_CADENCE_MEASUREMENT,
    measure() {
      const data = new DataView(new ArrayBuffer(11));
      // Both wheel and crank data follow.
      data.setUint8(0, 0b11);
      const turned = wheel(ride.kmh / 3.6 / WHEEL_M);
      data.setUint32(1, turned.turns % 0x1_0000_0000, true);
      data.setUint16(5, turned.ticks, true);
      const pedalled = crank(ride.cadence / 60);
      data.setUint16(7, pedalled.turns % 0x10000, true);
      data.setUint16(9, pedalled.ticks, true);
      return new Uint8Array(data.buffer);
    },
  });
}

/** Announces power and has none. */
export const emptyPowerMeter = (): Peer =>
  sensor({
    id: 'C0:00:00:00:00:04',
    name: 'No Power',
    service: CYCLING_POWER,
    measurement: null,
    measure: () => new Uint8Array(),
  });
