import type { Athlete } from '#/backend/types';
import { localeValue } from '#/locale/translate';

/** Some have only a number so far. */
export const athleteName = ({ id, full_name, mobile }: Partial<Athlete>): string =>
  full_name?.trim() || mobile || `#${id}`;

/** For a sentence. Each name keeps its own direction: a number behind one would move to the next. */
export const nameList = (names: readonly string[]): string =>
  names.map((name) => `\u2068${name}\u2069`).join(localeValue('، ', ', '));
