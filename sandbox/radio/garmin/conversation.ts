/*
 * Speaks the watch's side of the conversation over a given `send`. `begin` presents the watch, the
 * phone's answer to that brings out the watch's configuration, and the phone's own configuration
 * sets `configured`. From then on `hear` passes messages to the table of reactions, which leads to
 * the file sender and the workout receiver. Answers take a path of their own, since they confirm
 * what the watch has sent.
 */
import { readU16, u16, u32 } from '../numbers.ts';
import { joined } from '../protobuf.ts';
import { fileSender } from './files.ts';
import type { WatchMemory } from './memory.ts';
import { answerTo, Message, type Send } from './messages.ts';
import { workoutReceiver } from './uploads.ts';

const PROTOCOL = 150;
const FIRMWARE = 2305;
const LONGEST_MESSAGE = 512;

/**
 * One byte of length, then UTF-8: 'abc' becomes 3, 97, 98, 99. The byte limits a text to 255
 * bytes.
 */
const text = (value: string) => {
  const bytes = new TextEncoder().encode(value);
  return joined(Uint8Array.of(bytes.length), bytes);
};
/**
 * Last byte first: C0:00:00:00:00:32 is sent as 32 00 00 00 00 C0.
 */
const address = (id: string) =>
  Uint8Array.from(id.split(':').map((each) => Number.parseInt(each, 16))).reverse();

const aboutWatch = ({ product, unit, model }: WatchMemory, id: string) =>
  joined(
    ...[PROTOCOL, product].map(u16),
    u32(unit),
    ...[FIRMWARE, LONGEST_MESSAGE].map(u16),
    ...[model, model, model].map(text),
    Uint8Array.of(1),
    address(id),
    new Uint8Array(6),
  );

interface Conversation {
  begin(): void;
  hear(id: number, body: Uint8Array): void;
}

/** What a watch says and answers once messages get through: it presents itself and the phone follows. */
export function conversation(
  memory: WatchMemory,
  id: string,
  send: Send,
  listsRides: boolean,
): Conversation {
  const files = fileSender(memory, send, listsRides);
  const workouts = workoutReceiver(memory, send);
  const answer = (to: number, status = 0) => send(Message.answer, answerTo(to, status));
  let configured = false;

  function heardAnswer(body: Uint8Array): void {
    const to = readU16(body, 0);
    // Message number and status take three bytes, so only an answer with content of its own
    // counts.
    const presented = to === Message.deviceInformation && body.length > 3;
    if (presented) send(Message.configuration, Uint8Array.of(4, 41, 0, 0, 16));
    if (to === Message.fileData) files.confirmed(body);
  }

  const afterConfiguration: Record<number, (body: Uint8Array) => void> = {
    [Message.supportedFiles]: () => answer(Message.supportedFiles),
    [Message.deviceSettings]: () => answer(Message.deviceSettings),
    [Message.systemEvent]: () => answer(Message.systemEvent),
    [Message.filter]: () => answer(Message.filter),
    [Message.download]: files.asked,
    [Message.createFile]: workouts.create,
    [Message.beginUpload]: workouts.begin,
    [Message.fileData]: workouts.take,
  };

  return {
    begin: () => send(Message.deviceInformation, aboutWatch(memory, id)),
    hear(message, body) {
      if (message === Message.answer) {
        heardAnswer(body);
      } else if (message === Message.configuration) {
        // The first byte must count those after it: 4 fits a body of five bytes. A later
        // configuration that fails closes the table again.
        configured = !memory.refusesConfiguration && body[0] === body.length - 1;
        answer(message, configured ? 0 : 1);
      } else {
        // Status 2 goes to unknown messages and also to known ones that come before the
        // configuration.
        const react = configured ? afterConfiguration[message] : undefined;
        if (react) react(body);
        else answer(message, 2);
      }
    },
  };
}
