import { captureAuthSessionScope } from '#/backend/session/authSession';
import { leaveModals } from '#/design/sheets/openModals';
import { areTabsOpen } from '#/shell/navigation/navigationRef';

/**
 * Opens the screen of a pressed notification or link, once nothing stands in front of it any more. Of
 * several that wait the last one counts, and none outlives its session.
 */
export async function openFromOutside(open: () => void): Promise<void> {
  const isSameSession = captureAuthSessionScope();
  if ((await leaveModals()) && isSameSession() && areTabsOpen()) open();
}
