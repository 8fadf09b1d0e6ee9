import { isLockedByOtherTab } from '#/platform/tabLock';

const holds = new Set<object>();

/**
 * Keeps the app from restarting itself, for a new version, over work that a restart would throw
 * away: a form with unsaved input, an upload, a transfer from a device, a sign-in, an open picker.
 * The answer ends the hold.
 */
export function holdRestart(): () => void {
  const hold = {};
  holds.add(hold);
  return () => void holds.delete(hold);
}

export const isRestartHeld = (): boolean => holds.size > 0;

let readRecordingStatus = (): string => 'idle';

/** Called once by the recorder's engine, which may not be loaded as long as nobody records. */
export function provideRecordingStatus(read: () => string): void {
  readRecordingStatus = read;
}

/** Nothing may cover or restart the app meanwhile. */
export const isRecordingUnderWay = (): boolean =>
  ['preparing', 'recording', 'paused'].includes(readRecordingStatus());

/** Held by the one tab of a browser that records. */
export const RECORDING_LOCK = 'xelto-recording';

/** Also in another tab, whose session would end with this one's. */
export const isAnyTabRecording = async (): Promise<boolean> =>
  isRecordingUnderWay() || isLockedByOtherTab(RECORDING_LOCK);

let findUnfinished: (owner: number) => Promise<boolean> = async () => false;

/** Called at the start, for the recorder's storage may not be loaded either. */
export function provideUnfinishedRecordings(find: (owner: number) => Promise<boolean>): void {
  findUnfinished = find;
}

/** Whether a workout of this user is being recorded, or waits to be gone on with. */
export const hasUnfinishedRecording = (owner: number): Promise<boolean> => findUnfinished(owner);
