import type { Peer } from './peer.ts';

const uuid = (short: string) => `0000${short}-0000-1000-8000-00805f9b34fb`;
const HEART_RATE = uuid('180d');
const HEART_RATE_MEASUREMENT = uuid('2a37');
const BATTERY = uuid('180f');
const BATTERY_LEVEL = uuid('2a19');

const PER_SECOND_MS = 1000;

/** A heart rate strap on somebody who rides at an even pace. */
export function strap(id = 'C0:00:00:00:00:01'): Peer {
  let second = 0;
  return {
    id,
    name: 'HR Strap 4711',
    advertises: [HEART_RATE],
    services: {
      [HEART_RATE]: { [HEART_RATE_MEASUREMENT]: ['notify'] },
      [BATTERY]: { [BATTERY_LEVEL]: ['read', 'notify'] },
    },
    connect(phone) {
      const beat = () => {
        second += 1;
        const bpm = Math.round(138 + 9 * Math.sin(second / 40));
        phone.notify(HEART_RATE_MEASUREMENT, Uint8Array.of(0, bpm));
      };
      const timer = setInterval(beat, PER_SECOND_MS);
      return {
        read: () => Uint8Array.of(87),
        subscribed(characteristic) {
          if (characteristic === BATTERY_LEVEL) phone.notify(BATTERY_LEVEL, Uint8Array.of(87));
        },
        ended: () => clearInterval(timer),
      };
    },
  };
}
