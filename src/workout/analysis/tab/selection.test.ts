import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LAPS_TAB } from '../rows/types';
import { sampledWorkout } from '../samples/sampledWorkout';
import { useAnalysisSelection } from './useAnalysisSelection';

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const recorded = (seconds: number) =>
  sampledWorkout(Array.from({ length: seconds }, (_, at) => ({ elapsed_time: at, power: 100 })));

function show(autoZoom: boolean) {
  const scrolling = { toTop: vi.fn(), toChart: vi.fn() };
  const first = recorded(600);
  const { result, rerender } = renderHook(
    ({ samples }) => useAnalysisSelection(samples, autoZoom, scrolling),
    { initialProps: { samples: first } },
  );
  const wait = () => act(async () => vi.advanceTimersByTime(500));
  return { choice: () => result.current, receive: rerender, first, wait, ...scrolling };
}

it('forgets a stretch when other samples come, and keeps it with the same', () => {
  const { choice, receive, first } = show(false);
  act(() => choice().selectChartRange({ start: 300, end: 100 }));
  receive({ samples: first });
  expect(choice().selection).toMatchObject({ start: 100, end: 300 });
  receive({ samples: recorded(200) });
  expect(choice().selection).toBeNull();
});

it('zooms once to each stretch, and scrolls once for it', async () => {
  const { choice, wait, toTop, toChart } = show(true);
  const lap = { row: { lap: 0 }, range: { startIdx: 0, endIdx: 99 } };
  act(() => choice().selectDataRow(lap, LAPS_TAB));
  await wait();
  expect(choice()).toMatchObject({ focusToken: 1, statsRequest: 1 });
  expect([toTop, toChart].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);

  act(() => choice().selectChartRange({ start: 100, end: 200 }));
  await wait();
  act(() => choice().selectChartRange({ start: 100, end: 200 }));
  await wait();
  expect(choice()).toMatchObject({ focusToken: 2, statsRequest: 3 });
  expect([toTop, toChart].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);

  act(() => choice().clearAnalysisSelection());
  // Back to the whole way.
  expect(choice().focusToken).toBe(3);
  act(() => choice().selectChartRange({ start: 100, end: 200 }));
  await wait();
  expect(choice().focusToken).toBe(4);
});
