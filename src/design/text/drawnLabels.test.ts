import { expect, test } from 'vitest';
import { inDrawnOrder } from '#/platform/drawnOrder';
import { cutRuns } from './dataRuns';

const drawn = (label: string) => inDrawnOrder(cutRuns(label)).map(({ text }) => text);

// From left to right; words are turned round where they are drawn.
test.each([
  ['ساعت : دقیقه', [' دقیقه', ': ', 'ساعت']],
  ['توان 58 W', ['58', ' ', 'W', ' ', 'توان']],
  ['میانگین 250 وات', [' وات', '250', ' ', 'میانگین']],
  ['FTP برابر -3 وات', [' وات', '-3', ' ', ' برابر', 'FTP']],
  ['مسافت (km)', ['(', 'km', ') ', 'مسافت']],
  ['توان (وات)', ['(', 'وات', ') ', 'توان']],
  ['رشد 12٪', ['12', '٪ ', 'رشد']],
  ['5 ≤ TSB < 30 · تازه', [' تازه', '· ', '5', ' ≤ ', 'TSB', ' < ', '30']],
  ['برابر 200 ÷ 250 = 0.80', ['200', ' ÷ ', '250', ' = ', '0.80', ' ', 'برابر']],
  ['سرعت 3:45/km', ['3:45', '/', 'km', ' ', 'سرعت']],
  ['فایل .fit', ['.', 'fit', ' ', 'فایل']],
  ['پوشه Activity — Wahoo', ['Wahoo', ' — ', 'Activity', ' ', 'پوشه']],
  ['۱۳ خرداد', [' خرداد', '۱۳']],
  ['31\u200F/12\u200F/2026', ['2026', '/', '12', '/', '31']],
])('a phone draws %j piece by piece', (label, pieces) => {
  expect(drawn(label)).toEqual(pieces);
});
