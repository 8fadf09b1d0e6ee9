import { commonUuid, notifyInPieces } from '../gatt.ts';
import type { Ability, Peer, PeerLink, Phone } from '../peer.ts';
import { bytesOf, type Field, numberOf, readMessage, writeMessage } from '../protobuf.ts';
import { isWorkout, type RecordedRide, stampOf } from '../rides.ts';

const UART = 'b5a3-f393-e0a9-e50e24dcca';
const CHANNELS = ['9e', '8e', '7e', '6e'];
const uuid = (part: number, channel: string) => `6e40000${part}-${UART}${channel}`;

/** Where the phone writes and listens, by the number of the channel. */
export const SERVICES = CHANNELS.map((channel) => uuid(1, channel));
const WRITE = CHANNELS.map((channel) => uuid(2, channel));
const NOTIFY = CHANNELS.map((channel) => uuid(3, channel));

const DEVICE_INFORMATION = commonUuid('180a');
const MODEL = commonUuid('2a24');
const SERIAL = commonUuid('2a25');
const FIRMWARE = commonUuid('2a26');

export interface PlannedRide {
  id: number;
  name: string;
  file: Uint8Array;
}

/** What the computer holds, and how it is today. Tests change it at any time. */
export interface ComputerMemory {
  /** An empty file is a ride that was begun and thrown away. */
  rides: RecordedRide[];
  workouts: PlannedRide[];
  model: string;
  serial: string;
  firmware: string;
  /** Hears every request and answers none. */
  silent: boolean;
  refusesWorkouts: boolean;
}

export interface IgpComputer extends Peer {
  memory: ComputerMemory;
  /** Sends what nobody asked for. */
  babble(channel: number, bytes: Uint8Array): void;
}

export type Send = (channel: number, bytes: Uint8Array) => void;

interface ComputerParts extends Pick<Peer, 'id' | 'name' | 'advertises' | 'mtu'> {
  memory: ComputerMemory;
  /** The longest notification, where the link would carry more. */
  longest: number;
  writable: Ability[];
  /** Begins a connection; the answer takes what the phone writes. */
  talk(memory: ComputerMemory, send: Send): (channel: number, bytes: Uint8Array) => void;
}

export function computer({
  memory,
  longest,
  writable,
  talk,
  ...about
}: ComputerParts): IgpComputer {
  let phoneNow: Phone | null = null;

  const send = (phone: Phone, channel: number, bytes: Uint8Array) =>
    notifyInPieces(phone, NOTIFY[channel] ?? '', bytes, longest);

  const texts: Record<string, () => string> = {
    [MODEL]: () => memory.model,
    [SERIAL]: () => memory.serial,
    [FIRMWARE]: () => memory.firmware,
  };

  return {
    ...about,
    memory,
    services: {
      ...Object.fromEntries(
        SERVICES.map((service, channel) => [
          service,
          { [WRITE[channel] ?? '']: writable, [NOTIFY[channel] ?? '']: ['notify'] as Ability[] },
        ]),
      ),
      [DEVICE_INFORMATION]: { [MODEL]: ['read'], [SERIAL]: ['read'], [FIRMWARE]: ['read'] },
    },
    babble(channel, bytes) {
      if (phoneNow) send(phoneNow, channel, bytes);
    },
    connect(phone): PeerLink {
      phoneNow = phone;
      const hear = talk(memory, (channel, bytes) => {
        if (!memory.silent) send(phone, channel, bytes);
      });
      return {
        // Its texts fill fields of fixed length.
        read: (characteristic) => new TextEncoder().encode(`${texts[characteristic]?.() ?? ''}\0`),
        write: (characteristic, bytes) => hear(WRITE.indexOf(characteristic), bytes),
        ended() {
          phoneNow = null;
        },
      };
    },
  };
}

/** The rides on the computer, oldest first, as it stores them. */
export const rideList = ({ rides }: ComputerMemory): Uint8Array =>
  writeMessage(
    [1, 6],
    [2, 2],
    ...rides.map((ride): Field => [3, writeMessage([1, stampOf(ride)], [2, ride.file.length])]),
  );

/** The ride that a request names. */
export function askedRide({ rides }: ComputerMemory, request: Uint8Array) {
  const stamp = numberOf(readMessage(bytesOf(readMessage(request), 3)), 1);
  const ride = rides.find((each) => stampOf(each) === stamp);
  return ride && { file: ride.file, stamp: stampOf(ride) };
}

/** Keeps a planned ride that it can read, and gives the status to answer with. */
export function keepWorkout(memory: ComputerMemory, workout: PlannedRide): number {
  if (memory.refusesWorkouts || !isWorkout(workout.file)) return 1;
  memory.workouts = [...memory.workouts.filter(({ id }) => id !== workout.id), workout];
  return 0;
}
