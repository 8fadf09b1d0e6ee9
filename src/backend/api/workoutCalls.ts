/*
 * Gathers the server calls about workouts into one object: reading them, reporting their outcome,
 * editing, uploading files and generating from a prompt. Addresses come from `serverUrl`, which
 * throws on an empty or missing id before a request is made; in the async methods this reaches the
 * caller as a rejected promise. Saving or clearing an outcome and updating a workout first wait
 * for the server, then pass the accepted fields to `noteWorkoutSaved`. Outcome changes and an
 * applied FTP also notify that athlete data changed.
 */
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { encodedText } from '#/backend/http/formBody';
import { RequestHandler } from '#/backend/http/requestHandler';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import {
  type RecordedWorkoutUpload,
  transferRecording,
} from '#/backend/services/recordingTransfer';
import { noteWorkoutSaved } from '#/backend/services/savedWorkouts';
import type {
  Answer,
  AthleteOutcome,
  FtpRecommendation,
  GeneratedWorkout,
  Id,
  PowerQualityStatus,
  RangeCalculation,
  SavedAttachment,
  StreamRaw,
  SyncedFitFile,
  WorkoutComment,
  WorkoutDetails,
  WorkoutRecord,
  WorkoutStructure,
} from '#/backend/types';
import {
  answered,
  type CallOptions,
  copyAtHand,
  get,
  patch,
  postForm,
  postJson,
  put,
  remove,
  storedGet,
  tracked,
  UPLOAD_TIMEOUT_MS,
} from './calls';
import { answerField, answerPart } from './readers';
import { syncedFitFiles } from './syncedFitFiles';
import { serverUrl, toQueryString, withQuery } from './urls';

/**
 * One minute, for the recorded samples and for `calculateSelectedRange`.
 */
const STREAM_TIMEOUT_MS = 60_000;

/**
 * The planner's note travels beside the workout, not in it. The `data` key is also what
 * `changedFields` tells this body by.
 */
interface WorkoutBody {
  user_id: Id;
  data: {
    workout: Partial<WorkoutRecord>;
    comments: { workout_id?: Id | null; comment_type: 1; description: string }[] | null;
  };
}

/**
 * A linked activity is sent as its bare id, while a stored outcome holds a record; `sentOutcome`
 * turns the one into the other.
 */
export type OutcomeBody = Omit<AthleteOutcome, 'linked_activity'> & { activity_id?: Id };

/**
 * The athlete's id may stand at the top or inside the workout; `outcomeChanged` looks in that
 * order, and only when the caller gave no id.
 */
type OutcomeAnswer = Answer<{
  outcome?: AthleteOutcome | null;
  user_id?: Id;
  workout?: { user_id?: Id };
}>;

/** The report that a workout has once this was accepted, where the answer doesn't repeat it. */
export const sentOutcome = ({ activity_id, ...outcome }: OutcomeBody): AthleteOutcome => ({
  ...outcome,
  ...(activity_id && { linked_activity: { id: Number(activity_id) } }),
});

/** Wakes the views of the athlete whose outcome changed. */
const outcomeChanged = (call: Promise<OutcomeAnswer>, userId?: Id | null) =>
  answered(call, (body) =>
    notifyAthleteDataChanged(
      userId || answerField(body, 'user_id') || answerField(body, 'workout')?.user_id,
    ),
  );

/**
 * The times pass through the same check as the ids: a start of 0 is accepted, but NaN throws
 * before anything is sent.
 */
const range = (
  workoutId: Id,
  userId: Id,
  startTime: number,
  endTime: number,
  options?: CallOptions<{ calculation?: RangeCalculation }>,
) =>
  get<{ calculation?: RangeCalculation }>(
    serverUrl`/workout/calculate-selected-range-data/${workoutId}/user/${userId}?start_time=${startTime}&end_time=${endTime}`,
    options,
  );

/**
 * An id of 0 would still count, as only null and undefined fail. The kept copy and the server read
 * are given the same test.
 */
const holdsWorkout = (answer: Answer<{ workout?: WorkoutRecord }>): boolean =>
  answerPart(answer, 'workout')?.id != null;

