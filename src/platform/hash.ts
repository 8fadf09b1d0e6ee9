import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';

export const sha256Hex = (data: Uint8Array | string): string =>
  bytesToHex(sha256(typeof data === 'string' ? utf8ToBytes(data) : data));

/** A text in letters and digits that any name of a file or key may have. */
export const textHex = (text: string): string => bytesToHex(utf8ToBytes(text));

export const hexText = (hex: string): string => new TextDecoder().decode(hexToBytes(hex));
