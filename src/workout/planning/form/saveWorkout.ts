import equal from 'fast-deep-equal';
import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerField, recordsOf } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import { getHttpStatus } from '#/backend/http/errors';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { noteSaved } from '#/backend/store/saved';
import type { AthleteOutcome, Id, LibraryExercise, WorkoutRecord } from '#/backend/types';
import { createEntrySender } from '#/calendar/entries/sendEntry';
import { t } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { inOneSession } from '#/shell/requests/inOneSession';
import { createJoin, type Join, newestRecord } from '#/shell/requests/joinChanges';
import { estimatedEntryLoad } from '#/workout-model/entries/entryNumbers';
import { serverNumber } from '#/workout-model/numbers';
import { isSameWorkout } from '#/workout-model/sameWorkout';
import type { createAttachmentSender } from '../../detail/summary/attachments/attachmentSender';
import type { LibraryWriter } from '../../library/libraryWrites';
import { actualEntryFromWorkout, type ManualOutcome } from '../entry/actualEntry';
import { isLink, refuseUnknownLink } from '../entry/linkedMeanwhile';
import type { QuickEntry } from '../formPieces';
import {
  changedWorkoutRecord,
  entryOutcome,
  exerciseRecord,
  isEntryChanged,
  isModeChanged,
  newWorkoutRecord,
  type SaveKnowledge,
  tellsResult,
  toldEntry,
} from './formBody';
import { type FormState, figuresOfSteps, isQuickEntry } from './formState';
import { openRecord } from './openRecord';

interface SaveJob {
  /** The form's own, for the attempts that it takes. */
  join?: Join;
  /** What the user has heard of the workout's report since the form was opened. */
  heard?: AthleteOutcome | null;
  state: FormState;
  athleteId: Id;
  files: readonly LocalFile[];
  attach: ReturnType<typeof createAttachmentSender>;
  /** Called for each file that has arrived: it needn't be sent again. */
  onUploaded: (file: LocalFile) => void;
}

interface Report {
  /** Null takes back the one that is there; without one the report stays as it is. */
  outcome?: ManualOutcome | null;
}

/** What is sent once the workout itself is stored. */
async function complete(
  workoutId: Id,
  { athleteId, files, attach, onUploaded }: SaveJob,
  { outcome }: Report,
  write: ReturnType<typeof inOneSession>,
): Promise<void> {
  if (outcome) await write(() => ApiService.saveWorkoutOutcome(workoutId, outcome, athleteId));
  if (outcome === null) {
    await write(() => ApiService.clearWorkoutOutcome(workoutId, athleteId)).catch((failure) => {
      if (getHttpStatus(failure) !== 404) throw failure;
    });
  }
  for (const file of files) {
    try {
      await write(() => attach(workoutId, [file]));
    } catch (failure) {
      if (getHttpStatus(failure) === 401) throw failure;
      throw new Error(t('workoutAttachments.savedUploadFailed'));
    }
    onUploaded(file);
  }
}

const isDone = (state: FormState): boolean =>
  isQuickEntry(state) && state.entry.mode === 'completed';

/** The record's fields as the form changes them, over what was changed elsewhere meanwhile. */
function joinedRecord<Body extends object>(
  body: (state: FormState, stored: WorkoutRecord, known?: SaveKnowledge) => Body,
  state: FormState,
  stored: WorkoutRecord,
  { newest, join }: Required<SaveKnowledge>,
): Body {
  const opened = { ...state, ...state.origin };
  const untouched = (record: WorkoutRecord) =>
    body(openRecord(opened, record, state.thresholds), record);
  const joined = join(body(state, stored, { newest, join }), untouched(stored), untouched(newest));
  return { ...joined, ...figuresOfSteps(state) };
}

/** How the load of a report was reckoned, which the entry doesn't show. */
function effortOf(stored: WorkoutRecord, minutes: number): Partial<QuickEntry> {
  const { loadMethod, ...typed } = actualEntryFromWorkout(stored);
  const rpe = serverNumber(typed.rpe);
  const isRated = loadMethod === 'rpe' && estimatedEntryLoad(minutes, rpe) !== null;
  return isRated ? { loadMethod, rpe } : {};
}

