import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import { knownAuthToken, leaveToOtherTab } from '#/backend/session/authSession';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { hearOtherTabs } from '#/platform/otherTabs';
import { restartApp } from '#/platform/restart';
import { sleep } from '#/platform/sleep';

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
  if (isRestartHeld()) systemAlert(t('otherTab.title'), t('otherTab.unsaved'));
  while (isRestartHeld() || isRecordingUnderWay()) await sleep(LOOK_MS);
  await restartApp();
}

/** The answer ends it. */
export const followOtherTabs = (): (() => void) => hearOtherTabs(() => void startAnew());
