/*
 * Checks that a failed read of an athlete's zones ends the loading without zones, and that the
 * app's return signal reads them again.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { subscribeAppReturn } from '#/backend/services/appReturn';
import { useAthleteZones } from './useOwnerThresholds';

vi.mock('#/backend/services/appReturn', { spy: true });

test('zones that couldn’t be read come once the line is back', async () => {
  const read = vi.spyOn(ApiService, 'getAthleteZones').mockRejectedValueOnce(new Error('no line'));
  const { result } = renderHook(() => useAthleteZones(7));
  // An empty act lets the refused promise settle and its state reach the hook's result.
  await act(async () => undefined);
  expect(result.current).toEqual({ zones: undefined, loading: false });
  read.mockResolvedValue({ data: { zones: { ftp: 250 } } });
  // Calls the callback that was subscribed last by hand, in place of a real return to the app.
  await act(async () => vi.mocked(subscribeAppReturn).mock.lastCall?.[0]());
  expect(result.current.zones?.ftp).toBe(250);
});
