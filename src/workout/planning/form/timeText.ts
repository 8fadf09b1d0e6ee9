import { foldDigits, twoDigits } from '#/locale/digits';
import { typedNumber } from '#/locale/typedNumber';

/** Seconds of "1:02:03", "1:30" or "90"; null for a text that says nothing. */
export function parseTimeToSeconds(text: string | null | undefined): number | null {
  const plain = foldDigits(text ?? '').trim();
  const parts = plain.split(':').map((part) => Number(part.trim() || Number.NaN));
  if (parts.length === 1) return Number.isFinite(parts[0]) ? Math.round(Number(parts[0])) : null;
  const seconds = parts.reduce((sum, part) => sum * 60 + (Number.isFinite(part) ? part : 0), 0);
  return Math.round(seconds);
}

const isClock = (text: string): boolean => /^\d+(:[0-5]?\d){1,2}$/.test(text);

/** The seconds of a duration as people type it, where a bare number means minutes; NaN for none. */
export function typedSeconds(text: string): number | null {
  const plain = foldDigits(text).trim();
  if (isClock(plain)) return parseTimeToSeconds(plain);
  const minutes = typedNumber(plain);
  return minutes === null ? null : Math.round(minutes * 60);
}

/** Minutes that were typed as a bare number, written out once the field is left. */
export function writeOutMinutes(text: string): string {
  const plain = foldDigits(text).trim();
  if (!/^\d+$/.test(plain)) return text;
  const hours = Math.floor(Number(plain) / 60);
  const minutes = twoDigits(Number(plain) % 60);
  return `${hours || '00'}:${minutes}:00`;
}
