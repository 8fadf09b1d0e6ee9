/*
 * Tests the completion hook against mocked server calls, and the real completionCalls against
 * spied ApiService methods. The hook tests press complete and then read pending and feedback; the
 * others look at the bodies that would be sent. The mocks in work are shared by the hook tests and
 * set anew before each test. The joins behind saveFeedback also outlive a test, so a failed save
 * of a workout must be followed by one that succeeds before another test uses the same id.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { ScreenInFront } from '#/design/sheets/modalTurns';
import { completionCalls } from './completionCalls';
import { useCalendarWorkoutCompletion } from './useWorkoutCompletion';

/**
 * Serves both as the server's confirmation and as the outcome of a workout that is ticked already.
 * The hook wants both fields: quick alone, or completed alone, is not a tick.
 */
const ticked = { method: 'quick', status: 'completed' } as const;
const work = {
  completeWorkout: vi.fn(),
  clearWorkout: vi.fn(),
  loadFeedback: vi.fn(),
  saveFeedback: vi.fn(),
  onError: vi.fn(),
};
beforeEach(() => {
  // The reset also drops answers queued with a Once that nobody used up. A promise has to come
  // back because the hook chains catch onto loadFeedback and saveFeedback.
  for (const call of Object.values(work)) call.mockReset().mockResolvedValue(undefined);
  // Without a confirmed outcome sendTick throws, and a press would end in onError instead of the
  // question.
  work.completeWorkout.mockResolvedValue(ticked);
  work.loadFeedback.mockResolvedValue({ feeling: 3, rpe: null });
});

/**
 * Returns the holder, not its value: the hook makes a new object on each render, so tests read
 * day.current again after an act.
 */
const open = () => renderHook(() => useCalendarWorkoutCompletion(7, work)).result;

test('the box follows the press, until the server says otherwise', async () => {
  // Filled by the promise below, whose executor runs at once, so the test decides when the server
  // refuses.
  let refuse = (_failure: Error): void => {};
  work.completeWorkout.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  // The server is asked about the session meanwhile.
  work.onError.mockReturnValue(new Promise(() => undefined));
  const day = open();
  // Not awaited, as the press can't finish before refuse is called.
  act(() => void day.current.complete({ id: 1 }));
  expect(day.current.pending).toEqual({ id: 1, ticked: true });
  // onError never settles here. The hook doesn't wait for it, so the box is given back all the
  // same.
  await act(async () => refuse(new Error('offline')));
  expect(day.current.pending).toBeNull();
});

test('two quick presses report once; then comes the question how it felt', async () => {
  const day = open();
  // Both presses come from the same render, where no state has changed yet, so it is the guard
  // behind write that must turn the second away.
  await act(() => Promise.all([day.current.complete({ id: 1 }), day.current.complete({ id: 1 })]));
  expect(work.completeWorkout).toHaveBeenCalledTimes(1);
  expect(day.current.feedback).toEqual({ id: 1, feeling: 3, rpe: null });
  // While a question is open, complete does nothing, even for another workout.
  await act(async () => void (await day.current.complete({ id: 2 })));
  expect(work.completeWorkout).toHaveBeenCalledTimes(1);
});

test('a tick is taken back without a question, a partial report becomes a whole one', async () => {
  const day = open();
  await act(async () => void (await day.current.complete({ id: 1, athlete_outcome: ticked })));
  expect(work.clearWorkout).toHaveBeenCalledWith(1);
  expect(day.current.feedback).toBeNull();
  // Partial is not a tick, so the press reports completed instead of clearing.
  const partial = { method: 'quick', status: 'partial' } as const;
  await act(async () => void (await day.current.complete({ id: 1, athlete_outcome: partial })));
  expect(work.completeWorkout).toHaveBeenCalledTimes(1);
});

// The second answer is partial without being manual, which isConfirmed refuses. Its error takes
// the same way as a failed request. The rows hold functions because beforeEach would undo mocks
// set while the table is built.
test.each([
  ['that fails', () => work.completeWorkout.mockRejectedValue(new Error('offline'))],
  [
    'that confirms something else',
    () => work.completeWorkout.mockResolvedValue({ status: 'partial' }),
  ],
])('an answer %s changes nothing and is reported', async (_, prepare) => {
  prepare();
  const day = open();
  await act(async () => void (await day.current.complete({ id: 1 })));
  expect(work.onError).toHaveBeenCalledTimes(1);
  expect(day.current).toMatchObject({ pending: null, feedback: null });
});

test('whoever goes on to the workout, which asks as well, isn’t asked again on the return', async () => {
  // The wrapper reads this variable when it renders, so a rerender passes on the new value.
  let inFront = true;
  const { result, rerender } = renderHook(() => useCalendarWorkoutCompletion(7, work), {
    wrapper: ({ children }) => <ScreenInFront value={inFront}>{children}</ScreenInFront>,
  });
  await act(async () => void (await result.current.complete({ id: 1 })));
  expect(result.current.feedback?.id).toBe(1);
  // Needs both steps: false is merely remembered and leaves the question, then the change back to
  // true clears it.
  for (inFront of [false, true]) rerender();
  expect(result.current.feedback).toBeNull();
});

