/** Numbers as most devices write them: the lowest byte first. */
export const u16 = (value: number) => Uint8Array.of(value, value >> 8);
/**
 * The array keeps the low eight bits of each value: 70000 becomes 112, 17, 1, 0.
 */
export const u32 = (value: number) => Uint8Array.of(value, value >> 8, value >> 16, value >> 24);

/**
 * The offset matters for a subarray, whose buffer begins before its own first byte.
 */
const view = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
export const readU16 = (bytes: Uint8Array, at: number) => view(bytes).getUint16(at, true);
export const readU32 = (bytes: Uint8Array, at: number) => view(bytes).getUint32(at, true);

export const sameBytes = (one: Uint8Array, other: Uint8Array) =>
  one.length === other.length && one.every((byte, at) => byte === other[at]);
