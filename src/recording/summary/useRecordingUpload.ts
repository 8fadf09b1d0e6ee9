/*
 * Sends a finished recording to the server and then follows it until a workout can be opened. What
 * storage notes about the session comes first, so a recording that was already uploaded is
 * followed and not sent again. A sent recording puts its job or workout id into the progress
 * state, and that change starts the effect that follows it. A processing failure takes the
 * uploaded mark back, which lets the recording be sent once more, while running out of time keeps
 * the mark and leaves only another check to do. Each step is noted in storage too, for a later
 * mount to pick up.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { BAD_RESPONSE } from '#/backend/http/client';
import { isDefinitelyOffline } from '#/backend/http/connectivity';
import { type ApiError, getHttpStatus } from '#/backend/http/errors';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { trackEvent } from '#/backend/services/analytics';
import { resetWorkout } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { SyncedFitFile } from '#/backend/types';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { positiveNumber } from '#/workout-model/numbers';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording, RecordingSession } from '../types';
import { recordedUpload } from './recordedUpload';
import { importsOf, waitForRecordedWorkout } from './waitForRecordedWorkout';

interface Progress {
  uploaded: boolean;
  jobId: string | undefined;
  workoutId: number | undefined;
  uploading: boolean;
  waiting: boolean;
  saveError: string;
  waitError: string;
}

function storedSession(id: string): RecordingSession | null {
  try {
    // A session that can't be read counts as one with nothing noted, so the summary still opens.
    return RecordingStorage.getSession(id);
  } catch {
    return null;
  }
}

/** The recording on the phone is safe whatever happens to what is noted about its upload. */
function note(work: () => void): void {
  try {
    work();
  } catch {}
}

/** Nobody knows whether the server got it. */
const isCutOff = (error: unknown): boolean =>
  getHttpStatus(error) === undefined &&
  ['ECONNABORTED', 'ERR_NETWORK', BAD_RESPONSE].includes((error as ApiError | null)?.code ?? '');

