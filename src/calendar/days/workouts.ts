import type { WorkoutRecord } from '#/backend/types';
import { colors } from '#/design/theme/legacy';
import { kilometresText } from '#/locale/formatMeasure';
import type { RecordWorkoutParams } from '#/shell/navigation/routeParams';
import { shortClock } from '#/workout-model/clock';
import { workoutComplianceColor } from '#/workout-model/days/compliance';
import { isRestDay } from '#/workout-model/days/restDay';
import { amountOf, positiveNumber } from '#/workout-model/numbers';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { sportOf } from '#/workout-model/sports/sportOf';
import { sports } from '#/workout-model/sports/sports';
import { hasCalendarStructure } from '#/workout-model/structure/hasStructure';

type Workout = Partial<WorkoutRecord>;

/** How close the workout came to its plan. What athletes create themselves has none to meet. */
export function getWorkoutColorSelect(workout: Workout | null | undefined): string {
  const own = workout?.is_created_by_athlete;
  if (!workout || own === true || positiveNumber(own) !== null) return colors.backgroundMediumGray;
  return workoutComplianceColor(workout);
}

/** What the recorder is opened for; nothing on a rest day. Other sports are recorded by heart rate. */
export const calendarRecorderSport = (workout: Workout): RecordWorkoutParams['recordingSport'] =>
  isRestDay(workout) ? undefined : sports[sportOf(workout) ?? 'Other'].recorder;

/** What the recorder is opened with to do this workout. */
export function recorderParams(workout: WorkoutRecord): RecordWorkoutParams {
  const type = workout.workout_type;
  return {
    plannedWorkout: hasCalendarStructure(workout) ? workout : undefined,
    recordingSport: calendarRecorderSport(workout),
    workoutTypeId: positiveNumber(type?.id ?? workout.workout_type_id) ?? undefined,
    workoutTypeName: type?.name ?? undefined,
  };
}

/** Whether the workout may be started: with steps on any day, else when the caller allows it. */
export const canStartCalendarWorkout = (workout: Workout, allowed: boolean): boolean =>
  !isRestDay(workout) && (allowed || hasCalendarStructure(workout));

export const hasRecordedCalendarWorkout = (workout: Workout): boolean =>
  !isRestDay(workout) && workoutOutcomeState(workout).recorded;

export interface CalendarSummaryMetric {
  kind: 'duration' | 'load' | 'distance';
  value: string;
}

/** The plan stands in for what isn't known, unless a result was reported. */
export function knownFigures(workout: Workout): { duration: number | null; load: number | null } {
  const reported = Boolean(workout.athlete_outcome?.load_method);
  const orPlanned = (actual: unknown, planned: unknown) =>
    amountOf(actual) ?? (reported ? null : amountOf(planned));
  return {
    duration: orPlanned(workout.total_time, workout.total_time_planned),
    load: orPlanned(workout.tss_actual, workout.tss_planned),
  };
}

/** The figures on a workout's card. */
export function calendarWorkoutSummary(workout: Workout): CalendarSummaryMetric[] {
  if (isRestDay(workout)) return [];
  const { duration, load } = knownFigures(workout);
  const distance = amountOf(workout.distance);

  const metrics: CalendarSummaryMetric[] = [];
  if (duration) metrics.push({ kind: 'duration', value: shortClock(duration) });
  if (load !== null) metrics.push({ kind: 'load', value: String(Math.round(load)) });
  if (distance) metrics.push({ kind: 'distance', value: kilometresText(distance, 1) });
  return metrics;
}
