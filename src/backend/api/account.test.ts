import { beforeEach, expect, test, vi } from 'vitest';
import { HttpFailure, sendHttp } from '#/backend/http/client';
import { identifyAnalyticsUser } from '#/backend/services/analytics';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { ApiService } from './apiService';

vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/services/analytics', { spy: true });
vi.mock('#/backend/storage/durableStore', { spy: true });

const answer = (data: unknown) => ({ status: 200, headers: {}, length: 0, data });
const refuse = (status: number) => {
  const request = { method: 'POST', url: '/' } as const;
  return new HttpFailure('refused', 'ERR_BAD_REQUEST', request, { status, headers: {}, data: {} });
};
const serverSays = (data: unknown) => void vi.mocked(sendHttp).mockResolvedValue(answer(data));
const lastSent = () => vi.mocked(sendHttp).mock.lastCall?.[0];

const storedProof = (mobile: string) =>
  getFromStorage({ key: `xelto.registration-proof.${mobile}`, defaultValue: 'nothing stored' });

async function confirmNumber(mobile: string, answered = mobile): Promise<void> {
  serverSays({ data: { registration_token: `proof of ${mobile}`, mobile: answered } });
  await ApiService.LoginOTP({ mobile, otp: '1234' });
}

beforeEach(() => serverSays({ status: 'success' }));

test('a registration hands back the proof of its number until it succeeds', async () => {
  await confirmNumber('912', '0912');
  const form = new FormData();
  form.append('mobile', '0912');

  vi.mocked(sendHttp).mockRejectedValue(refuse(422));
  await expect(ApiService.CompleteNewRegister(form)).rejects.toMatchObject({ status: 422 });
  serverSays({ success: false, message: 'Choose a sport' });
  await expect(ApiService.CompleteNewRegister(form)).rejects.toThrow('Choose a sport');
  expect(await storedProof('0912')).toBe('proof of 912');

  serverSays({ data: { token: 'new account' } });
  await ApiService.CompleteNewRegister(form);
  const sent = lastSent()?.form as FormData | undefined;
  expect(sent?.getAll('registration_token')).toEqual(['proof of 912']);
  expect(await storedProof('0912')).toBeNull();
  expect(await storedProof('912')).toBeNull();

  await ApiService.CompleteNewRegister({ mobile: '0912' });
  expect(lastSent()?.json).toEqual({ mobile: '0912' });
});

test('a confirmed number can register even when the phone stores nothing', async () => {
  vi.mocked(addToStorage).mockRejectedValueOnce(new Error('The disk is full'));
  await confirmNumber('0913');
  serverSays({ data: { token: 'new account' } });
  await ApiService.CompleteNewRegister({ mobile: '0913' });
  expect(lastSent()?.json).toEqual({ mobile: '0913', registration_token: 'proof of 0913' });
});

test('the proof of an earlier version, which nobody knows the age of, is not handed back', async () => {
  await addToStorage({ key: 'xelto.registration-proof.0916', value: 'last year' });
  serverSays({ data: { token: 'new account' } });
  await ApiService.CompleteNewRegister({ mobile: '0916' });
  expect(lastSent()?.json).toEqual({ mobile: '0916' });
});

test('what looks like a refusal may answer the question of a sign-in', async () => {
  const body = { mobile: '0915', otp: '1234', password: 'secret' };
  serverSays({ status: false, data: { is_user_exists: false } });
  expect((await ApiService.CheckMobile(body)).data?.is_user_exists).toBe(false);
  serverSays({ status: 'error', data: { registration_required: true } });
  expect((await ApiService.LoginOTP(body)).data?.registration_required).toBe(true);

  serverSays({ status: 'error', message: 'Wrong code', data: null });
  for (const ask of [ApiService.CheckMobile, ApiService.LoginOTP, ApiService.LoginWithPassword]) {
    await expect(ask(body)).rejects.toThrow('Wrong code');
  }
});

test('a sign-in to an existing account leaves no proof', async () => {
  serverSays({ data: { token: 'token-of-the-account' } });
  await ApiService.LoginOTP({ mobile: '0914', otp: '1234' });
  expect(await storedProof('0914')).toBe('nothing stored');
});

test.each([
  [undefined, 60],
  [0, 60],
  [-5, 60],
  ['soon', 60],
  [90.2, 91],
  [100_000, 86_400],
])('a new code may be asked for after %s: %i seconds', async (resend_after, resendAfter) => {
  serverSays({ status: 'success', data: { resend_after } });
  expect(await ApiService.RequestPasswordReset('0912')).toEqual({ resendAfter });
});

test('a password counts as changed only when the server confirms it', async () => {
  const reset = () => ApiService.ResetPassword('0912', '1234', 'secret');
  for (const body of [
    { status: 'success', data: { user: [] } },
    { status: 'success' },
    { status: 'error', data: { user: { id: 3 } } },
    '',
  ]) {
    serverSays(body);
    await expect(reset()).rejects.toThrow('Unconfirmed password recovery result');
  }
  serverSays({ status: 'success', data: { user: { id: 3 } } });
  await expect(reset()).resolves.toBeUndefined();

  serverSays({ status: 'error' });
  await expect(ApiService.RequestPasswordReset('0912')).rejects.toThrow(
    'Invalid password recovery response',
  );
});

test('the signed-in user is identified, unless the session ended meanwhile', async () => {
  await persistAuthToken('token-of-the-user');
  const me = { data: { user: { id: 3 } } };
  serverSays(me);
  expect(await ApiService.getMe()).toEqual(me);
  expect(identifyAnalyticsUser).toHaveBeenCalledExactlyOnceWith({ id: 3 });
  expect(await ApiService.getCachedMe()).toEqual(me);

  vi.mocked(sendHttp).mockImplementation(async () => {
    await clearAuthSession();
    return answer(me);
  });
  await ApiService.getMe({ force: true }).catch(() => undefined);
  expect(identifyAnalyticsUser).toHaveBeenCalledTimes(1);
  expect(await ApiService.getCachedMe()).toBeNull();
});
