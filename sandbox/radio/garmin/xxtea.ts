/**
 * Encrypts and decrypts whole blocks with XXTEA, in one routine for both directions. The data must
 * be at least two words of four bytes and the key four words; the input is copied and stays as it
 * was.
 */
const DELTA = 0x9e3779b9;

/** The published cipher, on numbers of 32 bits with the lowest byte first. */
function cipher(data: Uint8Array, key: Uint8Array, backwards: boolean): Uint8Array {
  const bytes = data.slice();
  const words = new Uint32Array(bytes.buffer);
  const keys = new Uint32Array(key.slice().buffer);
  const count = words.length;
  const word = (at: number) => words[(at + count) % count] ?? 0;
  const mixed = (at: number, sum: number) => {
    const before = word(at - 1);
    const after = word(at + 1);
    const shifted = ((before >>> 5) ^ (after << 2)) + ((after >>> 3) ^ (before << 4));
    const chosen = keys[(at & 3) ^ ((sum >>> 2) & 3)] ?? 0;
    return shifted ^ ((sum ^ after) + (chosen ^ before));
  };
  // Short blocks get more rounds: 32 for two words, 19 for four.
  const rounds = 6 + Math.floor(52 / count);
  for (let round = 1; round <= rounds; round++) {
    const sum = Math.imul(DELTA, backwards ? rounds + 1 - round : round) >>> 0;
    for (let step = 0; step < count; step++) {
      // Decrypting takes rounds and words in reverse, so that each word meets the same neighbours
      // as when it was encrypted.
      const at = backwards ? count - 1 - step : step;
      words[at] = word(at) + (backwards ? -mixed(at, sum) : mixed(at, sum));
    }
  }
  return bytes;
}

export const encrypt = (data: Uint8Array, key: Uint8Array) => cipher(data, key, false);
export const decrypt = (data: Uint8Array, key: Uint8Array) => cipher(data, key, true);
