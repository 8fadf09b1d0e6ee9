import { afterEach, beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { calendarDigits, workoutDigits, workoutMetricLabel } from './digits';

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
