import type {
  AssistantWorkoutDraft,
  WorkoutRecord,
  WorkoutStructure,
  WorkoutTypeRef,
} from '#/backend/types';
import { dateTextOfDay, serverDay } from '#/locale/serverDay';
import { DEFAULT_METRIC } from '#/workout-model/targets/metrics';
import { blocksForEditing } from '../builder/structureEntrance';
import type { AthleteThresholds, GeneratedWorkoutPreview, WorkoutSettings } from '../formPieces';
import { storedFigures } from './figures';
import { changeForm, emptyEntry, type FormState, type FormValues, openForm } from './formState';
import { isManualWorkoutSession, sessionEntry } from './manualSession';

const settingsOf = (structure: WorkoutStructure): WorkoutSettings => ({
  primaryLengthMetric: structure.primaryLengthMetric === 'distance' ? 'distance' : 'duration',
  primaryIntensityMetric: structure.primaryIntensityMetric || DEFAULT_METRIC,
  primaryIntensityTargetOrRange:
    structure.primaryIntensityTargetOrRange === 'single' ? 'single' : 'range',
});

/** What the form takes of a structure from anywhere. */
function structurePart(structure: WorkoutStructure, thresholds: AthleteThresholds) {
  const workoutSettings = settingsOf(structure);
  const { primaryIntensityMetric, primaryIntensityTargetOrRange } = workoutSettings;
  return {
    workoutSettings,
    settingsConfirmed: true,
    dragData: blocksForEditing(
      structure.structure,
      primaryIntensityMetric,
      thresholds,
      primaryIntensityTargetOrRange,
    ),
  };
}

/** The form with a stored workout or exercise. */
export function openRecord(
  state: FormState,
  record: WorkoutRecord,
  thresholds: AthleteThresholds,
): FormState {
  const editing = isManualWorkoutSession(record);
  const { settingsConfirmed = false, ...structure } = record.structure
    ? structurePart(record.structure, thresholds)
    : {};
  const values: FormValues = {
    title: record.title ?? '',
    description: record.description ?? '',
    date: dateTextOfDay(serverDay(record.workout_day)) || state.date,
    workoutType: record.workout_type ?? state.workoutType,
    dragData: state.dragData,
    workoutSettings: state.workoutSettings,
    ...structure,
    figures: storedFigures(record),
    entry: editing ? sessionEntry(record) : emptyEntry(),
  };
  return openForm(state, values, { editing, settingsConfirmed, thresholds });
}

/** An empty structure leaves the steps that are there. */
function applyStructure(
  state: FormState,
  structure: WorkoutStructure | null | undefined,
  { title, workoutType }: { title?: string | null; workoutType?: WorkoutTypeRef | null },
): FormState {
  const part: Partial<FormState> = structure ? structurePart(structure, state.thresholds) : {};
  if (part.dragData?.length === 0) delete part.dragData;
  return changeForm(state, {
    ...part,
    title: title?.trim() || state.title,
    workoutType: workoutType?.id ? workoutType : state.workoutType,
  });
}

export function applyPreview(state: FormState, preview: GeneratedWorkoutPreview): FormState {
  const { id, title: english_name, persian_title } = preview.suggested_workout_type ?? {};
  return applyStructure(state, preview.structure, {
    title: preview.suggested_title,
    workoutType: { id: id ?? undefined, name: persian_title || english_name, english_name },
  });
}

/** The form with a workout that the assistant proposes. */
export function openDraft(state: FormState, { workout }: AssistantWorkoutDraft): FormState {
  const { structure, title, workout_type: workoutType, description } = workout ?? {};
  const drafted = applyStructure(state, structure, { title, workoutType });
  return { ...drafted, description: description ?? '' };
}
