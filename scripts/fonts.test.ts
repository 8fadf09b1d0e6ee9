// @vitest-environment node
import { readFileSync } from 'node:fs';
import opentype from 'opentype.js';
import { expect, test } from 'vitest';
import { joinedLetters } from '../src/platform/joinedLetters';

test.each(['Light', 'Medium', 'Bold'])('the text font has every joined letter, %s', (weight) => {
  const file = readFileSync(`node_modules/vazirmatn/fonts/ttf/Vazirmatn-${weight}.ttf`);
  // The copy has a buffer of exactly the file's bytes, which a Buffer doesn't promise.
  const font = opentype.parse(new Uint8Array(file).buffer);
  const letters = [...'ءآأؤإئابةتثجحخدذرزسشصضطظعغفقكلمنهوىيپچژکگی'];
  // Each letter stands alone, then at the end, the beginning and the middle of a joined word.
  const words = letters.map((letter) => `${letter} ب${letter} ${letter}ب ب${letter}ب`);
  const drawn = joinedLetters(`${words.join(' ')} لا بلا لآ بلآ لأ بلأ لإ بلإ`);
  const missing = [...drawn].filter((letter) => font.charToGlyph(letter).name === '.notdef');
  expect(missing).toEqual([]);
  // Letters left unjoined would pass the check above, but they are far fewer than 100 different
  // ones.
  expect(new Set(drawn).size).toBeGreaterThan(4 * 25);
});
