const CHUNK = 8192;

/** Newer browsers have both ways built in, many times as fast; phones don't. */
const BuiltIn: typeof Uint8Array & { fromBase64?(text: string): Uint8Array<ArrayBuffer> } =
  Uint8Array;

export function toBase64(bytes: Uint8Array & { toBase64?(): string }): string {
  if (bytes.toBase64) return bytes.toBase64();
  let binary = '';
  for (let at = 0; at < bytes.length; at += CHUNK) {
    // Spread, they would go through an iterator one by one in the phones' script engine.
    const chunk = bytes.subarray(at, at + CHUNK) as unknown as number[];
    binary += String.fromCharCode.apply(null, chunk);
  }
  return btoa(binary);
}

export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  if (BuiltIn.fromBase64) return BuiltIn.fromBase64(text);
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  for (let at = 0; at < binary.length; at += 1) bytes[at] = binary.charCodeAt(at);
  return bytes;
}
