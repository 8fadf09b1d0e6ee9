import { plainCrc, u16, u32 } from '../fit/fit.fixture';

type Told = { id: number; body: number[] };

/** Keeps what the phone sends, opened by hand, and lets a test answer each message. */
export function scriptedWatch(answer: (told: Told) => void = () => {}) {
  const told: Told[] = [];
  return {
    told,
    send: async (packet: Uint8Array) => {
      const bytes = [...packet];
      const id = (bytes[2] ?? 0) + (bytes[3] ?? 0) * 256;
      const message = { id, body: bytes.slice(4, -2) };
      told.push(message);
      // A watch takes its time.
      setImmediate(() => answer(message));
    },
  };
}

/** The body of an answer to the message with this id. */
export const answerTo = (id: number, ...rest: number[]): Uint8Array =>
  Uint8Array.from([...u16(id), ...rest]);

/** How a watch introduces itself; addresses are given as their octets. */
export const introduction = (addresses: number[][] = []): number[] => [
  ...[...u16(150), ...u16(3122), ...u32(77), ...u16(2305), ...u16(512)],
  ...[4, ...Buffer.from('Edge'), 0, 3, ...Buffer.from('530')],
  ...(addresses.length > 0 ? [1, ...addresses.flatMap((octets) => octets.toReversed())] : []),
];

/** A watch behind a stream of bytes. It frames and opens by hand, and answers as it is told. */
export function streamingWatch(
  write: (bytes: number[]) => void,
  answer: (told: Told, tell: (id: number, body: number[]) => void) => void,
) {
  const told: Told[] = [];
  let frame: number[] = [];
  const tell = (id: number, body: number[]) => {
    const packet = [...u16(body.length + 6), ...u16(id), ...body];
    const blocks: number[][] = [[]];
    for (const byte of [...packet, ...u16(plainCrc(packet))]) {
      if (byte === 0) blocks.push([]);
      else blocks.at(-1)?.push(byte);
    }
    write([0, ...blocks.flatMap((block) => [block.length + 1, ...block]), 0]);
  };
  const open = () => {
    const packet: number[] = [];
    for (let at = 0; at < frame.length; at += frame[at] ?? 0) {
      packet.push(...frame.slice(at + 1, at + (frame[at] ?? 0)));
      if (frame[at] !== 255) packet.push(0);
    }
    const message = { id: (packet[2] ?? 0) + (packet[3] ?? 0) * 256, body: packet.slice(4, -3) };
    told.push(message);
    answer(message, tell);
  };
  return {
    told,
    tell,
    read(bytes: Iterable<number>) {
      for (const byte of bytes) {
        if (byte !== 0) frame.push(byte);
        else if (frame.length > 0) {
          open();
          frame = [];
        }
      }
    },
  };
}

/** Agrees to everything, and has no file in its directory. */
export function agree({ id, body }: Told, tell: (id: number, body: number[]) => void): void {
  if (id === 5050) tell(5000, [...u16(id), 0]);
  if (id === 5007) tell(5000, [...u16(id), 0]);
  if (id === 5002) tell(5000, [...u16(id), 0, 0, ...u32(0)]);
  if (id === 5030 && body[0] === 0) tell(5000, [...u16(id), 0]);
}
