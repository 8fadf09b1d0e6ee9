/*
 * Checks that `chartAppearance` makes a valid look of whatever was stored, and that
 * `buildPeriodicInsight` names the right change, or nothing where there are no values.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { chartAppearance } from './appearance';
import { buildPeriodicInsight } from './insight';

// 'Line' and the text 'false' aren't the exact values looked for, so the defaults stay. A height
// of '100' is read as a number and raised to 180; 900 is lowered to 600.
it.each([
  [null, { kind: 'bar', color: '#F4B942', height: 280, grid: true }],
  [
    { kind: 'Line', color: '#abc', height: 'abc', grid: 'false' },
    { kind: 'bar', color: '#F4B942', height: 280, grid: true },
  ],
  [
    { kind: 'line', color: '#4da5FF', height: '100', grid: false },
    { kind: 'line', color: '#4da5FF', height: 180, grid: false },
  ],
  [{ height: 900 }, { height: 600, labels: true }],
])('makes %j a whole look', (stored, look) => {
  expect(chartAppearance(stored)).toMatchObject(look);
});

describe('the sentence under a chart', () => {
  beforeEach(async () => {
    await loadTexts('en', 'app');
    setRuntimeLocale('en');
  });
  afterEach(() => setRuntimeLocale('fa'));

  // The percentages come in Persian digits even with English texts. A rise from zero reads as
  // 100%.
  it.each([
    [[100, 100, 117, 117], /rose ۱۷%/],
    [[100, 100, 80, 80], /fell ۲۰%/],
    [[1, 10, 10, 10, 10, 100], /۰%/],
    [[0, 0, 5, 5], /۱۰۰%/],
    [[7], /Distance/],
  ])('reads %j', (values, text) => {
    const sentence = buildPeriodicInsight(
      values.map((value) => ({ value })),
      'distance',
      'week',
    );
    expect(sentence).toMatch(text);
  });

  // Null and NaN both count as no value.
  it('says nothing without values', () => {
    expect(
      buildPeriodicInsight([{ value: null }, { value: Number.NaN }], 'distance', 'week'),
    ).toBeUndefined();
  });
});
