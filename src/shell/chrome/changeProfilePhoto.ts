import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { discardFiles } from '#/backend/files/ownFiles';
import { ApiError } from '#/backend/http/errors';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { holdRestart } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { PROFILE_SAVED } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { getMe } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { Answer, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { appendFile } from '#/platform/formPart';
import { PICKER_CANCELLED, pickSquareImage } from '#/platform/imagePicker';
import { leaveEndedSession } from '../requests/endedSession';
import { reportFailure } from '../requests/reportFailure';
import { Toaster } from './Toaster';

const SIDE = 400;
const QUALITY = 0.85;

/** The pictures of a person, by the fields that hold their addresses. */
const pictures = {
  profile_image: { call: 'updateProfileImage', done: 'athleteSettings.photoUpdated' },
  coach_logo: { call: 'updateCoachLogo', done: 'native.n3491263ddc37' },
} as const;
export type PictureField = keyof typeof pictures;

/** Pictures are cached by their address: the time makes it a new one. */
const uniqueAddress = (address: string): string =>
  `${address}${address.includes('?') ? '&' : '?'}v=${Date.now()}`;

/**
 * Lets the signed-in user choose a picture of a person and uploads it. Says how it went, unless the
 * user cancelled, left the screen or is no longer signed in.
 */
export async function changeProfilePhoto(
  personId: Id,
  isWatched: () => boolean,
  onUpload: () => void,
  field: PictureField = 'profile_image',
): Promise<void> {
  const userId = getState().Me?.user?.id;
  const isSignedIn = () => sameId(getState().Me?.user?.id, userId);
  const release = holdRestart();
  try {
    const picked = await pickSquareImage(SIDE, QUALITY);
    if (!isWatched() || !isSignedIn()) return;
    onUpload();
    const form = new FormData();
    // The server may keep pictures by their names.
    const name = `image_${Date.now()}.${picked.type === 'image/png' ? 'png' : 'jpg'}`;
    appendFile(form, 'image', { ...picked, name });
    const { call, done } = pictures[field];
    const answer: Answer<Partial<Record<PictureField, string>>> = await ApiService[call](
      personId,
      form,
    ).finally(() => discardFiles([picked]));
    if (!isSignedIn()) return;
    const address = answerField(answer, field);
    if (address) {
      dispatch({ type: PROFILE_SAVED, payload: { id: personId, [field]: uniqueAddress(address) } });
    } else if (field === 'profile_image') throw new Error('The answer names no picture');
    // Nobody promises that the answer names a logo.
    else await getMe(dispatch, false, { force: true });
    Toaster({ type: 'success', text1: t(done) });
  } catch (error) {
    const cancelled = (error as { code?: unknown } | null)?.code === PICKER_CANCELLED;
    if (cancelled || (await leaveEndedSession(error, { overForms: true }))) return;
    if (!isWatched() || !isSignedIn()) return;
    // The server knows why, such as a picture that is too large.
    const text2 = error instanceof ApiError ? extractApiErrorMessage(error, '') : undefined;
    Toaster({ type: 'error', text1: t('athleteSettings.error.uploadFailed'), text2 });
  } finally {
    release();
  }
}

/** Removes a person's photo, and says how it went. */
export async function removeProfilePhoto(
  personId: Id,
  isWatched: () => boolean,
  onBegin: () => void,
): Promise<void> {
  const isSameSession = captureAuthSessionScope();
  const release = holdRestart();
  onBegin();
  try {
    await ApiService.deleteProfileImage(personId);
    if (!isSameSession()) return;
    dispatch({ type: PROFILE_SAVED, payload: { id: personId, profile_image: null } });
    const [text1, text2] = [t('native.n1443bc3d141b'), t('native.n6c3eefe98834')];
    Toaster({ type: 'success', text1, text2 });
  } catch (error) {
    if (isWatched()) {
      await reportFailure(error, { isSameSession }, { fallback: t('native.nf57bcef5202e') });
    }
  } finally {
    release();
  }
}
