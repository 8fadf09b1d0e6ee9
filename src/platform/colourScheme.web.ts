/**
 * Takes the scheme and leaves it without effect in a browser.
 */
export function overrideColourScheme(_scheme: 'light' | 'dark'): void {}
