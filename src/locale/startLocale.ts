import { deviceLanguage } from '#/platform/device';
import { ensureNativeLayoutBaseline } from '#/platform/layoutDirection';
import { sleep } from '#/platform/sleep';
import { localeHost } from './localeHost';
import { LOCALES, loadTexts } from './texts';
import { getLocale, setRuntimeLocale } from './translate';

/** Whether the language was chosen before. */
async function restoreChoice(): Promise<boolean> {
  const stored = await localeHost().readChoice();
  const chosen = LOCALES.find((locale) => locale === stored);
  if (chosen) setRuntimeLocale(chosen);
  else if (deviceLanguage().toLowerCase().startsWith('ar')) setRuntimeLocale('ar');
  return chosen !== undefined;
}

async function settle(chosen: boolean): Promise<void> {
  if (!chosen) await localeHost().keepChoice(getLocale());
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
  restoring ??= restoreChoice().catch(() => true);
  await restoring;
}

/**
 * Restores the chosen language and loads its first texts, once for the process. Code that runs
 * without any screen, such as the handler of a push message, awaits it before it looks texts up.
 * Never fails: what can't be read or stored leaves the language as it is.
 */
export function startLocale(): Promise<void> {
  restoring ??= restoreChoice().catch(() => true);
  starting ??= restoring.then(async (chosen) => {
    await Promise.allSettled([loadFirstTexts(), settle(chosen)]);
  });
  return starting;
}
