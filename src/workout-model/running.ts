/*
 * Recognises runs and works out the cadence, distance and pace to show for them and their laps.
 * Values may come from several fields, so each figure tries its sources in a fixed order and ends
 * in null or the missing sign. Cadence is doubled only for runs whose source counts strides, and
 * the unit "spm" marks what is in steps already.
 */
import type { Numeric, WorkoutLap, WorkoutRecord } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { positiveNumber, serverNumber } from './numbers';
import { formatPaceSeconds, paceFromKmh } from './pace';
import { RUN_FILE } from './sports/sportIds';
import { isSport } from './sports/sportOf';
import { normalizeRangeDistanceToMeters } from './streams/distance';
import type { StreamPoint } from './streams/points';

type Value = Numeric | null | undefined;
type Workout = Partial<WorkoutRecord> | null | undefined;

/** The recorded file knows its sport best; without one the workout's type tells. */
export function isRunningWorkout(workout: Workout): boolean {
  // A sport of 0 isn't positive, so the type is asked then.
  const recorded = positiveNumber(workout?.fit_sport);
  if (recorded !== null) return recorded === RUN_FILE;
  return isSport(workout ?? {}, 'Run');
}

const DEVICE_SOURCES = ['fit', 'garmin_fit', 'tcx', 'wahoo'];

/** Devices count a runner's strides; everyone speaks of steps, of which a stride has two. */
const countsStrides = (workout: Workout): boolean =>
  isRunningWorkout(workout) &&
  (workout?.running_metrics?.raw_cadence_unit === 'cycles/min' ||
    DEVICE_SOURCES.includes(workout?.source ?? ''));

/**
 * The fraction is added before doubling: 85 and 0.5 make 171 steps. Without a fraction it counts
 * as 0.
 */
const stepsPerMinute = (cadence: number, fraction: number | null): number =>
  (cadence + (fraction ?? 0)) * 2;

/**
 * Leaves the given points untouched: it returns the same array where nothing needs converting, and
 * otherwise a new one with changed copies.
 */
export function runningDisplayStream(points: StreamPoint[], workout: Workout): StreamPoint[] {
  if (!countsStrides(workout)) return points;
  return points.map((point) => {
    // Without this check a second pass would double the cadence again.
    if (point.cadenceUnit === 'spm') return point;
    const { cadence, fractionalCadence } = point;
    return {
      ...point,
      cadence: cadence === null ? null : stepsPerMinute(cadence, fractionalCadence),
      cadenceUnit: 'spm',
    };
  });
}

/** Steps per minute. */
export function runningLapCadence(lap: WorkoutLap, workout: Workout): number | null {
  // This average is taken as it is, without doubling.
  const measured = serverNumber(lap.running_metrics?.cadence?.avg);
  if (measured !== null) return measured;
  // The first field that isn't null or undefined is used, even if no number can be read from it.
  const cadence = serverNumber(lap.avg_cadence ?? lap.average_cadence ?? lap.cadence);
  const inSteps = (lap.cadence_unit ?? lap.cadenceUnit) === 'spm';
  if (cadence === null || inSteps || !countsStrides(workout)) return cadence;
  return stepsPerMinute(
    cadence,
    serverNumber(lap.avg_fractional_cadence ?? lap.fractional_cadence),
  );
}

const lapSeconds = (lap: WorkoutLap): number | null =>
  positiveNumber(lap.total_timer_time ?? lap.total_elapsed_time ?? lap.elapsed_time);

export function runningLapDistanceMeters(lap: WorkoutLap): number | null {
  // The lap's time goes along because a bare distance doesn't tell its unit: 1 in 300 s comes out
  // as 1000 m, while 62.5 stays 62.5.
  return (
    positiveNumber(lap.running_metrics?.distance_m) ??
    normalizeRangeDistanceToMeters(lap.total_distance ?? lap.distance, lapSeconds(lap))
  );
}

function paceOver(seconds: Value, metres: Value): string {
  const [time, distance] = [positiveNumber(seconds), positiveNumber(metres)];
  // A missing time or distance makes the whole term null, which is formatted as missing. 100 s
  // over 400 m give 250 s, or 4:10.
  return formatPaceSeconds(time && distance && (time * 1000) / distance);
}

/**
 * Relies on the formatters returning exactly this sign when they have no value.
 */
const firstPace = (...paces: string[]): string => paces.find((pace) => pace !== MISSING) ?? MISSING;

/**
 * A pace that was sent beats one from the speed in km/h, and time over distance comes last.
 */
export const runningLapPace = (lap: WorkoutLap): string =>
  firstPace(
    formatPaceSeconds(lap.running_metrics?.avg_pace_seconds_per_km),
    paceFromKmh(lap.avg_speed ?? lap.enhanced_avg_speed ?? lap.average_speed ?? lap.speed),
    paceOver(lapSeconds(lap), runningLapDistanceMeters(lap)),
  );

/** Time and distance both come from what was done, or both from the plan. */
export const workoutPace = (workout: Partial<WorkoutRecord>): string =>
  firstPace(
    formatPaceSeconds(workout.running_metrics?.avg_pace_seconds_per_km),
    paceOver(workout.total_time, workout.distance),
    paceOver(workout.total_time_planned, workout.distance_planned),
    paceFromKmh(workout.avg_speed),
  );

/** An intensity factor as a percentage with at most one decimal: 0.701 is "70.1%". */
export function formatIntensityPercent(factor: unknown): string {
  const value = serverNumber(factor);
  // Rounding to thousandths before dividing by 10 keeps one decimal: 0.8549 becomes 855, then
  // 85.5%.
  return value === null ? MISSING : `${Math.round(value * 1000) / 10}%`;
}
