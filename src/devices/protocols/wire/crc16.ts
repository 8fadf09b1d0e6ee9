const TABLE = Uint16Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  return crc;
});

/** CRC-16/ARC, as FIT files and watches use it. The start is the checksum of what came before. */
export function crc16(bytes: Uint8Array, start = 0): number {
  let crc = start;
  for (let at = 0; at < bytes.length; at += 1) {
    crc = (crc >> 8) ^ (TABLE[(crc ^ (bytes[at] as number)) & 0xff] as number);
  }
  return crc;
}
