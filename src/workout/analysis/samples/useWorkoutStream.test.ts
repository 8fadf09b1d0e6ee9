/*
 * Runs the hook against a fake clock and two spied calls, one for the server's answer and one for
 * the copy in memory. The tests decide when and how each call answers, then compare what the hook
 * shows before and after. They cover the age of samples, a copy that is read again, a change of
 * workout, a reload and the end of the session.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, type Mock, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { clearAuthSession } from '#/backend/session/authSession';
import type { StreamRaw } from '#/backend/types';
import { useWorkoutStream } from './useWorkoutStream';

/**
 * Each call builds a new array, so toBe can tell a kept object from one that is merely equal.
 */
const samples = (power: number): StreamRaw => [{ power }, { power: power + 1 }];

/**
 * Without a status it stands for a lost connection, with one for an answer that refuses.
 */
const failure = (status?: number) => Object.assign(new Error('refused'), { status });

let read: Mock<typeof ApiService.getWorkoutData>;
let held: Mock<typeof ApiService.getCachedWorkoutData>;

beforeEach(() => {
  vi.useFakeTimers();
  read = vi.spyOn(ApiService, 'getWorkoutData');
  // No copy in memory unless a test provides one, so the hook goes on to the server.
  held = vi.spyOn(ApiService, 'getCachedWorkoutData').mockResolvedValue(undefined);
});
afterEach(() => {
  // Unmounts first, while the fake timers that the hook may still wait on are in place.
  cleanup();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * Long enough for the idle wait before a load, and far below the five minutes after which samples
 * are old.
 */
const settle = () => act(() => vi.advanceTimersByTimeAsync(600));

function open(workoutId = 7, enabled = true) {
  const initialProps = { workoutId, enabled };
  return renderHook((at: typeof initialProps) => useWorkoutStream(at.workoutId, at.enabled), {
    initialProps,
  });
}

test('samples are read once, and again only when they are old', async () => {
  read.mockImplementation(async () => ({ data: samples(200) }));
  const { result, rerender } = open();
  expect(result.current).toMatchObject({ streamRaw: null, loading: true, error: false });
  await settle();
  expect(result.current).toMatchObject({ streamRaw: samples(200), loading: false });

  const shown = result.current.streamRaw;
  // Switching off and on runs the effect again without unmounting, so the samples kept in the ref
  // survive.
  const visit = async () => {
    rerender({ workoutId: 7, enabled: false });
    rerender({ workoutId: 7, enabled: true });
    await settle();
  };
  await visit();
  expect(read).toHaveBeenCalledTimes(1);
  vi.setSystemTime(Date.now() + 300_000);
  await visit();
  expect(read).toHaveBeenCalledTimes(2);
  // The second answer is a new but equal array, and the hook must hold on to the first object.
  expect(result.current.streamRaw).toBe(shown);
});

test.each([
  ['newer samples replace it', async () => ({ data: samples(210) }), samples(210), false],
  ['the line is gone', async () => Promise.reject(failure()), samples(200), false],
  ['the workout is gone', async () => Promise.reject(failure(404)), null, true],
])('a copy shows at once; then %s', async (_, answer, raw, failed) => {
  held.mockResolvedValue({ data: samples(200) });
  let go: () => void = () => undefined;
  // The server's answer waits for go(), so that the copy can be seen alone first.
  read.mockImplementation(() => new Promise<void>((next) => (go = next)).then(answer));
  const { result } = open();
  await settle();
  expect(result.current).toMatchObject({ streamRaw: samples(200), loading: false });
  go();
  await settle();
  expect(result.current.streamRaw).toEqual(raw);
  expect(result.current.error).toBe(failed);
});

test('another workout never shows the samples of the one before, however late they come', async () => {
  // Holds the resolvers in the order of the requests: the first belongs to workout 7, the second
  // to workout 8.
  const answers: ((raw: StreamRaw) => void)[] = [];
  read.mockImplementation(() => new Promise((next) => answers.push((data) => next({ data }))));
  const { result, rerender } = open();
  await settle();
  rerender({ workoutId: 8, enabled: true });
  await settle();
  await act(async () => answers[0]?.(samples(7)));
  expect(result.current).toMatchObject({ streamRaw: null, loading: true });
  await act(async () => answers[1]?.(samples(8)));
  expect(result.current.streamRaw).toEqual(samples(8));
});

test('a reload asks the server, and leaves what is shown when it fails', async () => {
  read.mockResolvedValueOnce({ data: samples(200) }).mockRejectedValue(failure(500));
  const { result } = open();
  await settle();
  act(() => result.current.reload());
  expect(result.current).toMatchObject({ streamRaw: samples(200), loading: true });
  await settle();
  // A reload passes over the copy in memory and forces the request.
  expect(read).toHaveBeenLastCalledWith(7, { force: true });
  expect(result.current).toMatchObject({ streamRaw: samples(200), loading: false });
  expect(result.current.error).toBe(true);
});

test('what comes after the session has ended is dropped', async () => {
  let answer: (body: { data: StreamRaw }) => void = () => undefined;
  read.mockImplementation(() => new Promise((next) => (answer = next)));
  const { result } = open();
  await settle();
  // The hook stays mounted here, so it is the session check alone that must reject the answer.
  await act(() => clearAuthSession());
  await act(async () => answer({ data: samples(200) }));
  expect(result.current.streamRaw).toBeNull();
});

test('no workout, no request', async () => {
  const { result } = open(0);
  await settle();
  expect(result.current).toMatchObject({ streamRaw: null, loading: false });
  expect(read).not.toHaveBeenCalled();
});
