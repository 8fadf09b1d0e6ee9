/*
 * Checks how an export's status is read and how it is followed over time, with the two server
 * calls replaced by spies and the clock by fake timers. The table and the address test call the
 * pure readers directly. The others start a follower through `follow`, move the clock with `pass`,
 * and then compare the last news in `shown` with the number of looks made.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import type { StravaExportStatus } from '#/backend/types';
import { activityAddress, pressSends, shownState } from './exportState';
import { type FollowedExport, followExport } from './followExport';

// 'archived' is in no list of known states, so it falls back to 'uncertain', which a press sends
// again. With 'reconnect' the status is passed over and `can_send` alone decides.
test.each<[StravaExportStatus, string, boolean]>([
  [{ status: 'ready' }, 'ready', true],
  [{ status: 'uncertain' }, 'uncertain', true],
  [{ status: 'processing' }, 'processing', true],
  [{ status: 'failed' }, 'failed', false],
  [{ status: 'failed', error_code: 'reconnect', can_send: true }, 'reconnect', true],
  [{ status: 'ready', error_code: 'reconnect', can_send: false }, 'reconnect', false],
  [{ status: 'ready', error_code: 'activity_removed' }, 'removed', false],
  [{ status: 'archived' }, 'uncertain', true],
])('%j reads as %s; a press sends: %s', (state, shown, sends) => {
  expect([shownState(state), pressSends(state)]).toEqual([shown, sends]);
});

// The id must be digits only: 123 passes, '12/../x' fails the pattern, and null becomes an empty
// string, which fails too. The last case has a good id but the wrong status.
test('only a finished export with a number of its own leads to a page', () => {
  const address = (activity_id: string | number | null, status = 'completed') =>
    activityAddress({ status, activity_id });
  expect(address(123)).toBe('https://www.strava.com/activities/123');
  expect([address('12/../x'), address(null), address(123, 'processing')]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

/**
 * Holds the latest news of whichever follower spoke last.
 */
let shown: FollowedExport;
let look = vi.spyOn(ApiService, 'getStravaExport');
let send = vi.spyOn(ApiService, 'sendToStrava');
/**
 * The async form also lets promises settle between timers, which the follower needs: it sets its
 * next timer only after an answer.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const follow = () =>
  followExport(7, (next) => {
    shown = next;
  });

beforeEach(() => {
  vi.useFakeTimers();
  look = vi.spyOn(ApiService, 'getStravaExport');
  send = vi.spyOn(ApiService, 'sendToStrava');
});
afterEach(() => vi.useRealTimers());

test('an export is followed until it is done', async () => {
  look.mockResolvedValueOnce({ data: { status: 'ready' } });
  const { load, stop } = follow();
  await pass(60);
  // 'ready' isn't under way, so no timer was set and a minute brings no second look.
  expect(look).toHaveBeenCalledTimes(1);
  send.mockResolvedValue({ data: { status: 'pending' } });
  look.mockResolvedValueOnce({ data: { status: 'processing' } });
  look.mockResolvedValue({ data: { status: 'completed', activity_id: 5 } });
  await load(true);
  await pass(60);
  // One look at the start, then one 5 seconds after the send ('processing') and one 5 seconds
  // later ('completed'), which ends it.
  expect(look).toHaveBeenCalledTimes(3);
  expect(shown).toEqual({
    state: { status: 'completed', activity_id: 5 },
    busy: false,
    error: false,
  });
  stop();
});

test('one that never ends is asked about for five minutes', async () => {
  look.mockResolvedValue({ data: { status: 'processing' } });
  const { stop } = follow();
  await pass(1000);
  // The first look isn't counted by the follower; the 60 timed ones are, which makes 61.
  expect(look).toHaveBeenCalledTimes(61);
  stop();
});

test('after a failed look nothing is known, so a press asks again', async () => {
  look.mockRejectedValueOnce(new Error('No answer'));
  const { load, stop } = follow();
  await pass(60);
  // No `state` is kept after the failure, so `pressSends` below gives false and `load` asks
  // instead of sending.
  expect(shown).toEqual({ busy: false, error: true });
  look.mockResolvedValue({ data: { status: 'ready' } });
  await load(pressSends(shown.state));
  expect(send).not.toHaveBeenCalled();
  expect(shown).toMatchObject({ state: { status: 'ready' }, error: false });
  stop();
});

test('who may not see the export is told nothing, and a control that is gone hears nothing', async () => {
  look.mockRejectedValueOnce(new ApiError('Forbidden', '', { status: 403 }));
  const first = follow();
  await pass(1);
  expect(shown).toEqual({ busy: false, error: false });
  first.stop();
  look.mockResolvedValue({ data: { status: 'processing' } });
  const second = follow();
  // Stopped while its first request is still open: the answer must be dropped when it comes.
  second.stop();
  await pass(60);
  expect(shown.state).toBeUndefined();
});
