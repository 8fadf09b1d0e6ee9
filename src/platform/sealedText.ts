import { fromBase64, toBase64 } from './base64';

/** Tells encrypted texts from plain ones, so that neither is ever taken for the other. */
const PREFIX = 'xenc1:';

export const isEncryptedText = (text: string): boolean => text.startsWith(PREFIX);

/** An encrypted text as it is stored: what it was encrypted with once, and the outcome. */
export const packSealed = (nonce: Uint8Array, sealed: Uint8Array): string =>
  `${PREFIX}${toBase64(nonce)}:${toBase64(sealed)}`;

export function unpackSealed(text: string): {
  nonce: Uint8Array<ArrayBuffer>;
  sealed: Uint8Array<ArrayBuffer>;
} {
  const [nonce = '', sealed = ''] = text.slice(PREFIX.length).split(':');
  return { nonce: fromBase64(nonce), sealed: fromBase64(sealed) };
}
