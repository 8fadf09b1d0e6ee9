import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { WorkoutComment } from '#/backend/types';
import { useWorkoutComments } from './useWorkoutComments';

const old = { id: 1, description: 'again' };
const onSaved = vi.fn(async () => undefined);
const thread = (comments: WorkoutComment[]) =>
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 7, comments } },
  });

beforeEach(() => {
  onSaved.mockClear();
  dispatch({ type: GET_ME, payload: { user: { id: 5, full_name: 'Sara' } } });
});

const said = { added: 'native.n357f94497a95', deleted: 'native.n357f94497a95' } as const;

const post = async (text: string) => {
  const options = { workoutId: 7, onSaved, ...said };
  const { result } = renderHook(() =>
    useWorkoutComments({ ...options, workout: { id: 7, comments: [old] } }),
  );
  return act(() =>
    result.current.add(text).then(
      () => 'saved',
      () => 'failed',
    ),
  );
};

const refused = new ApiError('no', '', { status: 422 });
const silent = new ApiError('timeout', '', {});

const both = [old, { id: 2, description: 'again' }];
const theirs = { id: 2, description: 'again', user: { full_name: 'Ali' } };

test.each<[string, ApiError, WorkoutComment[], WorkoutComment[], string]>([
  ['was refused', refused, [old], both, 'failed'],
  ['got no answer, and is there', silent, [old], both, 'saved'],
  ['got no answer, and an older one says the same', silent, [old], [old], 'failed'],
  ['got no answer, and somebody had just said the same', silent, both, both, 'failed'],
  ['got no answer, and somebody says the same meanwhile', silent, [old], [old, theirs], 'failed'],
])('a comment that %s', async (_, failure, before, after, expected) => {
  thread(before);
  vi.spyOn(ApiService, 'addComment').mockImplementation(async () => {
    thread(after);
    throw failure;
  });
  expect(await post(' again ')).toBe(expected);
  expect(onSaved).toHaveBeenCalledTimes(expected === 'saved' ? 1 : 0);
});

test('a comment that is sent while another one is deleted is not taken for sent', async () => {
  vi.spyOn(ApiService, 'deleteComment').mockReturnValue(new Promise(() => {}));
  const options = { workoutId: 7, onSaved, ...said, workout: { id: 7, comments: [old] } };
  const { result } = renderHook(() => useWorkoutComments(options));
  await act(async () => void result.current.remove(1));
  await expect(result.current.add('new')).rejects.toThrow('under way');
});

test('a comment of which nobody knows whether it is there is looked for before it is sent again', async () => {
  const send = vi.spyOn(ApiService, 'addComment').mockRejectedValue(silent);
  send.mockClear();
  vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(silent);
  const options = { workoutId: 7, onSaved, ...said };
  const { result, rerender } = renderHook(
    (comments: WorkoutComment[]) =>
      useWorkoutComments({ ...options, workout: { id: 7, comments } }),
    { initialProps: [old] },
  );
  const press = () => act(() => result.current.add('again').catch(() => 'failed'));
  expect(await press()).toBe('failed');
  expect(await press()).toBe('failed');
  thread(both);
  rerender(both);
  expect(await press()).toBeUndefined();
  expect(send).toHaveBeenCalledTimes(1);
});
