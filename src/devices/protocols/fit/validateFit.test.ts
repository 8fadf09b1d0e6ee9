/*
 * Holds both FIT checks, the one at once and the one in turns, to the same verdict on a table of
 * good and broken files. Each broken file has one thing changed, and its code tells which check
 * must refuse it.
 */
import { expect, it } from 'vitest';
import { fitFile } from './fit.fixture';
import { validateFit, validateFitInTurns } from './validateFit';

const changed = (file: Uint8Array, at: number, ...bytes: number[]) => {
  const copy = file.slice();
  copy.set(bytes, at);
  return copy;
};
const small = fitFile([1, 2, 3]);
/**
 * The file around three record bytes is 12 + 3 + 2 = 17 long, so its checksum lies at 15 and 16;
 * written back as last, first it is the wrong way round.
 */
const [last = 0, first = 0] = small.slice(-2).reverse();

it.each([
  ['the smallest file', fitFile([]), null],
  ['a long header whose own checksum is 0', fitFile([1, 2, 3], 14), null],
  ['a file too short for any header', fitFile([]).slice(0, 13), 'IGP_FIT_HEADER'],
  ['another header size', changed(small, 0, 13), 'IGP_FIT_HEADER'],
  ['another mark', changed(small, 9, 0x66), 'IGP_FIT_HEADER'],
  ['a byte too many', Uint8Array.of(...small, 0), 'IGP_FIT_LENGTH'],
  ['a size written the other way round', changed(small, 4, 0, 0, 0, 3), 'IGP_FIT_LENGTH'],
  ['a changed record', changed(small, 13, 9), 'IGP_FIT_CRC'],
  ['a checksum written the other way round', changed(small, 15, last, first), 'IGP_FIT_CRC'],
])('judges %s, at once and in turns', async (_, file, code) => {
  const judge = () => validateFit(file);
  if (code) expect(judge).toThrow(code);
  else judge();
  const inTurns = validateFitInTurns(file);
  if (code) await expect(inTurns).rejects.toThrow(code);
  else await inTurns;
});