/** Sends a recording once, and follows it until it is a workout. */
export function useRecordingUpload(
  recording: FinishedRecording,
  autoSave: boolean,
  openWorkout: (id: number) => void,
) {
  const { sessionId, userId, samples } = recording;
  const [progress, setProgress] = useState<Progress>(() => {
    // Read once, on mount. Ids noted earlier go straight into the state, and the effect below
    // follows them without a new upload.
    const stored = storedSession(sessionId);
    const uploaded = stored?.status === 'uploaded';
    return {
      uploaded,
      jobId: stored?.uploadJobId,
      workoutId: stored?.uploadedWorkoutId,
      uploading: autoSave && !uploaded && samples.length > 0 && !isDefinitelyOffline(),
      waiting: false,
      saveError: '',
      waitError: '',
    };
  });
  const { uploaded, jobId, workoutId } = progress;
  const [checks, setChecks] = useState(0);
  // A ref and not state, because it has to hold at once: a second press before the next render
  // would still see the old progress.
  const inFlight = useRef(false);
  // Kept across attempts, so that a second upload isn't judged by the import that failed in the
  // first.
  const failedBefore = useRef<Set<SyncedFitFile['id']>>(new Set());
  // Merges into the latest state. Sending and following overlap, and neither may overwrite fields
  // that the other has just set.
  const change = (part: Partial<Progress>) => setProgress((all) => ({ ...all, ...part }));

  async function send(): Promise<Partial<Progress>> {
    const answer = await ApiService.uploadRecordedWorkout(recordedUpload(recording));
    // Nothing but the answer tells that the server has the recording.
    if (!answer) throw missingInAnswer();
    const job = answerField(answer, 'job_id');
    const uploadJobId = typeof job === 'string' && job ? job : undefined;
    const uploadedWorkoutId = positiveNumber(answerField(answer, 'workout_id')) ?? undefined;
    trackEvent('workout_recording_uploaded');
    // Set before the caller gets its outcome, so following can begin while save is still
    // finishing. The ids may both be undefined; then there is nothing to follow.
    change({ uploaded: true, jobId: uploadJobId, workoutId: uploadedWorkoutId });
    // An error thrown here would reach the catch in save and report a failed upload, though the
    // server has already answered.
    note(() => RecordingStorage.saveUploadResult(sessionId, { uploadJobId, uploadedWorkoutId }));
    if (uploadJobId || uploadedWorkoutId) return {};
    noteSaved(userId);
    // The effect doesn't follow without an id, so nothing clears this message right after it is
    // set.
    return { waitError: t('recordSummary.noTracking') };
  }

  async function save() {
    if (inFlight.current || uploaded || samples.length === 0) return;
    // An upload that was begun before this screen was opened may have ended since.
    const stored = storedSession(sessionId);
    // Taking over the noted ids is enough: the changed state starts the effect that follows them.
    if (stored?.status === 'uploaded') {
      const { uploadJobId, uploadedWorkoutId } = stored;
      return change({ uploaded: true, jobId: uploadJobId, workoutId: uploadedWorkoutId });
    }
    // Whatever comes of it, the recorder offers the recording until the server has it.
    note(() => RecordingStorage.finishSession(sessionId));
    // Comes after the session is noted as finished, so being offline doesn't keep the recording
    // from being offered later.
    if (isDefinitelyOffline()) return change({ saveError: t('recordSummary.offline') });
    inFlight.current = true;
    change({ uploading: true, saveError: '', waitError: '' });
    const outcome = await send().catch((error) => {
      // Once somebody has signed in again, the recorder offers the recording.
      void leaveEndedSession(error);
      const cutOff = isCutOff(error);
      return {
        saveError: t(cutOff ? 'native.recordingUploadTimeoutBody' : 'recordSummary.saveFailed'),
      };
    });
    inFlight.current = false;
    // Only the outcome's own fields are merged. An empty outcome leaves a waiting state that has
    // been set in the meantime as it is.
    change({ ...outcome, uploading: false });
  }

  const begin = useEffectEvent(() => {
    if (autoSave) void save();
  });
  useEffect(() => begin(), []);

  const follow = useEffectEvent(async (signal: AbortSignal) => {
    let latest: SyncedFitFile[] = [];
    // Keeps the last list that was read, because the error thrown on failure doesn't say which
    // imports it was about.
    const readList = async () => (latest = await ApiService.getSyncedFitFiles(userId));
    const target = { jobId, failedBefore: failedBefore.current };
    change({ waiting: true, waitError: '' });
    try {
      // A workout id that is already known needs no polling.
      const id = workoutId ?? (await waitForRecordedWorkout(readList, target, signal));
      // The wait may have been given up during the await. Opening the workout then would navigate
      // away from whatever came after.
      if (signal.aborted) return;
      note(() => RecordingStorage.saveUploadResult(sessionId, { uploadedWorkoutId: id }));
      noteSaved(userId);
      void resetWorkout(dispatch);
      openWorkout(id);
    } catch (error) {
      if (signal.aborted) return;
      // Told apart by its text, which must stay the same as the one thrown in
      // recordingUploadResult.
      const failed = (error as Error).message === 'recording_processing_failed';
      if (failed) {
        // If import 7 failed, its id stays in the set, and the next attempt passes over it even
        // when the list still has it under the same file name.
        for (const { id } of importsOf(latest, target)) failedBefore.current.add(id);
        note(() => RecordingStorage.finishSession(sessionId));
      }
      change({
        waiting: false,
        ...(failed && { uploaded: false }),
        waitError: t(failed ? 'recordSummary.processingFailed' : 'recordSummary.notReady'),
      });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each check follows the list anew
  useEffect(() => {
    // Offline, neither waiting nor waitError gets set, and that is what lets a return to the app
    // start a check.
    if (!uploaded || !(jobId || workoutId) || isDefinitelyOffline()) return undefined;
    const wait = new AbortController();
    void follow(wait.signal);
    // Stops the old wait before a new one starts, and also on unmount.
    return () => wait.abort();
  }, [uploaded, jobId, workoutId, checks]);
  const check = () => setChecks((count) => count + 1);
  // Without a line there was nothing to follow.
  useAppReturn(() => {
    if (!progress.waiting && !progress.waitError) check();
  });

  return {
    ...progress,
    /** The server knows it by something that can be followed. */
    tracked: Boolean(jobId || workoutId),
    save: () => void save(),
    check,
  };
}
