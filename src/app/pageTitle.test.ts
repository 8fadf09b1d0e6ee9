/*
 * Looks up the text of each screen title in each locale once all texts are loaded; a failure lists
 * the keys that lack one.
 */
import { expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { LOCALES, textIn } from '#/locale/texts';
import { screenTitles } from './pageTitle';

test('every screen has a name in every language', async () => {
  await loadAllTexts();
  const nameless = LOCALES.flatMap((locale) =>
    Object.values(screenTitles).filter((key) => !textIn(key, locale)),
  );
  expect(nameless).toEqual([]);
});
