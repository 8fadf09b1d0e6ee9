import { expect, test } from 'vitest';
import { cleanFileName, isProgram } from './fileNames';

test.each([
  ['plan.pdf', 'plan.pdf'],
  ['برنامهٔ هفته‌ای.pdf', 'برنامهٔ هفته‌ای.pdf'],
  ['%D8%A2%D8%B2%D9%85%D8%A7%DB%8C%D8%B4.pdf', 'آزمایش.pdf'],
  ['100%.pdf', '100%.pdf'],
  ['../../session.json', 'session.json'],
  ['..%2F..%5Csession.json', 'session.json'],
  ['a\u0000b"c:d.pdf\n', 'ab_c_d.pdf'],
  ['..', 'note-7'],
  ['', 'note-7'],
  [`${'😀'.repeat(60)}.jpeg`, `${'😀'.repeat(37)}.jpeg`],
])('the name %j is shown and written as %j', (name, expected) => {
  const clean = cleanFileName(name, 'note-7');
  expect(clean).toBe(expected);
  expect(() => encodeURIComponent(clean)).not.toThrow();
});

// Each of them looks like a document somewhere, or ends in something that a phone drops.
test.each(['plan.pdf.apk', 'plan.APK', 'plan.apk. ', 'plan\u202efdp.apk', 'plan.apk\u200f'])(
  '%j is known as a program',
  (name) => expect(isProgram(cleanFileName(name, ''))).toBe(true),
);
