/** From a dump such as "01 06 FF". */
export const hex = (dump: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(dump.trim().split(/\s+/), (byte) => Number.parseInt(byte, 16));

/** Bit by bit, so that it shares no mistake with the app's own table. */
function plainCrc8(bytes: Iterable<number>): number {
  let crc = 0;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >> 1) ^ 0x8c : crc >> 1;
  }
  return crc;
}

const sealed = (head: number[]) => {
  const header = [...head, ...Array(19 - head.length).fill(0xff)];
  return [...header, plainCrc8(header)];
};

interface Head {
  marker?: number;
  sequence?: number;
}

/** A frame as a device sends it. */
export function dataFrame(
  command: number,
  sub: number,
  payload: ArrayLike<number>,
  { marker = 0xff, sequence = 1 }: Head = {},
): Uint8Array<ArrayBuffer> {
  const content = Array.from(payload);
  const length = [content.length >> 8, content.length & 0xff];
  const head = [1, command, 0xff, marker, sub, 0xff, 0xff, ...length, plainCrc8(content), sequence];
  return Uint8Array.from([...sealed(head), ...content]);
}

export const ackFrame = (command: number, sub: number, status = 0, fifth = 0xff) =>
  Uint8Array.from(sealed([2, command, 0xff, 0xff, sub, fifth, 0xff, status]));

export function varint(value: number): number[] {
  return value < 128 ? [value] : [(value % 128) | 0x80, ...varint(Math.floor(value / 128))];
}

export const bytesAt = (id: number, bytes: ArrayLike<number>): number[] => [
  ...varint(id * 8 + 2),
  ...varint(bytes.length),
  ...Array.from(bytes),
];

/** A list of activities by their time and size. */
export const listPayload = (...entries: [number, number][]): number[] => [
  ...[8, 6, 16, 2],
  ...entries.flatMap(([time, size]) => bytesAt(3, [8, ...varint(time), 16, ...varint(size)])),
];

/** An activity file in a single frame. */
export function fileFrame(
  time: number,
  file: ArrayLike<number>,
  size = file.length,
): Uint8Array<ArrayBuffer> {
  const meta = [8, ...varint(size), 24, ...varint(time)];
  const head = sealed([1, 6, 0xff, 0x55, 4]);
  return Uint8Array.from([...head, 0, 0, 0, meta.length, ...meta, ...Array.from(file)]);
}
