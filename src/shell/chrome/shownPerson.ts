import { sameId } from '#/backend/store/ids';
import type { RecordingSlice } from '#/backend/store/slices';
import type { Athlete, Id, User } from '#/backend/types';
import { t } from '#/locale/translate';

type Selected = Partial<Athlete> | null | undefined;
type MaybeId = Id | null | undefined;

/** Whom a recording runs for, from its preparation to its end. */
export function recordingAthleteId({ recordingState }: RecordingSlice): MaybeId {
  const { status = '', userId } = recordingState ?? {};
  return ['preparing', 'recording', 'paused'].includes(status) ? userId : undefined;
}

/** Whom a coach's header speaks of: the selected athlete, or the coach while none is selected. */
export function selectedPerson(
  user: User,
  offered: readonly Athlete[],
  selected: Selected,
  selectedId: MaybeId,
): Partial<Athlete> | undefined {
  const athlete = offered.find(({ id }) => sameId(id, selectedId));
  if (athlete) return athlete;
  if (selected && sameId(selected.id, selectedId)) return selected;
  return !selectedId || sameId(user.id, selectedId) ? user : undefined;
}

export function shortName(person: Selected): string {
  const [firstWord] = (person?.full_name ?? '').trim().split(/\s+/);
  return person?.first_name?.trim() || firstWord || t('native.nbfddea31e17d');
}
