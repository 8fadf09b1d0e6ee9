import { recordsOf } from '#/backend/api/readers';
import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { isRunningWorkout } from '#/workout-model/running';
import type { ComparisonRow } from './kit/ComparisonTable';
import type { StatsRow } from './kit/StatsTable';
import { buildComparisonRows } from './metrics/comparisonRows';
import { buildWorkoutStatsRows } from './metrics/statsRows';

export type InsightKey = 'stats' | 'comparison' | 'laps';

interface Insights {
  /** Those that have something to show, in their order. */
  keys: InsightKey[];
  comparison: ComparisonRow[];
  stats: StatsRow[];
  laps: WorkoutLap[];
  /** The run's own metrics take the place of the sensors' table. */
  isRun: boolean;
}

const asShown = <Value extends string | number | null | undefined>(value: Value) =>
  value == null ? null : workoutDigits(value);

/** What a workout lets the athlete look into. */
export function workoutInsights(workout: WorkoutRecord): Insights {
  const comparison = buildComparisonRows(workout).map((row) => ({
    ...row,
    label: workoutMetricLabel(row.label),
    planned: asShown(row.planned),
    done: asShown(row.done),
  }));
  const stats = buildWorkoutStatsRows(workout).map((row) => ({
    ...row,
    min: asShown(row.min),
    avg: asShown(row.avg),
    max: asShown(row.max),
  }));
  const laps = recordsOf(workout.details?.lap_data);
  const isRun = isRunningWorkout(workout) && Boolean(workout.running_metrics);
  const keys: InsightKey[] = [];
  if (stats.length > 0 || isRun) keys.push('stats');
  if (comparison.length > 0) keys.push('comparison');
  if (laps.length > 0) keys.push('laps');
  return { keys, comparison, stats, laps, isRun };
}
