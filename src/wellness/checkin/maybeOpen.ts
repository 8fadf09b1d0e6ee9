import { isAppModalOpen } from '#/design/sheets/AppModal';
import { isAppActive } from '#/platform/appState';
import type { DailyCheckinState } from './types';

/** Not while a workout is being recorded, or waits to be gone on with. */
async function hasUnfinishedRecording(owner: number): Promise<boolean> {
  const { RecordingStorage } = await import('#/recording/storage/RecordingStorage');
  await RecordingStorage.prepare();
  return RecordingStorage.getUnfinishedSession(owner) !== null;
}

/**
 * Opens the check-in by itself, if it is due and nothing else is on the screen. `read` gives it as
 * it is now, or null where it may not come up: that may change while the recordings are read.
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
  if (!due() || (await hasUnfinishedRecording(owner).catch(() => true))) return;
  await due()?.open();
}
