/*
 * Simulates a watch that runs several channels over one link. The first byte of a packet tells a
 * command, which is 0, from data for a channel. Frames on the message channel pass through the
 * security guard, which handles them itself until the link is secure; later they go to the file
 * service or the conversation. A ride that the file service has prepared is fetched over a
 * separate channel, by its transfer number.
 */
import { commonUuid } from '../gatt.ts';
import { readU16, sameBytes, u16 } from '../numbers.ts';
import type { Ability, PeerLink, Phone } from '../peer.ts';
import { joined } from '../protobuf.ts';
import { type RecordedRide, rideFile } from '../rides.ts';
import { conversation } from './conversation.ts';
import { fileService, isAnswerToFiles } from './fileService.ts';
import { emptyMemory, type WatchMemory } from './memory.ts';
import { frameReader, Message, pack, stuffed, unpack } from './messages.ts';
import { garminUuid, type Watch } from './olderWatch.ts';
import { type Channel, plainChannel, reliableChannel } from './reliable.ts';
import { security } from './security.ts';

const SERVICE = garminUuid('2800');
const WRITE = garminUuid('2820');
const NOTIFY = garminUuid('2810');

const PHONE = Uint8Array.of(2, 0, 0, 0, 0, 0, 0, 0);
const Control = { register: 0, registered: 1, close: 2, closed: 3, closeAll: 5, allClosed: 6 };
const MESSAGES = 1;
const FILES = 8216;

/** Messages, sealed once the phone is known, over whatever channel the phone has opened. */
function messageService(memory: WatchMemory, id: string, channel: () => Channel | undefined) {
  const send = (message: number, body: Uint8Array) =>
    channel()?.send(stuffed(guard.seal(pack(message, body))));
  // False keeps the rides out of the old directory; here `fileService` lists them.
  const talk = conversation(memory, id, send, false);
  const files = fileService(memory, send);
  const guard = security(memory, id, send, talk.begin);

  const read = frameReader((frame) => {
    const opened = guard.open(frame);
    const message = opened && unpack(opened);
    // Frames that can't be opened or arrive damaged are dropped without an answer.
    if (!message) return;
    const { id: kind, body } = message;
    if (!guard.isSecure()) guard.hear(kind, body);
    else if (kind === Message.protobufRequest) files.asked(body);
    else if (kind === Message.answer && isAnswerToFiles(body)) files.confirmed(body);
    else talk.hear(kind, body);
  });
  return { begin: guard.begin, read, file: files.file };
}

interface NewerWatch extends Watch {
  /** Ends the channel for messages on its own accord, with 0 as if all was well. */
  closeMessages(status: number): void;
}

interface WatchLink extends PeerLink {
  closeMessages(status: number): void;
}

function connect(memory: WatchMemory, id: string, reliable: boolean, phone: Phone): WatchLink {
  const channels = new Map<number, Channel>();
  let lastHandle = 0;
  let messages: Channel | undefined;
  let messageHandle = 0;
  // Passed as a function because the channel opens later, and a new registration replaces it.
  const service = messageService(memory, id, () => messages);
  const write = (packet: Uint8Array) => phone.notify(NOTIFY, packet);
  const control = (type: number, kind: number, ...rest: number[]) =>
    write(joined(Uint8Array.of(0, type), PHONE, u16(kind), Uint8Array.from(rest)));

  function open(kind: number, acceptsReliable: boolean): void {
    // Handles run from 1 to 7 and start over, skipping those in use. They have to fit the three
    // bits that a numbered packet has for them, and 0 is taken by commands.
    do lastHandle = (lastHandle % 7) + 1;
    while (channels.has(lastHandle));
    const handle = lastHandle;
    const numbered = reliable && acceptsReliable;
    const make = numbered ? reliableChannel : plainChannel;
    const received = kind === MESSAGES ? service.read : (bytes: Uint8Array) => sendFile(bytes);
    const channel = make({ handle, size: phone.mtu - 3, write, received });
    channels.set(handle, channel);
    // Goes out before `service.begin`, so the phone knows the handle before the first message
    // arrives on it.
    control(Control.registered, kind, 0, handle, numbered ? 1 : 0);
    if (kind === MESSAGES) {
      messages = channel;
      messageHandle = handle;
      service.begin();
    }

    function sendFile(request: Uint8Array): void {
      // Bytes 2 and 3 of the request hold the number that `prepare` gave out.
      const file = service.file(readU16(request, 2));
      channel.send(new Uint8Array(3));
      if (file) channel.send(file);
      // Closing waits until the channel has nothing left to deliver, or the end of the file would
      // be cut off. An unknown number gets the three zero bytes and then status 1.
      channel.whenEmpty(() => {
        close(handle);
        control(Control.closed, kind, handle, file ? 0 : 1);
      });
    }
  }

  function close(handle: number): void {
    channels.get(handle)?.close();
    channels.delete(handle);
  }
  // The keys are copied first, since `close` deletes from the map.
  const closeAll = () => [...channels.keys()].forEach(close);

  function command(packet: Uint8Array): void {
    // One zero, the type, eight bytes for the phone, two for the kind and one more make 13.
    // Anything else is ignored.
    if (packet.length !== 13 || !sameBytes(packet.subarray(2, 10), PHONE)) return;
    const kind = readU16(packet, 10);
    // The last byte depends on the type: a handle when closing, and 2 when registering for
    // numbered packets.
    const [type, last = 0] = [packet[1], packet[12]];
    if (type === Control.closeAll) {
      closeAll();
      control(Control.allClosed, 0, 0);
    } else if (type === Control.close) {
      close(last);
    } else if (type === Control.register) {
      if (kind === MESSAGES || kind === FILES) open(kind, last === 2);
      else control(Control.registered, kind, 1, 0, 0);
    }
  }

  return {
    write(_, packet) {
      const [first = 0] = packet;
      if (first === 0) command(packet);
      else channels.get(first & 0x80 ? (first >> 4) & 7 : first)?.receive(packet);
    },
    ended: closeAll,
    closeMessages(status) {
      close(messageHandle);
      control(Control.closed, MESSAGES, messageHandle, status);
    },
  };
}

/** A newer watch: several channels over one link, messages in secret and files beside them. */
export function newerWatch(
  rides: RecordedRide[] = [rideFile(122, 50), rideFile(75, 30), rideFile(51, 45), rideFile(5, 35)],
  reliable = true,
): NewerWatch {
  // Created once per watch, outside `connect`, so paired phones and workouts survive a lost
  // connection while channels and handles start afresh.
  const memory = emptyMemory({
    rides,
    model: 'Forerunner 965',
    product: 4315,
    unit: 3_470_081_500,
  });
  const id = 'C0:00:00:00:00:32';
  const abilities: Ability[] = ['writeWithoutResponse'];
  let link: WatchLink | undefined;
  return {
    id,
    name: 'Forerunner 965',
    advertises: [commonUuid('fe1f')],
    mtu: 247,
    memory,
    services: { [SERVICE]: { [WRITE]: abilities, [NOTIFY]: ['notify'] } },
    closeMessages: (status) => link?.closeMessages(status),
    connect(phone) {
      link = connect(memory, id, reliable, phone);
      return link;
    },
  };
}
