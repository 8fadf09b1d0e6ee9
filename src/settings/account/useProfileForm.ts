/*
 * Keeps the edits of a profile form apart from the stored record and saves them in up to two
 * requests. The first edit freezes the record as the base for comparison; saving then reads the
 * person afresh and joins base, edits and newest state into the body. The profile goes first and a
 * changed weight second, each written to the store once its request succeeds. After that the form
 * lets go of its base and edits, and the store is loaded again in the background.
 */
import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { PROFILE_SAVED } from '#/backend/store/actions';
import { resolveProfileUser, sameId, validUserId } from '#/backend/store/ids';
import { getAthletes, getMe } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import type { Id, Person } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { createJoin } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isAthleteUser } from '#/workout-model/role';
import {
  isEdited,
  knownFields,
  type ProfileEdits,
  profileBody,
  typedWeight,
} from './profileFields';

/** Whose profile it is: the own one, also for every athlete, or that of the athlete in view. */
export const useProfileId = (own: boolean): Id | undefined =>
  useAppSelector(({ Me, athlete }) => {
    const user = Me?.user;
    return resolveProfileUser(athlete, user, own || isAthleteUser(user))?.id;
  });

/** What has been saved stands there at once; the server may know more of it. */
async function readAgain(): Promise<void> {
  // The role is looked up after getMe, so it comes from the state as it is by then; an athlete's
  // own session doesn't load the athlete list.
  const options = { force: true };
  await getMe(dispatch, false, options);
  if (!isAthleteUser(getState().Me?.user)) await getAthletes(dispatch, false, options);
}

/** As the server has the person by now: the user or the coach may have changed something elsewhere. */
async function readPerson(id: Id): Promise<Partial<Person>> {
  const options = { force: true };
  const person = sameId(getState().Me?.user?.id, id)
    ? answerField(await ApiService.getMe(options), 'user')
    : answerList(await ApiService.getAthletes(options), 'athletes').find((each) =>
        sameId(each.id, id),
      );
  // Thrown before save has sent anything, so a person missing from the answer ends as a failed
  // save with nothing overwritten.
  if (!person) throw missingInAnswer();
  return person;
}

export function useProfileForm(id: Id | undefined) {
  const record = useAppSelector((state) => athleteRecord(state, id));
  /** As it was before the user changed it: until then the form follows the record. */
  const [opened, setOpened] = useState<typeof record>();
  const person = opened ?? record;
  const [edits, setEdits] = useState<ProfileEdits>({});
  const [weightError, setWeightError] = useState(false);
  const { busy, write } = useRequestGuard(id);
  // A join is itself a function, and React calls any function given to useState or its setter.
  // Passing createJoin rather than its result therefore stores a new join instead of calling one.
  const [join, beginJoin] = useState(createJoin);

  const edit = (change: ProfileEdits) => {
    if ('weight' in change) setWeightError(false);
    // The first edit stores the record; later ones store the same object again, since person is
    // then already the opened one.
    setOpened(person);
    setEdits((now) => ({ ...now, ...change }));
  };

  const save = () =>
    write(async (answer) => {
      if (id === undefined || !validUserId(id)) {
        Toaster({ type: 'error', text1: t('auditFixes.saveFailed') });
        return;
      }
      // This check uses the throwaway join that typedWeight makes by default; the form's own join
      // is claimed later, when the weight is really due to be sent. A wrong weight stops the save
      // before any request.
      const isWrong = Number.isNaN(typedWeight(person, edits));
      setWeightError(isWrong);
      if (isWrong) return;
      const keep = (fields: object) =>
        dispatch({ type: PROFILE_SAVED, payload: { id, ...fields } });
      let title: TextKey = 'auditFixes.saveFailed';
      try {
        const newest = await readPerson(id);
        const untouched = profileBody(person, {});
        const body = join(profileBody(person, edits), untouched, profileBody(newest, {}));
        await join.send(() => ApiService.updateProfile(body, id));
        if (!answer.isSameSession()) return;
        // Undefined fields are dropped so that they don't reach the store as values, while a null
        // e-mail is kept and carries its removal there.
        const known = Object.entries(body).filter(([, value]) => value !== undefined);
        const full_name = [body.first_name, body.last_name].filter(Boolean).join(' ');
        keep({ ...Object.fromEntries(known), ...(full_name && { full_name }) });
        const weight = typedWeight(person, edits, { newest, join });
        if (weight !== undefined) {
          // By now the profile part is saved, so a failure of the weight request has to be
          // reported as a partial save.
          title = 'auditFixes.partialSave';
          await join.send(() => ApiService.updateSettingZone({ weight }, id));
          if (!answer.isSameSession()) return;
          keep({ setting: { weight }, latest_weight: weight });
        }
      } catch (failure) {
        await reportFailure(failure, answer, { title });
        return;
      }
      noteSaved(id);
      // If this answer is no longer the current one, base, edits and join are left untouched; the
      // success message still follows.
      if (answer.isCurrent()) {
        setOpened(undefined);
        setEdits({});
        beginJoin(createJoin);
      }
      const [text1, text2] = [t('native.n40793a972578'), t('native.nd1aad9003a78')];
      Toaster({ type: 'success', text1, text2 });
      void readAgain().catch(leaveEndedSession);
    });

  return {
    person: record,
    fields: { ...knownFields(person), ...edits },
    dirty: isEdited(person, edits),
    edit,
    weightError,
    busy,
    save,
  };
}
