import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { usePrefill } from './usePrefill';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

async function open(before?: (drop: () => void) => void) {
  let answer: () => void = () => undefined;
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async () => {
    await new Promise<void>((go) => (answer = go));
    return { data: { workout: { id: 7, user_id: 4, title: 'Ride' } } };
  });
  const fill = vi.fn();
  const { result } = renderHook(() => usePrefill(7, 3, fill));
  await act(async () => undefined);
  act(() => before?.(result.current.drop));
  await act(async () => answer());
  return fill;
}

it('fills the slot once, for whoever did the workout', async () => {
  const fill = await open();
  expect(fill).toHaveBeenCalledTimes(1);
  expect(fill).toHaveBeenCalledWith(expect.objectContaining({ id: 7, userId: 4 }));
});

it('leaves alone what the user has put there meanwhile', async () => {
  expect(await open((drop) => drop())).not.toHaveBeenCalled();
});
