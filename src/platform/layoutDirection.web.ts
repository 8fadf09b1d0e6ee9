export async function ensureNativeLayoutBaseline(): Promise<void> {
  document.documentElement.dir = 'ltr';
}

/** Browsers choose fonts, hyphenation and the reading voice by the page's language. */
export function setPageLanguage(language: string): void {
  document.documentElement.lang = language;
}
