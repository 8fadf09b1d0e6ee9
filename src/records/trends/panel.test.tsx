/*
 * Renders the whole panel with chosen answers for fetchRecordHistories and follows a switch from
 * power to pace: before, while the new read is pending, and after an answer that lacks one
 * athlete.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { PeakRecord } from '#/backend/types';
import { phoneDay } from '#/locale/serverDay';
import { loadAllTexts } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import { CoachPeakTrendsPanel } from './CoachPeakTrendsPanel';
import { fetchRecordHistories } from './recordHistories';

// The spy keeps the real module and lets single calls be answered by the test.
vi.mock('./recordHistories', { spy: true });

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
afterEach(cleanup);

const record = (value: number): { data: PeakRecord[] } => ({
  data: [{ id: value, value, record_date: phoneDay() }],
});
const athletes = [
  { id: 1, full_name: 'Sara' },
  { id: 2, full_name: 'Jonas' },
];
const press = (role: 'button' | 'tab', name: string) =>
  act(async () => screen.getByRole(role, { name }).click());

test('figures never stand under another unit, and one athlete who can’t be read hides nobody', async () => {
  const read = vi.mocked(fetchRecordHistories);
  read.mockResolvedValueOnce({ 1: record(300), 2: record(250) });
  render(<CoachPeakTrendsPanel athletes={athletes} navigation={null} />);
  await screen.findByText('300 W');

  // Takes over the promise's resolve, so the second read stays pending until the test answers it.
  let answer = (_: Awaited<ReturnType<typeof fetchRecordHistories>>) => {};
  read.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await press('button', 'Filters');
  await press('tab', 'Pace');
  // The old 300 must keep its watts; read as seconds per kilometre it would show as 5:00.
  screen.getByText('300 W');
  expect(screen.queryByText('5:00 /km')).toBeNull();
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  // Athlete 1 is missing from this answer. The 245 seconds of athlete 2 make 4:05, and the gap
  // brings the retry button.
  await act(async () => answer({ 2: record(245) }));
  await screen.findByText('4:05 /km');
  expect(screen.queryByText('300 W')).toBeNull();
  screen.getByRole('button', { name: t('common.retry') });
});
