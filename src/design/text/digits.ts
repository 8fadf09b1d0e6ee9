import { Dimensions } from 'react-native';
import {
  asciiDataDigits,
  decimalDot,
  displayInputDigits,
  isCalendarLabel,
  LATIN_DATA_NUMBERS_PREVIEW,
  persianDateDigits,
} from '#/locale/digits';
import { getLocale, t, usesJalali } from '#/locale/translate';

/** A value as charts and tables show it: ASCII digits, but Persian ones in Persian dates. */
export function workoutDigits(value: string | number): string {
  if (LATIN_DATA_NUMBERS_PREVIEW) {
    return usesJalali() && isCalendarLabel(value)
      ? persianDateDigits(value)
      : asciiDataDigits(value);
  }
  return displayInputDigits(decimalDot(String(value)), getLocale());
}

export const calendarDigits = (value: string | number): string =>
  usesJalali() ? persianDateDigits(value) : workoutDigits(value);

export function workoutMetricLabel(label: string): string {
  if (getLocale() !== 'fa') return label;
  if (/^(?:r|hr)?tss$/i.test(label)) return t('native.n943d7080a147');
  return label === 'IF' ? t('workoutDetailParity.intensity') : label;
}

/** A font size that follows the window: half of it by the width, half by the height. */
export function ResFont(size: number): number {
  const { width, height } = Dimensions.get('window');
  return ((width + height) * size) / 200;
}
