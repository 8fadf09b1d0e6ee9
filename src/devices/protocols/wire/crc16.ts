const TABLE = Uint16Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  return crc;
});
/** What a byte does to the checksum once another has followed it. */
const followed = (table: Uint16Array): Uint16Array =>
  table.map((crc) => (crc >> 8) ^ (TABLE[crc & 0xff] as number));

const A = followed(TABLE);
const B = followed(A);
const C = followed(B);
const D = followed(C);
const E = followed(D);
const F = followed(E);
const G = followed(F);

/**
 * CRC-16/ARC, as FIT files and watches use it. The start is the checksum of what came before. Eight
 * bytes go at a time: one after the other, each would have to wait for the one before.
 */
export function crc16(bytes: Uint8Array, start = 0): number {
  const look = (table: Uint16Array, index: number) => table[index] as number;
  let crc = start;
  let at = 0;
  for (; at + 8 <= bytes.length; at += 8) {
    crc =
      look(G, (crc ^ (bytes[at] as number)) & 0xff) ^
      look(F, (crc >> 8) ^ (bytes[at + 1] as number)) ^
      look(E, bytes[at + 2] as number) ^
      look(D, bytes[at + 3] as number) ^
      look(C, bytes[at + 4] as number) ^
      look(B, bytes[at + 5] as number) ^
      look(A, bytes[at + 6] as number) ^
      look(TABLE, bytes[at + 7] as number);
  }
  for (; at < bytes.length; at += 1) {
    crc = (crc >> 8) ^ look(TABLE, (crc ^ (bytes[at] as number)) & 0xff);
  }
  return crc;
}
