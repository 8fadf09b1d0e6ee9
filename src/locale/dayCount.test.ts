/*
 * Checks which plural `dayCount` picks, with the real texts loaded first.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from './allTexts.fixture';
import { dayCount } from './dayCount';
import { setRuntimeLocale } from './translate';

beforeAll(loadAllTexts);

test('Arabic counts few days and many in words of their own', () => {
  setRuntimeLocale('ar');
  // 7 lies within 3 to 10; 365 % 100 is 65, which doesn't.
  expect([7, 14, 90, 365].map(dayCount)).toEqual(['7 أيام', '14 يومًا', '90 يومًا', '365 يومًا']);
  setRuntimeLocale('en');
  expect(dayCount(7)).toBe('7 days');
});
