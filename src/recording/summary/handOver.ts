import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording } from '../types';

let latest: FinishedRecording | undefined;

/** Keeps a recording for the summary, which then needn't read hours of samples once more. */
export function handOver(recording: FinishedRecording): void {
  latest = recording;
}

/** A recording of the phone; fails when nothing of it can be read. */
export async function takeRecording(sessionId: string): Promise<FinishedRecording> {
  const handed = latest?.sessionId === sessionId ? latest : undefined;
  latest = undefined;
  return handed ?? RecordingStorage.readRecording(sessionId);
}
