import { normalizeNumericInput, normalizePhoneInput } from '#/locale/digits';

const MOBILE_DIGITS = 11;
const CODE_DIGITS = 4;

/** Cut only after everything but digits is gone: a pasted number may come with spaces. */
export const typedMobile = (text: string): string =>
  normalizePhoneInput(text).slice(0, MOBILE_DIGITS);

export const typedCode = (text: string): string =>
  normalizeNumericInput(text).replace(/\D/g, '').slice(0, CODE_DIGITS);

export const isMobile = (number: string): boolean => /^09\d{9}$/.test(number);

export const isCode = (code: string): boolean => /^\d{4}$/.test(code);

/**
 * The server may write a number with its country or as a plain number; the app knows each by the
 * form in which it is typed.
 */
export function localMobile(number: unknown): string | undefined {
  const [, subscriber] =
    /^(?:(?:00)?98|0)?(9\d{9})$/.exec(normalizePhoneInput(String(number ?? ''))) ?? [];
  return subscriber && `0${subscriber}`;
}
