import type { LocaleCode } from '#/locale/translate';
import texts from './ringAnalyticsTexts.json';

const tables: Record<LocaleCode, typeof texts.en> = texts;

/** The texts of the ring's charts. */
export const ringAnalyticsCopy = (locale: LocaleCode) => ({
  ...tables[locale],
  coverage: (days: number): string => `${days} ${tables[locale].coverage}`,
});

export type RingAnalyticsCopy = ReturnType<typeof ringAnalyticsCopy>;
