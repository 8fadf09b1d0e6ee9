import { after } from '#/platform/after';
import { deviceLanguage } from '#/platform/device';
import { ensureNativeLayoutBaseline } from '#/platform/layoutDirection';
import { sleep } from '#/platform/sleep';
import { localeHost } from './localeHost';
import { LOCALES, loadTexts, loadTextsInUse } from './texts';
import { getLocale, setRuntimeLocale } from './translate';

/** The app begins without the choice where storage takes longer to tell it, and follows it then. */
const LONGEST_SILENCE_MS = 5000;
let isSilent = false;

/** Whether the language was chosen before. */
async function restoreChoice(): Promise<boolean> {
  const before = getLocale();
  const stored = await localeHost().readChoice();
  const chosen = LOCALES.find((locale) => locale === stored);
  const isArabic = deviceLanguage().toLowerCase().startsWith('ar');
  const next = chosen ?? (isArabic ? 'ar' : before);
  if (isSilent) await loadTextsInUse(next);
  // Meanwhile the user may have chosen another one.
  if (getLocale() === before) setRuntimeLocale(next);
  return chosen !== undefined;
}

/** What couldn't be read counts as chosen: nothing is written over it. */
const restore = (): Promise<boolean> =>
  new Promise((resolve) => {
    const stopWaiting = after(LONGEST_SILENCE_MS, () => {
      isSilent = true;
      resolve(true);
    });
    void restoreChoice()
      .catch(() => true)
      .then(resolve)
      .finally(stopWaiting);
  });

async function settle(chosen: boolean): Promise<void> {
  const keeping = chosen ? undefined : localeHost().keepChoice(getLocale());
  // Nobody waits for it: storage may take its time.
  keeping?.catch(() => undefined);
  await ensureNativeLayoutBaseline();
}

/** A browser without a line has none of them: they are asked for until they come, for nothing can be said before. */
async function loadFirstTexts(): Promise<void> {
  try {
    await loadTexts(getLocale(), 'start');
  } catch {
    await sleep(1000);
    await loadFirstTexts();
  }
}

let restoring: Promise<boolean> | undefined;
let starting: Promise<void> | undefined;

/** Waits for no text: whoever needs others than the first ones asks for them at the same time. */
export async function knownLocale(): Promise<void> {
  restoring ??= restore();
  await restoring;
}

/**
 * Restores the chosen language and loads its first texts, once for the process. Code that runs
 * without any screen, such as the handler of a push message, awaits it before it looks texts up.
 * Never fails: what can't be read or stored leaves the language as it is.
 */
export function startLocale(): Promise<void> {
  restoring ??= restore();
  starting ??= restoring.then(async (chosen) => {
    await Promise.allSettled([loadFirstTexts(), settle(chosen)]);
  });
  return starting;
}
