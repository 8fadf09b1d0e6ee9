/*
 * Turns messages into frames and back. On the way out `pack` adds length, number and checksum and
 * `stuffed` removes the zeros; on the way in `frameReader` cuts the stream at zeros and restores
 * the content, and `unpack` checks it. Encryption can be put between the two layers, as neither
 * looks into the other.
 */
import { checksum } from '../../data/fit.ts';
import { readU16, u16 } from '../numbers.ts';
import { joined } from '../protobuf.ts';

/** The numbers of the messages that both sides know. */
export const Message = {
  answer: 5000,
  download: 5002,
  beginUpload: 5003,
  fileData: 5004,
  createFile: 5005,
  filter: 5007,
  deviceInformation: 5024,
  deviceSettings: 5026,
  systemEvent: 5030,
  supportedFiles: 5031,
  protobufRequest: 5043,
  protobufResponse: 5044,
  configuration: 5050,
} as const;

export type Send = (id: number, body: Uint8Array) => void;

export function pack(id: number, body: Uint8Array): Uint8Array {
  // The length counts the whole message: two bytes each for itself, the number and the checksum,
  // plus the body.
  const message = joined(u16(body.length + 6), u16(id), body);
  return joined(message, u16(checksum(message)));
}

/** Gives nothing for a message that arrived damaged. */
export function unpack(message: Uint8Array): { id: number; body: Uint8Array } | undefined {
  const whole = message.length >= 6 && readU16(message, 0) === message.length;
  // A checksum taken over a message with its own checksum at the end is 0 if nothing changed.
  if (!whole || checksum(message)) return undefined;
  return { id: readU16(message, 2), body: message.slice(4, -2) };
}

export const answerTo = (id: number, status: number, content: Uint8Array = new Uint8Array()) =>
  joined(u16(id), Uint8Array.of(status), content);

const LONGEST_RUN = 254;

/** Zeros only mark where a message begins and ends. */
export function stuffed(message: Uint8Array): Uint8Array {
  // Each run is led by its length plus one: 5, 0, 7 becomes 0, 2, 5, 2, 7, 0.
  const runs: Uint8Array[] = [];
  let start = 0;
  const close = (end: number) =>
    runs.push(Uint8Array.of(end - start + 1), message.subarray(start, end));
  for (let at = 0; at < message.length; at++) {
    if (message[at] === 0) {
      close(at);
      start = at + 1;
    } else if (at + 1 - start === LONGEST_RUN) {
      // A run of 254 gets the code 255, which tells the reader that no zero stood after it.
      close(at + 1);
      start = at + 1;
    }
  }
  close(message.length);
  return joined(Uint8Array.of(0), ...runs, Uint8Array.of(0));
}

function unstuffed(content: Uint8Array): Uint8Array {
  const runs: Uint8Array[] = [];
  for (let at = 0; at < content.length; ) {
    // The content must be free of zeros, as `frameReader` delivers it; so each code is at least 1
    // and the loop moves on.
    const code = content[at] ?? 0;
    runs.push(content.subarray(at + 1, at + code));
    at += code;
    if (code <= LONGEST_RUN && at < content.length) runs.push(Uint8Array.of(0));
  }
  return joined(...runs);
}

/** Takes the bytes of a link as they come and hands over what stood between two zeros. */
export function frameReader(received: (message: Uint8Array) => void) {
  // Null until the first zero, so the tail of a frame that began earlier is dropped.
  let held: Uint8Array[] | null = null;
  return (bytes: Uint8Array): void => {
    let start = 0;
    for (let at = bytes.indexOf(0); at >= 0; at = bytes.indexOf(0, start)) {
      const content = held && joined(...held, bytes.subarray(start, at));
      held = [];
      start = at + 1;
      // Two zeros in a row, one ending a frame and one beginning the next, enclose nothing and are
      // skipped.
      if (content?.length) received(unstuffed(content));
    }
    held?.push(bytes.slice(start));
  };
}
