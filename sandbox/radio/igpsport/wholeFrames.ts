/*
 * Plays a bike computer that gets and sends each message in one piece on a single channel.
 * Incoming bytes are gathered per channel, since a write may bring part of a request or several at
 * once. The length is worked out from what has arrived, and each complete request is cut off and
 * answered on the channel it came over. Workouts have a layout of their own: a description whose
 * length stands at byte 20, then the file.
 */
import { bytesOf, joined, numberOf, readMessage, writeMessage } from '../protobuf.ts';
import { type RecordedRide, rideFile } from '../rides.ts';
import {
  askedRide,
  type ComputerMemory,
  computer,
  type IgpComputer,
  keepWorkout,
  rideList,
  SERVICES,
  type Send,
} from './computer.ts';
import {
  acknowledgement,
  fileFrame,
  fits,
  frame,
  HEADER,
  isSealed,
  Marker,
  payloadLength,
} from './frames.ts';

const TAKES_WORKOUTS = 33;

/** Where the file begins in a request that brings a workout. */
const fileStart = (request: Uint8Array): number =>
  24 + new DataView(request.buffer, request.byteOffset).getUint32(20);

/** How much belongs to the request that begins here, as far as that can be told by now. */
function requestLength(bytes: Uint8Array): number {
  // Until the true length can be read, the result is a lower bound above what has arrived, which
  // makes the caller wait. With a description of 30 bytes the file starts at 54, and if field 4
  // says 1000, the request is 1054 bytes long.
  if (bytes[3] !== Marker.workout) return HEADER + payloadLength(bytes);
  if (bytes.length < 24) return 24;
  const file = fileStart(bytes);
  if (bytes.length < file) return file;
  return file + (numberOf(readMessage(bytes.subarray(24, file)), 4) ?? 0);
}

function talk(memory: ComputerMemory, send: Send) {
  const held: Uint8Array[] = SERVICES.map(() => new Uint8Array());

  function answer(channel: number, request: Uint8Array): void {
    const body = request.subarray(HEADER);
    const [kind, command, , marker, sub = 0] = request;
    if (kind !== 1) return;
    // Workouts branch off before the check of the body, because their length follows the other
    // layout.
    if (marker === Marker.workout) {
      if (channel === 3 && command === 21 && sub === 3) takeWorkout(request);
      return;
    }
    if (!fits(request, body)) return;
    if (channel === 0) {
      send(0, acknowledgement(request, 0));
    } else if (channel === 2 && command === 6 && marker === Marker.file) {
      if (sub === 1) send(2, frame(6, 2, rideList(memory)));
      if (sub === 3) sendRide(request, body);
    } else if (channel === 3 && command === 15 && sub === 2) {
      const features = writeMessage([1, Uint8Array.of(1, TAKES_WORKOUTS, 5)]);
      send(3, frame(15, 1, writeMessage([1, 15], [2, 1], [3, 17], [13, features])));
    }
  }

  function sendRide(request: Uint8Array, body: Uint8Array): void {
    const ride = askedRide(memory, body);
    if (ride) {
      const about = writeMessage([1, ride.file.length], [3, ride.stamp]);
      send(2, fileFrame(6, 4, about, ride.file));
    } else {
      // A ride that isn't held gets status 1 in place of the file.
      send(2, acknowledgement(request, 1));
    }
  }

  function takeWorkout(request: Uint8Array): void {
    const start = fileStart(request);
    const about = readMessage(request.subarray(24, start));
    const name = new TextDecoder().decode(bytesOf(about, 6));
    // The request was cut to its exact length, so all from the start of the file on belongs to it.
    // The slice is a copy and doesn't share the buffer of the request.
    const workout = { id: numberOf(about, 5) ?? 0, name, file: request.slice(start) };
    send(3, acknowledgement(request, keepWorkout(memory, workout)));
  }

  return (channel: number, bytes: Uint8Array) => {
    let left = joined(held[channel] ?? new Uint8Array(), bytes);
    while (left.length >= HEADER) {
      // What isn't a request is forgotten with all that came along.
      if (!isSealed(left.subarray(0, HEADER))) left = new Uint8Array();
      const length = requestLength(left);
      // An incomplete request stays in the buffer, and the next write on this channel carries on
      // from there.
      if (left.length < length) break;
      answer(channel, left.subarray(0, length));
      left = left.slice(length);
    }
    held[channel] = left;
  };
}

/** A current bike computer: each message goes over one channel in one piece. */
export const bikeComputer = (
  rides: RecordedRide[] = [rideFile(50, 75), rideFile(3, 42)],
): IgpComputer =>
  computer({
    id: 'C0:00:00:00:00:21',
    name: 'BSC200 4711',
    advertises: [SERVICES[0] ?? ''],
    mtu: 247,
    longest: 244,
    writable: ['write', 'writeWithoutResponse'],
    memory: {
      rides,
      workouts: [],
      model: 'BSC200',
      serial: 'B200-004711',
      firmware: '1.62',
      silent: false,
      refusesWorkouts: false,
    },
    talk,
  });
