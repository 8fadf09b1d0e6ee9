/*
 * Checks that useCandidates keeps the weights it has read when the range changes. The calendar is
 * mocked to give one workout on the first day of whichever range is asked for, and a weight only
 * for ranges that start before March.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { useCandidates } from './useCandidates';

const RIDER = [{ id: 7, full_name: 'Sara' }];

it('still knows a weight when days without one are shown', async () => {
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async (_, start) => {
    const userMetrics = [{ metric_type_name: 'Weight', value: start < '2025-03-01' ? 72 : null }];
    return { data: [{ day: start, userMetrics, workouts: [{ id: 1, total_time: 60 }] }] };
  });
  const { result, rerender } = renderHook((range) => useCandidates(RIDER, range), {
    initialProps: { start: '2025-01-10', end: '2025-03-20' },
  });
  // The first read has to finish before the range changes, or its weight might never be collected.
  await waitFor(() => expect(result.current.candidates).toHaveLength(1));
  rerender({ start: '2025-03-13', end: '2025-03-20' });
  // Waits for the day, because the list has one workout for either range and its length would not
  // show the change.
  await waitFor(() => expect(result.current.candidates[0]?.workout_day).toBe('2025-03-13'));
  expect(result.current.weights.get(7)?.get('2025-01-10')).toBe(72);
});
