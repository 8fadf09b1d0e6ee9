/*
 * Drives the sign-in steps without rendering a screen. Before each test a new controller is built
 * over a recorded navigator, and every state it shows replaces `state`. A test scripts the
 * server's answer first, then types and submits, and last compares the state, the requests in
 * `sent()` and the moves. Token, user and stored proofs go through the app's real storage code, so
 * they outlive a controller and the session has to be cleared after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { recordMoves } from '#/accounts/navigator.fixture';
import { sent, serverRefuses, serverSays, serverWaits } from '#/accounts/server.fixture';
import { ApiService } from '#/backend/api/apiService';
import { syncPushTokenAfterAuth } from '#/backend/services/push';
import {
  captureAuthSessionScope,
  clearAuthSession,
  getStoredAuthToken,
  persistAuthToken,
} from '#/backend/session/authSession';
import { getFromStorage } from '#/backend/storage/durableStore';
import { GET_ATHLETE, GET_ME } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { removeScreens } from '#/design/sheets/openModals';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { sleep } from '#/platform/sleep';
import { finishSignInAgain } from './finishSignIn';
import { createSignIn, newSignIn, type SignInState } from './signIn';

// With `spy: true` these modules keep their real code, while single exports can be overridden for
// one call or test, as happens below with `syncPushTokenAfterAuth` and `removeScreens`.
vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/services/push', { spy: true });
vi.mock('#/design/sheets/openModals', { spy: true });

const MOBILE = '09123456789';
const TOKEN = 'token-of-the-session';

let state: SignInState;
let moves: unknown[];
let signIn: ReturnType<typeof createSignIn>;
let close: () => void;

beforeEach(async () => {
  await loadAllTexts();
  // Only `Date` is faked, so it stands still until a test moves it and cooldowns can be compared
  // to the millisecond. `setTimeout` stays real, which the waits below need.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The controller reports changes only, never its first state, so without this line a test would
  // begin with the state the one before it left.
  state = newSignIn;
  const recorded = recordMoves();
  moves = recorded.moves;
  signIn = createSignIn(recorded.navigation, (next) => {
    state = next;
  });
  // `submit` hands a login answer on only after `open` was called. The returned function is kept
  // for the test that leaves the screen in the middle of a request.
  close = signIn.open();
});
afterEach(async () => {
  vi.useRealTimers();
  await clearAuthSession(dispatch);
});

/**
 * Leaves one `check-mobile` request behind, which the later counts of `sent()` include.
 */
async function reachPassword(): Promise<void> {
  serverSays({ data: { is_user_exists: true } });
  signIn.typeMobile(MOBILE);
  await signIn.submit();
  expect(state.step).toBe('password');
}

test('a number with an account leads to its password, with one request for two taps', async () => {
  serverSays({ data: { is_user_exists: true } });
  signIn.typeMobile(MOBILE);
  // The second call begins before the first has its answer, so `busy` must be set before the first
  // wait for just one request to go out.
  await Promise.all([signIn.submit(), signIn.submit()]);
  expect(sent()).toEqual([['check-mobile', { mobile: MOBILE }]]);
  expect(state).toMatchObject({ step: 'password', busy: false, error: '' });
});

// An empty answer is treated like a plain `false`: only an exact `true` counts as an account.
test.each([{ data: { is_user_exists: false } }, {}])(
  'a number without an account can begin one: %j',
  async (answer) => {
    serverSays(answer);
    signIn.typeMobile(MOBILE);
    await signIn.submit();
    expect(state).toMatchObject({ offerSignUp: true, error: t('native.n2c3b0f9bb639') });
    signIn.signUp();
    expect(moves).toEqual([['Register', { mobile: MOBILE, isNew: true }]]);
    // The offer was made for the number that was checked, so editing the number takes back both
    // the offer and its message.
    signIn.typeMobile('0912');
    expect(state).toMatchObject({ step: 'mobile', offerSignUp: false, error: '' });
  },
);

test('what is typed while the server is asked changes nothing', async () => {
  signIn.typeMobile(MOBILE);
  // `serverWaits` hands back the function that gives the answer, which keeps the request running
  // for as long as the test needs.
  const answer = serverWaits();
  const asked = signIn.submit();
  signIn.typeMobile('09120000000');
  answer({ data: { is_user_exists: true } });
  await asked;
  expect(state).toMatchObject({ step: 'password', mobile: MOBILE });
});

