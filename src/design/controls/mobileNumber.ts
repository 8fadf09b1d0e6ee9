import { normalizePhoneInput } from '#/locale/digits';

const DIGITS = 11;
const DIGITS_WITH_COUNTRY = 15;

export const isMobile = (number: string): boolean => /^09\d{9}$/.test(number);

/**
 * What a field for a mobile number holds of a text that was typed, pasted or filled in by the phone.
 * The country gives way to the zero as soon as the number is whole.
 */
export function typedMobile(text: string): string {
  const digits = normalizePhoneInput(text);
  const [, subscriber] = /^(?:00)?980?(9\d{9})/.exec(digits) ?? [];
  if (subscriber) return `0${subscriber}`;
  return digits.slice(0, /^(?:00)?98/.test(digits) ? DIGITS_WITH_COUNTRY : DIGITS);
}

/**
 * The server may write a number with its country or as a plain number; the app knows each by the
 * form in which it is typed.
 */
export function localMobile(number: unknown): string | undefined {
  const [, subscriber] =
    /^(?:(?:00)?98|0)?(9\d{9})$/.exec(normalizePhoneInput(String(number ?? ''))) ?? [];
  return subscriber && `0${subscriber}`;
}
