import { afterEach, expect, it } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import {
  decimals,
  duration,
  observedMean,
  pace,
  recorderDigits,
  recorderUnit,
  recordingTotals,
} from './format';

afterEach(() => setRuntimeLocale('fa'));

it.each([
  [duration, [-5, 0, 59, 3599.9, 3600, 86_400], '00:00 00:00 00:59 59:59 1:00:00 24:00:00'],
  [pace, [10, 12, 0.5, 0.4, 0, null, Number.NaN], '6:00 5:00 120:00 — — — —'],
  [(value: number) => decimals(value, 2), [1.005, -0.001, 12.344], '1.01 0.00 12.34'],
])('writes figures', (write, values, texts) => {
  expect(values.map((value) => write(value as number)).join(' ')).toBe(texts);
});

it('averages only what was measured', () => {
  const records = [{ hr: 120 }, { hr: null }, {}, { hr: -1 }, { hr: Number.NaN }, { hr: 0 }];
  expect(observedMean(records, 'hr')).toBe(60);
  expect(observedMean([{}], 'hr' as never)).toBeNull();
});

it('finds totals in the last sample or works them out from the speeds', () => {
  expect(recordingTotals([])).toEqual({ elapsedTime: 0, movingTime: 0, distance: 0 });
  const ridden = [
    { t: 1, speed: 36 },
    { t: 2, speed: 0.4 },
    { t: 5, speed: 18 },
    { t: 6, speed: null },
  ];
  expect(recordingTotals(ridden)).toEqual({ elapsedTime: 6, movingTime: 4, distance: 25 });
  const told = [...ridden, { t: 7, speed: 36, movingTime: 0, distance: 0 }];
  expect(recordingTotals(told)).toEqual({ elapsedTime: 7, movingTime: 0, distance: 0 });
});

it('writes numbers and units in the language chosen for them', () => {
  expect(recorderDigits('1:۰5.٣ km')).toBe('۱:۰۵.۳ km');
  expect(recorderDigits('۱۲', 'en')).toBe('12');
  expect([recorderUnit('W'), recorderUnit('W', 'en'), recorderUnit('IF')]).toEqual([
    'وات',
    'W',
    'IF',
  ]);
  setRuntimeLocale('ar');
  expect([recorderDigits(12), recorderUnit('W')]).toEqual(['١٢', 'W']);
});
