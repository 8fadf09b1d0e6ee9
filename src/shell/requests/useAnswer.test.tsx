/*
 * Renders the hook with a `read` that records each request and leaves it open, so that a test
 * decides when and how it ends. Questions change, saves are noted and failures come in between,
 * and the tests check what is still shown, what is loading and what has been asked. Each state
 * follows from whether the kept answer matches the current `ask`, `about` and turn.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { noteSaved } from '#/backend/store/saved';
import { useAnswer } from './useAnswer';

interface Asked {
  question: string;
  signal: AbortSignal;
  answer: (text: string) => void;
  fail: (status?: number) => void;
}

function ask(first: { ask?: string; about?: string; ofRevision?: boolean }) {
  const asked: Asked[] = [];
  const hook = renderHook(
    (question: typeof first) =>
      useAnswer({
        ...question,
        ask: question.ask,
        athleteId: 3,
        read: (signal) =>
          new Promise<string>((answer, reject) => {
            // Without a status it stands for a lost connection; with one, for an answer of the
            // server.
            const fail = (status?: number) =>
              reject(Object.assign(new Error('offline'), { status }));
            asked.push({ question: String(question.ask), signal, answer, fail });
          }),
      }),
    { initialProps: first },
  );
  // `last` is a function because `asked` grows: it has to look up the newest request at the time
  // of the call.
  return { ...hook, asked, last: () => asked.at(-1) as Asked };
}

test('an answer goes with its question, also when it comes late', async () => {
  const { result, rerender, asked, last } = ask({ ask: 'Monday' });
  const monday = last();
  rerender({ ask: 'Tuesday' });
  expect(monday.signal.aborted).toBe(true);
  // Comes after the abort, so it is dropped, and Tuesday is still loading.
  await act(async () => monday.answer('run'));
  expect(result.current).toMatchObject({ data: undefined, loading: true });
  await act(async () => last().answer('ride'));
  expect(result.current).toMatchObject({ data: 'ride', loading: false });
  // Only one answer is kept, and Tuesday's has replaced whatever was there, so Monday is read a
  // second time.
  rerender({ ask: 'Monday' });
  expect(result.current).toMatchObject({ data: undefined, loading: true });
  expect(asked.map(({ question }) => question)).toEqual(['Monday', 'Tuesday', 'Monday']);
});

test('the last answer about an athlete stays until the next, and leaves with the athlete', async () => {
  const { result, rerender, last } = ask({ ask: 'A 5 min', about: 'A' });
  await act(async () => last().answer('180 W'));
  rerender({ ask: 'A 20 min', about: 'A' });
  // `about` is still `A`, so the 5-minute value stands in and nothing counts as loading, although
  // the new request is open.
  expect(result.current).toMatchObject({ data: '180 W', loading: false });
  rerender({ ask: 'B 20 min', about: 'B' });
  expect(result.current).toMatchObject({ data: undefined, loading: true });
});

test('a failure hides what belonged to another question, and can be tried again', async () => {
  const { result, rerender, last } = ask({ ask: 'A 5 min', about: 'A' });
  await act(async () => last().answer('180 W'));
  rerender({ ask: 'A 20 min', about: 'A' });
  // The kept value belongs to `A 5 min`, but `A 20 min` failed. Showing it beside that error would
  // pass it off as the answer, so it goes.
  await act(async () => last().fail());
  expect(result.current).toMatchObject({ data: undefined, error: new Error('offline') });
  act(() => result.current.retry());
  expect(result.current).toMatchObject({ loading: true, error: undefined });
  await act(async () => last().answer('175 W'));
  expect(result.current.data).toBe('175 W');
});

test('a save is followed by a fresh answer, without a flash', async () => {
  const { result, asked, last } = ask({ ask: 'A' });
  await act(async () => last().answer('old'));
  // The id has to be the `athleteId` given to the hook, or the save would not concern this
  // question.
  noteSaved(3);
  await waitFor(() => expect(asked).toHaveLength(2));
  expect(result.current).toMatchObject({ data: 'old', loading: false, reading: true });
  await act(async () => last().answer('new'));
  expect(result.current).toMatchObject({ data: 'new', reading: false });
});

test('a question that changes with each save is not asked twice', async () => {
  const { result, rerender, asked, last } = ask({ ask: 'A 1', about: 'A', ofRevision: true });
  await act(async () => last().answer('old'));
  noteSaved(3);
  // Gives the save time to be heard. With `ofRevision` it must start no read of its own, since the
  // changed question below brings one; otherwise `A 1` would be asked twice.
  await act(() => new Promise((heard) => setTimeout(heard, 20)));
  rerender({ ask: 'A 2', about: 'A', ofRevision: true });
  expect(asked.map(({ question }) => question)).toEqual(['A 1', 'A 2']);
  await act(async () => last().fail());
  // Unlike the failure further up, this one keeps the old value: with `ofRevision` it is enough
  // that `about` is the same.
  expect(result.current).toMatchObject({ data: 'old', error: new Error('offline') });
});

// Both fail on the same question. Only a refusal, here 403, takes away what was shown before;
// after a 503 it stays beside the error.
test.each([
  [503, 'ride'],
  [403, undefined],
])('when a fresh answer fails with %s, %s is left of the one before', async (status, left) => {
  const { result, last } = ask({ ask: 'Monday' });
  await act(async () => last().answer('ride'));
  act(() => result.current.retry());
  await act(async () => last().fail(status));
  expect(result.current).toMatchObject({ data: left, loading: false });
});
