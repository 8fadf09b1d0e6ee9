import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { phoneDay } from '#/locale/serverDay';
import { useFitnessRamp } from './useFitnessRamp';

test('what the phone knows of the last weeks stays where a renewal fails', async () => {
  const today = phoneDay();
  const known = { data: [{ today: { id: 1, calculation_date: today, ctl: 50 } }] };
  vi.spyOn(ApiService, 'keptCalendar').mockReturnValue(known);
  const read = vi.spyOn(ApiService, 'getCalenderEvents').mockRejectedValue(new Error('No line'));
  const { result } = renderHook(() => useFitnessRamp(7, 1));
  await act(async () => undefined);
  expect(read).toHaveBeenCalledOnce();
  expect(result.current).toMatchObject({ progress: { asOf: today }, error: undefined });
});
