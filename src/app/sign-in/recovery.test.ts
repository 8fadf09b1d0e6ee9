import { beforeEach, expect, test, vi } from 'vitest';
import { sent, serverRefuses, serverSays } from '#/accounts/server.fixture';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t, textFor } from '#/locale/translate';
import { createRecovery, newRecovery, type RecoveryState } from './recovery';

vi.mock('#/backend/http/client', { spy: true });
const online = vi.hoisted(() => ({ is: true }));
vi.mock('#/backend/http/connectivity', () => ({
  requireConnection: async () => {
    if (!online.is) throw Object.assign(new Error('offline'), { code: 'ERR_NETWORK' });
  },
}));

const MOBILE = '09123456789';
const entries = { code: '1234', newPassword: ' 12345', confirmation: ' 12345' };
const noEntries = { code: '', newPassword: '', confirmation: '' };

let state: RecoveryState;
let busy: boolean[];
let recovery: ReturnType<typeof createRecovery>;

beforeEach(async () => {
  await loadAllTexts();
  vi.useFakeTimers({ toFake: ['Date'] });
  online.is = true;
  busy = [];
  state = newRecovery(MOBILE);
  recovery = createRecovery(
    MOBILE,
    (next) => {
      state = next;
    },
    (now) => busy.push(now),
  );
  return () => void vi.useRealTimers();
});

async function reachReset(): Promise<void> {
  serverSays({ status: 'success', data: { resend_after: 120 } });
  await recovery.sendCode();
  expect(state).toMatchObject({ phase: 'reset', cooldownUntil: Date.now() + 120_000 });
  recovery.typeCode(entries.code);
  recovery.typePassword(entries.newPassword);
  recovery.typeConfirmation(entries.confirmation);
}

test('a code and a new password, as typed, end the recovery', async () => {
  await reachReset();
  serverSays({ status: 'success', data: { user: { id: 7 } } });
  await Promise.all([recovery.save(), recovery.save()]);
  expect(sent()).toEqual([
    ['resetPassword', { mobile: MOBILE }],
    ['resetPassword', { mobile: MOBILE, otp: '1234', password: ' 12345' }],
  ]);
  expect(state).toMatchObject({ phase: 'done', cooldownUntil: 0, ...noEntries });
  expect(busy).toEqual([true, false, true, false]);
});

test('each entry is checked before anything is sent', async () => {
  await reachReset();
  recovery.typeCode('123');
  recovery.typePassword('12345');
  const messages = [];
  for (const mend of [
    () => recovery.typeCode('1234'),
    () => recovery.typePassword('123456'),
    () => recovery.typeConfirmation('123456'),
  ]) {
    await recovery.save();
    messages.push(state.error);
    mend();
  }
  expect(messages).toEqual(
    ['authSms.codeRequired', 'passwordRecovery.passwordHint', 'passwordRecovery.mismatch'].map(
      (key) => textFor(key),
    ),
  );
  recovery.restart();
  recovery.typeMobile('0912');
  vi.setSystemTime(Date.now() + 120_000);
  await recovery.sendCode();
  expect(state.error).toBe(t('native.na9a7c9bab20f'));
  expect(sent()).toHaveLength(1);
});

test.each([
  ['the number is unknown', 422, 'native.n2c3b0f9bb639', 0],
  ['there were too many tries', 429, 'authSms.rateLimited', 60],
  ['the server fails', 500, 'native.na0231ce698b0', 0],
  ['no answer comes', undefined, 'native.na0231ce698b0', 0],
])('no code is sent when %s', async (_, status, message, wait) => {
  serverRefuses(status);
  await recovery.sendCode();
  const cooldownUntil = wait && Date.now() + wait * 1000;
  expect(state).toMatchObject({ phase: 'mobile', error: textFor(message), cooldownUntil });
});

test.each([
  ['the password', 422, { errors: { password: ['short'] } }, 'passwordRecovery.passwordHint'],
  ['the code', 422, { errors: { otp: ['wrong'] } }, 'authSms.codeInvalid'],
  ['the session', 401, {}, 'authSms.codeInvalid'],
  ['one more try', 429, {}, 'authSms.rateLimited'],
  ['the request', 404, {}, 'native.na0231ce698b0'],
])('the entries stay when the server refuses %s', async (_, status, body, message) => {
  await reachReset();
  serverRefuses(status, body);
  await recovery.save();
  expect(state).toMatchObject({ phase: 'reset', error: textFor(message), ...entries });
});

test.each([
  ['no answer came', () => serverRefuses(undefined)],
  ['the server failed', () => serverRefuses(502)],
  ['the answer confirms nothing', () => serverSays({ status: 'success', data: { user: [] } })],
])('the password may have changed when %s', async (_, fail) => {
  await reachReset();
  fail();
  await recovery.save();
  expect(state).toMatchObject({ phase: 'uncertain', error: '', cooldownUntil: 0, ...noEntries });
  recovery.restart();
  expect(state).toMatchObject({ phase: 'mobile', mobile: MOBILE });
});

test('what was never sent changed nothing', async () => {
  await reachReset();
  online.is = false;
  await recovery.save();
  expect(state).toMatchObject({ phase: 'reset', error: t('native.na0231ce698b0'), ...entries });
});
