/*
 * Reduces typed text to a code of four digits and tells when one is complete.
 */
import { normalizeNumericInput } from '#/locale/digits';

const CODE_DIGITS = 4;
export const SHORTEST_PASSWORD = 6;

/**
 * Digits are normalized first, because \D would strip those of other scripts.
 */
export const typedCode = (text: string): string =>
  normalizeNumericInput(text).replace(/\D/g, '').slice(0, CODE_DIGITS);

export const isCode = (code: string): boolean => /^\d{4}$/.test(code);
