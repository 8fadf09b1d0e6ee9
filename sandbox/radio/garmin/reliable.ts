/*
 * Carries streams of bytes over a link in packets of limited size, in two ways behind one
 * interface. The plain way only puts a handle before each packet. The reliable way queues
 * payloads, keeps a window of them until the phone confirms them and repeats that whole window on
 * a timer. Whatever arrives can free room in the window, so receiving ends by sending more.
 */
import { joined } from '../protobuf.ts';

const NUMBERS = 64;
const IN_FLIGHT = 24;
const REPEAT_MS = 400;

export interface Channel {
  send(bytes: Uint8Array): void;
  /** Takes one packet from the phone. */
  receive(packet: Uint8Array): void;
  /** Runs once the phone has all that was sent. */
  whenEmpty(then: () => void): void;
  close(): void;
}

interface Ends {
  handle: number;
  /** The longest packet. */
  size: number;
  write(packet: Uint8Array): void;
  received(bytes: Uint8Array): void;
}

/** The phone numbers nothing and confirms nothing: what is lost stays lost. */
export function plainChannel({ handle, size, write, received }: Ends): Channel {
  const step = size - 1;
  return {
    send(bytes) {
      for (let at = 0; at < bytes.length; at += step) {
        write(joined(Uint8Array.of(handle), bytes.subarray(at, at + step)));
      }
    },
    receive: (packet) => received(packet.subarray(1)),
    whenEmpty: (then) => then(),
    close: () => undefined,
  };
}

/** Numbers its packets, confirms those of the phone and repeats what the phone hasn't confirmed. */
export function reliableChannel({ handle, size, write, received }: Ends): Channel {
  const waiting: Uint8Array[] = [];
  /** On their way, the oldest first, which has the number `oldest`. */
  let sent: Uint8Array[] = [];
  // Counts on without wrapping; it is reduced to 0 to 63 only where a packet is written or a
  // confirmation compared.
  let oldest = 0;
  let expected = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let emptied: (() => void) | null = null;
  let closed = false;

  function writePacket(number: number, payload: Uint8Array): void {
    // The expected number is split: its upper four bits end the first byte and its lower two begin
    // the second. With handle 1, 5 expected and number 3, the bytes are 0x91 and 0x43.
    const first = 0x80 | ((handle & 7) << 4) | (expected >> 2);
    write(joined(Uint8Array.of(first, ((expected & 3) << 6) | (number % NUMBERS)), payload));
  }

  function repeatLater(): void {
    clearTimeout(timer);
    if (sent.length === 0 || closed) return;
    timer = setTimeout(() => {
      for (const [at, payload] of sent.entries()) writePacket(oldest + at, payload);
      // Goes on without a limit until all is confirmed or the channel is closed.
      repeatLater();
    }, REPEAT_MS);
  }

  function sendMore(): void {
    // The timer starts here only when nothing was on its way, so that steady sending can't put off
    // the repeat of an older packet.
    const idle = sent.length === 0;
    while (sent.length < IN_FLIGHT && !closed) {
      const next = waiting.shift();
      if (!next) break;
      sent.push(next);
      writePacket(oldest + sent.length - 1, next);
    }
    if (idle) repeatLater();
    if (sent.length > 0) return;
    const then = emptied;
    // Cleared before the call, so that it runs once and may itself set the next callback.
    emptied = null;
    then?.();
  }

  return {
    send(bytes) {
      for (let at = 0; at < bytes.length; at += size - 2) {
        // A copy, because the payload may have to be repeated after the caller has changed its
        // array.
        waiting.push(bytes.slice(at, at + size - 2));
      }
      sendMore();
    },
    receive(packet) {
      const [first = 0, second = 0] = packet;
      if (closed || packet.length < 2) return;
      // How far the phone has got beyond the oldest packet, across the wrap: with oldest 62 and
      // the phone expecting 1, it is 3, which confirms 62, 63 and 0. A stale confirmation gives
      // more than is on its way and is ignored.
      const confirmed = ((first & 15) * 4 + (second >> 6) - (oldest % NUMBERS) + NUMBERS) % NUMBERS;
      if (confirmed > 0 && confirmed <= sent.length) {
        sent = sent.slice(confirmed);
        oldest += confirmed;
        repeatLater();
      }
      if (packet.length > 2) {
        const inTurn = (second & 63) === expected;
        if (inTurn) expected = (expected + 1) % NUMBERS;
        // Also confirms a packet out of turn, with the number still expected, so that a phone that
        // missed a confirmation can move on.
        writePacket(0, new Uint8Array());
        if (inTurn) received(packet.subarray(2));
      }
      sendMore();
    },
    whenEmpty(then) {
      emptied = then;
      sendMore();
    },
    close() {
      closed = true;
      clearTimeout(timer);
    },
  };
}
