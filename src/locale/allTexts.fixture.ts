/*
 * Loads each tier of each locale side by side; one failure fails all.
 */
import { LOCALES, loadTexts } from './texts';

/** Every text in every language. */
export async function loadAllTexts(): Promise<void> {
  await Promise.all(
    LOCALES.flatMap((locale) =>
      (['start', 'signup', 'app'] as const).map((tier) => loadTexts(locale, tier)),
    ),
  );
}
