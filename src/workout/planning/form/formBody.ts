import equal from 'fast-deep-equal';
import type { LibraryExercise, WorkoutRecord, WorkoutStructure } from '#/backend/types';
import { startOfFormDay } from '#/calendar/entries/formDay';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import { RUN } from '#/workout-model/sports/sportIds';
import { normalizeWorkoutBlocksTargets } from '#/workout-model/targets/storedTargets';
import { renewOffsets } from '../builder/blockOffsets';
import { creationActualDraft, type ManualOutcome } from '../entry/actualEntry';
import { isLink } from '../entry/linkedMeanwhile';
import { type ManualEntryOptions, manualEntryMetrics } from '../entry/manualEntry';
import type { QuickEntry } from '../formPieces';
import { figureFields, PLANNED_FIGURES } from './figures';
import { type FormState, hasSteps, isQuickEntry, knownSport, storedPlan } from './formState';
import { isRecordedSession, sessionEntry } from './manualSession';

/** What a form with a stored record knows when it is saved. */
export interface SaveKnowledge {
  /** What the record has become meanwhile. */
  newest?: WorkoutRecord;
  /** The form's own, which knows what earlier attempts have sent. */
  join?: Join;
}

/** The steps as they are sent: each first target in percent of the threshold. */
export function buildStructurePayload({
  dragData,
  workoutSettings,
  thresholds,
  origin,
}: Pick<FormState, 'dragData' | 'workoutSettings' | 'thresholds' | 'origin'>): WorkoutStructure {
  const { primaryIntensityMetric, primaryIntensityTargetOrRange } = workoutSettings;
  return {
    ...workoutSettings,
    structure: normalizeWorkoutBlocksTargets(
      dragData === origin.dragData ? [...dragData] : renewOffsets(dragData),
      primaryIntensityMetric,
      thresholds,
      primaryIntensityTargetOrRange,
    ),
  };
}

/** Steps that nobody touched go back as they came; they are only gone once that is said. */
function structurePart(
  state: FormState,
  stored?: LibraryExercise | WorkoutRecord,
  { newest, join = createJoin() }: SaveKnowledge = {},
) {
  const { dragData, workoutSettings, origin } = state;
  const untouched = dragData === origin.dragData && equal(workoutSettings, origin.workoutSettings);
  const stepsOf = (record?: LibraryExercise | WorkoutRecord) => ({
    structure: record?.structure?.structure.length ? record.structure : null,
  });
  const structure = hasSteps(state)
    ? (untouched && stored?.structure) || buildStructurePayload(state)
    : null;
  const changed = join.claim({ structure }, stepsOf(stored), newest && stepsOf(newest));
  return structure || changed ? { structure } : {};
}

type EntryFields = ReturnType<typeof manualEntryMetrics>;
type PlannedFields = Pick<
  EntryFields,
  'total_time_planned' | 'distance_planned' | 'tss_planned' | 'if_planned' | 'calories_planned'
>;

const PLAN: ManualEntryOptions = { mode: 'planned', loadMethod: 'manual', load: '', rpe: null };

type Measures = [typeId: unknown, minutes: number, kilometres: number];

/** The workout fields of a quick entry; without options the planned ones alone. */
export function simpleWorkoutMetrics(...of: [...Measures, ManualEntryOptions]): EntryFields;
export function simpleWorkoutMetrics(...of: Measures): PlannedFields;
export function simpleWorkoutMetrics(
  typeId: unknown,
  minutes: number,
  kilometres: number,
  options?: ManualEntryOptions,
): EntryFields | PlannedFields {
  const fields = manualEntryMetrics(typeId, minutes, kilometres, options ?? PLAN);
  if (options) return fields;
  const { total_time_planned, distance_planned, tss_planned, if_planned, calories_planned } =
    fields;
  return { total_time_planned, distance_planned, tss_planned, if_planned, calories_planned };
}

const entryFields = ({ workoutType, entry }: FormState) =>
  simpleWorkoutMetrics(workoutType?.id, entry.minutes, entry.kilometers, entry);

const description = (state: FormState) => state.description || null;

export function newWorkoutRecord(state: FormState): Partial<WorkoutRecord> {
  return {
    title: state.title.trim() || knownSport(state.workoutType)?.name || null,
    workout_type_id: state.workoutType?.id,
    workout_day: startOfFormDay(state.date),
    description: description(state),
    ...figureFields(state.figures, PLANNED_FIGURES),
    ...structurePart(state),
    ...(isQuickEntry(state) && entryFields(state)),
  };
}

/** What a quick entry says of a session, to the second and the metre that the server keeps. */
export const toldEntry = ({ mode, minutes, kilometers, load, details = {} }: QuickEntry) => ({
  mode,
  minutes: Math.round(minutes * 60) / 60,
  kilometers: Math.round(kilometers * 1000) / 1000,
  load,
  details,
});

