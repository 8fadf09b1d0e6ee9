import type { StreamRaw, WorkoutRecord } from '#/backend/types';
import { isRunningWorkout, runningDisplayStream } from '#/workout-model/running';
import { parseStreamData } from '#/workout-model/streams/parse';
import { isInSteps, type StreamPoint } from '#/workout-model/streams/points';
import { streamBreakSeconds } from '#/workout-model/streams/smoothing';
import {
  normalizeWorkoutStreamTimeline,
  resolveChartTimeBase,
} from '#/workout-model/streams/timeAxis';
import type { LatLng } from '../map/mapPlaces';

/** A workout's samples as everything reads them that shows or measures them. */
export interface SampledWorkout {
  /** From 0 to the total time, with a runner's cadence in steps. */
  points: StreamPoint[];
  /** Seconds; 0 when nobody knows. */
  totalTime: number;
  /** The length of an axis that holds the whole workout. */
  timeBase: number;
  /** Two samples further apart than these seconds don't belong together. */
  breakSeconds: number;
  running: boolean;
  /** Whether the cadence counts steps. */
  inSteps: boolean;
  /** The way that was recorded. */
  route: readonly LatLng[];
}

type Workout = Partial<WorkoutRecord> | null | undefined;

function readSamples(raw: StreamRaw, workout: Workout): SampledWorkout {
  const display = runningDisplayStream(parseStreamData(raw), workout);
  const known = Number(workout?.total_time);
  const last = display.at(-1)?.timeSeconds ?? 0;
  const totalTime = known > 0 && Number.isFinite(known) ? known : Math.max(0, last);
  const points = normalizeWorkoutStreamTimeline(display, totalTime);
  return {
    points,
    totalTime,
    timeBase: resolveChartTimeBase(totalTime, points.at(-1)?.timeSeconds),
    breakSeconds: streamBreakSeconds(points),
    running: isRunningWorkout(workout),
    inSteps: isInSteps(points),
    route: placesWithin(points, 0, points.length - 1),
  };
}

/** Where a sample was taken; nothing when the device didn't know. */
export function placeOf(point: StreamPoint | undefined): LatLng | undefined {
  const { positionLat = null, positionLong = null } = point ?? {};
  return positionLat === null || positionLong === null ? undefined : [positionLat, positionLong];
}

/** The way between two samples, both included. */
export function placesWithin(points: readonly StreamPoint[], from: number, to: number): LatLng[] {
  const places: LatLng[] = [];
  for (let at = Math.max(0, from); at <= to && at < points.length; at += 1) {
    const place = placeOf(points[at]);
    if (place) places.push(place);
  }
  return places;
}

const read = new WeakMap<StreamRaw, Map<string, SampledWorkout>>();

/**
 * The samples of an answer, made once for everybody who shows them: the same answer and workout give
 * the same object.
 */
export function sampledWorkout(raw: StreamRaw, workout?: Workout): SampledWorkout {
  const about = JSON.stringify([
    workout?.total_time,
    workout?.fit_sport,
    workout?.workout_type,
    workout?.workout_type_id,
    workout?.source,
    workout?.running_metrics?.raw_cadence_unit,
  ]);
  const known = read.get(raw) ?? new Map<string, SampledWorkout>();
  read.set(raw, known);
  const samples = known.get(about) ?? readSamples(raw, workout);
  known.set(about, samples);
  return samples;
}
