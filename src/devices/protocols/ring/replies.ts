import { toBase64 } from '#/platform/base64';
import { BigDataReply } from './bigData';
import type { ReplyReader } from './exchange';
import { isRefusal, PacketStream, type RingPacket } from './packets';
import { RingError } from './ringError';

/** Reads a reply and keeps how it came. */
export interface RecordingReader extends ReplyReader<unknown> {
  readonly packets: string[];
}

/** The ring doesn't say which frame is its last. */
const SILENCE_MS = 1200;

interface PacketParser {
  /** Null while more packets must come. */
  parse(packet: RingPacket): unknown;
}

export function readPackets(command: number, parser: PacketParser): RecordingReader {
  const stream = new PacketStream();
  const packets: string[] = [];
  let result: unknown = null;
  return {
    packets,
    push(bytes) {
      for (const packet of stream.push(bytes)) {
        if (isRefusal(packet, command)) throw new RingError('unsupported');
        if (packet[0] !== command) continue;
        packets.push(toBase64(packet));
        result = parser.parse(packet);
        if (result !== null) return 0;
      }
      return undefined;
    },
    finish: () => result,
  };
}

export function readBigData(
  id: number,
  parse: (payloads: readonly Uint8Array[]) => unknown,
): RecordingReader {
  const reply = new BigDataReply(id);
  const packets: string[] = [];
  return {
    packets,
    push(bytes) {
      packets.push(toBase64(bytes));
      return reply.push(bytes) ? SILENCE_MS : undefined;
    },
    finish: () => parse(reply.payloads),
  };
}
