import { foldDigits, normalizeNumericInput } from './digits';

/** A thousand two hundred to some, one and a fifth to others. */
const AMBIGUOUS = /^-?[1-9]\d{0,2},\d{3}$/;

/**
 * The number that was typed, with digits of any kind and one decimal mark: null when nothing was,
 * NaN when it is anything else.
 */
export function typedNumber(text: string, signed = false): number | null {
  const plain = foldDigits(text).trim().replace('−', '-');
  if (plain === '') return null;
  const isNumber =
    /^-?\d+(?:[.,٫]\d+)?$/.test(plain) && !AMBIGUOUS.test(plain) && (signed || plain[0] !== '-');
  const number = isNumber ? Number(plain.replace(/[,٫]/, '.')) : Number.NaN;
  return Number.isFinite(number) ? number : Number.NaN;
}

/** Whether a number may yet come of the text. */
export const isNumberBegun = (text: string, signed = false): boolean =>
  (signed ? /^[-−]?\d*[.,٫]?$/ : /^\d*[.,٫]?$/).test(foldDigits(text).trim());

/** Knows the Arabic marks alone: a comma is refused. */
export function parsePositiveMeasurement(text: string): number | null {
  const plain = normalizeNumericInput(text);
  const number = plain.includes(',') ? null : typedNumber(plain);
  return number !== null && number > 0 ? number : null;
}
