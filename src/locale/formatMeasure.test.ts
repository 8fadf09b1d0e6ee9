/*
 * Sets each language in turn and expects the same Latin-digit texts for measures and distances.
 */
import { afterEach, expect, test } from 'vitest';
import { formatMeasure, kilometresText } from './formatMeasure';
import { setRuntimeLocale } from './translate';

afterEach(() => setRuntimeLocale('fa'));

test.each(['fa', 'ar', 'en'] as const)('%s writes numbers and distances in one way', (locale) => {
  setRuntimeLocale(locale);
  expect([formatMeasure(15512.4), formatMeasure(1.5, 2), formatMeasure(1.5, 2, 2)]).toEqual([
    '15,512',
    '1.5',
    '1.50',
  ]);
  // Binary fractions miss this half by a hair.
  expect([kilometresText(1005, 2), kilometresText(1_234_560, 1)]).toEqual([
    '1.01 km',
    '1,234.6 km',
  ]);
});
