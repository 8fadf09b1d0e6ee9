/*
 * Shows that the hook's weeks are read again when the app signals a return, and that a read which
 * then fails leaves the last answer on the screen.
 */
import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { useAnnualWeeks } from './useAnnualWeeks';

const Weeks = () => <p>{useAnnualWeeks(3, false)?.map(({ volume }) => volume)}</p>;

test('a season that was changed meanwhile is there on the return, and stays when that fails', async () => {
  const season = (volume: number) => ({ data: { atp: { id: 1 }, weeks: [{ id: 1, volume }] } });
  const read = vi.spyOn(ApiService, 'getAtpForUser').mockResolvedValue(season(500) as never);
  await showInTabs({ notes: Weeks }, 'notes');
  expect(screen.getByText('500')).toBeTruthy();
  read.mockResolvedValue(season(777) as never);
  // The signal raises the count that the hook's effect depends on, which asks the mock again. The
  // awaited act lets its promise settle first.
  await act(async () => noteSignedInAgain());
  expect(screen.getByText('777')).toBeTruthy();
  read.mockRejectedValue(new ApiError('', '', {}));
  await act(async () => noteSignedInAgain());
  expect(screen.getByText('777')).toBeTruthy();
});
