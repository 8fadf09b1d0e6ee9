/** Only what phones alone do asks for it. */
export const keepScreenOn = (): (() => void) => () => undefined;