/** Whether the quick entry of a stored session says something else than when it was opened. */
export const isEntryChanged = (
  { entry, origin }: FormState,
  { newest, join = createJoin() }: SaveKnowledge = {},
): boolean =>
  join.claim(toldEntry(entry), toldEntry(origin.entry), newest && toldEntry(sessionEntry(newest)));

/** What is stored isn't judged: nobody has to mend what he doesn't change. */
export const keepsEntry = (state: FormState): boolean => state.editing && !isEntryChanged(state);

/** Whether the form says something new of what was done. */
export const tellsResult = (state: FormState): boolean =>
  isQuickEntry(state) && state.entry.mode === 'completed' && isEntryChanged(state);

/** Whether a session was done or only planned is said by the form, now or in an earlier attempt. */
export const isModeChanged = (
  { entry, origin }: FormState,
  { newest, join }: Required<SaveKnowledge>,
): boolean =>
  join.claim(
    { mode: entry.mode },
    { mode: origin.entry.mode },
    { mode: sessionEntry(newest).mode },
  );

/** Whether a result that came while the form was open is none of what was entered in it. */
function hasOwnResult(state: FormState, known: Required<SaveKnowledge>): boolean {
  const onlyPlans = state.entry.mode === 'planned' && !isModeChanged(state, known);
  const { newest } = known;
  // A typed result comes this far only where it is to take the place of the linked ride.
  const keepsLink = isLink(newest.athlete_outcome) && !tellsResult(state);
  const isDone = sessionEntry(newest).mode === 'completed';
  return isRecordedSession(newest) || keepsLink || (onlyPlans && isDone);
}

/** What is done stands beside the plan and the effort that the workout has already. */
function sessionFields(
  state: FormState,
  stored: WorkoutRecord,
  known: Required<SaveKnowledge>,
): Partial<WorkoutRecord> {
  if (!isEntryChanged(state, known)) return {};
  const {
    total_time_planned,
    distance_planned,
    tss_planned,
    if_planned,
    calories_planned,
    ...result
  } = entryFields(state);
  const { rpe, ...done } = result;
  const { minutes, kilometers, load } = state.entry;
  const isPlan = !done.completed && !equal({ minutes, kilometers, load }, storedPlan(state));
  const resultOf = (record: WorkoutRecord): Partial<WorkoutRecord> =>
    Object.fromEntries(Object.entries(record).filter(([name]) => name in result));
  const entered = done.completed ? done : result;
  return {
    ...(isPlan && {
      total_time_planned,
      distance_planned,
      tss_planned,
      if_planned,
      calories_planned,
    }),
    ...(hasOwnResult(state, known)
      ? resultOf(known.newest)
      : // The entry shows less than the record has: one that was put back is as it was.
        { ...entered, ...(!isEntryChanged(state) && resultOf(stored)) }),
  };
}

/** The opened workout as the form changes it. */
export function changedWorkoutRecord(
  state: FormState,
  stored: WorkoutRecord,
  { newest = stored, join = createJoin() }: SaveKnowledge = {},
): Partial<WorkoutRecord> {
  return {
    title: state.title,
    workout_type_id: state.workoutType?.id,
    // A workout that stays on its day keeps its time of day.
    workout_day:
      state.date === state.origin.date && stored.workout_day
        ? stored.workout_day
        : startOfFormDay(state.date),
    description: description(state),
    ...figureFields(state.figures),
    ...structurePart(state, stored, { newest, join }),
    ...(isQuickEntry(state) && sessionFields(state, stored, { newest, join })),
  };
}

export const exerciseRecord = (
  state: FormState,
  stored?: LibraryExercise,
  known?: SaveKnowledge,
): Partial<LibraryExercise> => ({
  title: state.title || null,
  workout_type_id: state.workoutType?.id ?? RUN,
  description: description(state),
  ...(figureFields(state.figures, PLANNED_FIGURES) as Partial<LibraryExercise>),
  ...structurePart(state, stored, known),
});

/**
 * The report of a quick entry that was done. It fails with the key of what is to be corrected. The
 * form doesn't show how a stored session went and felt: that stays.
 */
export function entryOutcome(state: FormState, stored?: WorkoutRecord): ManualOutcome {
  const { workoutType, entry } = state;
  const outcome = stored?.athlete_outcome;
  const ownNote = outcome?.note && outcome.note !== stored?.description ? outcome.note : undefined;
  const report = creationActualDraft(
    workoutType?.id,
    entry.minutes,
    entry.kilometers,
    { ...entry, status: outcome?.status === 'partial' ? 'partial' : entry.status },
    ownNote ?? state.description,
  );
  const rpe = Number(outcome?.rpe);
  return rpe > 0 ? { ...report, rpe } : report;
}
