import { u16 } from '../fit/fit.fixture';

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