/** The report of a session that is done, over what another report of it has said meanwhile. */
function joinedOutcome(
  state: FormState,
  stored: WorkoutRecord,
  { newest, join }: Required<SaveKnowledge>,
): ManualOutcome {
  const { entry } = openRecord(state, newest, state.thresholds);
  const { origin } = state;
  // A tick has no figures: what stands in for them is the plan, which others may have changed.
  const isTicked = newest.athlete_outcome?.method === 'quick';
  const isReported = !isTicked && entry.mode === 'completed' && origin.entry.mode === 'completed';
  const told = (each: QuickEntry) => ({ ...each, ...toldEntry(each) });
  const joined = isReported
    ? join(told(state.entry), told(origin.entry), told(entry))
    : state.entry;
  const isPutBack = !isEntryChanged(state);
  const isSameLoad = joined.load === origin.entry.load;
  const effort = isPutBack && isSameLoad && effortOf(stored, joined.minutes);
  const report = {
    ...state,
    entry: { ...joined, ...effort },
    // A new report begins with the description; one that is put back had a note of its own, or none.
    ...(isPutBack && { description: stored.athlete_outcome?.note ?? '' }),
  };
  const theirs = isLink(newest.athlete_outcome) ? null : newest.athlete_outcome;
  const athlete_outcome = theirs ?? stored.athlete_outcome;
  return entryOutcome(report, { ...stored, athlete_outcome });
}

/** Whether the form takes back a report: the one it was opened with, or that of an earlier attempt. */
const takesBackReport = (
  state: FormState,
  stored: WorkoutRecord,
  known: Required<SaveKnowledge>,
): boolean =>
  state.origin.entry.mode === 'completed'
    ? Boolean(stored.athlete_outcome)
    : isModeChanged(state, known);

export async function saveChangedWorkout(job: SaveJob, stored: WorkoutRecord): Promise<void> {
  const { state, athleteId, join = createJoin() } = job;
  const write = inOneSession();
  const isTold = tellsResult(state);
  // A result that is refused here was never sent: the next attempt has nothing to take back.
  if (isTold) entryOutcome(state, stored);
  const newest = newestRecord(await read(workoutOf(stored.id), { force: true }), stored);
  if (isTold) refuseUnknownLink(newest.athlete_outcome, job.heard);
  const known = { newest, join };
  const report: Report = {};
  // A ride that came meanwhile says itself what was done, unless the user puts a result in its place.
  const keepsLink = isLink(newest.athlete_outcome) && !isTold;
  const isAsOpened =
    !isEntryChanged(state) && equal(stored.athlete_outcome, newest.athlete_outcome);
  if (isQuickEntry(state) && !keepsLink && !isAsOpened && isEntryChanged(state, known)) {
    if (isDone(state)) report.outcome = joinedOutcome(state, stored, known);
    else if (takesBackReport(state, stored, known)) report.outcome = null;
  }
  const note = recordsOf(newest.comments).find(
    ({ comment_type }) => serverNumber(comment_type) === 1,
  )?.description;
  const data = {
    workout: joinedRecord(changedWorkoutRecord, state, stored, known),
    comments: note
      ? [{ workout_id: stored.id, comment_type: 1 as const, description: note }]
      : null,
  };
  await join.send(() => ApiService.updateWorkout(stored.id, { user_id: athleteId, data }));
  await complete(stored.id, job, report, write);
}

/** Into a folder of the library, or over the exercise that was opened. Answers as `addExercise` does. */
export async function saveExercise(
  state: FormState,
  libraryId: Id | undefined,
  stored: LibraryExercise | undefined,
  { addExercise }: Pick<LibraryWriter, 'addExercise'>,
  join = createJoin(),
): Promise<readonly Id[]> {
  if (!stored) return addExercise(libraryId ?? 0, { exercise: exerciseRecord(state), tags: null });
  const found = answerField(await ApiService.getExercise(stored.id), 'exercise');
  const newest = newestRecord(found, stored);
  const exercise = joinedRecord(exerciseRecord, state, stored, { newest, join });
  const data = { exercise, tags: null };
  await join.send(() => ApiService.updateExercise({ data }, stored.id));
  return [];
}

