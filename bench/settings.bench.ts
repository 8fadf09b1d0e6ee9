/*
 * Compares drawing the date wheels with a long and a short range of years, to show whether the
 * cost grows with the years.
 */
import { createElement } from 'react';
import { setRuntimeLocale } from '#/locale/translate';
import { JalaliDrumPicker } from '#/settings/account/JalaliDrumPicker';
import { compareDrawing } from './drawing';
import type { Figure } from './figure';

/**
 * Both ends count: 1300 to 1405 makes 106 years, 1391 to 1405 makes 15.
 */
const drum = (minYear: number) => () =>
  createElement(JalaliDrumPicker, {
    value: '1405/05/09',
    onChange: () => undefined,
    minYear,
    maxYear: 1405,
  });

export async function bench(): Promise<Figure[]> {
  setRuntimeLocale('en');
  return [
    {
      name: 'the wheels of a birthday with 106 years, against 15 years',
      ratio: compareDrawing(drum(1300), drum(1391)),
      aim: 'at most 1.5',
    },
  ];
}