test('an answer that was not saved stays open', async () => {
  const day = open();
  await act(async () => void (await day.current.complete({ id: 1 })));
  work.saveFeedback.mockRejectedValueOnce(new Error('offline'));
  const answer = { feeling: null, rpe: 4 };
  // This act isn't awaited, so the save is still under way afterwards. The catch keeps its failure
  // from counting as unhandled.
  act(() => {
    day.current.submitFeedback(answer).catch(() => undefined);
  });
  // The hook is busy with the save, so dismissing leaves the question open.
  await act(async () => day.current.dismissFeedback());
  expect(day.current.feedback?.id).toBe(1);
  work.saveFeedback.mockRejectedValueOnce(new Error('offline'));
  // The failure goes to onError and is thrown again, so that the caller learns of it too.
  await act(() => expect(day.current.submitFeedback(answer)).rejects.toThrow('offline'));
  expect(day.current.feedback?.id).toBe(1);
  await act(async () => void (await day.current.submitFeedback(answer)));
  // The third argument is the open question itself, with the values that were stored when it was
  // asked.
  expect(work.saveFeedback).toHaveBeenLastCalledWith(1, answer, expect.anything());
});

const nothing = { feeling: null, rpe: null };
const opened = { feeling: 3, rpe: 5 };

// The columns are the answer, what was stored when the question opened, what the server holds now,
// and the bodies expected. In the watch row the effort stayed 5 in the answer, so the server's 7
// is kept and the feeling alone is sent. An effort of 0 is a value and goes out as '0', not as
// null.
test.each([
  ['an answer', { feeling: 2, rpe: 0 }, nothing, nothing, [{ feeling: '2', rpe: '0' }]],
  ['what was taken back', { feeling: null, rpe: 5 }, opened, opened, [{ feeling: null }]],
  [
    'not what a watch asked meanwhile',
    { feeling: 4, rpe: 5 },
    opened,
    { rpe: 7 },
    [{ feeling: '4' }],
  ],
  ['nothing that was left alone', opened, opened, opened, []],
])('of a feeling is sent: %s', async (_, answer, stored, newest, sent) => {
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, ...newest } },
  });
  // The rows share one spy, so the calls of the row before have to go.
  const update = vi.spyOn(ApiService, 'updateWorkout').mockReset().mockResolvedValue({});
  await completionCalls(7).saveFeedback(1, answer, stored);
  expect(update.mock.calls.map(([, body]) => body)).toEqual(sent);
});

test('a feeling that a lost save has stored is taken back', async () => {
  // Stands in for the server's record: reads return it and updates write into it.
  const workout = { id: 1, feeling: null as string | null };
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async () => ({ data: { workout } }));
  const update = vi.spyOn(ApiService, 'updateWorkout').mockReset();
  update.mockImplementation(async (__, body) => Object.assign(workout, body) as object);
  // Goes first and once: the change is stored, but its answer gets lost.
  update.mockImplementationOnce(async (__, body) => {
    Object.assign(workout, body);
    throw new ApiError('offline', '', {});
  });
  const { saveFeedback } = completionCalls(7);
  await expect(saveFeedback(1, { feeling: 3, rpe: null }, nothing)).rejects.toThrow('offline');
  // Answer and stored values are equal, so by themselves they would send nothing. The join left by
  // the failed save still knows of the 3 and has it cleared.
  await saveFeedback(1, nothing, nothing);
  expect(update.mock.lastCall).toEqual([1, { feeling: null }]);
  // One that was saved stays where it couldn't be read and only the effort is told.
  await saveFeedback(1, { feeling: 3, rpe: null }, nothing);
  // The save before succeeded and removed its join. An empty feeling now equals what the question
  // showed, so the stored 3 is left alone.
  await saveFeedback(1, { feeling: null, rpe: 5 }, nothing);
  expect(update.mock.lastCall).toEqual([1, { rpe: '5' }]);
});

test.each(['completed', 'partial'] as const)(
  'a tick of a day that is out of date replaces no fuller report of %s, nor deletes one',
  async (status) => {
    // The server holds a manual report, while the press below comes from a day that shows none.
    const workout = { id: 1, athlete_outcome: { method: 'manual', status } as const };
    vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout } });
    const put = vi.spyOn(ApiService, 'saveWorkoutOutcome').mockResolvedValue({});
    const clear = vi.spyOn(ApiService, 'clearWorkoutOutcome').mockResolvedValue({});
    const calls = { ...completionCalls(7), onError: work.onError };
    const { result: day } = renderHook(() => useCalendarWorkoutCompletion(7, calls));
    await act(async () => void (await day.current.complete({ id: 1 })));
    expect(work.onError).not.toHaveBeenCalled();
    // A manual report confirms the tick even when partial, so the question still follows.
    expect(day.current.feedback?.id).toBe(1);
    // Called directly, since the hook ignores presses while its question is open.
    await calls.clearWorkout(1);
    expect(put.mock.calls.length + clear.mock.calls.length).toBe(0);
  },
);

test('a tick isn’t sent in the name of whoever has signed in meanwhile', async () => {
  // The session changes during the read, after completeWorkout has begun and before its report
  // would leave.
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async () => {
    invalidateAuthSessionScope();
    return { data: { workout: { id: 1 } } };
  });
  const put = vi.spyOn(ApiService, 'saveWorkoutOutcome').mockReset();
  await expect(completionCalls(7).completeWorkout(1)).rejects.toThrow();
  expect(put).not.toHaveBeenCalled();
});
