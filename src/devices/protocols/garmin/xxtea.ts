const DELTA = 0x9e3779b9;
const KEY_BYTES = 16;

/** Phones and browsers keep numbers as the cipher reads them, the lowest byte first. */
const wordsOf = (bytes: Uint8Array) => new Uint32Array(bytes.slice().buffer);

/** XXTEA, the corrected block form of the Tiny Encryption Algorithm, over the whole data. */
export function garminXxtea(data: Uint8Array, key: Uint8Array, decrypt = false): Uint8Array {
  if (data.length < 8 || data.length % 4 !== 0 || key.length !== KEY_BYTES) {
    throw new Error('GARMIN_AUTH_LENGTH');
  }
  const words = wordsOf(data);
  const keyWords = wordsOf(key);
  const count = words.length;
  const rounds = 6 + Math.floor(52 / count);
  const word = (at: number) => words[(at + count) % count] as number;
  const mix = (at: number, sum: number) => {
    const before = word(at - 1);
    const next = word(at + 1);
    const shifted = ((before >>> 5) ^ (next << 2)) + ((next >>> 3) ^ (before << 4));
    const keyed = (keyWords[(at & 3) ^ ((sum >>> 2) & 3)] as number) ^ before;
    return shifted ^ ((sum ^ next) + keyed);
  };
  for (let round = 1; round <= rounds; round += 1) {
    if (decrypt) {
      const sum = Math.imul(rounds - round + 1, DELTA);
      for (let at = count - 1; at >= 0; at -= 1) words[at] = word(at) - mix(at, sum);
    } else {
      const sum = Math.imul(round, DELTA);
      for (let at = 0; at < count; at += 1) words[at] = word(at) + mix(at, sum);
    }
  }
  return new Uint8Array(words.buffer);
}
