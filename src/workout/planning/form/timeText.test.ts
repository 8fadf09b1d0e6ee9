import { expect, test } from 'vitest';
import { parseTimeToSeconds, writeOutMinutes } from './timeText';

test.each([
  ['1:02:03', 3723],
  ['1:30', 90],
  ['90', 90],
  ['1:xx', 60],
  ['a:b', 0],
  ['soon', null],
  ['  ', null],
])('"%s" is %s seconds', (text, seconds) => {
  expect(parseTimeToSeconds(text)).toBe(seconds);
});

test.each([
  ['90', '1:30:00'],
  ['۴۵', '00:45:00'],
  ['130:00', '130:00'],
])('%s minutes are written out as %s', (text, written) => {
  expect(writeOutMinutes(text)).toBe(written);
});
