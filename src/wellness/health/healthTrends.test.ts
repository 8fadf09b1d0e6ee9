/*
 * Checks fetchHealthTrends with the HTTP client and the token store spied on and given prepared
 * results, so no request leaves the machine. Before each test both are set to the good case, a
 * steady token and a matching reply, and a test then changes the one thing it is about.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { sendHttp } from '#/backend/http/client';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { fetchHealthTrends } from './healthTrends';

vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/session/authSession', { spy: true });

const shown = { from: '2024-05-01', to: '2024-05-07' };
const answer = { schema_version: 1, ...shown, series: [] };
const fetchShown = (signal = new AbortController().signal) =>
  fetchHealthTrends(shown.from, shown.to, signal);

beforeEach(() => {
  vi.mocked(getStoredAuthToken).mockReset().mockResolvedValue('first');
  vi.mocked(sendHttp)
    .mockReset()
    .mockResolvedValue({ status: 200, headers: {}, data: { data: answer }, length: 0 });
});

test('the trends of the window are asked for with the user’s own token', async () => {
  expect(await fetchShown()).toEqual(answer);
  const { url, headers } = vi.mocked(sendHttp).mock.lastCall?.[0] ?? {};
  expect(url).toMatch(/\/health\/trends\?from=2024-05-01&to=2024-05-07$/);
  expect(headers).toEqual({ Authorization: 'Bearer first' });
});

test('an answer that comes after the user has changed is nobody’s', async () => {
  // The token read before the request is "first" and the one read after it "second", so the
  // comparison fails.
  vi.mocked(getStoredAuthToken).mockResolvedValueOnce('first').mockResolvedValue('second');
  await expect(fetchShown()).rejects.toThrow('ACCOUNT_CHANGED');
  // By now each read gives "second", so the tokens agree and the aborted signal alone causes the
  // refusal.
  await expect(fetchShown(AbortSignal.abort())).rejects.toThrow('ACCOUNT_CHANGED');
});

test('nothing is sent without a token, and another window’s answer is refused', async () => {
  // Null holds for a single read; the second half gets "first" again and passes the token check.
  vi.mocked(getStoredAuthToken).mockResolvedValueOnce(null);
  await expect(fetchShown()).rejects.toThrow('AUTH_REQUIRED');
  expect(sendHttp).not.toHaveBeenCalled();
  // The reply ends a day before the window asked for, which makes readHealthTrends return null.
  const data = { data: { ...answer, to: '2024-05-06' } };
  vi.mocked(sendHttp).mockResolvedValue({ status: 200, headers: {}, data, length: 0 });
  await expect(fetchShown()).rejects.toThrow('INVALID_HEALTH_RESPONSE');
});
