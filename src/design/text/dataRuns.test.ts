import { afterEach, expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { cutRuns } from './dataRuns';

afterEach(() => setRuntimeLocale('fa'));

const written = (text: string) => cutRuns(text).map((piece) => piece.text);

// A mark (L) in front keeps the number's sign and unit at their side in right-to-left text.
test.each([
  ['دما -3 درجه', ['دما \u200E', '-3', ' درجه']],
  ['-3 درجه', ['\u200F\u200E', '-3', ' درجه']],
  ['\u200E−7 وات', ['\u200F\u200E', '−7', ' وات']],
  ['در 34.5 km/h', ['در \u200E', '34.5', ' ', 'km', '/', 'h']],
  ['بازه 10-12 دقیقه', ['بازه \u200E', '10', '-12', ' دقیقه']],
  ['رشد 12%', ['رشد \u200E', '12', '%']],
  ['رشد 12 % بیشتر', ['رشد \u200E', '12', ' %\u200E بیشتر']],
  ['با ±5 وات', ['با \u200E±', '5', ' وات']],
  ['±5 وات', ['\u200F\u200E±', '5', ' وات']],
  ['12 کیلومتر', ['12', ' کیلومتر']],
  ['عکس و PDF: 4 مگابایت', ['عکس و ', 'PDF', '\u200F: ', '4', ' مگابایت']],
  ['in 2025، 2026', ['in', ' ', '2025', '، ', '2026']],
  ['at -3 °C, fast', ['at', ' ', '-3', ' °', 'C', ', ', 'fast']],
])('cuts %j', (text, pieces) => {
  expect(written(text)).toEqual(pieces);
});

test('a name in another script leaves an English sentence in its order', () => {
  const texts = ['Workouts: 3 · “دویدن”', '3 workouts in “دویدن”'];
  for (const text of texts) expect(written(text).join('')).not.toBe(text);
  setRuntimeLocale('en');
  for (const text of texts) expect(written(text).join('')).toBe(text);
});
