import { ApiService } from '#/backend/api/apiService';
import { discardFiles } from '#/backend/files/ownFiles';
import { holdRestart } from '#/backend/services/restartHolds';
import { PROFILE_PHOTO_UPDATED } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { dispatch, getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { appendFile } from '#/platform/formPart';
import { PICKER_CANCELLED, pickSquareImage } from '#/platform/imagePicker';
import { leaveEndedSession } from '../requests/endedSession';
import { Toaster } from './Toaster';

const SIDE = 400;
const QUALITY = 0.85;

/** Pictures are cached by their address: the time makes it a new one. */
const uniqueAddress = (address: string): string =>
  `${address}${address.includes('?') ? '&' : '?'}v=${Date.now()}`;

/**
 * Lets the signed-in user choose a picture and uploads it. Says how it went, unless the user
 * cancelled, left the screen or is no longer signed in.
 */
export async function changeProfilePhoto(
  userId: Id,
  isWatched: () => boolean,
  onUpload: () => void,
): Promise<void> {
  const isSignedIn = () => sameId(getState().Me?.user?.id, userId);
  const release = holdRestart();
  try {
    const picked = await pickSquareImage(SIDE, QUALITY);
    if (!isWatched() || !isSignedIn()) return;
    onUpload();
    const form = new FormData();
    appendFile(form, 'image', picked);
    const answer = await ApiService.updateProfileImage(userId, form).finally(() =>
      discardFiles([picked]),
    );
    if (!isSignedIn()) return;
    const address = answer?.data?.profile_image;
    if (!address) throw new Error('The answer names no picture');
    dispatch({
      type: PROFILE_PHOTO_UPDATED,
      payload: { id: userId, profile_image: uniqueAddress(address) },
    });
    Toaster({ type: 'success', text1: t('athleteSettings.photoUpdated') });
  } catch (error) {
    const cancelled = (error as { code?: unknown } | null)?.code === PICKER_CANCELLED;
    if (cancelled || (await leaveEndedSession(error, { overForms: true }))) return;
    if (!isWatched() || !isSignedIn()) return;
    Toaster({ type: 'error', text1: t('athleteSettings.error.uploadFailed') });
  } finally {
    release();
  }
}
