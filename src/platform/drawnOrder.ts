import createBidi from 'bidi-js';

export interface TextPiece {
  /** Where it begins, which tells it from the others. */
  at: number;
  text: string;
  /** A number or Latin words, to be drawn in the number font. */
  run: boolean;
}

export interface DrawnPiece extends TextPiece {
  /** Right-to-left words, written as ever: they are turned round when they are drawn. */
  word: boolean;
}

const bidi = createBidi();

/** They say where a text runs, and nothing more once it is in order. */
const DIRECTION_MARK = /[\u200E\u200F]/;
const LETTER = /[\p{L}\p{M}\u200C]/u;

/** The pieces of a right-to-left text as they stand side by side, from left to right. */
export function inDrawnOrder(pieces: readonly TextPiece[]): DrawnPiece[] {
  const text = pieces.map((piece) => piece.text).join('');
  const runs = pieces.flatMap((piece) => Array<boolean>(piece.text.length).fill(piece.run));
  const embedding = bidi.getEmbeddingLevels(text, 'rtl');
  const drawn: DrawnPiece[] = [];
  for (const at of bidi.getReorderedIndices(text, embedding)) {
    const character = text.charAt(at);
    if (DIRECTION_MARK.test(character)) continue;
    const run = runs[at] === true;
    const last = drawn.at(-1);
    const turned = embedding.levels[at] === 1;
    const word = turned && (LETTER.test(character) || (character === ' ' && last?.word === true));
    const shown = (turned && !word && bidi.getMirroredCharacter(character)) || character;
    if (last?.run !== run || last.word !== word) drawn.push({ at, text: shown, run, word });
    else last.text = word ? shown + last.text : last.text + shown;
  }
  return drawn;
}
