import { hasUnfinishedRecording } from '#/backend/services/restartHolds';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { isAppActive } from '#/platform/appState';
import { LateCheckinForm } from './form/LateCheckinForm';
import type { DailyCheckinState } from './types';

/**
 * Opens the check-in by itself, if it is due and nothing else is on the screen. `read` gives it as
 * it is now, or null where it may not come up: that may change while its code is fetched.
 */
export async function maybeOpen(
  owner: number,
  read: () => DailyCheckinState | null,
): Promise<void> {
  const due = () => {
    const checkin = read();
    const isFree = checkin && !checkin.visible && !checkin.busy && !checkin.error;
    return isFree && isAppActive() && !isAppModalOpen() && checkin.canPrompt() ? checkin : null;
  };
  const canOpen = async () =>
    !(await hasUnfinishedRecording(owner)) && Boolean(await LateCheckinForm.preload());
  if (due() && (await canOpen().catch(() => false))) await due()?.open();
}
