/**
 * The letters that have a character for each way of being joined. Behind each stands how many: alone and joined to
 * the letter before; for four also to the one behind, and to both. These characters follow one another.
 */
const LETTERS: [first: number, letters: string][] = [
  [0xfe80, 'ء1آ2أ2ؤ2إ2ئ4ا2ب4ة2ت4ث4ج4ح4خ4د2ذ2ر2ز2س4ش4ص4ض4ط4ظ4ع4غ4ف4ق4ك4ل4م4ن4ه4و2ى2ي4'],
  [0xfb56, 'پ4'],
  [0xfb7a, 'چ4'],
  [0xfb8a, 'ژ2'],
  [0xfb8e, 'ک4گ4'],
  [0xfbfc, 'ی4'],
  // Lam and the alef behind it are one.
  [0xfef5, 'لآ2لأ2لإ2لا2'],
];

const forms = new Map<string, { first: number; count: number }>();
for (const [start, letters] of LETTERS) {
  let first = start;
  for (const [, letter = '', digit] of letters.matchAll(/(\D+)(\d)/g)) {
    forms.set(letter, { first, count: Number(digit) });
    first += Number(digit);
  }
}

/** With the marks above and below it. */
const LETTER = /(ل[آأإا]|.)([\u064B-\u065F\u0670]*)/g;

/**
 * Words for what draws each character by itself, from the end of the word to its beginning: the letters are joined
 * already, and their marks stand before them.
 */
export function joinedLetters(words: string): string {
  let joined = false;
  return words.replace(LETTER, (whole: string, letter: string, marks: string, at: number) => {
    const form = forms.get(letter);
    const before = joined;
    const next = forms.get(words.charAt(at + whole.length));
    joined = form?.count === 4 && next !== undefined && next.count > 1;
    if (letter === '\u200C') return '';
    if (!form) return marks + letter;
    return marks + String.fromCharCode(form.first + (before ? 1 : 0) + (joined ? 2 : 0));
  });
}
