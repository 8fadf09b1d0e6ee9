import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { RangeCalculation, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { sampledWorkout } from '../samples/sampledWorkout';
import { type AnalysisSelection, selectSamples } from '../selection';
import { performanceFields, type StatGuideKey } from './performanceFields';
import { selectionFigures } from './selectionFigures';
import { useSelectionFigures } from './useSelectionFigures';
import { WorkoutMapBottomSheet } from './WorkoutMapBottomSheet';

beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const START = 1_700_000_000;
const RUN: WorkoutRecord = { id: 1, fit_sport: 1 };
const RIDE: WorkoutRecord = { id: 2, fit_sport: 2 };

/** The end of a ride, which goes so many metres in so many seconds. */
const stretch = (seconds: number, metres: number, stamped = true): AnalysisSelection => {
  const before = 600;
  const samples = sampledWorkout(
    Array.from({ length: before + seconds + 1 }, (_, at) => ({
      elapsed_time: at,
      ...(stamped && { timestamp: START - before + at }),
      power: 100,
      heart_rate: 140,
      distance: at < before ? at * 8 : 4800 + ((at - before) / seconds) * metres,
    })),
    RIDE,
  );
  return selectSamples(samples, { start: before, end: before + seconds }) as AnalysisSelection;
};

test.each<[string, AnalysisSelection, RangeCalculation, number]>([
  ['a rest with some drift', stretch(300, 35), { distance: 35 }, 35],
  ['a rest that the server knows nothing of', stretch(300, 35), {}, 35],
  ['kilometres', stretch(300, 2480), { distance: 2.5 }, 2500],
  ['a short way in kilometres', stretch(60, 20), { distance: 0.05 }, 50],
])('a distance stays in metres: %s', (_, selection, calculation, metres) => {
  expect(selectionFigures(selection, calculation).distance).toBe(metres);
});

it('says that a lap lasts as long as its row does, without the stops', () => {
  const sourceItem = { lap: 1, total_elapsed_time: 420, total_timer_time: 300 };
  expect(selectionFigures({ ...stretch(420, 1000), sourceItem }).total_time).toBe(300);
});

it('takes only those figures of the server that have a value', () => {
  const figures = selectionFigures(stretch(60, 400), {
    work: null,
    vi: 1.04,
    min_max_avg: { power: { min: null, avg: null, max: null }, heart_rate: { avg: 150 } },
  });
  expect(figures).toMatchObject({ work: 6, vi: 1.04 });
  expect(figures.min_max_avg).toMatchObject({ power: { avg: 100 }, heart_rate: { avg: 150 } });
});

test.each<[StatGuideKey, object, string]>([
  ['variability', { vi: 0.96 }, '0.96'],
  ['variability', { vi: 1.04 }, '1.04'],
  ['work', { work: '12.345' }, '12.3 kJ'],
  ['balance', { left_balance: 52.4 }, '52 - 48'],
  ['balance', {}, '—'],
  ['ascent', { elevationGainLost: { gain: 0 }, total_ascent: 80 }, '0 m'],
  ['if', { if_actual: 0.701 }, '70.1%'],
])('%s of %o reads %s', (key, source, text) => {
  expect(performanceFields[key].value(source)).toBe(text);
});

function Figures({ workout, selection }: { workout: WorkoutRecord; selection: AnalysisSelection }) {
  return (
    <WorkoutMapBottomSheet workout={workout} {...useSelectionFigures(workout.id, 7, selection)} />
  );
}

const summary = () => screen.queryByTestId('workout-selected-range-summary')?.textContent;

it('asks the server for the newest selection alone, and drops what comes late', async () => {
  const answers: ((calculation: RangeCalculation) => void)[] = [];
  const ask = vi.spyOn(ApiService, 'getSelectedRange').mockImplementation(
    () =>
      new Promise((resolve) => {
        answers.push((calculation) => resolve({ data: { calculation } }));
      }),
  );
  const [first, dragged, last] = [stretch(60, 400), stretch(70, 400), stretch(80, 400)];
  const { rerender } = render(<Figures workout={RIDE} selection={first} />);
  const select = (selection: AnalysisSelection, ms: number) => {
    rerender(<Figures workout={RIDE} selection={selection} />);
    return act(async () => vi.advanceTimersByTimeAsync(ms));
  };
  await select(first, 500);
  await select(dragged, 100);
  await select(last, 500);
  expect(ask.mock.calls.map(([, , , end]) => end)).toEqual([START + 60, START + 80]);
  expect(summary()).toBeUndefined();
  await act(async () => answers[0]?.({ tss: 11 }));
  expect(summary()).toBeUndefined();
  await act(async () => answers[1]?.({ tss: 22 }));
  expect(summary()).toContain('22');
});

it('keeps the figures of the phone where the server fails, or the samples have no clock', async () => {
  const ask = vi.spyOn(ApiService, 'getSelectedRange').mockRejectedValue(new Error('no line'));
  render(<Figures workout={RIDE} selection={stretch(60, 400, false)} />);
  await act(async () => vi.advanceTimersByTimeAsync(500));
  expect(ask).not.toHaveBeenCalled();
  expect(summary()).toContain('400 m');
  cleanup();
  render(<Figures workout={RIDE} selection={stretch(60, 400)} />);
  await act(async () => vi.advanceTimersByTimeAsync(500));
  expect(ask).toHaveBeenCalledOnce();
  expect(summary()).toContain('00:01:00');
});

it('shows the load of a run by its pace only, and its cadence in steps', () => {
  const figures = {
    ...selectionFigures(stretch(60, 200)),
    tss: 50,
    running_metrics: { cadence: { avg: 176 } },
    min_max_avg: { cadence: { avg: 88 } },
  };
  render(<WorkoutMapBottomSheet workout={RUN} highlight={figures} />);
  expect(summary()).toContain('—');
  expect(screen.getByText('176')).toBeTruthy();
  expect(screen.queryByText('88')).toBeNull();
});

it('explains a figure, and closes the figures with their workout', () => {
  const { rerender } = render(<WorkoutMapBottomSheet workout={{ ...RIDE, vi: 1.02 }} />);
  fireEvent.click(screen.getByTestId('workout-performance-toggle'));
  fireEvent.click(screen.getByTestId('workout-metric-variability'));
  expect(screen.getByText(t('performanceGuide.metrics.variability.description'))).toBeTruthy();
  rerender(<WorkoutMapBottomSheet workout={RUN} />);
  expect(screen.queryByTestId('workout-metric-vam')).toBeNull();
});
