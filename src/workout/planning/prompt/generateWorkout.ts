import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerRecord } from '#/backend/api/readers';
import type { GeneratePromptBody } from '#/backend/api/workoutCalls';
import type { Id, WorkoutStructure, WorkoutTypeRef, ZoneSettings } from '#/backend/types';
import { t } from '#/locale/translate';
import { buildIntensityThresholds } from '#/workout-model/targets/intensityThresholds';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import { type PlannedMetrics, plannedInSport } from '../builder/plannedMetrics';
import { blocksForEditing } from '../builder/structureEntrance';
import type { GeneratedWorkoutPreview } from '../formPieces';
import { applyAthleteWorkoutZones, WorkoutZoneUnavailableError } from './zoneMapping';

export interface WrittenWorkout {
  preview: GeneratedWorkoutPreview;
  /** Under which the server remembers what was said so far. */
  conversationId?: Id;
}

/** With the athlete's zones in it, or a failure that tells the user which of them is missing. */
function withOwnZones(structure: WorkoutStructure, zones: ZoneSettings): WorkoutStructure {
  try {
    return applyAthleteWorkoutZones(structure, zones);
  } catch (failure) {
    if (!(failure instanceof WorkoutZoneUnavailableError)) throw failure;
    throw new Error(t('workoutBuilder.ai.zoneUnavailable', { zone: failure.zone }));
  }
}

/** As the builder will count it. */
function plannedBy(
  workoutType: WorkoutTypeRef,
  structure: WorkoutStructure,
  zones: ZoneSettings,
): PlannedMetrics {
  const metric = structure.primaryIntensityMetric ?? '';
  const mode = structure.primaryIntensityTargetOrRange;
  const thresholds = buildIntensityThresholds(null, zones);
  const blocks = blocksForEditing(structure.structure, metric, thresholds, mode);
  return plannedInSport(workoutType, blocks, {
    ...thresholds,
    primaryIntensityMetric: metric,
  });
}

/** Lets the server write a workout, and puts the athlete's own zones into it. */
export async function generateWorkout(request: GeneratePromptBody): Promise<WrittenWorkout> {
  const failed = t('workoutBuilder.ai.generateFailed');
  const { zones } = await read(zonesOf(request.user_id));
  if (!zones) throw new Error(failed);
  const result = answerRecord(await ApiService.generateFromPrompt(request));
  if (!result?.structure) throw new Error(failed);
  const structure = withOwnZones(result.structure, zones);
  const workoutType = { id: result.suggested_workout_type?.id ?? request.workout_type_id };
  return {
    preview: {
      structure,
      suggested_title: result.suggested_title ?? '',
      suggested_workout_type: result.suggested_workout_type ?? null,
      planned_metrics:
        // The server counted what it wrote itself.
        structure === result.structure
          ? (result.planned_metrics ?? {})
          : plannedBy(workoutType, structure, zones),
      warnings: result.warnings ?? [],
    },
    conversationId: result.conversation_id ?? undefined,
  };
}
