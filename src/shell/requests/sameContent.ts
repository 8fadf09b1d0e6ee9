import { isRecord } from '#/backend/api/readers';

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();

/** A text on its way through a form may lose blanks at its ends and get other line breaks. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);

/** Whether a record has what was sent, however the server writes numbers, texts and what is empty. */
export function isStored(sent: unknown, stored: unknown): boolean {
  if (Array.isArray(sent) && Array.isArray(stored)) {
    return sent.length === stored.length && sent.every((each, at) => isStored(each, stored[at]));
  }
  if (isRecord(sent) && isRecord(stored)) {
    const names = Object.keys({ ...sent, ...stored });
    return names.every((name) => isStored(sent[name], stored[name]));
  }
  return isSameText(sent, stored) || (plain(sent) !== '' && Number(sent) === Number(stored));
}
