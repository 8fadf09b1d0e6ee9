import { decimalDot, foldDigits } from '#/locale/digits';

/** A typed number or time with ASCII digits and a full stop as its decimal mark. */
export const normalizeZoneInput = (text: string): string => decimalDot(foldDigits(text));

/** Keeps numbers in their order within text that runs the other way. */
export const leftToRight = (text: string): string => `\u2066${text}\u2069`;
