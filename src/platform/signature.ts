import { ed25519 } from '@noble/curves/ed25519.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { fromBase64 } from './base64';

/** Whether the Ed25519 signature of the text was made with that key; both come as base64. */
export function isSignedBy(publicKey: string, text: string, signature: string): boolean {
  try {
    return ed25519.verify(fromBase64(signature), utf8ToBytes(text), fromBase64(publicKey));
  } catch {
    return false;
  }
}
