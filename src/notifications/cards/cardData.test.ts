/*
 * Tests how cardData keeps FTP offers and recorded lines between calls. The API methods are
 * replaced by mocks, and the cases check both what is returned and how often the server was asked.
 * The kept answers outlive a single test, so they are cleared before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { applyRecommendation, keptLine, loadLine, loadRecommendation } from './cardData';

const offer = (status: string) => ({ data: { status, proposed_ftp_watts: 262 } });
const look = vi.fn();

beforeEach(() => {
  // Must come first: the tests share workout 7, and an offer kept as applied by one case would
  // break the next, which expects ready.
  notifyAthleteDataChanged();
  look.mockReset().mockResolvedValue(offer('ready'));
  vi.spyOn(ApiService, 'getWorkoutFtpRecommendation').mockImplementation(look);
});

// The third column is the status that the server gives when asked again, the fourth whether
// applying should succeed. The last two rows fail with the same error and differ only in that
// status, so it is the second look that decides.
test.each([
  ['an answer that says so', async () => offer('applied'), 'ready', true],
  ['one that only accepts', async () => ({ success: true }) as never, 'applied', true],
  ['a lost answer', () => Promise.reject(new ApiError('', '', {})), 'applied', true],
  ['a request that never arrived', () => Promise.reject(new ApiError('', '', {})), 'ready', false],
])('an FTP is applied when the server has it: %s', async (_, answer, now, applied) => {
  // Fills the kept offer with ready, so that the last line can show whether applying has replaced
  // it.
  expect(await loadRecommendation(7)).toMatchObject({ status: 'ready' });
  vi.spyOn(ApiService, 'applyWorkoutFtpRecommendation').mockImplementation(answer);
  look.mockResolvedValue(offer(now));
  const applying = applyRecommendation(7, 5);
  await (applied ? applying : expect(applying).rejects.toThrow());
  expect(await loadRecommendation(7)).toMatchObject({ status: applied ? 'applied' : 'ready' });
});

test('a changed athlete may need another FTP', async () => {
  // Two loads make one request. The call count grows only after the change of athlete 5 has been
  // announced.
  await loadRecommendation(7);
  await loadRecommendation(7);
  expect(look).toHaveBeenCalledTimes(1);
  notifyAthleteDataChanged(5);
  await loadRecommendation(7);
  expect(look).toHaveBeenCalledTimes(2);
});

test('a workout whose recording has changed shows no old line', async () => {
  // Three samples that rise by one watt: ride(200) gives 200, 201 and 202, whose mean is the '201'
  // of the workout below. With 100 it is 101.
  const ride = (watts: number) => ({
    data: [0, 1, 2].map((at) => ({ elapsed_time: at, power: watts + at })),
  });
  const read = vi.spyOn(ApiService, 'getWorkoutData').mockResolvedValue(ride(200));
  const { signal } = new AbortController();
  const before = { id: 8, total_time: 3, power_average: '201' };
  const line = await loadLine(before, signal);
  expect(line?.points).toHaveLength(3);
  // A new title leaves the recording as it was, so the very same object has to come back, which
  // toBe checks.
  expect(keptLine({ ...before, title: 'New name' })).toBe(line);

  // Only the average differs, and that is enough for the kept line not to fit. The next load reads
  // again and starts at 100 watts, which makes two reads in all.
  const after = { ...before, power_average: '101' };
  expect(keptLine(after)).toBeUndefined();
  read.mockResolvedValue(ride(100));
  expect((await loadLine(after, signal))?.points[0]?.value).toBe(100);
  expect(read).toHaveBeenCalledTimes(2);
});
