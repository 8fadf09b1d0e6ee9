import { afterEach, beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import {
  annualPeakParts,
  calendarDigits,
  formatAnnualImprovement,
  formatAnnualRecord,
  workoutDigits,
  workoutMetricLabel,
} from './digits';

beforeAll(loadAllTexts);
afterEach(() => setRuntimeLocale('fa'));

test.each<[LocaleCode, measured: string, date: string, day: string]>([
  ['fa', '12.5', '۱۴۰۳/۲/۵', '۱۲'],
  ['ar', '12.5', '1403/2/5', '12'],
  ['en', '12.5', '1403/2/5', '12'],
])('digits in %s', (locale, measured, date, day) => {
  setRuntimeLocale(locale);
  expect(workoutDigits('۱۲٫۵')).toBe(measured);
  expect(workoutDigits('1403/2/5')).toBe(date);
  expect(calendarDigits(12)).toBe(day);
  expect(workoutDigits(Number.NaN)).toBe('—');
});

test('translates the names of load and intensity into Persian only', () => {
  expect(['hrTSS', 'tss', 'IF', 'if', 'NP'].map(workoutMetricLabel)).toEqual([
    'بار تمرین',
    'بار تمرین',
    'سختی تمرین',
    'if',
    'NP',
  ]);
  setRuntimeLocale('en');
  expect(workoutMetricLabel('TSS')).toBe('TSS');
});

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

test('formats records and improvements', () => {
  setRuntimeLocale('en');
  expect(formatAnnualRecord(305.4, 'pace')).toBe('5:05');
  expect(formatAnnualRecord(59.6, 'pace')).toBe('1:00');
  expect(formatAnnualRecord('1234.56', 'power')).toBe('1234.6');
  expect(formatAnnualRecord(undefined, 'pace')).toBe('—');
  expect([12.4, null, undefined].map(formatAnnualImprovement)).toEqual(['12%', '0%', '—']);
});
