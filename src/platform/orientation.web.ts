/** Browsers turn a page for nobody but the user. */
export const holdLandscape = (): (() => void) => () => undefined;
