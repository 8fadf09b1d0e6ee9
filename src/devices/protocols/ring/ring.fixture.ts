import { plugRadio } from '#/platform/radio.fixture';
import { createAir } from '../../../../sandbox/radio/air';
import type { Ability, Peer, Phone } from '../../../../sandbox/radio/peer';

const COMMANDS = '6e40fff0-b5a3-f393-e0a9-e50e24dcca9e';
const BIG_DATA = 'de5bf728-d711-4e47-af26-65e3012a5dc7';
const NOTIFY = {
  commands: '6e400003-b5a3-f393-e0a9-e50e24dcca9e',
  bigData: 'de5bf729-d711-4e47-af26-65e3012a5dc7',
};
const WRITE = {
  commands: '6e400002-b5a3-f393-e0a9-e50e24dcca9e',
  bigData: 'de5bf72a-d711-4e47-af26-65e3012a5dc7',
};

type Say = (bytes: ArrayLike<number>) => void;

interface Scripted {
  name?: string | null;
  advertises?: string[];
  /** What can be done with the characteristic for commands. */
  commands?: Ability[];
  bigData?: boolean;
  about?: string;
  /** Hears each request and may answer it. */
  hear?(request: Uint8Array, say: Say): void;
}

/** A ring that does only what a test says. */
export function scriptedRing(script: Scripted = {}, around: Peer[] = []) {
  const met: { phone?: Phone } = {};
  const heard: Uint8Array[] = [];
  let connections = 0;
  const sayThrough =
    (characteristic: string): Say =>
    (bytes) => {
      for (let at = 0; at < bytes.length; at += 20) {
        met.phone?.notify(characteristic, Uint8Array.from(bytes).slice(at, at + 20));
      }
    };
  const ring: Peer = {
    id: 'C0:00:00:00:00:60',
    name: script.name === undefined ? 'R02_1A2B' : script.name,
    advertises: script.advertises ?? [],
    services: {
      [COMMANDS]: {
        [WRITE.commands]: script.commands ?? ['write'],
        [NOTIFY.commands]: ['notify'],
      },
      ...(script.bigData !== false && {
        [BIG_DATA]: { [WRITE.bigData]: ['writeWithoutResponse'], [NOTIFY.bigData]: ['notify'] },
      }),
      '0000180a-0000-1000-8000-00805f9b34fb': {
        '00002a26-0000-1000-8000-00805f9b34fb': ['read'],
      },
    },
    connect(phone) {
      met.phone = phone;
      connections += 1;
      return {
        read: () => new TextEncoder().encode(script.about ?? '3.00\0'),
        write(characteristic, bytes) {
          heard.push(bytes);
          const channel = characteristic === WRITE.bigData ? NOTIFY.bigData : NOTIFY.commands;
          script.hear?.(bytes, sayThrough(channel));
        },
        ended: () => {
          connections -= 1;
        },
      };
    },
  };
  const air = createAir([ring, ...around]);
  plugRadio(air);
  return {
    id: ring.id,
    air,
    heard,
    say: sayThrough(NOTIFY.commands),
    hangUp: () => met.phone?.hangUp(),
    isConnected: () => connections > 0,
  };
}
