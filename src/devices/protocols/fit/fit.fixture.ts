/** Bit by bit, so that it shares no mistake with the app's own table. */
export function plainCrc(bytes: ArrayLike<number>): number {
  let crc = 0;
  for (const byte of Array.from(bytes)) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  }
  return crc;
}

const little = (value: number, width: number): number[] =>
  Array.from({ length: width }, (_, at) => Math.floor(value / 256 ** at) % 256);
export const u16 = (value: number): number[] => little(value, 2);
export const u32 = (value: number): number[] => little(value, 4);

/** A whole FIT file around the records. */
export function fitFile(records: number[], headerSize = 12): Uint8Array<ArrayBuffer> {
  const mark = [46, 70, 73, 84];
  const header = [headerSize, 16, 0, 0, ...u32(records.length), ...mark, 0, 0].slice(0, headerSize);
  const content = [...header, ...records];
  return Uint8Array.from([...content, ...u16(plainCrc(content))]);
}

/** Says what the file is, and then comes a comment to make it longer. */
export function typedFit(type: number, length = 0): Uint8Array<ArrayBuffer> {
  const records = [0x40, 0, 0, 0, 0, 1, 0, 1, 0, 0, type];
  const comment = Array.from({ length }, (_, at) => at % 251);
  return fitFile([...records, ...comment]);
}
