import { shortDayText, timeText } from '#/locale/serverDay';
import { getLocale, type LocaleCode } from '#/locale/translate';
import connectionTexts from './connectionTexts.json';
import ringTexts from './ringTexts.json';

type Table = Record<string, Record<LocaleCode, string>>;
type Copy<T extends Table> = Readonly<Record<keyof T & string, string>>;

/** The texts of a table in one language; each language is put together once. */
function copyOf<T extends Table>(table: T): (locale: LocaleCode) => Copy<T> {
  const copies: Partial<Record<LocaleCode, Copy<T>>> = {};
  return (locale) => {
    copies[locale] ??= Object.fromEntries(
      Object.entries(table).map(([key, texts]) => [key, texts[locale]]),
    ) as Copy<T>;
    return copies[locale];
  };
}

const connections = copyOf(connectionTexts);

/** The texts of the connections hub. */
export const deviceConnectionsCopy = (locale: LocaleCode = getLocale()) => connections(locale);

/** The texts of everything about the smart ring. */
export const ringExperienceCopy = copyOf(ringTexts);

/** When the ring was last synced, as its screens show it. */
export const ringSyncTime = (time: number | string | Date): string => timeText(time, shortDayText);
