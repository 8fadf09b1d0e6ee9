import { recordsOf } from '#/backend/api/readers';
import { GET_ATHLETE } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import type { RootState } from '#/backend/store/slices';
import { dispatch, getState } from '#/backend/store/store';
import type { Athlete, Id } from '#/backend/types';
import { leaveForAthlete } from '../navigation/unsavedForms';

/** All that the app knows of an athlete: the own record, the roster's, the one at hand, or the selected one. */
export const athleteRecord = (
  { Me, header, athlete }: Pick<RootState, 'Me' | 'header' | 'athlete'>,
  id: Id | null | undefined,
  given?: Athlete | null,
): Athlete | undefined =>
  [Me?.user, ...recordsOf(header?.athletes), given, athlete].find(
    (person): person is Athlete => !!person && sameId(person.id, id),
  );

/** Makes an athlete the one whose data the app shows, then goes on to a screen about them. */
export function goOnWithAthlete(id: Id, given: Athlete | null | undefined, goOn: () => void) {
  leaveForAthlete(id, () => {
    dispatch({ type: GET_ATHLETE, payload: athleteRecord(getState(), id, given) ?? { id } });
    goOn();
  });
}
