/** Calls back when the user undoes something by the keyboard; phones have none. */
export const watchUndoKeys =
  (_undo: () => void): (() => void) =>
  () =>
    undefined;