const reads = {
  getWorkoutTypes: async () => ({ data: { workoutTypes: getLocalWorkoutTypes() } }),
  /** What the phone keeps of the next read, without waiting. */
  keptWorkoutDay: (workoutId: Id) => copyAtHand(`workout:${workoutId}`, holdsWorkout),
  // The key has to stay equal to the one in `keptWorkoutDay`, or that method looks for a copy
  // under another name.
  getWorkoutDay: async (workoutId: Id, options?: CallOptions<{ workout?: WorkoutRecord }>) =>
    storedGet<{ workout?: WorkoutRecord }>(
      `workout:${workoutId}`,
      serverUrl`/workout/${workoutId}`,
      options,
      holdsWorkout,
    ),
  getWorkoutDetails: async (
    workoutId: Id,
    options?: CallOptions<{ workoutDetails?: WorkoutDetails }>,
  ) => get<{ workoutDetails?: WorkoutDetails }>(serverUrl`/workout/${workoutId}/details`, options),
  // The timeout stands after the spread, so one given in `options` has no effect.
  // `getCachedWorkoutData` peeks under this same address, so the two must change together.
  getWorkoutData: async (workoutId: Id, options?: CallOptions<StreamRaw>) =>
    get<StreamRaw>(serverUrl`/workout/${workoutId}/data`, {
      ...options,
      timeout: STREAM_TIMEOUT_MS,
    }),
  /** What memory still holds of `getWorkoutData`, without asking the server. */
  getCachedWorkoutData: async (workoutId: Id) =>
    RequestHandler.peek<Answer<StreamRaw>>(serverUrl`/workout/${workoutId}/data`),
  getWorkoutPowerQuality: async (workoutId: Id) =>
    get<PowerQualityStatus>(serverUrl`/workout/${workoutId}/power-quality`),
  // The same request as `getSelectedRange`, which sets no time limit of its own.
  calculateSelectedRange: async (workoutId: Id, userId: Id, startTime: number, endTime: number) =>
    range(workoutId, userId, startTime, endTime, { timeout: STREAM_TIMEOUT_MS }),
  getSelectedRange: async (workoutId: Id, userId: Id, startTime: number, endTime: number) =>
    range(workoutId, userId, startTime, endTime),
  searchCompletedWorkouts: async (
    userId: Id,
    text: string,
    excludeId?: Id | null,
    options?: CallOptions<{ workouts?: WorkoutRecord[] }>,
  ) => {
    // With an empty text and `excludeId` 7 the query is "q=&exclude_id=7". Without an id the
    // second part is empty and gets filtered out, which avoids a trailing "&".
    const url = serverUrl`/workout/search-completed/user/${userId}`;
    // `q` stands there even when it is empty.
    const query = [`q=${encodedText(text)}`, toQueryString({ exclude_id: excludeId })];
    return get<{ workouts?: WorkoutRecord[] }>(
      `${url}?${query.filter(Boolean).join('&')}`,
      options,
    );
  },
};

const outcomes = {
  saveWorkoutOutcome: async (workoutId: Id, outcome: OutcomeBody, userId?: Id | null) => {
    // Awaited before anything is noted, so a rejected call never marks the outcome as saved.
    const answer = await tracked(
      outcomeChanged(put(serverUrl`/workout/${workoutId}/outcome`, outcome), userId),
      'workout_feedback_saved',
      { method: outcome.method },
    );
    // The server's own version of the outcome wins. If the answer has none, what was sent stands
    // in: an `activity_id` of "12" becomes a linked activity with the id 12.
    noteWorkoutSaved(workoutId, {
      athlete_outcome: answerField(answer, 'outcome') ?? sentOutcome(outcome),
    });
    return answer;
  },
  clearWorkoutOutcome: async (workoutId: Id, userId?: Id | null) => {
    const answer = await outcomeChanged(remove(serverUrl`/workout/${workoutId}/outcome`), userId);
    // An explicit null says that the outcome is gone; an empty object would name no change.
    noteWorkoutSaved(workoutId, { athlete_outcome: null });
    return answer;
  },
  getWorkoutOutcomeActivities: async (workoutId: Id, search = '') =>
    get<{ activities?: WorkoutRecord[] }>(
      `${serverUrl`/workout/${workoutId}/outcome/activities`}?${toQueryString({ search })}`,
    ),
  getWorkoutFtpRecommendation: async (workoutId: Id) =>
    get<FtpRecommendation>(serverUrl`/workout/${workoutId}/ftp-recommendation`),
  // Only the workout's id is known here, so the notification goes out without naming an athlete.
  applyWorkoutFtpRecommendation: async (workoutId: Id) =>
    answered(
      postForm<FtpRecommendation>(serverUrl`/workout/${workoutId}/ftp-recommendation/apply`),
      () => notifyAthleteDataChanged(),
    ),
};

/**
 * Either the whole workout or just the athlete's feeling and exertion.
 */
type WorkoutChange = WorkoutBody | { feeling?: string | null; rpe?: string | null };

/** What a workout has once a change of it was accepted. */
function changedFields(change: WorkoutChange): Partial<WorkoutRecord> {
  if (!('data' in change)) return change;
  const { workout } = change.data;
  // The id may be text, while the catalogue's ids are numbers: "3" has to become 3 to match. A
  // missing id becomes NaN, which equals none.
  const typeId = Number(workout.workout_type_id);
  const workout_type = getLocalWorkoutTypes().find(({ id }) => id === typeId);
  // The type stands last so that the catalogue's record replaces one in the body. The note in
  // `comments` is not among the returned fields.
  return { ...workout, workout_type };
}

