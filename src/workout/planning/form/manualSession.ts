import type { WorkoutRecord } from '#/backend/types';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { isLink } from '../entry/linkedMeanwhile';
import type { ManualEntryOptions } from '../entry/manualEntry';
import type { QuickEntry } from '../formPieces';

/** Whether a device has measured what was done. */
export function isRecordedSession(workout: WorkoutRecord): boolean {
  const { fit_file, fit_file_id, garmin_activity_id, wahoo_activity_id } = workout;
  return [fit_file, fit_file_id, garmin_activity_id, wahoo_activity_id].some(Boolean);
}

/** Whether the workout was typed in, so that the quick entry can edit it again. */
export function isManualWorkoutSession(workout: WorkoutRecord | null | undefined): boolean {
  if (workout?.source !== 'manual' || workout.structure?.structure.length) return false;
  return !isRecordedSession(workout) && !isLink(workout.athlete_outcome);
}

interface ManualSessionDraft {
  minutes: number;
  kilometers: number;
  options: ManualEntryOptions;
}

/** A manual session's values as the quick entry shows them. */
export function manualSessionDraft(workout: WorkoutRecord | null | undefined): ManualSessionDraft {
  const outcome = workout?.athlete_outcome;
  const measured = [workout?.total_time, workout?.distance, workout?.tss_actual];
  const done =
    outcome?.status === 'completed' ||
    outcome?.status === 'partial' ||
    measured.some((value) => positiveNumber(value) !== null);
  const first = (...values: unknown[]) =>
    values.map(serverNumber).find((value) => value !== null) ?? null;
  const actual = <Value>(...values: Value[]) => (done ? values : []);
  const seconds = first(
    ...actual(workout?.total_time, outcome?.duration_seconds),
    workout?.total_time_planned,
  );
  const metres = first(
    ...actual(workout?.distance, outcome?.distance_meters),
    workout?.distance_planned,
  );
  const load = first(...actual(workout?.tss_actual, outcome?.tss_actual), workout?.tss_planned);
  return {
    minutes: (seconds ?? 0) / 60,
    kilometers: (metres ?? 0) / 1000,
    options: {
      mode: done ? 'completed' : 'planned',
      loadMethod: 'manual',
      // Only whole points can be entered.
      load: load === null ? '' : String(Math.round(load)),
      rpe: null,
      status: 'completed',
      details: outcome?.method === 'manual' ? { ...outcome.details } : {},
    },
  };
}

/** A stored session in the quick entry. What is left out of a result in numbers wasn't done as planned. */
export function sessionEntry(workout: WorkoutRecord): QuickEntry {
  const isTold =
    workout.athlete_outcome?.method === 'manual' || workoutOutcomeState(workout).recorded;
  const noPlan = { total_time_planned: null, distance_planned: null, tss_planned: null };
  const { options, ...measures } = manualSessionDraft({ ...workout, ...(isTold && noPlan) });
  return { ...measures, ...options };
}
