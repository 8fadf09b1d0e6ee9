import { getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { athleteName, nameList } from '#/shell/chrome/athleteName';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { shortFormDay } from './formDay';

/** Says for which day an entry is saved, and for which other athletes that may have happened without an answer. */
export function savedText(saved: TextKey, date: string, others: readonly Id[] = []): string {
  const text = t(saved, { p0: shortFormDay(date) });
  if (others.length === 0) return text;
  const names = others.map((id) =>
    athleteName(athleteRecord(getState(), id) ?? { id: Number(id) }),
  );
  return `${text}\n${t('newEntry.alsoFor', { names: nameList(names) })}`;
}
