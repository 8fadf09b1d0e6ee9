import { joinBytes } from '#/platform/joinBytes';

/** Command, 14 bytes of data and a checksum. */
export type RingPacket = Uint8Array;

export const PACKET_LENGTH = 16;
const CHECKSUM_AT = PACKET_LENGTH - 1;
const MOST_DATA = PACKET_LENGTH - 2;
const LONGEST_BUFFER = 65_536;
/** Set in the command of a reply by rings that don't know the command. */
const REFUSED = 0x80;

export const NO_DATA = 'NO_DATA';

const CMD_BATTERY = 3;

export const checksum = (bytes: ArrayLike<number>): number =>
  Array.from(bytes).reduce((sum, byte) => (sum + byte) & 0xff, 0);

export function makePacket(command: number, data: ArrayLike<number> = []): RingPacket {
  if (!Number.isInteger(command) || command < 0 || command > 255) {
    throw new Error(`Invalid command, must be between 0 and 255: ${command}`);
  }
  if (data.length > MOST_DATA) {
    throw new Error(`Sub data must be at most 14 bytes, got ${data.length}`);
  }
  const packet = new Uint8Array(PACKET_LENGTH);
  packet[0] = command;
  packet.set(data, 1);
  packet[CHECKSUM_AT] = checksum(packet);
  return packet;
}

const isSound = (packet: Uint8Array): boolean =>
  packet.length === PACKET_LENGTH &&
  packet[CHECKSUM_AT] === checksum(packet.subarray(0, CHECKSUM_AT));

export const isErrorPacket = (packet: Uint8Array): boolean => (packet[0] ?? 0) >= 127;

export const isRefusal = (packet: Uint8Array, command: number): boolean =>
  packet[0] === (command | REFUSED);

export const bcdToDecimal = (byte: number): number => (byte >> 4) * 10 + (byte & 0x0f);

export function byteToBcd(value: number): number {
  if (!Number.isInteger(value) || value < 0 || value > 99) {
    throw new Error(`byteToBcd expects 0..99, got ${value}`);
  }
  return (Math.floor(value / 10) << 4) | (value % 10);
}

export const u16le = (low: number, high: number): number => low | (high << 8);

export const u32le = (bytes: Uint8Array, at: number): number =>
  [3, 2, 1, 0].reduce((value, place) => value * 256 + (bytes[at + place] ?? 0), 0);

/** Cuts what a ring notifies into packets and leaves out the damaged ones. */
export class PacketStream {
  private buffer = new Uint8Array();

  push(bytes: Uint8Array): RingPacket[] {
    this.buffer = joinBytes([this.buffer, bytes]);
    if (this.buffer.length > LONGEST_BUFFER) throw new Error('Invalid UART history length');
    const packets: RingPacket[] = [];
    let at = 0;
    for (; at + PACKET_LENGTH <= this.buffer.length; at += PACKET_LENGTH) {
      packets.push(this.buffer.slice(at, at + PACKET_LENGTH));
    }
    this.buffer = this.buffer.slice(at);
    return packets.filter(isSound);
  }
}

export interface RingBattery {
  /** Percent. */
  level: number;
  charging: boolean;
}

export const batteryRequest = (): RingPacket => makePacket(CMD_BATTERY);

export function parseRingBattery(bytes: Uint8Array): RingBattery | null {
  const [command, level = 0, charging = 0] = bytes;
  if (!isSound(bytes) || command !== CMD_BATTERY || level > 100 || charging > 1) return null;
  return { level, charging: charging === 1 };
}