/**
 * Saves a new workout in as many attempts as it takes. What has arrived is not sent again: a later
 * attempt goes on with the workout that an earlier one created. Answers with the owners of the calendars in which an
 * earlier one, which said something else, may stand as well.
 */
export function createWorkoutSaver(): (job: SaveJob) => Promise<readonly Id[]> {
  const sendNew = createEntrySender();
  let workoutId: Id | undefined;
  /** What was sent, where the calendar alone has told the id: that workout gets its result and files, and no change. */
  let found: Partial<WorkoutRecord> | undefined;
  /** Files that it has got. The form keeps them, for another workout may take its place. */
  let arrived: LocalFile[] = [];
  let others: readonly Id[] = [];
  let reported = false;

  /** Steps that an earlier attempt has stored may be gone by now. */
  const change = (id: Id, workout: Partial<WorkoutRecord>, { athleteId }: SaveJob) =>
    ApiService.updateWorkout(id, {
      user_id: athleteId,
      data: { workout: { structure: null, ...workout }, comments: null },
    });

  async function create(workout: Partial<WorkoutRecord>, job: SaveJob, { outcome }: Report) {
    const { state, athleteId, files } = job;
    const lost = outcome ? 'actualEntry.saveFailed' : 'workoutAttachments.failed';
    // A result and files need the workout's id, which the day may tell.
    const needsId = Boolean(outcome) || files.length > 0;
    found = undefined;
    arrived = [];
    const earlier = await sendNew({
      athleteId,
      date: state.date,
      content: workout,
      async send() {
        const data = { workout, comments: null };
        const answer = await ApiService.addWorkout({ user_id: athleteId, data });
        workoutId = answerField(answer, 'workout')?.id;
        if (workoutId === undefined && needsId) throw missingInAnswer(t(lost));
      },
      isVague: needsId,
      isIn(day) {
        const [mine, another] = recordsOf(day.workouts).filter(
          // What has a result already got it from somebody else.
          (each) => isSameWorkout(each, workout) && !(needsId && each.athlete_outcome),
        );
        if (another && needsId) {
          // Nobody knows which of them is to get the rest.
          others = [athleteId];
          return false;
        }
        if (mine && needsId) {
          workoutId = mine.id;
          found = workout;
        }
        return mine !== undefined;
      },
    });
    others = [...others, ...earlier];
  }

  return async (job) => {
    const { state, athleteId } = job;
    const write = inOneSession();
    const workout = newWorkoutRecord(state);
    if (found && !equal(found, workout)) {
      // The user has written on: that is another workout, and the one before stays as it is.
      workoutId = undefined;
      reported = false;
      others = [athleteId];
    }
    let outcome = isDone(state) ? entryOutcome(state) : reported ? null : undefined;
    const id = workoutId;
    if (id !== undefined) {
      try {
        if (outcome !== undefined || found) {
          const { athlete_outcome: theirs } = await read(workoutOf(id), { force: true });
          if (outcome) refuseUnknownLink(theirs, job.heard);
          // Only an own result is taken back.
          else if (isLink(theirs)) outcome = undefined;
        }
        if (!found) await write(() => change(id, workout, job));
      } catch (failure) {
        if (getHttpStatus(failure) !== 404) throw failure;
        // Somebody has deleted it meanwhile.
        workoutId = undefined;
      }
    }
    if (workoutId === undefined) await write(() => create(workout, job, { outcome }));
    // The calendar shows it from now on, whatever becomes of the rest.
    noteSaved(athleteId);
    if (workoutId === undefined) return others;
    reported ||= Boolean(outcome);
    const left = found && {
      files: job.files.filter((file) => !arrived.includes(file)),
      onUploaded: (file: LocalFile) => void arrived.push(file),
    };
    await complete(workoutId, { ...job, ...left }, { outcome }, write);
    reported &&= outcome !== null;
    return others;
  };
}
