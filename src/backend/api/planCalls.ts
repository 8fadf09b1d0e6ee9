/*
 * Gathers the server calls for annual plans, the exercise library and the assistant into one
 * object, `planCalls`. A call puts its ids into a `serverUrl` address and hands it, with any body,
 * to a helper from `./calls`. Two answers get a check of their own, the annual plan and the list
 * of folders, since there an empty answer means something else than an unusable one. Changes to a
 * plan, scheduling an exercise and chat messages also pass through `tracked` with the name of an
 * event.
 */
import { isAccepted, type Verdict } from '#/backend/http/acceptedBody';
import type {
  AnnualPlan,
  Answer,
  AssistantBootstrap,
  AssistantChatRequest,
  AssistantConversation,
  AtpBuildPayload,
  AtpMonitoring,
  AtpPlan,
  AtpWeek,
  Id,
  LibraryExercise,
  LibraryFolder,
} from '#/backend/types';
import { copyAtHand, get, postForm, postJson, put, remove, storedGet, tracked } from './calls';
import { answerList, answerRecord, hasList, isRecord, recordsOf } from './readers';
import { serverUrl } from './urls';

export interface ExerciseBody {
  data: {
    exercise: Partial<LibraryExercise>;
    tags?: null;
  };
}

/**
 * Whether an answer holds a plan or has none, which the server may say in any words. Whoever seems to have
 * none is offered to make one, which would take the place of the plan that he has.
 */
const tellsOfPlan: Verdict = (body) => {
  // A missing or null `atp` becomes `[]` and counts as no plan, as does a body that is no record
  // at all; that one only `isAccepted` can turn away. `{ data: { atp: { id: 4 } } }` gives a
  // record and may pass, while a text or a filled list is neither and is refused.
  const atp: unknown = answerRecord(body as Answer<AnnualPlan>)?.atp ?? [];
  const isNone = Array.isArray(atp) && atp.length === 0;
  return isAccepted(body) && (isNone || isRecord(atp));
};

const annualPlanCalls = {
  getAtpForUser: async (userId: Id) =>
    get<AnnualPlan>(serverUrl`/atp/user/${userId}`, { accepts: tellsOfPlan }),
  createAtp: async (body: AtpBuildPayload) =>
    tracked(postForm<AnnualPlan>(serverUrl`/atp`, body), 'annual_plan_created'),
  // The three updates share one event name, so `section` is what tells them apart.
  updateAtp: async (atpId: Id, body: AtpBuildPayload) =>
    tracked(put<AnnualPlan>(serverUrl`/atp/${atpId}`, body), 'annual_plan_updated', {
      section: 'plan',
    }),
  updateAtpWeek: async (atpId: Id, weekId: Id, tss: number) =>
    tracked(
      put<{ week?: AtpWeek }>(serverUrl`/atp/${atpId}/weeks/${weekId}`, { tss }),
      'annual_plan_updated',
      { section: 'week' },
    ),
  updateAtpMonitoring: async (atpId: Id, body: AtpMonitoring & { revision: number }) =>
    tracked(
      put<{ atp?: AtpPlan }>(serverUrl`/atp/${atpId}/monitoring`, body),
      'annual_plan_updated',
      { section: 'monitoring' },
    ),
  deleteAtp: async (atpId: Id) => tracked(remove(serverUrl`/atp/${atpId}`), 'annual_plan_deleted'),
};

/**
 * An empty library passes, an answer without a list does not; `answerList` would give `[]` for
 * both.
 */
const holdsFolders = (answer: Answer<LibraryFolder[]>): boolean => hasList(answer);

/** A library of many years, without the steps of its workouts. */
const withoutSteps = (answer: unknown): Answer<LibraryFolder[]> => ({
  data: answerList(answer as Answer<LibraryFolder[]>).map((folder) => ({
    ...folder,
    exercises: recordsOf(folder.exercises).map(({ structure: _, ...exercise }) => exercise),
  })),
});

const libraryCalls = {
  // Key and check must match those of `keptLibrary`, which looks for the same copy. `withoutSteps`
  // wraps its folders in `data` again, so that `holdsFolders` still finds the list in a shortened
  // answer.
  getAllLibrary: async () =>
    storedGet<LibraryFolder[]>(
      'library',
      serverUrl`/athlete/library/all-libraries`,
      { force: true, shorten: withoutSteps },
      holdsFolders,
    ),
  /** What the phone keeps of it, perhaps without steps. */
  keptLibrary: () => copyAtHand('library', holdsFolders),
  addLibrary: async (body: { lib_name: string }) =>
    postForm<{ id?: number; library?: { id?: number } }>(serverUrl`/library/create`, body),
  updateLibrary: async (body: { lib_name: string }, libraryId: Id) =>
    put(serverUrl`/library/${libraryId}`, body),
  deleteLibrary: async (libraryId: Id) => remove(serverUrl`/library/${libraryId}`),
  addExercise: async (libraryId: Id, body: ExerciseBody) =>
    postForm<{ exercise?: LibraryExercise }>(
      serverUrl`/library/${libraryId}/exercise/create`,
      body,
    ),
  getExercise: async (exerciseId: Id) =>
    get<{ exercise?: LibraryExercise }>(serverUrl`/library/exercise/${exerciseId}`),
  updateExercise: async (body: ExerciseBody, exerciseId: Id) =>
    put(serverUrl`/library/exercise/${exerciseId}`, body),
  deleteExercise: async (exerciseId: Id) => remove(serverUrl`/library/exercise/${exerciseId}`),
  addExerciseToWorkout: async (exerciseId: Id, body: { user_id: Id; selected_day: string }) =>
    tracked(
      postForm(serverUrl`/library/exercise/${exerciseId}/add-to-workout`, body),
      'library_workout_scheduled',
    ),
};

const assistantCalls = {
  assistantBootstrap: async () => get<AssistantBootstrap>(serverUrl`/ai/assistant`),
  assistantConversation: async (conversationId: Id) =>
    get<AssistantConversation>(serverUrl`/ai/assistant/conversations/${conversationId}`),
  // `request_id` is not made here: whoever sends the same question again must pass the same one.
  assistantChat: async (message: AssistantChatRequest) =>
    tracked(
      postJson<AssistantConversation>(serverUrl`/ai/assistant/chat`, message, 180_000),
      'assistant_message_sent',
    ),
};

/**
 * If two groups used the same name, the spread would silently keep only the later call.
 */
export const planCalls = { ...annualPlanCalls, ...libraryCalls, ...assistantCalls };
