import { noteSignedInAgain } from '#/backend/services/appReturn';
import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import { goOnFromOtherTab, knownAuthToken, leaveToOtherTab } from '#/backend/session/authSession';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { hearOtherTabs } from '#/platform/otherTabs';
import { restartApp } from '#/platform/restart';
import { sleep } from '#/platform/sleep';
import { signInAsked } from '#/shell/requests/endedSession';

const LOOK_MS = 500;

let starting = false;

/**
 * Somebody has signed in or out in another tab. This one ends its session at once, and starts anew as soon
 * as nothing typed or recorded here would be lost by it.
 */
async function startAnew(): Promise<void> {
  // Whoever is signing in or up here is heard by the others in turn.
  if (starting || (!knownAuthToken() && isRestartHeld())) return;
  starting = true;
  leaveToOtherTab();
  signInAsked.set(false);
  if (isRestartHeld()) systemAlert(t('otherTab.title'), t('otherTab.unsaved'));
  while (isRestartHeld() || isRecordingUnderWay()) await sleep(LOOK_MS);
  await restartApp();
}

function goOn(): void {
  if (starting || !knownAuthToken()) return;
  goOnFromOtherTab();
  signInAsked.set(false);
  noteSignedInAgain();
}

/** The answer ends it. */
export const followOtherTabs = (): (() => void) =>
  hearOtherTabs((sameUser) => (sameUser ? goOn() : void startAnew()));
