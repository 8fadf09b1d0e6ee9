/*
 * Puts together a simulated ring with a week of data and two ways to talk to it. Short requests
 * are answered in packets of 16 bytes on one service, long ones on another, where the answer is
 * cut into pieces. Both draw on the same memory, which tests can reach through the returned
 * object.
 */
import { commonUuid, notifyInPieces } from '../gatt.ts';
import type { Ability, Peer } from '../peer.ts';
import { longAnswer } from './longRecords.ts';
import { shortAnswer } from './packets.ts';
import { type RingMemory, ringClock, ringDay } from './week.ts';

const UART = '-b5a3-f393-e0a9-e50e24dcca9e';
const SERVICE = `6e40fff0${UART}`;
const WRITE = `6e400002${UART}`;
const NOTIFY = `6e400003${UART}`;
const LONG = '-d711-4e47-af26-65e3012a5dc7';
const LONG_SERVICE = `de5bf728${LONG}`;
const LONG_WRITE = `de5bf72a${LONG}`;
const LONG_NOTIFY = `de5bf729${LONG}`;

const FIRMWARE = commonUuid('2a26');

export interface Ring extends Peer {
  memory: RingMemory;
}

/** A ring that was worn for a week. */
export function ring(name = 'R02_1A2B'): Ring {
  const today = ringClock().day;
  // Today comes first, and long answers list the days in this order. The day number is also the
  // seed of its values.
  const days = new Map([0, 1, 2, 3, 4, 5, 6].map((ago) => [today - ago, ringDay(today - ago)]));
  const memory: RingMemory = { battery: 64, charging: false, days, unknown: new Set() };
  const written: Ability[] = ['write', 'writeWithoutResponse'];
  return {
    id: 'C0:00:00:00:00:41',
    name,
    advertises: [SERVICE],
    memory,
    services: {
      [SERVICE]: { [WRITE]: written, [NOTIFY]: ['notify'] },
      [LONG_SERVICE]: { [LONG_WRITE]: written, [LONG_NOTIFY]: ['notify'] },
      [commonUuid('180a')]: { [FIRMWARE]: ['read'] },
    },
    // The memory lives outside the connection, so changes to it show in the next answer and
    // outlast a broken link.
    connect: (phone) => ({
      read: () => new TextEncoder().encode('RT02_3.11.08\0'),
      write(characteristic, bytes) {
        if (characteristic === WRITE) {
          for (const packet of shortAnswer(memory, bytes)) phone.notify(NOTIFY, packet);
          return;
        }
        notifyInPieces(phone, LONG_NOTIFY, longAnswer(memory, bytes));
      },
    }),
  };
}
