import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { trackEvent } from '#/backend/services/analytics';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { platformName } from '#/platform/device';
import { openFileStages, rideId } from '#/rides/fileRides';
import { baseName, importName, isImported, isUnderWay, startOf } from '#/rides/importRows';
import type { Ride, RideKind } from '#/rides/ride';
import { positiveNumber } from '#/workout-model/numbers';
import { athletesToRecordFor } from '#/workout-model/recordingRights';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording, RecordingSession } from '../types';
import { recordedUpload } from './recordedUpload';

/** The server keeps whole seconds. */
const SAME_START_MS = 2000;
/** How long after its answer was lost a recording waits for what the server hasn't read yet. */
const READING_MS = 1_800_000;
/** An import that nobody has heard of for so long won't be found any more. */
const FOLLOWED_MS = 7 * 24 * 3_600_000;

type Sent = Pick<RecordingSession, 'status' | 'uploadJobId' | 'uploadedWorkoutId' | 'upload'>;

function stageOf({ status, uploadJobId, uploadedWorkoutId, upload }: Sent) {
  if (status === 'uploaded') return uploadJobId && !uploadedWorkoutId ? 'processing' : 'saved';
  return upload?.refusals ? 'refused' : 'waiting';
}

const rideOf = (session: RecordingSession): Ride => ({
  ...session.upload,
  id: session.id,
  athleteId: session.userId,
  stage: stageOf(session),
  // A browser that was closed in the middle of an upload may not have noted that it had begun.
  mayBeThere: platformName === 'web' && session.upload?.tries === 0,
  importName: session.uploadJobId && `${session.uploadJobId}.fit`,
  workoutId: session.uploadedWorkoutId,
});

/** The recording that is shown: reading hours of samples once more takes a while. */
let atHand: FinishedRecording | undefined;

export const holdRecording = (recording?: FinishedRecording): void => {
  atHand = recording;
};

export const isRecordingShown = (id: string): boolean => atHand?.sessionId === id;

/** The recordings of this phone, which keeps them also once they are workouts. */
export const recordedRides: RideKind = {
  isAwaited: true,
  async open() {
    await RecordingStorage.prepare();
    const athletes = athletesToRecordFor();
    return RecordingStorage.getStoredRecordings()
      .filter(({ userId, awaitsUpload, startedAt, ...session }) => {
        const isFollowed = Date.now() - Date.parse(startedAt) < FOLLOWED_MS;
        return (
          athletes.has(userId) &&
          (awaitsUpload || (isFollowed && stageOf(session) === 'processing'))
        );
      })
      .map(rideOf);
  },
  read(id) {
    const session = RecordingStorage.getSession(id);
    return session && rideOf(session);
  },
  note({ id, stage, importName, workoutId, ...ride }) {
    if (stage === 'processing' || stage === 'saved') {
      const uploadJobId = importName?.replace(/\.fit$/i, '');
      RecordingStorage.saveUploadResult(id, { uploadJobId, uploadedWorkoutId: workoutId });
    } else {
      const { tries, refusals, triedAt, lostAt, retryAt, problem, failedImports } = ride;
      const upload = { tries, refusals, triedAt, lostAt, retryAt, problem, failedImports };
      const message = stage === 'refused' ? ride.message : undefined;
      RecordingStorage.finishSession(id, { ...upload, message });
    }
  },
  find({ id, athleteId, tries, lostAt = 0 }, imports) {
    const start = Date.parse(RecordingStorage.getSession(id)?.startedAt ?? '');
    const jobs = RecordingStorage.getStoredRecordings().map(({ uploadJobId }) => uploadJobId);
    const names = new Set(jobs.flatMap((job) => (job ? `${job}.fit`.toLowerCase() : [])));
    const sent = new Set(imports.filter((row) => names.has(baseName(importName(row)))));
    const sources = new Set([...sent].map(({ source }) => source));
    // Hardly any of those that were noted as never sent has left: only a recording can be one of them.
    const isNew = tries === 0;
    const files = sources.size === 0 && !isNew ? openFileStages(athleteId) : undefined;
    // A watch may have been started together with the phone, which may have brought its file, too.
    const isRecorded = (row: (typeof imports)[number]) =>
      files
        ? !files.of(rideId({ athleteId, name: importName(row), size: row.file_size }))
        : sources.has(row.source);
    const isThis = (row: (typeof imports)[number]) =>
      Math.abs(startOf(row) - start) <= SAME_START_MS && isRecorded(row);
    const found = imports.find((row) => isThis(row) && (isImported(row) || isUnderWay(row)));
    const isUnread = (row: (typeof imports)[number]) =>
      isUnderWay(row) && Number.isNaN(startOf(row)) && isRecorded(row) && !sent.has(row);
    // The server may be about to read this one: soon it says when that began.
    const isReading = Date.now() - lostAt < READING_MS;
    if (!found && !isNew && isReading && imports.some(isUnread)) throw missingInAnswer();
    return found;
  },
  async send({ id }) {
    const isSameSession = captureAuthSessionScope();
    const recording = atHand?.sessionId === id ? atHand : await RecordingStorage.readRecording(id);
    // Reading hours of samples takes a while, and nobody sends the rides of whoever has signed out.
    if (!isSameSession()) throw new Error('Authentication session changed.');
    const answer = await ApiService.uploadRecordedWorkout(recordedUpload(recording));
    // Nothing but the answer tells that the server has the recording.
    if (!answer) throw missingInAnswer();
    trackEvent('workout_recording_uploaded');
    const job = answerField(answer, 'job_id');
    return {
      importName: typeof job === 'string' && job ? `${job}.fit` : undefined,
      workoutId: positiveNumber(answerField(answer, 'workout_id')) ?? undefined,
    };
  },
};
