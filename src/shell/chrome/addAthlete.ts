import { type Dispatch, GET_ATHLETE } from '#/backend/store/actions';
import { getAthletes } from '#/backend/store/loaders';
import type { Athlete } from '#/backend/types';
import { leaveEndedSession } from '../requests/endedSession';

/** Makes an athlete the one whose data the app shows; without one, loads the coach's roster. */
export async function addAthlete(dispatch: Dispatch, athlete?: Athlete): Promise<void> {
  if (athlete) dispatch({ type: GET_ATHLETE, payload: athlete });
  // The loader tells the store about any other failure.
  else await getAthletes(dispatch).catch(leaveEndedSession);
}
