/*
 * Checks how reads of record histories are batched, cached, queued, repeated and called off. The
 * real queue runs against a replaced sendHttp, which notes who was asked and when on a fake clock,
 * and answers with whatever the test has put into answer. Queue and clock are shared by all tests,
 * so beforeEach has to clear what the previous test left before a new count begins.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { sendHttp } from '#/backend/http/client';
import { invalidateReadResources } from '#/backend/http/readCache';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { fetchRecordHistories, fetchRecordHistoryQueued } from './recordHistories';

vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/session/authSession', { spy: true });

const power = { peak_type: 'power5min', all_time: true, limit: 80, best_only: true };

/** What was asked, as "batch 3,5" or an athlete's id, and when. */
let asked: [string, number][] = [];
let began = 0;
let answer: (asked: string) => unknown;

/**
 * Has the shape of a refused request: the status and headers under response are what the repeats
 * and fallbacks below depend on.
 */
const failure = (status: number, headers = {}) =>
  Object.assign(new Error('refused'), { response: { status, headers, data: {} } });

// One clock for all: the queue goes on from test to test.
beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());

beforeEach(async () => {
  vi.mocked(getStoredAuthToken).mockResolvedValue('token');
  invalidateReadResources();
  await runSignOutStep('files', { expired: false });
  // The last start of another test holds nothing back.
  await vi.advanceTimersByTimeAsync(100_000);
  // Reset after the clock has moved on, so requests sent during that wait are not counted and the
  // times of the new test start at 0.
  asked = [];
  began = performance.now();
  answer = () => [];
  vi.mocked(sendHttp).mockImplementation(async ({ url }) => {
    const { pathname, searchParams } = new URL(url, 'http://server');
    const ids = searchParams.get('athlete_ids');
    const who = ids === null ? String(pathname.split('/').at(-1)) : `batch ${ids}`;
    asked.push([who, performance.now() - began]);
    const data = { data: await answer(who) };
    return { status: 200, headers: {}, data, length: 0 } as never;
  });
});
const who = () => asked.map(([each]) => each);

test('several athletes take one request, and whoever has no records an empty list', async () => {
  answer = () => ({ 5: [{ id: 1 }] });
  expect(await fetchRecordHistories([5, 3, 5], power)).toEqual({
    3: { data: [] },
    5: { data: [{ id: 1 }] },
  });
  // The ids go out sorted and without the duplicate, so 5, 3, 5 becomes 3,5, and the limit of 80
  // is sent as 10.
  expect(vi.mocked(sendHttp).mock.lastCall?.[0].url).toMatch(
    /\/records\/history-batch\?peak_type=power5min&all_time=1&limit=10&best_only=1&athlete_ids=3%2C5$/,
  );
  // The same athletes in another order are answered without a new request; force asks again.
  await fetchRecordHistories([3, 5], power);
  expect(who()).toEqual(['batch 3,5']);
  await fetchRecordHistories([3, 5], power, { force: true });
  expect(who()).toHaveLength(2);

  await fetchRecordHistories(
    Array.from({ length: 45 }, (_, id) => 100 + id),
    power,
  );
  // 45 athletes are split into batches of at most 20.
  expect(asked.slice(2).map(([each]) => each.split(',').length)).toEqual([20, 20, 5]);
});

test('an answer that is no table of athletes is a failure, not a list of nobody', async () => {
  answer = () => null;
  await expect(fetchRecordHistories([3], power)).rejects.toThrow('INVALID_BATCH_RESPONSE');
  expect(who()).toEqual(['batch 3']);
});

test('a server without batches is asked one by one from then on', async () => {
  // A 404 for the batch itself means that batches don't exist, so athlete 4 is later asked
  // directly. The next test expects batches again, so this knowledge must not outlive the set-up
  // between the tests.
  answer = (each) => {
    if (each.startsWith('batch')) throw failure(404);
    return [{ id: Number(each) }];
  };
  const reading = fetchRecordHistories([1, 2, 3], power);
  await vi.runAllTimersAsync();
  expect(Object.keys(await reading)).toEqual(['1', '2', '3']);
  const later = fetchRecordHistories([4], power);
  await vi.runAllTimersAsync();
  await later;
  expect(who()).toEqual(['batch 1,2,3', '1', '2', '3', '4']);
});

