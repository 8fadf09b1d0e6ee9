import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { PowerCurvePoint, WorkoutRecord } from '#/backend/types';
import { useWorkoutPdcChart } from './useWorkoutPdcChart';

const minute = (value: number) => ({ minute: { interval: 60, value, label: '1min' } });

const workout = (id: number, peaks: object, more: Partial<WorkoutRecord> = {}): WorkoutRecord => ({
  id,
  workout_day: '2024-03-20 08:00:00',
  workout_type: { id: 2 },
  details: { peaks: { ...peaks } },
  ...more,
});

type Query = Record<string, unknown>;

async function show(first: WorkoutRecord) {
  const answers: ((value: number) => Promise<void>)[] = [];
  const ask = vi.spyOn(ApiService, 'getPowerDurationCurve').mockImplementation(
    () =>
      new Promise((resolve) => {
        const curve: PowerCurvePoint[] = [{ key: 'a', interval: 60, label: '1', value: 0 }];
        answers.push((value) =>
          act(async () => resolve({ data: { curve: curve.map((each) => ({ ...each, value })) } })),
        );
      }),
  );
  const { result, rerender } = renderHook(useWorkoutPdcChart, {
    initialProps: { workout: first, userId: 7 },
  });
  return {
    chart: () => result.current,
    change: (next: WorkoutRecord) => act(async () => rerender({ workout: next, userId: 7 })),
    answers,
    queries: () => ask.mock.calls.map(([, query]) => query as Query),
  };
}

it('shows what there is, and what was chosen for the workout alone', async () => {
  const ride = workout(1, { cd_peak: minute(90), hr_peak: minute(170) });
  const { chart, change } = await show(ride);
  expect(chart().availablePeakTypes).toEqual(['hr_peak', 'cd_peak']);
  expect(chart().pdcPeakType).toBe('hr_peak');
  act(() => chart().setPdcPeakType('cd_peak'));
  await change(workout(2, { pw_peak: minute(300), cd_peak: minute(90) }));
  expect(chart().pdcPeakType).toBe('pw_peak');
  await change(ride);
  expect(chart().pdcPeakType).toBe('cd_peak');
});

it('asks again only for another curve, and drops the answer to the one before', async () => {
  const peaks = { pw_peak: minute(300), hr_peak: minute(170) };
  const { chart, change, answers, queries } = await show(workout(1, peaks));
  // A flat stretch has no metres climbed: fewer kinds of peaks, but the same question.
  await change(workout(1, { pw_peak: minute(250) }));
  await change(workout(1, peaks));
  expect(queries()).toEqual([
    {
      start_date: '2023-12-21',
      end_date: '2024-03-20',
      peak_type: 'pw_peak',
      exclude_workout_id: 1,
    },
  ]);
  act(() => chart().setPdcPeakType('hr_peak'));
  await answers[0]?.(999);
  expect(chart()).toMatchObject({ compareCurve: [], pdcLoading: true });
  await answers[1]?.(180);
  expect(chart().compareCurve.map(({ value }) => value)).toEqual([180]);
});

it("counts a runner's steps in both curves, and compares them with runs only", async () => {
  const run = workout(1, { cd_peak: minute(85) }, { fit_sport: 1, workout_type: { id: 1 } });
  const { chart, answers, queries } = await show(run);
  expect(queries()[0]).toMatchObject({ peak_type: 'cd_peak', workout_type_id: 1 });
  await answers[0]?.(88);
  const { currentPdcCurve, compareCurve } = chart();
  expect([...currentPdcCurve, ...compareCurve].map(({ value }) => value)).toEqual([170, 176]);
});

it('compares the pace of a run with no ride', async () => {
  const run = workout(1, { sd_peak: minute(12) }, { fit_sport: 1, workout_type: { id: 1 } });
  const { queries } = await show(run);
  expect(queries()[0]).toMatchObject({ peak_type: 'sd_peak', workout_type_id: 1 });
});
