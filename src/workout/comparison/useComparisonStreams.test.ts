/*
 * Checks useComparisonStreams against a mocked ApiService: what is shown while loads run, fail or
 * are repeated, and when segments go to the server. The mocked figures are worked out from the
 * workout's id, so an average power tells whose it is. compare renders the hook and lets its
 * requests settle; the change it returns renders again with another session or tick. Where a
 * request has to hang, a test swaps in one answer that waits for a promise it resolves later.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, type Mock, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { type ComparisonSession, defaultSession } from './session';
import { useComparisonStreams } from './useComparisonStreams';

const summary = (id: number) => ({
  id,
  userId: 3,
  title: `ride ${id}`,
  workout_day: '',
  total_time: null,
  distance: null,
  tss_actual: null,
});

let read: Mock<typeof ApiService.getWorkoutDay>;
let range: Mock<typeof ApiService.calculateSelectedRange>;

beforeEach(() => {
  // The power of each workout is a hundred times its number, on average ten less.
  read = vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async (id) => ({
    data: { workout: { id: Number(id), total_time: 99, np: Number(id) * 100 } },
  }));
  vi.spyOn(ApiService, 'getWorkoutDetails').mockImplementation(async (id) => ({
    data: { workoutDetails: { min_max_avg: { power: { avg: Number(id) * 100 - 10 } } } },
  }));
  // One point a second at a speed of 36, which makes 10 metres a second; the distances expected
  // below rest on this.
  vi.spyOn(ApiService, 'getWorkoutData').mockImplementation(async (id) => ({
    data: Array.from({ length: 100 }, (_, at) => ({
      timestamp: 1_760_000_000 + at,
      power: Number(id) * 100,
      speed: 36,
    })),
  }));
  // Only watched, with no answer of its own: a test that gets as far as this request must mock it.
  range = vi.spyOn(ApiService, 'calculateSelectedRange');
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

async function compare(session: Partial<ComparisonSession>, tick = 0) {
  const initialProps = { session: { ...defaultSession(), ...session }, tick };
  const hook = renderHook(
    (props: typeof initialProps) => useComparisonStreams(props.session, 3, props.tick),
    { initialProps },
  );
  await act(async () => undefined);
  // Merges into the session that compare was called with, not the latest one, so each change must
  // name all that differs from the start.
  const change = async (next: Partial<ComparisonSession>, at = tick) => {
    await act(async () =>
      hook.rerender({ session: { ...initialProps.session, ...next }, tick: at }),
    );
  };
  return { result: hook.result, change };
}

const [one, two, three] = [summary(1), summary(2), summary(3)];

it('never shows the figures of other workouts, also after a saved pair was opened', async () => {
  const { result, change } = await compare({ workoutA: one, workoutB: two }, 1);
  const powers = () => [result.current.metricsA, result.current.metricsB].map((m) => m.avgPower);
  expect(powers()).toEqual([90, 190]);
  let answer: () => void = () => undefined;
  const waiting = new Promise<void>((go) => (answer = go));
  // Workout 1 is kept from before, so the next read is the one for workout 3, and it alone waits.
  read.mockImplementationOnce(async () => {
    await waiting;
    return { data: { workout: { id: 3 } } };
  });
  await change({ workoutA: one, workoutB: three }, 2);
  expect(result.current.loading).toBe(true);
  // The 190 of workout 2 must be gone already, while the figure of workout 1 stays.
  expect(powers()).toEqual([90, undefined]);
  await act(async () => answer());
  expect(powers()).toEqual([90, 290]);
});

it('asks for a workout once, however often both change places', async () => {
  const { result, change } = await compare({ workoutA: one, workoutB: two });
  await change({ workoutA: two, workoutB: one });
  expect(result.current).toMatchObject({ loading: false, detailA: { id: 2 }, detailB: { id: 1 } });
  expect(read).toHaveBeenCalledTimes(2);
});

it('goes on with a load when the user asks for the comparison meanwhile', async () => {
  let answer: () => void = () => undefined;
  const waiting = new Promise<void>((go) => (answer = go));
  read.mockImplementationOnce(async () => {
    await waiting;
    return { data: { workout: { id: 1 } } };
  });
  const { result, change } = await compare({ workoutA: one, workoutB: two });
  // Only the tick changes, which must neither abort the running load nor begin a second one.
  await change({ workoutA: one, workoutB: two }, 1);
  await act(async () => answer());
  expect(result.current).toMatchObject({ loading: false, detailA: { id: 1 }, detailB: { id: 2 } });
  expect(read).toHaveBeenCalledTimes(2);
});

it('shows one workout while the other one fails, and tries that again', async () => {
  read.mockRejectedValueOnce(new Error('busy'));
  const { result } = await compare({ workoutA: one, workoutB: two });
  expect(result.current).toMatchObject({ detailA: null, detailB: { id: 2 }, loading: false });
  expect(result.current.error).toBeTruthy();
  await act(async () => result.current.retry());
  expect(result.current).toMatchObject({ detailA: { id: 1 }, error: null });
  // Two reads at first and one for the retry, which leaves workout 2 alone.
  expect(read).toHaveBeenCalledTimes(3);
});

it('has the server reckon segments when the user wants it, and does without it', async () => {
  const segments: Partial<ComparisonSession> = {
    mode: 'one-workout-segments',
    viewMode: 'segments',
    workoutA: one,
    workoutB: one,
    segmentA: { startSec: 10, endSec: 20 },
    segmentB: { startSec: 40, endSec: 70 },
  };
  range.mockImplementation(async (_id, _user, start) => {
    // Segment A starts 10 seconds after the first timestamp; the request for segment B, from
    // second 40, fails.
    if (start !== 1_760_000_010) throw new Error('busy');
    return { data: { calculation: { np: 111, distance: 0.1 } } };
  });
  const { result, change } = await compare(segments);
  // With tick 0 the user hasn't asked yet, so the figures come from the points on the phone.
  expect(range).not.toHaveBeenCalled();
  expect(result.current.metricsA).toMatchObject({ durationSec: 10, distanceM: 100, avgPower: 100 });
  await change(segments, 1);
  expect(range).toHaveBeenCalledTimes(2);
  expect(result.current.metricsA).toMatchObject({ durationSec: 10, distanceM: 100, np: 111 });
  // The failed request leaves what the points give: 30 seconds at 10 metres each.
  expect(result.current.metricsB).toMatchObject({ durationSec: 30, distanceM: 300 });
  // Seconds 40 to 70, with both ends.
  expect(result.current.streamB).toHaveLength(31);
});
