import { useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { isDefinitelyOffline } from '#/backend/http/connectivity';
import { mayBeStored } from '#/backend/http/errors';
import { extractApiValidationMessage } from '#/backend/http/requestHandler';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { getNotification } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { CoachAthleteRequest, Id, NotificationPage } from '#/backend/types';
import { askToChangeCoach } from '#/home/coach/askToChangeCoach';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { isMarked } from '#/workout-model/numbers';
import { readPeople, requestsIn } from './requests';
import type { Load } from './useNotices';

type Answer = 'accept' | 'decline';

const sendAnswer = (id: Id, answer: Answer, asCoach: boolean): Promise<unknown> => {
  if (answer === 'accept') {
    return asCoach ? ApiService.acceptCoachRequestAsCoach(id) : ApiService.acceptCoachRequest(id);
  }
  return asCoach ? ApiService.declineCoachRequestAsCoach(id) : ApiService.declineCoachRequest(id);
};

/** The way of an answer to a request between a coach and an athlete; each request gets one at a time. */
export function useRequestAnswers(isCoach: boolean, reload: Load) {
  const running = useRef(new Set<Id>());
  const [acting, setActing] = useState<readonly Id[]>([]);

  const send = async (request: CoachAthleteRequest, answer: Answer) => {
    const { id } = request;
    if (running.current.has(id)) return;
    running.current.add(id);
    setActing([...running.current]);
    await giveAnswer(request, answer, isCoach, reload);
    running.current.delete(id);
    setActing([...running.current]);
  };

  const accept = (request: CoachAthleteRequest) => {
    const go = () => void send(request, 'accept');
    if (isCoach || !isMarked(getState().Me?.user?.Is_coached)) return go();
    askToChangeCoach(request.coach?.full_name || t('native.nfe93eedd4e6f'), go);
  };

  return {
    acting,
    accept,
    decline: (request: CoachAthleteRequest) => void send(request, 'decline'),
  };
}

/** Sends an answer and says what became of it; never fails. */
async function giveAnswer(
  request: CoachAthleteRequest,
  answer: Answer,
  isCoach: boolean,
  reload: Load,
): Promise<void> {
  const { id, initiated_by: by } = request;
  const isSameSession = captureAuthSessionScope();
  // News push the request one page down at most.
  const lastPage = getState().notifs?.pagination?.next_page ?? Number.POSITIVE_INFINITY;
  /** The list as far down as the request stands. */
  const readAgain = async () => {
    let page = await reload();
    while (page && !requestIn(page, id)) {
      const next = page.pagination?.next_page;
      if (!next || next > lastPage) {
        // It is gone: the list begins anew, or it would still offer the request.
        await getNotification(dispatch, isCoach);
        return;
      }
      page = await getNotification(dispatch, isCoach, next);
    }
  };
  const finish = async () => {
    if (answer !== 'accept') return;
    await readPeople(isCoach, request);
    if (isSameSession()) systemAlert(t('native.n19f797a8527e'), t('notices.accepted'));
  };
  try {
    await sendAnswer(id, answer, isCoach && by === 'athlete');
  } catch (failure) {
    if (!isSameSession() || (await leaveEndedSession(failure))) return;
    if (!isDefinitelyOffline()) await readAgain();
    const now = requestIn(getState().notifs, id);
    if (mayBeStored(failure) && now && now.status !== 'pending') return finish();
    const text = extractApiValidationMessage(failure, t(`notices.${answer}Failed`));
    systemAlert(t('native.n28954419dfe6'), text);
    return;
  }
  if (!isSameSession()) return;
  await readAgain();
  await finish();
}

/** What a page of notices says of a request; nothing when it isn't among them. */
const requestIn = (page: NotificationPage | null | undefined, id: Id) =>
  requestsIn(page).find((request) => request.id === id);
