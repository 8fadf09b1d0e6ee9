import { sameId } from '#/backend/store/ids';
import { getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { athleteName, nameList } from '#/shell/chrome/athleteName';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { shortFormDay } from './formDay';

/** @param earlier Where an earlier attempt, which said something else, may stand as well. */
export const orEarlier = (saved: string, earlier: readonly Id[]): string =>
  earlier.length > 0 ? `${saved}\n${t('newEntry.earlier')}` : saved;

/**
 * Says for which day an entry is saved.
 * @param owners For whom an earlier attempt, which said something else, may stand there as well.
 */
export function savedText(
  saved: TextKey,
  date: string,
  athleteId: Id | undefined,
  owners: readonly Id[],
): string {
  const others = owners.filter((id) => !sameId(id, athleteId));
  const names = others.map((id) =>
    athleteName(athleteRecord(getState(), id) ?? { id: Number(id) }),
  );
  const own = owners.filter((id) => sameId(id, athleteId));
  const text = orEarlier(t(saved, { p0: shortFormDay(date) }), own);
  if (others.length === 0) return text;
  return `${text}\n${t('newEntry.alsoFor', { names: nameList(names) })}`;
}