test('what is not complete is not sent', async () => {
  signIn.typeMobile('0912');
  await signIn.submit();
  expect(state.error).toBe(t('native.na9a7c9bab20f'));
  await reachPassword();
  // Blanks alone count as no password, although the blanks around a real password are sent along,
  // as a later test shows.
  signIn.typePassword('  ');
  await signIn.submit();
  expect(state.error).toBe(t('native.nd8b068b41824'));
  signIn.goTo('otp');
  signIn.typeCode('12');
  await signIn.submit();
  expect(state.error).toBe(t('authSms.codeRequired'));
  // The one request is the number check in `reachPassword`; none of the three refused entries
  // reached the server.
  expect(sent()).toHaveLength(1);
});

/**
 * The flag may be missing, a boolean or a number; the tests use 0 for a registration left open and
 * both 1 and `true` for a finished one.
 */
const me = (is_register_completed?: boolean | number) => ({
  user: { id: 7, is_register_completed },
});

/**
 * What a login must leave behind: the move in `to`, the stored token, the user's id in the store
 * and, as `kept`, the id in the cached record. A case that omits `user` or `kept` expects
 * `undefined`, so that nothing was stored there.
 */
interface Led {
  to: unknown[];
  token: string | null;
  user?: number;
  kept?: number;
}

test.each<[string, object, Led]>([
  [
    'to the registration, under the number the app knows',
    { registration_required: true, mobile: '+989121112233', token: TOKEN },
    { to: ['Register', { mobile: '09121112233', isNew: true }], token: null },
  ],
  [
    'to what is left of the registration',
    { token: TOKEN, data: me(0) },
    { to: ['Register', { data: TOKEN, mobile: MOBILE }], token: TOKEN, user: 7 },
  ],
  [
    'into the app, with nothing behind it',
    { token: TOKEN, data: me(1) },
    { to: ['Tab'], token: TOKEN, user: 7, kept: 7 },
  ],
])('a password leads %s', async (_, data, { to, token, user, kept }) => {
  // The push service may take for ever.
  vi.mocked(syncPushTokenAfterAuth).mockReturnValue(new Promise(() => undefined));
  await reachPassword();
  signIn.typePassword(' secret ');
  serverSays({ data });
  await signIn.submit();
  expect(sent().at(-1)).toEqual(['login-with-password', { mobile: MOBILE, password: ' secret ' }]);
  // In the first case the server's `+989121112233` replaces the typed number and arrives in local
  // form as `09121112233`. Its token is not stored, because a registration has to come first.
  expect(moves).toEqual([to]);
  expect(await getStoredAuthToken()).toBe(token);
  expect(getState().Me?.user?.id).toBe(user);
  // All that a start without a line has.
  expect((await ApiService.getCachedMe())?.data?.user?.id).toBe(kept);
});

test.each([
  ['the same user goes on in the open screens', 7, []],
  ['another user finds nothing of the one before', 8, [['loginRegister'], ['Tab']]],
])('in front of what was left open, %s', async (_, id, to) => {
  // Sets up what an ended session leaves in the app: an old token, user 7 and that user's athlete.
  await persistAuthToken('token-that-has-ended');
  dispatch({ type: GET_ME, payload: me(true) });
  dispatch({ type: GET_ATHLETE, payload: { id: 7 } });
  // The returned function tells later whether the session captured here is still the current one.
  const isSameSession = captureAuthSessionScope();
  const { navigation, moves: ways } = recordMoves();
  const again = createSignIn(navigation, () => undefined, finishSignInAgain);
  again.open();
  // A complete number with an account leads straight to the password step, so no number check is
  // needed before the login.
  again.takeNumber(MOBILE, true);
  again.typePassword('secret');
  serverSays({ data: { token: TOKEN, data: { user: { id, is_register_completed: true } } } });
  // On iPhones the modals that were open leave first.
  if (id === 8) vi.mocked(removeScreens).mockImplementationOnce((go) => sleep(100).then(go));
  await again.submit();
  expect([ways, await getStoredAuthToken(), getState().Me?.user?.id]).toEqual([to, TOKEN, id]);
  // For user 7 the captured scope stays valid and the athlete stays loaded. For user 8 both must
  // be gone, and the stack is reset to `loginRegister` before `Tab` opens.
  const goesOn = id === 7;
  expect([isSameSession(), getState().athlete?.id === 7]).toEqual([goesOn, goesOn]);
});

test('without a usable token nobody is signed in', async () => {
  await reachPassword();
  signIn.typePassword('secret');
  // The user record is complete, so it is the ten-character token alone that makes this login
  // fail. The typed password stays for another try.
  serverSays({ data: { token: '0123456789', data: me(true) } });
  await signIn.submit();
  expect(state).toMatchObject({ step: 'password', password: 'secret', busy: false });
  expect(state.error).toContain('توکن');
  expect(moves).toEqual([]);
});

const HOUR = 3_600_000;

