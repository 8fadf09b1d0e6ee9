import { foldDigits } from './digits';

/** One spelling for the letters that Arabic and Persian keyboards write differently. */
export const persianLetters = (text: string): string =>
  text.replaceAll('\u064A', '\u06CC').replaceAll('\u0643', '\u06A9');

/**
 * A text as it is compared in a search, whichever keyboard wrote it. The phone's language has no say:
 * a Turkish one would write INTERVAL with other letters than interval.
 */
export const searchKey = (text: string): string =>
  persianLetters(foldDigits(text.normalize('NFKC')))
    .replace(/[\u064B-\u065F\u0670]/g, '')
    .replaceAll('\u200C', ' ')
    .trim()
    .replace(/\s+/g, ' ')
    .toLowerCase();
