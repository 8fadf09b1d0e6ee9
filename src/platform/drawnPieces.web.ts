import type { TextPiece } from './drawnOrder';

/** Browsers order a text by themselves. Drawings run left to right, and are told where one doesn't. */
export const drawnPieces = (pieces: TextPiece[], rightToLeft: boolean): TextPiece[] =>
  rightToLeft
    ? [{ at: -1, text: '\u202B', run: false }, ...pieces, { at: -2, text: '\u202C', run: false }]
    : pieces;
