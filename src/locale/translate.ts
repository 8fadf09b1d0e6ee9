import { decimalDot } from './digits';
import { languages } from './languages';
import { type LocaleCode, loadTexts, type TextKey, textIn } from './texts';

export type { LocaleCode };

let current: LocaleCode = 'fa';
const listeners = new Set<() => void>();

export const getLocale = (): LocaleCode => current;

export function setRuntimeLocale(locale: LocaleCode): void {
  if (locale === current) return;
  current = locale;
  for (const listener of [...listeners]) listener();
}

export function subscribeLocale(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** To be awaited before the first screen behind the sign-in is drawn. */
export const loadAppTexts = (): Promise<void> => loadTexts(current, 'app');

/** To be awaited before a new user is asked anything. */
export const loadSignUpTexts = (): Promise<void> => loadTexts(current, 'signup');

const PLACEHOLDER = /\{\{\s*([^}]+?)\s*(?::([^|}]*)\|([^}]*))?\}\}/g;
/** In the digits of any language. */
const ONE = /^[1۱١]$/;

/** Numbers are drawn in Latin digits in every language, and so are the signs of those in texts. */
const latinSigns = (text: string): string =>
  text.includes('٪') ? decimalDot(text).replaceAll('٪', '%') : decimalDot(text);

type Params = Readonly<Record<string, unknown>> | null;

/**
 * The text of a key, with its placeholders ("{{name}}") filled from the parameters. A word that depends
 * on a number stands in both forms: "{{count}} {{count:lap|laps}}". A key that the language lacks is
 * looked up in English and then in Persian; an unknown one is shown itself. Only keys that end in what
 * the server says or the user does need this one.
 */
export function textFor(key: string, params?: Params, locale: string = current): string {
  const template = textIn(key, locale) ?? textIn(key, 'en') ?? textIn(key, 'fa') ?? key;
  if (!params || !template.includes('{{')) return latinSigns(template);
  const filled = template.replace(PLACEHOLDER, (written, name: string, one?: string, more = '') => {
    const value = String((Object.hasOwn(params, name) ? params[name] : null) ?? written);
    if (one === undefined || value === written) return value;
    return ONE.test(value) ? one : more;
  });
  return latinSigns(filled);
}

/** The text of a key that there is; all else about it says `textFor`. */
export const t: (key: TextKey, params?: Params, locale?: string) => string = textFor;

export const isRtlLocale = (locale: LocaleCode = current): boolean => languages[locale].isRtl;

/** Whether days are counted, and dates written, in the Jalali calendar. */
export const usesJalali = (locale: LocaleCode = current): boolean =>
  languages[locale].calendar === 'jalali';

export const localeValue = <Rtl, Ltr = Rtl>(rtl: Rtl, ltr: Ltr): Rtl | Ltr =>
  isRtlLocale() ? rtl : ltr;

/** The native layout runs left to right in every language; components mirror themselves. */
export const appLayoutDirection = { direction: 'ltr' } as const;

/** Styles that are built again when one is read after the language changed. */
export function createLocaleStyles<Styles extends object>(factory: () => Styles): Readonly<Styles> {
  let builtFor = current;
  let built = factory();
  const styles = {} as Styles;
  for (const name of Object.keys(built) as (keyof Styles)[]) {
    Object.defineProperty(styles, name, {
      enumerable: true,
      get() {
        if (builtFor !== current) {
          builtFor = current;
          built = factory();
        }
        return built[name];
      },
    });
  }
  return styles;
}
