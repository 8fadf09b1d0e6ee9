/*
 * Pins down how the figures of a comparison are read and written. The table feeds one field at a
 * time through computeComparisonDeltas, and the other tests run raw calculations through
 * apiRangeToMetrics first, to show which figures may stand in for which.
 */
import { expect, it, test } from 'vitest';
import {
  apiRangeToMetrics,
  type ComparisonMetrics,
  computeComparisonDeltas,
  extractSelectedRangeCalculation,
} from './deltas';

// The rows sit on the edges of rounding: 99,999 m is still below the limit for one decimal and so
// reads 100.00 km, 140 less 145.5 is -5.5 and goes up to -5, and -0.4 W loses its sign.
test.each<[ComparisonMetrics, ComparisonMetrics, value: string, delta: string]>([
  [{ durationSec: 3725 }, { durationSec: 3786 }, '1:02:05', '-0:01:01'],
  [{ distanceM: 99_999 }, { distanceM: 99_999 }, '100.00 km', '+0.00 km'],
  [{ distanceM: 150_000 }, { distanceM: 20_000 }, '150.0 km', '+130.0 km'],
  [{ avgPower: 210 }, { avgPower: 198 }, '210', '+12 W'],
  [{ np: 200 }, { np: 200.4 }, '200', '0 W'],
  [{ avgHr: 140 }, { avgHr: 145.5 }, '140', '-5 bpm'],
  [{ elevationGain: 1033 }, { elevationGain: 3099 }, '1,033', '-2,066 m'],
  [{ vi: 1.1 }, { vi: 1.104 }, '1.10', '-0.00'],
  [{ avgSpeed: 31.25 }, { avgSpeed: 30 }, '31.3', '+1.3 km/h'],
  [{ avgSteps: 172 }, { avgSteps: 168 }, '172', '+4 spm'],
  [{ tss: null }, { tss: 50 }, '—', '—'],
  [{ maxHr: 180 }, { maxHr: Number.NaN }, '180', '—'],
])('%o against %o', (a, b, value, delta) => {
  // One known field must give one row, as those unknown on both sides are left out.
  const [row, ...more] = computeComparisonDeltas(a, b);
  expect(more).toEqual([]);
  expect([row?.valueAFormatted, row?.deltaFormatted]).toEqual([value, delta]);
});

it('takes nothing but measured power for the average', () => {
  const calculation = { np: 240, tss_actual: '31', vi: '' } as object;
  // Text holding a number is read as one, while empty text is nothing.
  const metrics = apiRangeToMetrics(extractSelectedRangeCalculation({ data: { calculation } }));
  expect(metrics).toMatchObject({ np: 240, avgPower: null, tss: 31, vi: null });
});

it('sets no steps of a runner against the turns of a rider', () => {
  const cadence = { avg: 85 };
  const run = apiRangeToMetrics({
    min_max_avg: { cadence },
    running_metrics: { cadence: { avg: 170 } },
  });
  const ride = apiRangeToMetrics({ min_max_avg: { cadence } });
  expect(computeComparisonDeltas(run, ride)).toMatchObject([
    { key: 'avg_cadence', valueA: null, valueB: 85, deltaFormatted: '—' },
    { key: 'avg_steps', valueA: 170, valueB: null, deltaFormatted: '—' },
  ]);
});
