/*
 * Checks how peak keys are taken apart and how records and improvements are written.
 */
import { afterEach, expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { annualPeakParts, formatAnnualImprovement, formatAnnualRecord } from './recordValues';

// The locale is shared by the whole module, so each test hands it back.
afterEach(() => setRuntimeLocale('fa'));

// A key without a duration or "max" is all metric; a bare "max" leaves the metric empty.
test.each([
  ['power5sec', 'power', 5, 'sec', 5],
  ['heart_rate20min', 'heart_rate', 20, 'min', 1200],
  ['power2hour', 'power', 2, 'hour', 7200],
  ['pacemax', 'pace', 0, '', 0],
  ['max', '', 0, '', 0],
  ['power', 'power', 0, '', 0],
])('reads the peak %s', (key, metric, amount, unit, seconds) => {
  expect(annualPeakParts(key)).toEqual({ metric, amount, unit, seconds });
});

// Null counts as 0 in the percentage, undefined as no number.
test('formats records and improvements', () => {
  setRuntimeLocale('en');
  expect(formatAnnualRecord(305.4, 'pace')).toBe('5:05');
  expect(formatAnnualRecord(59.6, 'pace')).toBe('1:00');
  expect(formatAnnualRecord('1234.56', 'power')).toBe('1234.6');
  expect(formatAnnualRecord(undefined, 'pace')).toBe('—');
  expect([12.4, null, undefined].map(formatAnnualImprovement)).toEqual(['12%', '0%', '—']);
});
