import { persianDateDigits } from '#/locale/digits';
import { jalaliMonths } from '#/locale/jalali';
import { isRtlLocale } from '#/locale/translate';
import type { TextPiece } from '#/platform/drawnOrder';

/** Direction marks that number formatters put around signs: they say nothing about the content. */
const HIDDEN_MARKS = /[\u200E\u200F\u061C]/g;
/** Show all that follows in one direction: 12 reads as 21. */
const OVERRIDES = /[\u202D\u202E]/g;
const DATA_TEXT = /^(?=.*[A-Za-z\d])[ -~−٬٪°]+$/;
const SIGNS_ONLY = /^[%٪°±×÷−+]+$/;
const ICONS_ONLY = /^[\s\uE000-\uF8FF\u{F0000}-\u{FFFFD}\u{100000}-\u{10FFFD}]+$/u;
/** Latin words joined by single spaces, or a number with its sign and separators. */
const RUN = /[A-Za-z]+(?:[ \u00A0][A-Za-z]+)*|[-+−]?\d+(?:[.,٬:/]\d+)*/g;
/** The app itself puts parts side by side so, numbers them, or has a mark in front of them. */
const SIDE_BY_SIDE = /^(?:\u200E|\d+\. )| · /;
/** Letters; digits are written left to right everywhere, and the comma "،" has no direction. */
const RIGHT_TO_LEFT =
  /[\u0590-\u060B\u060D-\u065F\u066E-\u06EF\u06FA-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/;
/** What belongs to the number before it: a unit, the end of a range, the rest of a sum or a comparison. */
const BELONGS =
  /^[ \u00A0]?(?:[%٪°A-Za-z]|[-–—−+][ \u00A0]?\d|[×÷/=<>≤≥][ \u00A0]?[-+−]?[A-Za-z\d])/;
/** What belongs to the number behind it. */
const LEADS = /[±~≈<>≤≥]$/;
/** The dot of a file's ending belongs to the letters behind it. */
const LEADS_ENDING = /(?:^|[\s(«"])\.$/;
/** A lone sign behind a space would drift away; letters stay by themselves. */
const SPACED_SIGN = /\d[ \u00A0][%٪°](?![A-Za-z])/g;
/** Between a Latin word and the number that is said of it. */
const SAYS = /^[:،؛] ?$/;
/** Between two Latin names that follow each other in a sentence. */
const NEXT = ' — ';
const DASHED_NUMBER = /[\d۰-۹٠-٩]+(?:-[\d۰-۹٠-٩]+)+/g;

const MONTHS = jalaliMonths.slice(1).join('|');
/** In a text with ASCII digits: "1403/7/12", "12 مهر 1403", "مهر 1403". */
const DATES = new RegExp(
  [
    '(?<!\\w)(?:13|14|20)\\d\\d[-/]\\d\\d?[-/]\\d\\d?(?!\\w)',
    `(?<!\\d)\\d\\d? (?:${MONTHS})(?: \\d{4})?(?![\\d\\p{L}])`,
    `(?<!\\p{L})(?:${MONTHS}) 1[34]\\d\\d(?!\\d)`,
  ].join('|'),
  'gu',
);

const visible = (text: string): string => text.replace(HIDDEN_MARKS, '');

/** What somebody wrote, in the order in which it is to be read. */
export const withoutOverrides = (text: string): string => text.replace(OVERRIDES, '');

/** Numbers and Latin words only, to be drawn in the number font as a whole. */
export const isDataText = (text: string): boolean => DATA_TEXT.test(visible(text));
export const isSignText = (text: string): boolean => SIGNS_ONLY.test(visible(text));
export const isIconText = (text: string): boolean => ICONS_ONLY.test(text);

export const isRightToLeft = (text: string): boolean => RIGHT_TO_LEFT.test(text);

export const beginsLatin = (text: string): boolean => /^[^\p{L}]*[a-z]/iu.test(text);

/** What an English reader reads from the left, also with Persian names in it. */
export const isLatinOrder = (text: string): boolean => beginsLatin(text) || SIDE_BY_SIDE.test(text);

/** Arabic dates are written from right to left, as the marks in them say. */
export const isArabicDate = (text: string): boolean => text.includes('\u200F/');

/**
 * Stands before what has to run left to right inside right-to-left text. The first letter decides
 * the direction of the whole text, and the mark counts as one.
 */
const leftToRightMark = (at: number): string => (at === 0 ? '\u200F\u200E' : '\u200E');

/** Behind right-to-left letters the parts of a dashed date would change places. */
export const keepDashedDates = (text: string): string =>
  isRightToLeft(text)
    ? text.replace(DASHED_NUMBER, (date, at: number) => leftToRightMark(at) + date)
    : text;

/**
 * Cuts a text into numbers, Latin words and what stands between them. In right-to-left text a sign
 * or a unit would move to the other side of its number: a mark in front keeps them together.
 */
export function cutRuns(whole: string): TextPiece[] {
  const pieces: TextPiece[] = [];
  const rightToLeft = isRightToLeft(whole) && (isRtlLocale() || !isLatinOrder(whole));
  let text = whole;
  // Number formatters put such marks as well, and one at the beginning would turn the text round.
  if (rightToLeft) text = whole.replaceAll('\u200E', '').replace(SPACED_SIGN, '$&\u200E');
  // A number would change places with the name before it.
  else if (isRightToLeft(whole)) text = whole.replace(/ · (?=\d)/g, '$&\u200E');
  let end = 0;
  for (const match of text.matchAll(RUN)) {
    const [run] = match;
    let between = text.slice(end, match.index);
    const after = match.index + run.length;
    const number = /^\d/.test(run);
    const led = (number ? LEADS : LEADS_ENDING).test(between);
    // Both would run left to right together: "PDF: 4" begins with the number then.
    const parts = between === NEXT || (number && SAYS.test(between));
    if (rightToLeft && parts) between = `\u200F${between}`;
    const held = led || (number ? BELONGS.test(text.slice(after)) : /^[-+−]/.test(run));
    if (rightToLeft && held && (between || match.index === 0)) {
      const signs = led ? 1 : 0;
      const words = between.slice(0, between.length - signs);
      between = words + leftToRightMark(match.index - signs) + between.slice(words.length);
    }
    if (between) pieces.push({ at: end, text: between, run: false });
    pieces.push({ at: match.index, text: run, run: true });
    end = after;
  }
  if (end < text.length) pieces.push({ at: end, text: text.slice(end), run: false });
  return pieces;
}

/** The same for sentences, which mention dates among their other numbers. */
export const cutProse = (text: string): TextPiece[] =>
  cutRuns(text.replace(DATES, persianDateDigits)).map((piece) =>
    piece.run
      ? piece
      : { ...piece, text: piece.text.replace(DASHED_NUMBER, (date) => `\u200E${date}`) },
  );
