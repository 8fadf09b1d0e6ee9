import { Platform } from 'react-native';
import { inDrawnOrder, type TextPiece } from './drawnOrder';
import { joinedLetters } from './joinedLetters';

/** Its font is the one in which the whole text is measured, and words have no place in that of numbers. */
const MEASURE: TextPiece = { at: -1, text: '\u200E', run: false };

/**
 * The pieces of a text as drawings take them. Phones draw one beside the other from left to right; an iPhone
 * still joins and turns the letters of each, Android only turns them.
 */
export function drawnPieces(pieces: TextPiece[], rightToLeft: boolean): TextPiece[] {
  if (!rightToLeft) return pieces;
  const drawn = inDrawnOrder(pieces).map((piece) =>
    piece.word && Platform.OS === 'android' ? { ...piece, text: joinedLetters(piece.text) } : piece,
  );
  return drawn[0]?.run ? [MEASURE, ...drawn] : drawn;
}
