import { recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { RootState } from '#/backend/store/slices';
import type { Athlete } from '#/backend/types';
import { t } from '#/locale/translate';
import { isCoachUser } from '#/workout-model/role';

export type Assignable = Pick<Athlete, 'id' | 'full_name' | 'name' | 'family'>;

const hasId = ({ id }: Assignable): boolean =>
  id != null && id !== '' && Number.isFinite(Number(id));

/**
 * Whose calendars a saved workout can be put on: a coach's athletes, or the one at hand. The athlete
 * whom the app shows comes first: that one is mostly meant, and mustn't be looked for in a long list.
 */
export function assignableAthletes({
  Me,
  header,
  athlete,
}: Pick<RootState, 'Me' | 'header' | 'athlete'>): Assignable[] {
  const user = Me?.user;
  if (isCoachUser(user)) {
    const athletes = recordsOf(header?.athletes ?? user?.athletes).filter(hasId);
    const isShown = ({ id }: Assignable) => sameId(id, athlete?.id);
    return [...athletes.filter(isShown), ...athletes.filter((each) => !isShown(each))];
  }
  const id = athlete?.id ?? user?.id;
  if (id === undefined) return [];
  const known = (key: 'full_name' | 'name' | 'family') => athlete?.[key] || user?.[key];
  const own = { id, full_name: known('full_name'), name: known('name'), family: known('family') };
  return [own].filter(hasId);
}

export function assignableName({ id, full_name, name, family }: Assignable): string {
  return (
    full_name?.trim() ||
    [name, family].filter(Boolean).join(' ').trim() ||
    t('native.nc3a14629cfc7', { p0: id })
  );
}
