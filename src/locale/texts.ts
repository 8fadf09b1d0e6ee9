import { common, shell } from './texts/start.fa';

export type LocaleCode = 'fa' | 'ar' | 'en';

/** Dotted keys with their texts. */
type Texts = Readonly<Record<string, string>>;

type AllTexts = typeof import('./texts/start.en') &
  typeof import('./texts/signup.en') &
  typeof import('./texts/app.en');

/** The keys of all texts. */
export type TextKey = { [Subject in keyof AllTexts]: keyof AllTexts[Subject] }[keyof AllTexts];

/** What keys have behind a prefix: `nearby.step.${name}` is a key for each name `KeyBelow<'nearby.step'>`. */
export type KeyBelow<Prefix extends string, Key = TextKey> = Key extends `${Prefix}.${infer Rest}`
  ? Rest
  : never;

/**
 * Texts come in tiers: "start" holds what is shown before the tabs (splash, sign-in, and whatever
 * any screen may show), "signup" what only a new user sees, "app" everything else.
 */
type Tier = 'start' | 'signup' | 'app';

/** The texts of each subject, by its name. */
type Bundle = Promise<Readonly<Record<string, Texts>>>;

const bundles: Record<LocaleCode, Record<Tier, () => Bundle>> = {
  fa: {
    // Most begin with these, and nothing can be drawn before: in a file of their own they would come later.
    start: async () => ({ common, shell }),
    signup: () => import('./texts/signup.fa'),
    app: () => import('./texts/app.fa'),
  },
  ar: {
    start: () => import('./texts/start.ar'),
    signup: () => import('./texts/signup.ar'),
    app: () => import('./texts/app.ar'),
  },
  en: {
    start: () => import('./texts/start.en'),
    signup: () => import('./texts/signup.en'),
    app: () => import('./texts/app.en'),
  },
};

export const LOCALES = Object.keys(bundles) as readonly LocaleCode[];

// Without a prototype, so that a key such as "constructor" is as unknown as any other.
const dictionaries = new Map<string, Record<string, string>>(
  LOCALES.map((locale) => [locale, Object.create(null)]),
);

export const textIn = (key: string, locale: string): string | undefined =>
  dictionaries.get(locale)?.[key];

/** The texts of a whole subject, for pages that are drawn outside the app's own. */
export const textsBelow = (prefix: string, locale: string): Texts =>
  Object.fromEntries(
    Object.entries(dictionaries.get(locale) ?? dictionaries.get('en') ?? {}).filter(([key]) =>
      key.startsWith(prefix),
    ),
  );

export function addTexts(locale: LocaleCode, texts: readonly Texts[]): void {
  Object.assign(dictionaries.get(locale) ?? {}, ...texts);
}

const tiersInUse = new Set<Tier>();
const loads = new Map<string, Promise<void>>();

export function loadTexts(locale: LocaleCode, tier: Tier): Promise<void> {
  tiersInUse.add(tier);
  const name = `${tier}.${locale}`;
  let load = loads.get(name);
  if (!load) {
    load = bundles[locale][tier]().then((bundle) => addTexts(locale, Object.values(bundle)));
    loads.set(name, load);
    // A browser may fail to fetch a bundle: the next call tries again.
    load.catch(() => loads.delete(name));
  }
  return load;
}

/** Loads what the app shows by now in another language, so that switching shows no bare key. */
export async function loadTextsInUse(locale: LocaleCode): Promise<void> {
  const tiers = [...tiersInUse];
  await Promise.all(tiers.map((tier) => loadTexts(locale, tier)));
  // Meanwhile the app may have come to need more of them.
  if (tiersInUse.size > tiers.length) await loadTextsInUse(locale);
}
