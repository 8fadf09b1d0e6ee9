import { outbox } from '#/rides/outbox';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording } from '../types';
import { holdRecording, recordedRides } from './recordedRides';

let latest: FinishedRecording | undefined;

/**
 * Sends a recording, for no summary opens behind a locked screen, and keeps it for that one, which then
 * needn't read hours of samples once more.
 */
export function handOver(recording: FinishedRecording): void {
  latest = recording;
  holdRecording(recording);
  outbox.push(recordedRides, recording.sessionId);
}

/** A recording of the phone; fails when nothing of it can be read. */
export async function takeRecording(sessionId: string): Promise<FinishedRecording> {
  const handed = latest?.sessionId === sessionId ? latest : undefined;
  latest = undefined;
  return handed ?? RecordingStorage.readRecording(sessionId);
}
