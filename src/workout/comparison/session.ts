/*
 * Holds the shape of a comparison session and the ways to start one: empty, from a prefill, or
 * from saved data of unknown shape. The table of metrics is both the list of what can be drawn and
 * the check of a saved metric. When saved data is read, a field that can't be used becomes its
 * default or null and the other fields stay. In 'one-workout-segments' both slots stand for the
 * same workout, and readSession restores this by filling B from A.
 */
import { isRecord, textOf } from '#/backend/api/readers';
import type { WorkoutTypeRef } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import type { StreamMetric } from '#/workout-model/streams/points';
import type { SeriesKey } from '../analysis/chart/series';

/** In every view of a comparison. */
export const COMPARISON_COLORS = { a: '#4A90D9', b: '#7C3AED' } as const;

interface MetricTab {
  id: ComparisonMetric;
  /** The key of its name. */
  label: TextKey;
  /** Where the samples have it. */
  field: StreamMetric;
  /** As which its values are written. */
  series: SeriesKey;
}

export type ComparisonMetric = 'power' | 'heart_rate' | 'cadence' | 'speed' | 'altitude';

/** What can be drawn of two workouts. */
export const METRIC_TABS: readonly MetricTab[] = [
  { id: 'power', label: 'native.n191408bbdf45', field: 'power', series: 'power' },
  { id: 'heart_rate', label: 'native.na85ad6426b58', field: 'heartRate', series: 'hr' },
  { id: 'cadence', label: 'native.nc825d7aadabe', field: 'cadence', series: 'cadence' },
  { id: 'speed', label: 'native.n0a1352219dd5', field: 'speed', series: 'speed' },
  { id: 'altitude', label: 'native.ne6a9fbd3772e', field: 'altitude', series: 'elevation' },
];

/**
 * The cast holds because METRIC_TABS has a row for each of the five metrics; one added to the type
 * without a row would compile and give undefined here.
 */
export const metricTab = (metric: ComparisonMetric): MetricTab =>
  METRIC_TABS.find(({ id }) => id === metric) as MetricTab;

export type ComparisonAlignment = 'time' | 'distance';
export type ComparisonMode = 'two-workouts' | 'one-workout-segments';

/** Seconds of the workout, both ends included. */
export interface ComparisonSegment {
  startSec: number;
  endSec: number;
}

/** The workout in a slot. */
export interface ComparisonWorkoutSummary {
  id: number;
  /** Whose workout it is; 0 where a saved comparison doesn't say. */
  userId: number;
  title: string;
  /**
   * A day as text such as '2026-03-01', whose alphabetical order is that of time; newestFirst
   * compares it that way.
   */
  workout_day: string;
  /** Seconds. */
  total_time: number | null;
  /** Metres. */
  distance: number | null;
  tss_actual: number | null;
  np?: number | null;
  workout_type?: WorkoutTypeRef | null;
}

/** All that is chosen in a comparison. */
export interface ComparisonSession {
  mode: ComparisonMode;
  /**
   * Segments count only while this is 'segments'; under 'full' they stay in the session but
   * comparedSides leaves them out.
   */
  viewMode: 'full' | 'segments';
  metric: ComparisonMetric;
  alignment: ComparisonAlignment;
  workoutA: ComparisonWorkoutSummary | null;
  workoutB: ComparisonWorkoutSummary | null;
  segmentA: ComparisonSegment | null;
  segmentB: ComparisonSegment | null;
}

/** What a comparison is opened with. */
export interface ComparisonPrefill {
  mode?: ComparisonMode;
  segmentA?: ComparisonSegment | null;
  segmentB?: ComparisonSegment | null;
}

export const defaultSession = (): ComparisonSession => ({
  mode: 'two-workouts',
  viewMode: 'full',
  metric: 'power',
  alignment: 'time',
  workoutA: null,
  workoutB: null,
  segmentA: null,
  segmentB: null,
});

export function sessionFromPrefill(prefill: ComparisonPrefill | null): ComparisonSession {
  const { mode = 'two-workouts', segmentA = null, segmentB = null } = prefill ?? {};
  // The mode or segment A switches the view; segment B alone leaves it at 'full'.
  const inSegments = mode === 'one-workout-segments' || segmentA !== null;
  return {
    ...defaultSession(),
    mode,
    segmentA,
    segmentB,
    viewMode: inSegments ? 'segments' : 'full',
  };
}

function readWorkout(value: unknown): ComparisonWorkoutSummary | null {
  if (!isRecord(value)) return null;
  // A workout is loaded by its id, so without a positive one the whole summary is dropped, while
  // other missing fields become 0, empty text or null.
  const id = positiveNumber(value.id);
  if (id === null) return null;
  return {
    id,
    userId: positiveNumber(value.userId) ?? 0,
    title: textOf(value.title),
    workout_day: textOf(value.workout_day),
    total_time: serverNumber(value.total_time),
    distance: serverNumber(value.distance),
    tss_actual: serverNumber(value.tss_actual),
    np: serverNumber(value.np),
    workout_type: isRecord(value.workout_type) ? (value.workout_type as WorkoutTypeRef) : null,
  };
}

function readSegment(value: unknown): ComparisonSegment | null {
  const { startSec, endSec } = isRecord(value) ? value : {};
  const [start, end] = [serverNumber(startSec), serverNumber(endSec)];
  // Start and end may be equal, as both are included: 60 to 60 is kept, 9 to 3 gives null.
  return start === null || end === null || end < start ? null : { startSec: start, endSec: end };
}

/** A comparison as it can be drawn, whatever was saved of it. */
export function readSession(
  saved: Partial<Record<keyof ComparisonSession, unknown>>,
): ComparisonSession {
  // Settled first, since it decides whether slot B is read from the saved workout B or from A.
  const mode = saved.mode === 'one-workout-segments' ? saved.mode : 'two-workouts';
  return {
    mode,
    viewMode: saved.viewMode === 'segments' ? saved.viewMode : 'full',
    metric: METRIC_TABS.find(({ id }) => id === saved.metric)?.id ?? 'power',
    alignment: saved.alignment === 'distance' ? saved.alignment : 'time',
    workoutA: readWorkout(saved.workoutA),
    workoutB: readWorkout(mode === 'one-workout-segments' ? saved.workoutA : saved.workoutB),
    segmentA: readSegment(saved.segmentA),
    segmentB: readSegment(saved.segmentB),
  };
}
