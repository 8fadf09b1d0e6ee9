/*
 * Sets `Platform.OS` to each phone system in turn and compares the pieces of one label, a word and
 * a number.
 */
import { Platform } from 'react-native';
import { afterEach, expect, test } from 'vitest';
import { drawnPieces } from './drawnPieces.ts';

const system = Platform.OS;
afterEach(() => {
  Platform.OS = system;
});

test.each([
  ['android', '\uFE97\uFEEE\uFE8D\uFEE5'],
  ['ios', 'توان'],
])('%s gets the letters that it can draw, and a text font to measure them in', (os, word) => {
  Platform.OS = os as typeof system;
  const label = [
    { at: 0, text: 'توان ', run: false },
    { at: 5, text: '58', run: true },
  ];
  const drawn = drawnPieces(label, true).map(({ text, run }) => [text, run]);
  // From left to right the number comes first, so the mark in the text font must stand before it.
  expect(drawn).toEqual([
    ['\u200E', false],
    ['58', true],
    [' ', false],
    [word, false],
  ]);
});
