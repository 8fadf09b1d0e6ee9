import { plugRadio } from '#/platform/radio.fixture';
import { createAir } from '../../../../sandbox/radio/air';
import type { Ability, Phone } from '../../../../sandbox/radio/peer';

const ID = 'C0:00:00:00:00:50';
const uart = (part: number, channel: string): string =>
  `6e40000${part}-b5a3-f393-e0a9-e50e24dcc${channel}`;
const CHANNELS = ['a9e', 'a8e', 'a7e', 'a6e'];
const standard = (short: string) => `0000${short}-0000-1000-8000-00805f9b34fb`;

interface Scripted {
  name?: string;
  mtu?: number;
  /** The services it has, by their number. */
  channels?: number[];
  abilities?: Ability[];
  model?: string;
  /** Hears what was written to a service, piece by piece, and may answer. */
  hear(service: number, bytes: Uint8Array, say: (service: number, bytes: Uint8Array) => void): void;
}

/** A device that does only what a test says. */
export function scriptedComputer(script: Scripted) {
  const { channels = [0, 1, 2, 3], abilities = ['write', 'notify'], model } = script;
  const written: [number, number][] = [];
  const met: { phone?: Phone } = {};
  const say = (service: number, bytes: Uint8Array) => {
    const size = (met.phone?.mtu ?? 23) - 3;
    for (let at = 0; at < bytes.length; at += size) {
      met.phone?.notify(uart(3, CHANNELS[service] ?? ''), bytes.slice(at, at + size));
    }
  };
  const air = createAir([
    {
      id: ID,
      name: script.name ?? 'iGS630',
      advertises: [],
      ...(script.mtu && { mtu: script.mtu }),
      services: {
        ...Object.fromEntries(
          channels.map((number) => {
            const channel = CHANNELS[number] ?? '';
            const has = { [uart(2, channel)]: abilities, [uart(3, channel)]: abilities };
            return [uart(1, channel), has];
          }),
        ),
        ...(model && { [standard('180a')]: { [standard('2a24')]: ['read'] } }),
      },
      connect(phone) {
        met.phone = phone;
        return {
          read: () => new TextEncoder().encode(model),
          write(characteristic, bytes) {
            const service = CHANNELS.findIndex((channel) => characteristic.endsWith(channel));
            written.push([service, bytes.length]);
            script.hear(service, bytes, say);
          },
        };
      },
    },
  ]);
  plugRadio(air);
  return { id: ID, air, say, written, hangUp: () => met.phone?.hangUp() };
}
