import { readdirSync, readFileSync } from 'node:fs';

export type Locale = 'fa' | 'ar' | 'en';

const TEXTS = 'src/locale/texts';

export const textsOf = (locale: Locale): Record<string, string> =>
  Object.assign(
    {},
    ...readdirSync(TEXTS, { withFileTypes: true })
      .filter((entry) => entry.isDirectory())
      .map(({ name }) => JSON.parse(readFileSync(`${TEXTS}/${name}/${locale}.json`, 'utf8'))),
  );
