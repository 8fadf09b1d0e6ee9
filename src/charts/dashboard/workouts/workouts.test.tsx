/*
 * Checks the figures and rows made from workout records, then runs `useChartWorkouts` in a small
 * component against a mocked request. The component hands out the hook's result after each render
 * and `openCharts` keeps the latest, so a test can press days and answer their requests in the
 * order it needs.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { WorkoutRecord } from '#/backend/types';
import type { PowerProfileBarPress } from '#/charts/render/power/ChartPowerProfileBars';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { useChartWorkouts } from './useChartWorkouts';
import { workoutFigures, workoutRow } from './workoutRow';

beforeAll(loadAllTexts);
beforeEach(() => setRuntimeLocale('en'));
// `openCharts` spies on the API anew in each test that calls it, so the spy is taken off here.
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

// In turn: a workout that was done, a plan, a plan with zeros written for its results, a completed
// workout whose load really is 0, and a plan with an outcome from the athlete. In the last one the
// outcome's 2400 seconds and load of 41 win over the planned 1800 and 30.
it.each<[Partial<WorkoutRecord>, object, boolean]>([
  [
    { total_time: 3600, tss_actual: 61.6, distance: 42_195, workout_day: '2025-03-20T07:00:00' },
    { date: '20 Mar 2025', duration: '01:00:00', load: '62 TSS', distance: '42.2 km' },
    true,
  ],
  [
    { total_time_planned: 1800, tss_planned: 30, distance_planned: 9000 },
    { date: '—', duration: '00:30:00', load: '30 TSS', distance: undefined },
    false,
  ],
  [
    {
      ...{ total_time: 0, tss_actual: 0, distance: 0 },
      ...{ total_time_planned: 1800, tss_planned: 30 },
    },
    { date: '—', duration: '00:30:00', load: '30 TSS', distance: undefined },
    false,
  ],
  [
    { tss_actual: 0, completed: 1 },
    { date: '—', duration: undefined, load: '0 TSS', distance: undefined },
    true,
  ],
  [
    {
      ...{ total_time_planned: 1800, tss_planned: 30, distance_planned: 9000 },
      athlete_outcome: {
        status: 'completed',
        load_method: 'rpe',
        duration_seconds: 2400,
        tss_actual: 41,
      },
    },
    { date: '—', duration: '00:40:00', load: '41 TSS', distance: undefined },
    true,
  ],
])('says of %j what is known', (workout, figures, done) => {
  expect(workoutFigures(workout)).toEqual(figures);
  // None of these records has a title, so the row takes 'x'.
  expect(workoutRow(workout, { figures: [], untitled: 'x' })).toMatchObject({ title: 'x', done });
});

type Answer = Awaited<ReturnType<typeof ApiService.getChartsSelectedDateEvents>>;

type ChartWorkouts = ReturnType<typeof useChartWorkouts>;

function Charts({ onDraw }: { onDraw: (charts: ChartWorkouts) => void }) {
  const charts = useChartWorkouts(3, () => null);
  // Without a dependency list this runs after each render. A test would otherwise go on calling
  // the functions of the first one.
  useEffect(() => onDraw(charts));
  return charts.sheets;
}

/** The charts of an athlete, which ask the server and wait. */
function openCharts() {
  // One function for each request, in the order of the calls. A request stays open until the test
  // calls its function, and `act` lets the sheet draw the answer before the test goes on.
  const answers: ((workouts: Partial<WorkoutRecord>[]) => Promise<void>)[] = [];
  vi.spyOn(ApiService, 'getChartsSelectedDateEvents').mockImplementation(
    () =>
      new Promise<Answer>((resolve) =>
        answers.push((workouts) =>
          act(async () => resolve({ data: { workouts } as Answer['data'] })),
        ),
      ),
  );
  let charts = {} as ChartWorkouts;
  render(<Charts onDraw={(drawn) => void (charts = drawn)} />);
  return {
    answers,
    // The promise of `openDate` isn't awaited: it settles after the answer, which the test gives
    // later, so waiting here would never end.
    press: (day: string) => act(async () => void charts.openDate(day)),
    pressPeak: (press: PowerProfileBarPress) => act(async () => charts.openPeak(press)),
  };
}

it('shows the day that was pressed last, whichever answer comes first', async () => {
  const { answers, press } = openCharts();
  await press('2025-03-17');
  await press('2025-03-18');
  // The second request is answered first, so the first one's answer arrives late and has to be
  // dropped.
  await answers[1]?.([{ title: 'Tuesday run' }]);
  await answers[0]?.([{ title: 'Monday ride' }]);
  expect(screen.getByText('Tuesday run')).toBeTruthy();
  expect(screen.queryByText('Monday ride')).toBeNull();
});

it('stays closed when the answer comes after that', async () => {
  const { answers, press } = openCharts();
  await press('2025-03-17');
  // Closed while the request is still open.
  fireEvent.click(screen.getByRole('button', { name: t('coachRoster.close') }));
  await answers[0]?.([{ title: 'Monday ride' }]);
  expect(screen.queryByText('Monday ride')).toBeNull();
});

it('lists everything, and counts what was done', async () => {
  const { answers, press } = openCharts();
  await press('2025-03-17');
  const rest = { title: 'No training', workout_type: { english_name: 'Day Off' } };
  const done = { total_time: 3600 };
  const plan = { title: 'Skipped', total_time_planned: 3600 };
  // Four records are listed, but just the two with a `total_time` count as recorded.
  await answers[0]?.([{ title: 'Ride', ...done }, rest, plan, { title: 'Run', ...done }]);
  expect(screen.getByText('Skipped')).toBeTruthy();
  expect(screen.getByText('2 recorded workouts')).toBeTruthy();
});

it('says of a record that no workout is known for it', async () => {
  const { pressPeak } = openCharts();
  // The press has no `workout_id`, which leads to the `missing` text of the peak.
  await pressPeak({ title: 'power5sec', power: 900, watts_per_kg: 12 } as PowerProfileBarPress);
  expect(screen.getByText(t('native.nc78f2fbe7471'))).toBeTruthy();
});
