import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { GET_PROFILE, RESET_ATHLETE } from '#/backend/store/actions';
import { forgetFormerAthletes } from '#/backend/store/formerAthletes';
import { sameId } from '#/backend/store/ids';
import { getAthletes } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { createSender } from '#/shell/requests/createSender';
import { leaveEndedSession } from '#/shell/requests/endedSession';

/** Ends a coach's work with an athlete, and leaves nothing of the athlete in the app. */
export async function removeAthlete(id: Id): Promise<void> {
  try {
    await createSender()({
      send: () => ApiService.removeAthleteFromAccount(id),
      async hasArrived() {
        const roster = answerList(await ApiService.getAthletes({ force: true }), 'athletes');
        return !roster.some((athlete) => sameId(athlete.id, id));
      },
    });
  } catch (failure) {
    // An earlier try may have arrived without an answer.
    if (getHttpStatus(failure) !== 404) throw failure;
  }
  const { header, athlete } = getState();
  const athletes = (header?.athletes ?? []).filter((each) => !sameId(each.id, id));
  if (header?.athletes) dispatch({ type: GET_PROFILE, payload: { ...header, athletes } });
  if (sameId(athlete?.id, id)) dispatch({ type: RESET_ATHLETE });
  forgetFormerAthletes({ athletes });
  // It is done, whatever becomes of this.
  getAthletes(dispatch, false, { force: true }).catch(leaveEndedSession);
}