test('an athlete who has left the coach takes nobody else along', async () => {
  // Here the batch is refused with 403, which leads to single reads for this call but doesn't turn
  // batches off. Athlete 2 then fails alone and is left out of the result.
  answer = (each) => {
    if (each.includes('2')) throw failure(each === '2' ? 404 : 403);
    return each.startsWith('batch') ? {} : [{ id: 1 }];
  };
  const reading = fetchRecordHistories([1, 2, 3], power);
  await vi.runAllTimersAsync();
  expect(Object.keys(await reading)).toEqual(['1', '3']);
  // Batches still work for all others.
  await fetchRecordHistories([1, 3], power);
  expect(who().at(-1)).toBe('batch 1,3');

  // With nobody else to return, the athlete's own failure is passed on instead of an empty result.
  const alone = fetchRecordHistories([2], power);
  await Promise.all([expect(alone).rejects.toMatchObject({ status: 404 }), vi.runAllTimersAsync()]);
});

test('two reads run at a time, and no two begin within a second', async () => {
  const slow = () => new Promise((resolve) => void setTimeout(() => resolve([]), 5000));
  answer = slow;
  const all = [1, 2, 3].map((id) => fetchRecordHistoryQueued(id));
  await vi.runAllTimersAsync();
  await Promise.all(all);
  // Read 2 waits for the gap between starts, 1050 ms. Read 3 waits for a free place, which comes
  // when read 1 ends at 5000.
  expect(asked).toEqual([
    ['1', 0],
    ['2', 1050],
    ['3', 5000],
  ]);
});

test('a server that is asked too often is left alone, by everybody, for as long as it wants', async () => {
  let refusals = 1;
  answer = () => {
    if (refusals-- > 0) throw failure(429, { 'retry-after': '3' });
    return [];
  };
  const both = [1, 2].map((id) => fetchRecordHistoryQueued(id));
  await vi.runAllTimersAsync();
  await Promise.all(both);
  // Read 2 would be due at 1050, but the refusal of read 1 holds it back until 3000 as well, the
  // moment at which read 1 is repeated.
  expect(asked.map(([, time]) => time)).toEqual([0, 3000, 3000]);
});

// Without a header the waits double: 1500, 3000, 6000 and 12,000 ms, and the fifth refusal is
// final. A wait that is too long ends the read after the first request.
test.each([
  ['without a time it is asked five times, ever later', {}, [0, 1500, 4500, 10_500, 22_500]],
  ['an hour is too long to wait for', { 'retry-after': '3600' }, [0]],
  ['so is a time of the year 2026', { 'retry-after': '1767225600' }, [0]],
])('%s', async (_, headers, times) => {
  answer = () => {
    throw failure(429, headers);
  };
  const reading = fetchRecordHistoryQueued(1);
  await Promise.all([
    expect(reading).rejects.toMatchObject({ status: 429 }),
    vi.runAllTimersAsync(),
  ]);
  expect(asked.map(([, time]) => time)).toEqual(times);
});

test('what waits is never sent once it is called off or the user has signed out', async () => {
  const leaving = new AbortController();
  // Reads 1 and 2 never get an answer and so hold both places, which keeps 3 and 4 waiting.
  answer = () => new Promise(() => undefined);
  const options = { signal: leaving.signal };
  const [, , third, fourth] = [1, 2, 3, 4].map((id) =>
    fetchRecordHistoryQueued(id, {}, id === 3 ? options : {}),
  );
  await vi.advanceTimersByTimeAsync(5000);
  // The expectations are attached before anything is called off, so that no rejection goes
  // unhandled. Read 3 ends through its signal, read 4 through the sign-out.
  const ended = [third, fourth].map((each) => expect(each).rejects.toThrow('Read cancelled'));
  leaving.abort();
  await runSignOutStep('files', { expired: false });
  await Promise.all(ended);
  await vi.runAllTimersAsync();
  expect(who()).toEqual(['1', '2']);
});
