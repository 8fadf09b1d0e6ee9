import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import { isUnauthorizedError } from '#/backend/session/authSession';
import { resetStack } from '#/shell/navigation/navigate';
import { navigationRef } from '#/shell/navigation/navigationRef';

/**
 * Leads to the app's start when the server no longer knows the session; the start asks it once more.
 * Work that would be lost on the way is left alone.
 */
export function handleUnauthorized(failure: unknown): boolean {
  if (!isUnauthorizedError(failure) || isRecordingUnderWay() || isRestartHeld()) return false;
  void resetStack(navigationRef, 'splash');
  return true;
}
