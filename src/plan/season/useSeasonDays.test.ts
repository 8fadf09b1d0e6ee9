import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { noteSaved } from '#/backend/store/saved';
import { addDays } from '#/locale/serverDay';
import { useSeasonDays } from './useSeasonDays';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const START = '2026-01-03';

const season = (days: number) =>
  renderHook(() =>
    useSeasonDays({
      userId: 7,
      start: START,
      end: addDays(START, 237),
      today: addDays(START, days - 1),
    }),
  );

it('reads a season in parts up to today, and keeps its days when that fails later', async () => {
  const read = vi
    .spyOn(ApiService, 'getCalenderEvents')
    .mockImplementation(async (_, from, to) => ({
      data: [{ day: from }, { day: to }],
    }));
  const { result } = season(100);
  expect(result.current.days).toBeUndefined();
  await waitFor(() => expect(result.current.days?.size).toBe(6));
  const parts = [0, 34, 35, 69, 70, 99].map((day) => addDays(START, day));
  expect(read.mock.calls.flatMap(([, from, to]) => [from, to])).toEqual(parts);

  // A watch has brought a ride while the app was away.
  read.mockClear();
  await act(async () => noteSignedInAgain());
  await waitFor(() => expect(read).toHaveBeenCalledTimes(3));

  read.mockResolvedValue({ data: {} as never });
  await act(async () => void noteSaved(7));
  await waitFor(() => expect(result.current.failed).toBe(true));
  expect(result.current.days?.size).toBe(6);
});

it('takes days without a date by their places', async () => {
  const read = vi.spyOn(ApiService, 'getCalenderEvents');
  read.mockImplementation(async (_, from) => ({ data: [{ day: from }, null as never, {}] }));
  const { result } = season(3);
  await waitFor(() => expect(result.current.days?.size).toBe(3));
});

it('asks for nothing of a season that lies ahead', async () => {
  const read = vi.spyOn(ApiService, 'getCalenderEvents');
  const { result } = season(0);
  await act(async () => {});
  expect(result.current).toMatchObject({ days: new Map(), failed: false, loading: false });
  expect(read).not.toHaveBeenCalled();
});
