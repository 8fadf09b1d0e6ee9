import { recordsOf } from '#/backend/api/readers';
import { getAthletes, getMe } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, getState } from '#/backend/store/store';
import type { CoachAthleteRequest, NotificationPage } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { isCoachRequestNotification } from './kinds';
import { allNotices } from './rows';

/** The requests between coaches and athletes that a page of notices tells of. */
export const requestsIn = (page: NotificationPage | null | undefined): CoachAthleteRequest[] =>
  recordsOf(allNotices(page?.notifications ?? {}))
    .filter(isCoachRequestNotification)
    .map(({ notifiable }) => notifiable as unknown as CoachAthleteRequest);

/** The first request that was answered since an older page of notices was read. */
export function newlyAnswered(
  page: NotificationPage | undefined,
  before: NotificationPage | null,
): CoachAthleteRequest | undefined {
  const answered = (notices: typeof before | undefined) =>
    requestsIn(notices).filter(({ status }) => status && status !== 'pending');
  const known = new Set(answered(before).map(({ id }) => id));
  return answered(page).find(({ id }) => !known.has(id));
}

/** Whom the user trains, or is trained by, decides what the whole app offers. */
export async function readPeople(
  isCoach: boolean,
  { athlete }: CoachAthleteRequest,
): Promise<void> {
  // It is done, whatever becomes of this.
  await (isCoach ? getAthletes : getMe)(dispatch, false, { force: true }).catch(leaveEndedSession);
  noteSaved(isCoach ? athlete?.id : getState().Me?.user?.id);
}
