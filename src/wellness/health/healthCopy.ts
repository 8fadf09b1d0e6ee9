import type { LocaleCode } from '#/locale/translate';
import texts from './healthTexts.json';

export type HealthCopy = typeof texts.en;

/** The texts of the health history, by language. */
export const healthCopy: Record<LocaleCode, HealthCopy> = texts;
