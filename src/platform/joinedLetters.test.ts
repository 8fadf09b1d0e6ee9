import { expect, test } from 'vitest';
import { joinedLetters } from './joinedLetters';

test.each([
  ['گیک', '\uFB94\uFBFF\uFB8F'],
  ['پژوهش', '\uFB58\uFB8B\uFEED\uFEEB\uFEB6'],
  ['کالا', '\uFB90\uFE8E\uFEFB'],
  ['بلا', '\uFE91\uFEFC'],
  ['حال عالی', '\uFEA3\uFE8E\uFEDD \uFECB\uFE8E\uFEDF\uFBFD'],
  ['نیم\u200Cساعت', '\uFEE7\uFBFF\uFEE2\uFEB3\uFE8E\uFECB\uFE96'],
  ['الأسبوع', '\uFE8D\uFEF7\uFEB3\uFE92\uFEEE\uFEC9'],
  ['جزء', '\uFE9F\uFEB0\uFE80'],
  ['دقیقهٔ', '\uFEA9\uFED7\uFBFF\uFED8\u0654\uFEEA'],
])('joins the letters of %s', (word, letters) => {
  expect(joinedLetters(word)).toBe(letters);
});
