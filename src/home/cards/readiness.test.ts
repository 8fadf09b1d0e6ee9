import { expect, it } from 'vitest';
import { balanceMessage, missingFactors, readinessColor } from './readiness';

it('advises by the form of the day', () => {
  const advice = [20.5, 20, 5, -10, -10.5, undefined].map(balanceMessage);
  expect(advice).toEqual([
    'native.n07789558326f',
    'native.n283a235518e5',
    'native.n1a44343c5db6',
    'native.n1a44343c5db6',
    'native.nc9145f6f2906',
    'native.nef63654410b7',
  ]);
});

it('names what is missing, in the same order each time', () => {
  const available = { available: true };
  const factors = { sleep: available, tsb: available, fatigue: available, hrv: { value: 40 } };
  expect(missingFactors({ factors })).toEqual(['hrv', 'soreness']);
  expect(readinessColor('constructor')).toBe(readinessColor('fair'));
});
