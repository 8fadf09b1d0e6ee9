import equal from 'fast-deep-equal';
import type { LibraryExercise, WorkoutRecord, WorkoutStructure } from '#/backend/types';
import { startOfFormDay } from '#/calendar/entries/formDay';
import { RUN } from '#/workout-model/sports/sportIds';
import { normalizeWorkoutBlocksTargets } from '#/workout-model/targets/storedTargets';
import { renewOffsets } from '../builder/blockOffsets';
import { creationActualDraft, type ManualOutcome } from '../entry/actualEntry';
import { figureFields, PLANNED_FIGURES } from './figures';
import { simpleWorkoutMetrics } from './formRules';
import { type FormState, hasSteps, isQuickEntry, knownSport, storedPlan } from './formState';
import { isRecordedSession, manualSessionDraft } from './manualSession';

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
function structurePart(state: FormState, stored?: LibraryExercise | WorkoutRecord) {
  const { dragData, workoutSettings, origin } = state;
  const untouched = dragData === origin.dragData && equal(workoutSettings, origin.workoutSettings);
  if (hasSteps(state)) {
    return { structure: (untouched && stored?.structure) || buildStructurePayload(state) };
  }
  return stored?.structure?.structure.length ? { structure: null } : {};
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
    ...(isQuickEntry(state) ? entryFields(state) : structurePart(state)),
  };
}

/** Whether the quick entry of a stored session says something else than when it was opened. */
export function isEntryChanged({ entry, origin }: FormState): boolean {
  const told = ({ mode, minutes, kilometers, load, details }: FormState['entry']) => [
    mode,
    minutes,
    kilometers,
    load,
    details,
  ];
  return !equal(told(entry), told(origin.entry));
}

/** Whether a result that came while the form was open is none of what was entered in it. */
function hasOwnResult({ entry, origin }: FormState, newest: WorkoutRecord): boolean {
  const onlyPlans = entry.mode === 'planned' && origin.entry.mode === 'planned';
  return (
    isRecordedSession(newest) ||
    (onlyPlans && manualSessionDraft(newest).options.mode === 'completed')
  );
}

/** What is done stands beside the plan and the effort that the workout has already. */
function sessionFields(state: FormState, newest: WorkoutRecord): Partial<WorkoutRecord> {
  if (!isEntryChanged(state)) return {};
  const fields = entryFields(state);
  const {
    total_time_planned,
    distance_planned,
    tss_planned,
    if_planned,
    calories_planned,
    rpe,
    ...done
  } = fields;
  const { minutes, kilometers, load } = state.entry;
  const isPlan = !fields.completed && !equal({ minutes, kilometers, load }, storedPlan(state));
  return {
    ...(isPlan && {
      total_time_planned,
      distance_planned,
      tss_planned,
      if_planned,
      calories_planned,
    }),
    ...(!hasOwnResult(state, newest) && (fields.completed ? done : { ...done, rpe })),
  };
}

/** The opened workout as the form changes it; `newest` is what it has become meanwhile. */
export function changedWorkoutRecord(
  state: FormState,
  stored: WorkoutRecord,
  newest = stored,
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
    ...(isQuickEntry(state) ? sessionFields(state, newest) : structurePart(state, stored)),
  };
}

export const exerciseRecord = (
  state: FormState,
  stored?: LibraryExercise,
): Partial<LibraryExercise> => ({
  title: state.title || null,
  workout_type_id: state.workoutType?.id ?? RUN,
  description: description(state),
  ...(figureFields(state.figures, PLANNED_FIGURES) as Partial<LibraryExercise>),
  ...structurePart(state, stored),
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
