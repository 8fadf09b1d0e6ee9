/*
 * Checks that a card which already shows both curves keeps its text when a reload after signing in
 * again loses one or both of them.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { ProfilePeakPreviewCard } from './ProfilePeakPreviewCard';

it.each([1, 2])('both curves stay on a return where %i of them can’t be read', async (lost) => {
  await loadAllTexts();
  setRuntimeLocale('en');
  const read = vi.spyOn(ApiService, 'getPowerDurationCurve');
  read.mockResolvedValue({ data: { curve: [{ interval: 60, value: 300 }] } });
  const { container } = render(<ProfilePeakPreviewCard athleteId={7} />);
  await waitFor(() => expect(screen.queryByText(t('profileCurves.loading'))).toBeNull());
  const before = container.textContent;
  expect(before).not.toContain(t('profileCurves.empty'));

  // The first calls of the reload fail and any later ones fall back to the lasting answer.
  // Clearing afterwards resets only the count of calls, so these queued failures remain.
  for (let each = 0; each < lost; each += 1) read.mockRejectedValueOnce(new Error('No line'));
  read.mockClear();
  await act(async () => noteSignedInAgain());
  await waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  await act(async () => undefined);
  expect(container.textContent).toBe(before);
});
