/*
 * Plays a watch that a phone can connect to, with one characteristic for writing and one for
 * notifications. What the conversation sends is packed, stuffed and cut to fit the link; what the
 * phone writes is gathered into frames and unpacked before the conversation hears it. The memory
 * is made once for each watch and outlives a connection, whereas the conversation and the reader
 * start afresh with each one.
 */
import { notifyInPieces } from '../gatt.ts';
import type { Peer } from '../peer.ts';
import { type RecordedRide, rideFile } from '../rides.ts';
import { conversation } from './conversation.ts';
import { emptyMemory, type WatchMemory } from './memory.ts';
import { frameReader, pack, stuffed, unpack } from './messages.ts';

export const garminUuid = (part: string) => `6a4e${part}-667b-11e3-949a-0800200c9a66`;
const SERVICE = garminUuid('2401');
const WRITE = garminUuid('4c80');
const NOTIFY = garminUuid('cd28');

export interface Watch extends Peer {
  memory: WatchMemory;
}

/** An older watch: one stream of messages in the clear. */
export function olderWatch(rides: RecordedRide[] = [rideFile(74, 55), rideFile(26, 40)]): Watch {
  const memory = emptyMemory({
    rides,
    model: 'Forerunner 735',
    product: 2158,
    unit: 3_912_004_711,
  });
  const id = 'C0:00:00:00:00:31';
  return {
    id,
    name: 'Forerunner 735',
    advertises: [SERVICE],
    mtu: 185,
    memory,
    services: { [SERVICE]: { [WRITE]: ['write', 'writeWithoutResponse'], [NOTIFY]: ['notify'] } },
    connect(phone) {
      const talk = conversation(
        memory,
        id,
        (message, body) => notifyInPieces(phone, NOTIFY, stuffed(pack(message, body))),
        true,
      );
      // The reader lasts as long as the connection, since a frame may be spread over several
      // writes. A frame that unpack rejects goes no further.
      const read = frameReader((frame) => {
        const message = unpack(frame);
        if (message) talk.hear(message.id, message.body);
      });
      return { subscribed: talk.begin, write: (_, bytes) => read(bytes) };
    },
  };
}
