import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Read } from '#/backend/api/read';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { noteSaved } from '#/backend/store/saved';
import type { Answer } from '#/backend/types';
import { useRead } from './useRead';

interface Weight {
  kg?: number;
}

const answers = vi.fn<() => Promise<Answer<Weight>>>();
const weightOf = (athleteId: number): Read<Weight, number> => ({
  name: `weight:${athleteId}`,
  athleteId,
  ask: answers,
  kept: () => ({ data: { kg: 70 } }),
  find: ({ data }) => data?.kg,
});

test('a screen opens with the phone’s copy, and follows the server', async () => {
  answers.mockResolvedValue({ data: { kg: 71 } });
  const { result } = renderHook(() => useRead(weightOf(7)));
  expect(result.current).toMatchObject({ data: 70, loading: false });
  await act(async () => undefined);
  expect(result.current.data).toBe(71);

  answers.mockResolvedValue({ data: { kg: 72 } });
  noteSaved(7);
  await waitFor(() => expect(result.current.data).toBe(72));

  // What may not be seen any more doesn't stay, nor does its copy.
  answers.mockRejectedValue(Object.assign(new Error('Not yours'), { status: 403 }));
  noteSaved(7);
  await waitFor(() => expect(result.current.error).toBeDefined());
  expect(result.current).toMatchObject({ data: undefined, loading: false });
});

test.each([
  [undefined, 2],
  [1, 1],
])(
  'after a return to the app, with %s as the home’s revision, it was read %i times',
  async (revision, times) => {
    answers.mockReset().mockResolvedValue({ data: { kg: 71 } });
    const { result } = renderHook(() => useRead(weightOf(7), revision));
    await act(async () => undefined);
    answers.mockRejectedValue(new Error('offline'));
    await act(async () => noteSignedInAgain());
    expect(answers).toHaveBeenCalledTimes(times);
    expect(result.current).toMatchObject({ data: 71, loading: false });
  },
);

test('an answer without what was asked for is a failure that can be tried again', async () => {
  answers.mockResolvedValue({ data: {} });
  const { result } = renderHook(() => useRead({ ...weightOf(8), kept: undefined }));
  expect(result.current.loading).toBe(true);
  await act(async () => undefined);
  expect(result.current).toMatchObject({ data: undefined, loading: false });
  answers.mockResolvedValue({ data: { kg: 71 } });
  await act(async () => result.current.retry());
  expect(result.current).toMatchObject({ data: 71, error: undefined });
});
