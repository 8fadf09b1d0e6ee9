import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import type { Id, StravaExportStatus } from '#/backend/types';

/** Sends a workout to Strava, or asks how far that is. */
export async function exportRequest(workoutId: Id, send: boolean): Promise<StravaExportStatus> {
  const answer = await (send
    ? ApiService.sendToStrava(workoutId)
    : ApiService.getStravaExport(workoutId));
  const data = answer?.data && answerRecord(answer);
  if (!data) throw new Error('Unable to read Strava export status');
  return data;
}

const told = [
  ...['ready', 'pending', 'sending', 'processing', 'completed', 'uncertain', 'failed'],
  'disconnected',
] as const;

type ShownState = (typeof told)[number] | 'removed' | 'reconnect';

/** What is said of an export; a state that the app doesn't know is an uncertain one. */
export function shownState({ error_code, status }: StravaExportStatus): ShownState {
  if (error_code === 'activity_removed') return 'removed';
  if (error_code === 'reconnect') return 'reconnect';
  return told.find((each) => each === status) ?? 'uncertain';
}

const sending = new Set<ShownState>(['ready', 'uncertain', 'pending', 'sending', 'processing']);

/** Whether a press sends, rather than asks. Nothing is sent before the server has said how it stands. */
export function pressSends(state: StravaExportStatus | undefined): boolean {
  if (!state) return false;
  const shown = shownState(state);
  return shown === 'reconnect' ? state.can_send === true : sending.has(shown);
}

/** The server is at work, and will have news soon. */
export const isUnderWay = ({ error_code, status }: StravaExportStatus): boolean =>
  error_code !== 'reconnect' && ['pending', 'sending', 'processing'].includes(status ?? '');

/** The activity's page, once it is there. */
export function activityAddress(state: StravaExportStatus | undefined): string | undefined {
  const id = String(state?.activity_id ?? '');
  return state?.status === 'completed' && /^\d+$/.test(id)
    ? `https://www.strava.com/activities/${id}`
    : undefined;
}