// Both cases begin 23 hours after the proof was stored. The first adds two hours, 25 in all, and
// so passes the day; the second leaves the clock alone and signs in, which must remove the proof
// by itself.
test.each([
  ['a day', async () => void vi.setSystemTime(Date.now() + 2 * HOUR)],
  [
    'someone signed in',
    async () => {
      await reachPassword();
      signIn.typePassword('secret');
      serverSays({ data: { token: TOKEN, data: me(true) } });
      await signIn.submit();
    },
  ],
])('what proves a number to a registration is gone after %s', async (_, pass) => {
  const proof = () => getFromStorage({ key: `xelto.registration-proof.${MOBILE}` });
  serverSays({ data: { registration_required: true, registration_token: 'proof' } });
  // Called directly, without the controller: the answer's `registration_token` is stored under the
  // number as a side effect of this call.
  await ApiService.LoginOTP({ mobile: MOBILE, otp: '1234' });
  vi.setSystemTime(Date.now() + 23 * HOUR);
  signIn.open();
  // `open` doesn't wait for the clean-up it starts. These 20 real milliseconds give it time to
  // remove the proof wrongly; an immediate check could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(await proof()).toBe('proof');
  await pass();
  signIn.open();
  await vi.waitFor(async () => expect(await proof()).toBeNull());
});

test('a code can be sent again after a minute', async () => {
  await reachPassword();
  serverSays({});
  await Promise.all([signIn.sendCode(), signIn.sendCode()]);
  expect(state).toMatchObject({ step: 'otp', cooldownUntil: Date.now() + 60_000 });
  // Changing the step keeps `cooldownUntil`, so going back to the password is no way round the
  // minute.
  signIn.goTo('password');
  // One millisecond before the end nothing is sent, so the count stays at two: the number check
  // and the first code. At exactly 60,000 ms the next code goes out and makes three.
  vi.setSystemTime(Date.now() + 59_999);
  await signIn.sendCode();
  expect(sent()).toHaveLength(2);
  vi.setSystemTime(Date.now() + 1);
  await signIn.sendCode();
  expect(sent()).toHaveLength(3);
});

test('too many tries hold back codes but no sign-in', async () => {
  await reachPassword();
  signIn.typePassword('wrong');
  // The `retry-after` header is in seconds: 120 becomes a cooldown that ends 120,000 ms from now.
  serverRefuses(429, { message: 'Slow down.' }, { 'retry-after': '120' });
  await signIn.submit();
  expect(state).toMatchObject({ error: 'Slow down.', cooldownUntil: Date.now() + 120_000 });
  // `sendCode` looks at the cooldown and sends nothing, while `submit` doesn't look at it, hence
  // the second `login-with-password`.
  await signIn.sendCode();
  await signIn.submit();
  expect(sent().map(([path]) => path)).toEqual([
    'check-mobile',
    'login-with-password',
    'login-with-password',
  ]);
});

test('while a request runs, the steps stay as they are', async () => {
  await reachPassword();
  signIn.typePassword('secret');
  const answer = serverWaits();
  const submitted = signIn.submit();
  // Both calls are ignored while `busy` is set; otherwise the answer would arrive at a step that
  // never asked for it.
  signIn.goTo('mobile');
  signIn.signUp();
  expect(state).toMatchObject({ step: 'password', busy: true });
  // Closing comes before the answer, so the login finds the screen gone and is never finished.
  close();
  answer({ data: { token: TOKEN, data: me(true) } });
  await submitted;
  // Whoever left the screen is not signed in behind their back.
  expect(moves).toEqual([]);
  expect(await getStoredAuthToken()).toBeNull();
});

test('an unchecked number begins no account', () => {
  signIn.typeMobile(MOBILE);
  signIn.signUp();
  // `isNew` is true only after the server has said that it doesn't know the number, and here it
  // wasn't asked.
  expect(moves).toEqual([['Register', { mobile: MOBILE, isNew: false }]]);
});

// Having an account isn't enough to skip the first step: the number must be complete too, so an
// empty one stays at `mobile`.
test.each([
  [MOBILE, true, 'password'],
  [MOBILE, false, 'mobile'],
  ['', true, 'mobile'],
])('back from signing up, %j with an account: %s leads to %s', (mobile, hasAccount, step) => {
  signIn.takeNumber(mobile, hasAccount);
  expect(state).toMatchObject({ step, mobile });
});

test('a recovered password is tried with the number it was recovered for', () => {
  signIn.typeMobile('0912');
  signIn.goTo('recovery');
  // `0912` is incomplete, so leaving the recovery leads back to the number. Completing it brings a
  // number of its own, which replaces the typed one.
  signIn.leaveRecovery();
  expect(state.step).toBe('mobile');
  signIn.goTo('recovery');
  signIn.completeRecovery(MOBILE);
  expect(state).toMatchObject({ step: 'password', mobile: MOBILE });
});