const edits = {
  addComment: async (body: { workout_id: Id; comment_type: 2; description: string }) =>
    postForm<{ comment?: WorkoutComment }>(serverUrl`/workout/add-comment`, body),
  deleteComment: async (commentId: Id) => remove(serverUrl`/workout/comment/${commentId}`),
  // The body must carry the `version` key, though its value may be null when the status had none.
  requestWorkoutPowerReview: async (
    workoutId: Id,
    body: { version: PowerQualityStatus['version']; note: string },
  ) =>
    postJson<PowerQualityStatus>(
      serverUrl`/workout/${workoutId}/power-quality/review-request`,
      body,
    ),
  // Nothing is noted as saved here, unlike in `updateWorkout`: the new workout's id is first known
  // from the answer.
  addWorkout: async (body: WorkoutBody) =>
    tracked(
      postForm<{ workout?: WorkoutRecord }>(serverUrl`/workout/create-workout`, body),
      'workout_created',
    ),
  updateWorkout: async (workoutId: Id, change: WorkoutChange) => {
    const answer = await tracked(
      patch(serverUrl`/workout/${workoutId}`, change),
      'workout_updated',
    );
    // Runs only after the server accepted the patch, since a rejection leaves the method at the
    // await above.
    noteWorkoutSaved(workoutId, changedFields(change));
    return answer;
  },
  deleteWorkout: async (workoutId: Id) =>
    tracked(remove(serverUrl`/workout/${workoutId}`), 'workout_deleted'),
  addWorkoutAttachment: async (workoutId: Id, form: FormData) =>
    postForm<{ files?: SavedAttachment[] }>(
      serverUrl`/workout/${workoutId}/attach-files`,
      form,
      UPLOAD_TIMEOUT_MS,
    ),
  // Takes the id of one file, not that of its workout, and deletes just that file.
  deleteWorkoutAttachments: async (fileId: Id) => remove(serverUrl`/workout/file/${fileId}`),
};

/**
 * Imports and failures can come in the same answer, so a call that succeeded may still list files
 * that were not imported.
 */
export interface ImportAnswer {
  imports?: SyncedFitFile[] | null;
  failed?: { error?: string | null }[] | null;
  failed_count?: number | null;
}

const uploads = {
  // Shares its event name with the TCX upload; only `file_type` tells them apart.
  uploadWorkoutFromCalendar: async (form: FormData) =>
    tracked(
      postForm<ImportAnswer>(serverUrl`/workout/upload-fit-file`, form, UPLOAD_TIMEOUT_MS),
      'workout_file_uploaded',
      { file_type: 'fit' },
    ),
  uploadTcxFromCalendar: async (form: FormData) =>
    tracked(
      postForm<ImportAnswer>(serverUrl`/workout/upload-tcx-file`, form, UPLOAD_TIMEOUT_MS),
      'workout_file_uploaded',
      { file_type: 'tcx' },
    ),
  // Returns the plain list rather than the answer around it. Without `since` that parameter is
  // left out: user 5 gives "?user_id=5".
  getSyncedFitFiles: async (userId: Id, since?: Id | null): Promise<SyncedFitFile[]> =>
    syncedFitFiles(
      await get(withQuery(serverUrl`/workout/synced-fit-files`, { user_id: userId, since })),
    ),
  // `workout_id` may be null or absent in the answer, so callers can't rely on having a workout at
  // once.
  uploadRecordedWorkout: async (recording: RecordedWorkoutUpload) =>
    transferRecording<Answer<{ job_id?: string; workout_id?: number | null }>>(
      serverUrl`/workout/from-recording`,
      recording,
    ),
};

/**
 * The blocks of the present workout go in `current_structure`; `workout_settings` holds only the
 * metrics they are measured in.
 */
export interface GeneratePromptBody {
  prompt: string;
  conversation_id?: Id;
  current_structure?: WorkoutStructure | null;
  user_id: Id;
  workout_type_id?: Id;
  locale: string;
  workout_settings: Omit<WorkoutStructure, 'structure'>;
}

const generation = {
  // Allows 90 seconds for the answer. To continue a conversation, the caller passes back the
  // `conversation_id` of the previous one.
  generateFromPrompt: async (body: GeneratePromptBody) =>
    tracked(
      postJson<GeneratedWorkout>(serverUrl`/workout/generate-from-prompt`, body, 90_000),
      'ai_workout_generated',
    ),
  transcribePromptAudio: async (form: FormData) =>
    postForm<{ transcript?: string }>(serverUrl`/workout/transcribe-prompt-audio`, form, 60_000),
};

/**
 * A method name must be unique across the groups: with a duplicate, the group spread later would
 * silently win.
 */
export const workoutCalls = { ...reads, ...outcomes, ...edits, ...uploads, ...generation };
