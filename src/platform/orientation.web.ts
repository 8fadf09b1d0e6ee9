/** Browsers turn a page for nobody but the user. */
export const lockLandscape = (): void => undefined;
export const lockPortrait = (): void => undefined;
