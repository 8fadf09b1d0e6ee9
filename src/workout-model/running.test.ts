/*
 * Checks the figures shown for runs: clock times, paces, intensity, cadence and lap distances, and
 * which workouts count as runs at all. Many rows hold values that contradict each other or are
 * partly absent, to fix which source wins.
 */
import { expect, test } from 'vitest';
import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { SecToHMS } from './clock';
import { formatPaceSeconds, paceFromKmh } from './pace';
import {
  formatIntensityPercent,
  isRunningWorkout,
  runningDisplayStream,
  runningLapCadence,
  runningLapDistanceMeters,
  runningLapPace,
  workoutPace,
} from './running';
import { stream } from './streams/streams.fixture';

/**
 * A run from a device source, so its cadence is taken as strides.
 */
const run = { fit_sport: 1, source: 'garmin_fit' };

// The clock cuts fractions off where a pace rounds them, and hours may pass 99.
test.each([
  [0, '00:00:00'],
  [3599.99, '00:59:59'],
  [3661, '01:01:01'],
  [360_000, '100:00:00'],
  [Number.NaN, '—'],
])('%s s on the clock are %s', (seconds, text) => {
  expect(SecToHMS(seconds)).toBe(text);
});

// Paces have no hours: 3600 s is 60:00. At 3.6 km/h a kilometre takes 1000 s, which is 16:40.
test.each([
  [formatPaceSeconds(299.5), '5:00'],
  [formatPaceSeconds(59.6), '1:00'],
  [formatPaceSeconds(3600), '60:00'],
  [formatPaceSeconds(-5), '—'],
  [formatPaceSeconds('x'), '—'],
  [paceFromKmh(3.6), '16:40'],
  [paceFromKmh(0), '—'],
  [formatIntensityPercent(0.701), '70.1%'],
  [formatIntensityPercent('0.85'), '85%'],
  [formatIntensityPercent(true), '—'],
  [formatIntensityPercent(' '), '—'],
])('a figure reads %s', (text, expected) => {
  expect(text).toBe(expected);
});

// A positive sport from the file decides alone, even against the type; 0 counts as none and leaves
// it to the type.
test.each<[Partial<WorkoutRecord>, boolean]>([
  [{ fit_sport: 2, workout_type: { id: 1 } }, false],
  [{ fit_sport: 0, workout_type: { id: '1' } }, true],
  [{ workout_type: { name: 'Trail_Run' } }, true],
  [{ workout_type: { english_name: 'road-running' } }, true],
  [{ workout_type: { name: 'Treadmill Run' } }, false],
  [{ workout_type: { id: 1, english_name: 'Walk' } }, true],
  [{ workout_type: { english_name: 'Custom', name: 'دو' } }, true],
])('%j is a run: %s', (workout, running) => {
  expect(isRunningWorkout(workout)).toBe(running);
});

// (85 + 0.5) × 2 is 171. The second pass must change nothing, and a stream that needs no change
// comes back as the same array.
test('a device’s strides become steps, once', () => {
  const points = stream({ cadence: 85, fractionalCadence: 0.5 }, { cadence: null });
  const shown = runningDisplayStream(points, run);
  expect(shown.map(({ cadence }) => cadence)).toEqual([171, null]);
  expect(runningDisplayStream(shown, run)).toEqual(shown);
  expect(runningDisplayStream(points, { ...run, source: 'manual' })).toBe(points);
  expect(runningLapCadence({ avg_cadence: 85, fractional_cadence: 0.5 }, run)).toBe(171);
  expect(runningLapCadence({ cadence: 170, cadence_unit: 'spm' }, run)).toBe(170);
});

// A distance of 1 in 300 s is read as a kilometre, 62.5 as metres. In the third row the speed wins
// with 5:00; time over distance would give 4:10.
test.each<[WorkoutLap, number | null, string]>([
  [{ total_distance: 1, total_timer_time: 300 }, 1000, '5:00'],
  [{ total_distance: 62.5, total_timer_time: 300 }, 62.5, '80:00'],
  [{ distance: 400, total_elapsed_time: '100', avg_speed: 12 }, 400, '5:00'],
  [{ running_metrics: { distance_m: 999, avg_pace_seconds_per_km: 240 } }, 999, '4:00'],
  [{}, null, '—'],
])('the lap %j has %s m at %s', (lap, metres, pace) => {
  expect(runningLapDistanceMeters(lap)).toBe(metres);
  expect(runningLapPace(lap)).toBe(pace);
});

// The 1800 s done must not be set against the planned 10 km, which would give 3:00.
test.each<[string, Partial<WorkoutRecord>, string]>([
  ['planned', { total_time_planned: 3000, distance_planned: 10_000 }, '5:00'],
  [
    'done without a distance',
    { total_time: 1800, total_time_planned: 3000, distance_planned: 10_000 },
    '5:00',
  ],
  ['known by its speed', { total_time: 1800, avg_speed: '12' }, '5:00'],
  ['unknown', {}, '—'],
])('the pace of a workout: %s', (_, workout, pace) => {
  expect(workoutPace(workout)).toBe(pace);
});
