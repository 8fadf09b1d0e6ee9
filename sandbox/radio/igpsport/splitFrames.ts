/*
 * Plays a bike computer that sends headers and payloads apart: headers on channel 1, payloads on
 * the channel that belongs to their command. Payload bytes wait per channel until a sealed header
 * says how many of them to take, so a payload must arrive before its header. What fits is answered
 * with an acknowledgement, and rides follow as a queue of frames. The queue moves on only when the
 * phone confirms the frame at its head.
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
import { acknowledgement, fits, frame, HEADER, isSealed, Marker, payloadLength } from './frames.ts';

const HEADERS = 1;
const BLOCK = 4096;
const LAST = 3;
const WORKOUT = 33;

const channelFor = (command = 0) => (command === 6 ? 2 : command === 15 ? 3 : 0);

function talk(memory: ComputerMemory, send: Send) {
  const held: Uint8Array[] = SERVICES.map(() => new Uint8Array());
  /** Each waits until the phone has confirmed the one before. */
  let outgoing: Uint8Array[] = [];
  // Pieces of the workout under way; they are joined and forgotten with the last block.
  let workout: Uint8Array[] = [];

  function sendFirst(): void {
    const [next] = outgoing;
    if (!next) return;
    send(HEADERS, next.subarray(0, HEADER));
    send(channelFor(next[1]), next.subarray(HEADER));
  }

  function confirmed(by: Uint8Array): void {
    const [sent] = outgoing;
    // The confirmation must match, byte for byte, the acknowledgement with status 0 that belongs
    // to the frame at the head. Any other one leaves the queue as it is, and nothing is sent
    // again.
    const meant = sent && by.every((byte, at) => byte === acknowledgement(sent, 0)[at]);
    if (!meant) return;
    outgoing.shift();
    sendFirst();
  }

  function reply(frames: Uint8Array[]): void {
    // A new reply replaces the queue, so frames of an earlier one that are still unconfirmed are
    // dropped.
    outgoing = frames;
    sendFirst();
  }

  function answer(header: Uint8Array, body: Uint8Array): void {
    const [, command, , , sub] = header;
    if (command === 15 && sub === 3) {
      takeBlock(header, body);
      return;
    }
    const ride = command === 6 && sub === 3 ? askedRide(memory, body) : undefined;
    // For command 6 only the list and a ride that was found count as known; the rest gets status
    // 1. The acknowledgement goes out before any reply.
    const known = command !== 6 || sub === 1 || ride;
    send(HEADERS, acknowledgement(header, known ? 0 : 1));
    if (command === 6 && sub === 1) reply([frame(6, 2, rideList(memory))]);
    if (ride) reply(fileFrames(ride.file, ride.stamp));
  }

  function takeBlock(header: Uint8Array, body: Uint8Array): void {
    const block = readMessage(bytesOf(readMessage(body), 4));
    workout.push(bytesOf(block, 13));
    let status = 0;
    if (header[10] === LAST) {
      const name = new TextDecoder().decode(bytesOf(block, 2));
      const id = numberOf(block, 1) ?? 0;
      // Blocks before the last are acknowledged with 0; the verdict on the whole workout comes
      // with the last one.
      status = keepWorkout(memory, { id, name, file: joined(...workout) });
      workout = [];
    }
    send(HEADERS, acknowledgement(header, status, WORKOUT));
  }

  return (channel: number, bytes: Uint8Array) => {
    if (channel !== HEADERS) {
      held[channel] = joined(held[channel] ?? new Uint8Array(), bytes);
      return;
    }
    if (bytes.length !== HEADER || !isSealed(bytes)) return;
    if (bytes[0] === 2) return confirmed(bytes);
    const data = channelFor(bytes[1]);
    const waiting = held[data] ?? new Uint8Array();
    const length = payloadLength(bytes);
    const body = waiting.slice(0, length);
    // The payload leaves the buffer even if it turns out not to fit, so that the next header finds
    // its own bytes in front.
    held[data] = waiting.slice(length);
    if (bytes[3] === Marker.plain && fits(bytes, body)) answer(bytes, body);
  };
}

function fileFrames(file: Uint8Array, stamp: number): Uint8Array[] {
  const frames: Uint8Array[] = [];
  // A file of 10000 bytes goes out as 4096, 4096 and 1808 bytes, marked 2, 2 and 3. An empty file
  // gives no frames at all.
  for (let at = 0; at < file.length; at += BLOCK) {
    const piece = file.subarray(at, at + BLOCK);
    const body = writeMessage([1, 6], [2, 4], [3, writeMessage([1, stamp])], [4, piece]);
    frames.push(frame(6, 4, body, at + BLOCK < file.length ? 2 : LAST));
  }
  return frames;
}

/** An older bike computer: headers go over one channel, what they announce over others. */
export const olderBikeComputer = (
  rides: RecordedRide[] = [rideFile(98, 60), rideFile(27, 35)],
): IgpComputer =>
  computer({
    id: 'C0:00:00:00:00:22',
    name: 'iGS520',
    advertises: [SERVICES[HEADERS] ?? ''],
    mtu: 23,
    longest: 20,
    writable: ['writeWithoutResponse'],
    memory: {
      rides,
      workouts: [],
      model: 'iGS520',
      serial: 'A520-000815',
      firmware: '2.08',
      silent: false,
      refusesWorkouts: false,
    },
    talk,
  });
