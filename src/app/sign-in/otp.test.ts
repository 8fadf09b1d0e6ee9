import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { recordMoves } from '#/accounts/navigator.fixture';
import { sent, serverRefuses, serverSays, serverWaits } from '#/accounts/server.fixture';
import {
  clearAuthSession,
  getStoredAuthToken,
  persistAuthToken,
} from '#/backend/session/authSession';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { createOtp, newOtp, type OtpState } from './otp';

vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/session/authSession', { spy: true });

const MOBILE = '09123456789';
const TOKEN = 'token-of-the-session';
const accepted = { data: { token: TOKEN, data: { user: { id: 7, is_register_completed: true } } } };

let state: OtpState;
let moves: unknown[];
let otp: ReturnType<typeof createOtp>;
let close: () => void;

beforeEach(async () => {
  await loadAllTexts();
  vi.useFakeTimers({ toFake: ['Date'] });
  state = newOtp;
  const recorded = recordMoves();
  moves = recorded.moves;
  otp = createOtp(recorded.navigation, (next) => {
    state = next;
  });
  close = otp.open();
});
afterEach(async () => {
  vi.useRealTimers();
  await clearAuthSession();
});

const type = (text: string) => otp.type(text, MOBILE);

test('the fourth digit signs in, once', async () => {
  serverRefuses(422, { message: 'Wrong code.' });
  await type('12');
  await type('۱۲۳۴۵۶');
  await type('1234');
  expect(sent()).toEqual([['login-by-otp', { mobile: MOBILE, otp: '1234' }]]);
  expect(state).toMatchObject({ code: '1234', loading: false });
  serverSays(accepted);
  await type('1235');
  expect(moves).toEqual([['Tab']]);
  expect(await getStoredAuthToken()).toBe(TOKEN);
});

test('a second code waits for the answer to the first, though the overlay is closed', async () => {
  const answer = serverWaits();
  const first = type('1234');
  await vi.waitFor(() => expect(sent()).toHaveLength(1));
  otp.hideOverlay();
  expect(state.loading).toBe(false);
  await type('1235');
  expect(sent()).toHaveLength(1);
  answer(accepted);
  await first;
  expect(moves).toEqual([['Tab']]);
});

test('an answer after the screen was left signs nobody in', async () => {
  const answer = serverWaits();
  const first = type('1234');
  close();
  answer(accepted);
  await first;
  expect(moves).toEqual([]);
  expect(await getStoredAuthToken()).toBeNull();
});

test('an unfinished account goes on to the registration, which stores its token', async () => {
  serverSays({ data: { token: TOKEN, data: { user: { id: 7, is_register_completed: false } } } });
  await type('1234');
  expect(moves).toEqual([['Register', { data: TOKEN, mobile: MOBILE }]]);
  expect(await getStoredAuthToken()).toBeNull();
});

test.each([
  ['the reason', () => serverRefuses(422, { message: 'Wrong code.' }), 'Wrong code.'],
  ['a general text for a fault', () => serverRefuses(500, { message: 'SQL' }), undefined],
  ['a general text without an answer', () => serverRefuses(undefined), undefined],
  [
    'a general text for a bad token',
    () => serverSays({ data: { ...accepted.data, token: 'short' } }),
    undefined,
  ],
])('a failed sign-in shows %s', async (_, fail, message) => {
  fail();
  await type('1234');
  expect(state).toMatchObject({ code: '1234', error: message ?? t('auditFixes.otpFailed') });
});

test('a phone that keeps no secrets is to be restarted', async () => {
  vi.mocked(persistAuthToken).mockRejectedValueOnce(new Error('[Storage] Failed to persist'));
  serverSays(accepted);
  await type('1234');
  expect([state.error, moves]).toEqual([t('auth.notKept'), []]);
});

test('a code can be sent again at once, and then after two minutes', async () => {
  serverRefuses(undefined);
  await otp.resend(MOBILE);
  expect(state).toMatchObject({ error: t('auditFixes.resendFailed'), cooldownUntil: 0 });
  serverSays({});
  await type('12');
  await otp.resend(MOBILE);
  await otp.resend(MOBILE);
  expect(state).toMatchObject({ code: '', error: '', cooldownUntil: Date.now() + 120_000 });
  expect(sent()).toHaveLength(2);
});
