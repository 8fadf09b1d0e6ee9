/*
 * Checks the figures of a selection on short made-up streams whose sums can be done by hand, among
 * them reversed bounds, a zero heart rate, a long gap and a run with and without metrics from the
 * server.
 */
import { expect, test } from 'vitest';
import { computeRangeStats } from '#/workout-model/streams/ranges';
import { streamOf } from '#/workout-model/streams/streams.fixture';
import { runningSelectionMetrics, workoutSelectionStats } from './selectionStats';

test('a selection has its time, its work and the range of each value', () => {
  // The zero pulse drops out, so the mean stays 140. Only 0 W and 100 W are held until a next
  // sample: 100 J, or 0.1 kJ.
  const points = streamOf(3, (i) => ({ power: i * 100, heartRate: i === 1 ? 0 : 140 }));
  expect(workoutSelectionStats(points, 2, 0)).toMatchObject({
    total_time: 2,
    work: 0.1,
    min_max_avg: {
      power: { min: 0, avg: 100, max: 200 },
      heart_rate: { min: 140, avg: 140, max: 140 },
      speed: undefined,
    },
  });
  expect(workoutSelectionStats(points, 1, 1)).toMatchObject({ total_time: 0, work: undefined });
});

test('a stop for which the watch sent nothing is no work, but time', () => {
  // Samples 749 and 750 lie 601 seconds apart. The other 1498 steps give 1498 × 250 = 374,500 J.
  const points = streamOf(1500, (i) => ({ timeSeconds: i < 750 ? i : i + 600, power: 250 }));
  const { work, total_time } = workoutSelectionStats(points, 0, 1499);
  expect(work).toBeCloseTo(374.5);
  expect(total_time).toBe(2099);
});

test('a run tells its pace by itself until the server has more', () => {
  const points = streamOf(60, () => ({ speed: 12, cadence: 176, cadenceUnit: 'spm' }));
  const stats = computeRangeStats(points, 0, 59);
  expect(runningSelectionMetrics({}, stats, true)).toMatchObject({
    avg_pace_seconds_per_km: 300,
    cadence: { avg: 176 },
  });
  const sent = { running_metrics: { rtss: 12 }, total_ascent: 30 };
  expect(runningSelectionMetrics(sent, stats, true)).toMatchObject({ rtss: 12, ascent_m: 30 });
});
