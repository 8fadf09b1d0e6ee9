/*
 * Pins the tones that wordTone finds for given colours, and checks the contrast on tinted grounds.
 */
import { expect, test } from 'vitest';
import { xeltoThemes } from './tokens';
import { contrast, wordTone } from './wordTone';

const [light, dark] = [xeltoThemes.light, xeltoThemes.dark];

// Without a place the ground is a well and words need 4.5. Marks need only 3, so the icon's pink
// barely moves.
test.each([
  ['a green in a well', '#3CC67D', light, undefined, '#227549'],
  ['a colour that reads well anyway', '#7C3AED', light, undefined, '#7C3AED'],
  ['a grey', '#9AA1B1', light, undefined, '#5F687B'],
  ['an icon', '#EA4782', light, { mark: true }, '#E9427F'],
  ['a blue on dark glass', '#4A90D9', dark, undefined, '#BCD6F1'],
  ['no plain colour', 'rgba(0,0,0,0.5)', light, undefined, 'rgba(0,0,0,0.5)'],
])('%s is written in the nearest tone that can be read', (_, colour, theme, place, tone) => {
  expect(wordTone(theme, colour, place)).toBe(tone);
});

test('words on a tint of their own colour have to stand out from that', () => {
  // Pink at a share of 0.15 over the light surface #F1F1F1; for red, 234 × 0.15 + 241 × 0.85 gives
  // 240, or F0.
  const pinkOnCard = '#F0D8E0';
  const tone = wordTone(light, '#EA4782', { tint: 0.15 });
  expect(contrast(tone, pinkOnCard)).toBeGreaterThanOrEqual(4.45);
  expect(contrast(wordTone(light, '#EA4782'), pinkOnCard)).toBeLessThan(4.45);
});
