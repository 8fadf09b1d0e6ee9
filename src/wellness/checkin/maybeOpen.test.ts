/*
 * Starts from a check-in that is due, changes one condition per case and counts how often
 * `maybeOpen` calls `open`. The recording check is replaced too, as it is the wait during which
 * things can change.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { provideUnfinishedRecordings } from '#/backend/services/restartHolds';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { isAppActive } from '#/platform/appState';
import { maybeOpen } from './maybeOpen';
import type { DailyCheckinState } from './types';

vi.mock('#/design/sheets/AppModal', () => ({ isAppModalOpen: vi.fn() }));
vi.mock('#/platform/appState', { spy: true });

const open = vi.fn();
const due = { visible: false, busy: false, error: '', canPrompt: () => true, open };
const checkin = (change = {}) => ({ ...due, ...change }) as unknown as DailyCheckinState;

// The mocks are shared, so a modal or recording set up by one case would otherwise carry over to
// the next.
beforeEach(() => {
  open.mockClear();
  vi.mocked(isAppActive).mockReturnValue(true);
  vi.mocked(isAppModalOpen).mockReturnValue(false);
  provideUnfinishedRecordings(async () => false);
});

/**
 * Runs `happen` after `maybeOpen` has first found the check-in due and before it looks again, so
 * the case passes only because of that second look.
 */
const whileReading = (happen: () => void) =>
  provideUnfinishedRecordings(async () => {
    happen();
    return false;
  });

test.each<[string, number, () => DailyCheckinState | null]>([
  ['is due', 1, () => checkin()],
  ['may not come up here', 0, () => null],
  ['is open', 0, () => checkin({ visible: true })],
  ['has an error', 0, () => checkin({ error: 'offline' })],
  ['was offered', 0, () => checkin({ canPrompt: () => false })],
  [
    'would come up over a sheet that opened meanwhile',
    0,
    () => {
      whileReading(() => void vi.mocked(isAppModalOpen).mockReturnValue(true));
      return checkin();
    },
  ],
  [
    'would interrupt a recording',
    0,
    () => {
      provideUnfinishedRecordings(async () => true);
      return checkin();
    },
  ],
])('a check-in that %s opens %i times by itself', async (_, times, read) => {
  await maybeOpen(7, read);
  expect(open).toHaveBeenCalledTimes(times);
});
