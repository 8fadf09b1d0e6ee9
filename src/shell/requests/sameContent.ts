import { isRecord } from '#/backend/api/readers';
import { foldDigits } from '#/locale/digits';
import { serverDay } from '#/locale/serverDay';
import { typedNumber } from '#/locale/typedNumber';

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();

/** A text on its way through a form may lose blanks at its ends and get other line breaks. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);

/** Whether a record has what was sent, however the server writes it, and whatever it adds. */
export function isStored(sent: unknown, stored: unknown): boolean {
  if (Array.isArray(sent) && Array.isArray(stored)) {
    return sent.length === stored.length && sent.every((each, at) => isStored(each, stored[at]));
  }
  if (isRecord(sent) && isRecord(stored)) {
    return Object.entries(sent).every(([name, value]) => isStored(value, stored[name]));
  }
  const [text = '', other = ''] = [sent, stored].map((each) => foldDigits(plain(each)));
  if (typeof sent === 'boolean') return [text, String(Number(sent))].includes(other);
  // A day is sent with its midnight.
  if (text.endsWith(' 00:00:00')) return serverDay(text) === serverDay(other);
  const number = typedNumber(text, true);
  return text === other || (number !== null && number === typedNumber(other, true));
}
