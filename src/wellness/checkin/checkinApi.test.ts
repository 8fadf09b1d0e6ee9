/*
 * Checks dailyCheckinApi against a mocked HTTP client and session: which path and headers a call
 * uses, which bodies it accepts, and when it must not send. answer sets what the server returns,
 * and asked reads back the latest request.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { sendHttp } from '#/backend/http/client';
import { captureAuthSessionScope, getStoredAuthToken } from '#/backend/session/authSession';
import { setRuntimeLocale } from '#/locale/translate';
import { type DailyCheckinPayload, dailyCheckinApi } from './checkinApi';
import { checkinOf } from './checkins.fixture';

vi.mock('#/backend/http/client', () => ({ sendHttp: vi.fn() }));
vi.mock('#/backend/session/authSession', () => ({
  getStoredAuthToken: vi.fn(),
  captureAuthSessionScope: vi.fn(),
}));

const payload = { owner_id: 7 } as DailyCheckinPayload;
const answer = (data: unknown) => vi.mocked(sendHttp).mockResolvedValue({ data } as never);
const asked = () => {
  const { method, url, headers } = vi.mocked(sendHttp).mock.lastCall?.[0] ?? {};
  // Cuts the address through its last "/mobile/", so that the tests compare paths without the
  // server's part.
  return { call: `${method} ${url?.replace(/^.*\/mobile\//, '')}`, headers };
};
let isSameSession: boolean;

beforeEach(() => {
  setRuntimeLocale('en');
  isSameSession = true;
  // Clears the recorded calls too, which lastCall and not.toHaveBeenCalled depend on.
  vi.mocked(sendHttp).mockReset();
  vi.mocked(getStoredAuthToken).mockResolvedValue('secret');
  // The closure reads isSameSession at each call, so a test can end the session after the api has
  // been made.
  vi.mocked(captureAuthSessionScope).mockReturnValue(() => isSameSession);
});

test('each call goes to its own path, in the owner’s name', async () => {
  const api = dailyCheckinApi(7);
  answer({ data: { local_date: '2024-05-01' } });
  await api.today('America/New_York');
  expect(asked()).toEqual({
    call: 'GET me/daily-checkin/today?timezone=America%2FNew_York',
    headers: {
      Authorization: 'Bearer secret',
      'Content-Type': 'application/json',
      'Accept-Language': 'en',
      'X-Checkin-Owner': '7',
    },
  });
  answer({ data: checkinOf('2024-05-01') });
  expect((await api.save('2024-05-01', payload)).revision).toBe(1);
  expect(asked().call).toBe('PUT me/daily-checkins/2024-05-01');
  // Of these three entries one can be read; the others are dropped without failing the whole list.
  answer({ data: { data: [checkinOf('2024-05-01'), null, { id: 3 }] } });
  expect(await api.history(42)).toHaveLength(1);
  expect(asked().call).toBe('GET coach/athletes/42/daily-checkins');
});

// The fourth body is a proper check-in, but of the day before: save rejects it because its
// local_date is not the date that was sent.
test.each([
  { status: 'error', message: 'no' },
  { success: false, data: checkinOf('2024-05-01') },
  { status: 422, data: checkinOf('2024-05-01') },
  { data: checkinOf('2024-04-30') },
  { data: null },
  '<html>',
])('an answer of 200 that is no saved check-in deletes nothing: %j', async (body) => {
  answer(body);
  const save = dailyCheckinApi(7).save('2024-05-01', payload);
  await expect(save).rejects.toMatchObject({ status: 200 });
});

test('an answer without a list doesn’t say that there are no check-ins', async () => {
  answer({ data: { total: 3 } });
  await expect(dailyCheckinApi(7).history(42)).rejects.toMatchObject({ status: 200 });
  answer({ data: { data: [] } });
  expect(await dailyCheckinApi(7).history(42)).toEqual([]);
});

test('nothing is sent without a session, under the next one, or to an odd path', async () => {
  const api = dailyCheckinApi(7);
  // This and the next call fail before the token is read: '../me' is no day and 1.5 no user id, so
  // neither gets into a path.
  await expect(api.save('../me', payload)).rejects.toThrow('INVALID_INPUT');
  await expect(api.history(1.5)).rejects.toThrow('INVALID_INPUT');
  // The token is still there, so this 401 comes from the session check alone.
  isSameSession = false;
  await expect(api.save('2024-05-01', payload)).rejects.toMatchObject({ status: 401 });
  isSameSession = true;
  vi.mocked(getStoredAuthToken).mockResolvedValue(null);
  await expect(api.today('Asia/Tehran')).rejects.toMatchObject({ status: 401 });
  expect(sendHttp).not.toHaveBeenCalled();
});
