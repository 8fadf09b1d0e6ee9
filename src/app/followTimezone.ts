import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { after } from '#/platform/after';
import { isAlertOpen } from '#/platform/alert';
import { isAppActive, subscribeAppFront } from '#/platform/appState';
import { isTimezoneOld } from '#/platform/device';
import { restartApp } from '#/platform/restart';
import { isLedIn } from '#/platform/wayIn';

/** The press that brings the app to the front may be told a little later. */
const PRESS_MS = 300;

/** Whether a restart would take away what the user does, reads or came for: the next return will do. */
const isInTheWay = (): boolean =>
  isRestartHeld() || isRecordingUnderWay() || isLedIn() || isAppModalOpen() || isAlertOpen();

/**
 * Whoever comes back to the app after a flight would find the days and times of the place before: it
 * starts anew there. The answer ends it.
 */
export function followTimezone(): () => void {
  let stopWaiting = () => {};
  const look = () => {
    stopWaiting();
    if (!isTimezoneOld()) return;
    stopWaiting = after(PRESS_MS, () => {
      if (isAppActive() && !isInTheWay()) restartApp().catch(() => undefined);
    });
  };
  // Android may open a new window for a script that has run for days.
  look();
  const stopFollowing = subscribeAppFront(look);
  return () => {
    stopFollowing();
    stopWaiting();
  };
}
