/*
 * Checks how the text of an answer is made readable: simple formulas and links inside the app lose
 * their markup, and paragraphs are cut into bold and plain runs. What the reader doesn't know must
 * come out unchanged.
 */
import { expect, test } from 'vitest';
import { assistantReadableText, readParagraphs } from './readableText';

// Only a fraction without inner braces is rewritten, so the outer one of two stays. `\rightarrow`
// must not lose its `\right`.
test.each([
  ['\\left( \\frac{a}{b} \\times 100 \\right)\\%', '( (a / b) × 100 )%'],
  ['\\frac{\\frac{a}{b}}{c}', '\\frac{(a / b)}{c}'],
  ['\\(x\\) \\rightarrow \\[y \\cdot z\\]', 'x \\rightarrow y · z'],
  ['[Workout](view-workout-12)', 'Workout'],
  ['[1] [[Ride](view-a)[b](view-b_1), [c](view-!)', '[1] [Rideb, [c](view-!)'],
  [
    '[site](other-link) ![](https://pictures.example)',
    '[site](other-link) ![](https://pictures.example)',
  ],
])('reads %j as %j', (written, read) => {
  expect(assistantReadableText(written)).toBe(read);
});

test('any number of brackets is read at once', () => {
  const begun = performance.now();
  // A search that began anew at each bracket would take time growing with the square of their
  // number.
  assistantReadableText(`${'['.repeat(200_000)}](view-1)${'[a]('.repeat(50_000)}`);
  expect(performance.now() - begun).toBeLessThan(5000);
});

test('paragraphs have their bullets and bold words, and nothing else of the markup', () => {
  // The unclosed `**` at the end stays as text.
  const content = '### Summary\n- first\n * second\n \n\n\n**Note**: done\n\na **b';
  expect(readParagraphs(content)).toEqual([
    [{ text: 'Summary\n• first\n• second', bold: false }],
    [
      { text: 'Note', bold: true },
      { text: ': done', bold: false },
    ],
    [{ text: 'a **b', bold: false }],
  ]);
});
