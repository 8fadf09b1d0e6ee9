/*
 * Runs the sign-up from the first typed character to the finished account, against a small server
 * in memory that answers in place of sendHttp. Before each test a new server and a new sign-up are
 * made; state holds the latest snapshot the sign-up has shown, and moves lists where it navigated.
 * Tests steer the server through accounts, faults, wantsProof and refuse, then look at the
 * accounts it holds and the paths it was asked for. The session is cleared after each test, so
 * that no stored token reaches the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HttpFailure, type HttpRequest, sendHttp } from '#/backend/http/client';
import { clearAuthSession, getStoredAuthToken } from '#/backend/session/authSession';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { navigationRef } from '#/shell/navigation/navigationRef';
import type { RegisterRouteParams } from '#/shell/navigation/routeParams';
import { recordMoves } from './navigator.fixture';
import { createSignUp, newSignUp, type SignUpState } from './signUp';
import type { SignUpAnswers } from './signUpAnswers';

// A spied module keeps its real code until a function is given another: sendHttp gets the server
// below, while HttpFailure stays the real class.
vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/services/push', { spy: true });

const MOBILE = '09123456789';
/**
 * The trailing space belongs to the password and has to reach the server untrimmed.
 */
const PASSWORD = 'secret ';

/** What becomes of a request: "lost" is done, but its answer never arrives. */
type Fault = 'lost' | 'dropped' | 401 | 503;

/**
 * answers holds the fields that came with the registration besides mobile and password, under the
 * server's own names.
 */
interface Account {
  mobile: string;
  password: string;
  finished: boolean;
  answers: Record<string, string>;
}

/** A server that keeps accounts; what it is asked next meets the first of its faults. */
function openServer() {
  const accounts: Account[] = [];
  const asked: string[] = [];
  const server = {
    accounts,
    asked,
    faults: [] as (Fault | undefined)[],
    wantsProof: false,
    refuse: {} as Record<string, string>,
  };
  // Built from the place in the list, so the first account has token-of-account-0, which some
  // tests write out by hand.
  const tokenOf = (account: Account) => `token-of-account-${accounts.indexOf(account)}`;
  const isFinished = (account: Account) => ({
    user: { id: 7, is_register_completed: account.finished },
  });

  // Plays one endpoint and may change the accounts. A result with refused is turned into a 422 by
  // the mock below; anything else becomes the body of a 200.
  function answer({ url, form, headers }: HttpRequest): object | { refused: object } {
    const path = url.split('/').pop() ?? '';
    // FormData and plain forms both end up in one flat record, so the cases below need not know
    // which was sent.
    const fields: Record<string, string> = Object.fromEntries(
      form instanceof FormData ? [...form.entries()].map(([k, v]) => [k, String(v)]) : [],
    );
    Object.assign(fields, form instanceof FormData ? {} : form);
    asked.push(path);
    const { mobile = '', password = '', ...answers } = fields;
    // known is found by the number in the fields and own by the bearer token: the first tells
    // whether a number is taken, the second who is signed in.
    const known = accounts.find((account) => account.mobile === mobile);
    const own = accounts.find((account) => headers?.Authorization === `Bearer ${tokenOf(account)}`);
    // Without its first letter the pattern fits both register and completeRegister.
    if (Object.keys(server.refuse).length > 0 && /egister$/.test(path)) {
      return { refused: server.refuse };
    }
    switch (path) {
      case 'check-mobile':
        return { data: { is_user_exists: known !== undefined } };
      case 'login-with-password':
        // An unknown number is refused just like a wrong password, since undefined never equals a
        // string.
        if (known?.password !== password) return { refused: { password: 'Wrong.' } };
        return { data: { token: tokenOf(known), data: isFinished(known) } };
      case 'send-otp':
        // The SMS is faster than the answer.
        signUp.typeCode('1234');
        return {};
      case 'login-by-otp':
        // Says that the number has no account and hands out the proof that register demands when
        // wantsProof is set.
        return { data: { registration_required: true, registration_token: 'proof' } };
      case 'register': {
        // A number is stored only once, which is why the tests can tell from the length of
        // accounts whether a try was done twice.
        if (known) return { refused: { mobile: 'Taken.' } };
        if (server.wantsProof && fields.registration_token !== 'proof') {
          return { refused: { registration_token: 'Who are you?' } };
        }
        const account = { mobile, password, answers, finished: true };
        accounts.push(account);
        return { data: { token: tokenOf(account) } };
      }
      case 'completeRegister':
        // Replaces the answers as a whole; nothing of an earlier set is merged in.
        Object.assign(own ?? {}, { answers: fields, finished: true });
        return { status: 'success' };
      case 'me':
        return { data: own && isFinished(own) };
      default:
        return { data: { athletes: [] } };
    }
  }

  vi.mocked(sendHttp).mockImplementation(async (request: HttpRequest) => {
    // Each request takes one fault from the front. An undefined entry, like an empty list, lets it
    // through.
    const fault = server.faults.shift();
    const fail = (status?: number, data?: unknown) => {
      const response = status === undefined ? undefined : { status, headers: {}, data };
      throw new HttpFailure('Network Error', 'ERR_NETWORK', request, response as never);
    };
    // The place of these checks makes the difference: a dropped request or one with a status fails
    // before the server acts, a lost one only after answer has changed the accounts.
    if (fault === 'dropped') fail();
    if (typeof fault === 'number') fail(fault, {});
    const body = answer(request) as { refused?: Record<string, string> };
    if (fault === 'lost') fail();
    if (body.refused) {
      // The first refusal doubles as the message for the user, while errors carries the field
      // names that refusedFields reads.
      fail(422, { message: Object.values(body.refused)[0], errors: body.refused });
    }
    return { status: 200, headers: {}, length: 0, data: body } as never;
  });
  return server;
}

let server: ReturnType<typeof openServer>;
let state: SignUpState;
let moves: unknown[];
/**
 * The server reads this when a request comes in, so send-otp types its code into the sign-up of
 * the running test.
 */
let signUp: ReturnType<typeof createSignUp>;

/**
 * Starts the sign-up over with an empty list of moves but leaves the server alone, so a test may
 * add accounts first and then begin again with other params.
 */
function begin(params: RegisterRouteParams = { mobile: MOBILE, isNew: true }): void {
  const recorded = recordMoves();
  moves = recorded.moves;
  state = newSignUp(params);
  signUp = createSignUp(recorded.navigation, params, (next) => {
    state = next;
  });
}

/**
 * The spaces around Sara are trimmed before sending. goal and experience are answered here, but
 * are not among the fields that the server receives.
 */
const athlete = {
  firstName: ' Sara ',
  lastName: 'Karimi',
  gender: '2',
  role: '2',
  sport: 'cyclist',
  goal: 'race',
  experience: 'new',
} satisfies Partial<SignUpAnswers>;

function goOnTo(step: SignUpState['step']): void {
  // Only ends when goOn really advances, so the answers on the way must be valid before this is
  // called; a refused one would keep it looping.
  while (state.step !== step) signUp.goOn();
}

/** Fills in everything, as far as the step that registers. */
function fillIn(answers: Partial<SignUpAnswers> = {}): void {
  signUp.typePassword(PASSWORD);
  signUp.handlePasswordSubmit();
  signUp.answer({ ...athlete, ...answers });
  // A coach registers from sport, the fourth of four positions, and an athlete from baseline.
  goOnTo(state.role === '3' ? 'sport' : 'baseline');
}

beforeEach(async () => {
  await loadAllTexts();
  server = openServer();
  begin();
});
afterEach(() => clearAuthSession(dispatch));

// A number alone is not enough to skip its step: it has to be complete and marked as new, and may
// then be written with +98 and spaces. A token in data stands for an unfinished account and skips
// the password too.
test.each<[string, RegisterRouteParams, SignUpState['step']]>([
  ['nothing', {}, 'mobile'],
  ['a number that nobody checked', { mobile: MOBILE }, 'mobile'],
  ['half a number', { mobile: '0912', isNew: true }, 'mobile'],
  ['a number without an account', { mobile: '+98 912 345 6789', isNew: true }, 'password'],
  ['an unfinished account', { mobile: MOBILE, data: 'token-of-account-0' }, 'personal'],
])('begins with %s', (_, params, step) => {
  expect(newSignUp(params).step).toBe(step);
});

test('an athlete is registered with what was typed on any keyboard, but with no 0', async () => {
  // The Persian digits arrive as 61.5 and 31, with the spaces gone. lthr is a zero and is left
  // out, as are the fields nobody filled in.
  fillIn({ weight: '۶۱٫۵', age: ' ۳۱ ', lthr: '۰', ftp: '210' });
  await signUp.registerAndGoConnections();
  expect(server.accounts).toEqual([
    {
      mobile: MOBILE,
      password: PASSWORD,
      finished: true,
      answers: {
        first_name: 'Sara',
        last_name: 'Karimi',
        gender: '2',
        role_id: '2',
        sport_type_id: '1',
        weight: '61.5',
        age: '31',
        ftp: '210',
      },
    },
  ]);
  expect(state).toMatchObject({ step: 'connections', userId: 7, askingPermission: true });
  expect(await getStoredAuthToken()).toBe('token-of-account-0');
  signUp.goBack();
  // A lone name is how the recorder notes a whole new stack; a plain navigate would have added its
  // params. So going back from connections can't return to the answers.
  expect(moves).toEqual([['Tab']]);
});

test('a coach is asked less, and in after the question about notifications', async () => {
  // ftp and the sport are filled in, yet missing from what the server gets: a coach's account is
  // sent without them.
  fillIn({ role: '3', ftp: '210' });
  await signUp.registerCoachAndFinish();
  expect(server.accounts[0]?.answers).toEqual({
    first_name: 'Sara',
    last_name: 'Karimi',
    gender: '2',
    role_id: '3',
  });
  expect(server.asked).toContain('get-athletes');
  // The account exists by now, but the move waits until the question about notifications is
  // closed.
  expect(moves).toEqual([]);
  signUp.closePermission();
  expect(moves).toEqual([['Tab']]);
});

/** Every row of three, with each fault at each request that a press sends. */
const faults: (Fault | undefined)[] = [undefined, 'lost', 'dropped', 503];
/**
 * Four possibilities at each of three requests make 64 rows.
 */
const rows = faults.flatMap((a) => faults.flatMap((b) => faults.map((c) => [a, b, c])));

test('whatever gets lost, pressing again leads in, with one account', async () => {
  for (const row of rows) {
    server = openServer();
    begin();
    fillIn();
    // The row is queued twice, so the presses that follow the first failures meet the same faults
    // again before the server recovers.
    server.faults = [...row, ...row];
    const errors = new Set<string>();
    // The limit of nine makes a sign-up that never gets in fail the test instead of running
    // forever.
    for (let press = 0; press < 9 && state.step !== 'connections'; press += 1) {
      await signUp.registerAndGoConnections();
      errors.add(state.error);
    }
    expect({ row, step: state.step, accounts: server.accounts.length }).toEqual({
      row,
      step: 'connections',
      accounts: 1,
    });
    // The number is taken by the user's own account here, so that refusal must stay hidden.
    expect([...errors]).not.toContain('Taken.');
    // afterEach runs once for the whole test, so each row has to end its own session.
    await clearAuthSession(dispatch);
  }
});

test('answers changed after a lost one reach the account', async () => {
  fillIn();
  server.faults = ['lost'];
  await signUp.registerAndGoConnections();
  expect(state.error).not.toBe('');
  signUp.answer({ weight: '70' });
  await signUp.registerAndGoConnections();
  expect(server.accounts).toMatchObject([{ answers: { weight: '70' } }]);
});

test('an account of long ago is entered with its password, and keeps what it says', async () => {
  const old = { mobile: MOBILE, password: PASSWORD, finished: true, answers: { role_id: '3' } };
  server.accounts.push(old);
  fillIn();
  // Its record can't be read at first, and the second press changes nothing either.
  server.faults = [undefined, undefined, 503, 503];
  // Two requests get through: register is refused because the number is taken, then the sign-in
  // with the same password succeeds. The 503s hit what comes after.
  await signUp.registerAndGoConnections();
  expect(state.step).toBe('baseline');
  await signUp.registerAndGoConnections();
  expect(state.step).toBe('connections');
  // role_id is still 3 although the form said 2: an account that was finished before this sign-up
  // is entered but not completed again.
  expect(server.accounts).toEqual([{ ...old, answers: { role_id: '3' } }]);
});

test('somebody else has registered the number: the way to the sign-in is open', async () => {
  server.accounts.push({ mobile: MOBILE, password: 'other', finished: true, answers: {} });
  fillIn();
  await signUp.registerAndGoConnections();
  // The refused number makes the sign-up try a sign-in, which fails on the other password. The
  // error shown is then the first one, from register, not the one about the password.
  expect(state).toMatchObject({ step: 'mobile', error: 'Taken.', busy: false });
  signUp.goToSignIn();
  expect(moves).toEqual([['loginRegister', { mobile: MOBILE, hasAccount: true }]]);
});

test('a server that wants a proof gets one without anything typed twice', async () => {
  server.wantsProof = true;
  fillIn();
  await signUp.registerAndGoConnections();
  // The refusal names registration_token and not mobile, so no sign-in is tried and a code is sent
  // instead. The server types 1234 before it answers send-otp, and the code must survive that
  // answer.
  expect(state).toMatchObject({ step: 'code', error: '', code: '1234' });
  expect(server.asked.at(-1)).toBe('send-otp');
  // login-by-otp finds no account but gives the proof, and with it the second register goes
  // through.
  await signUp.handleCodeSubmit();
  expect(state.step).toBe('connections');
  expect(server.accounts).toHaveLength(1);
});

test('another number gets a code of its own, at once', async () => {
  server.wantsProof = true;
  fillIn();
  await signUp.registerAndGoConnections();
  while (state.step !== 'mobile') signUp.goBack();
  signUp.typeMobile('09120000001');
  await signUp.handleMobileSubmit();
  goOnTo('baseline');
  await signUp.registerAndGoConnections();
  expect(state).toMatchObject({ step: 'code', mobile: '09120000001' });
  // One code for each number: the one already sent to the first must not count for the second.
  expect(server.asked.filter((path) => path === 'send-otp')).toHaveLength(2);
});

test('a session that has ended leads to the sign-in', async () => {
  begin({ mobile: MOBILE, data: 'token-of-account-0' });
  // This move goes through navigationRef and not through the recorded navigation, so it is caught
  // here; the mocked return also keeps the real dispatch from running without a navigator.
  const leave = vi.spyOn(navigationRef, 'dispatch').mockReturnValue();
  signUp.answer(athlete);
  goOnTo('baseline');
  server.faults = [401, 401];
  await signUp.registerAndGoConnections();
  expect(leave.mock.calls).toMatchObject([[{ payload: { routes: [{ name: 'loginRegister' }] } }]]);
  expect(await getStoredAuthToken()).toBeNull();
});

test('a refused field is shown where it is filled in', async () => {
  fillIn();
  // Since mobile is not among the refused fields, no sign-in is tried and this refusal itself
  // reaches the user.
  server.refuse = { password: 'Too simple.' };
  await signUp.registerAndGoConnections();
  expect(state).toMatchObject({ step: 'password', error: 'Too simple.' });
  signUp.typePassword('better secret');
  expect(state.error).toBe('');
});

// An age of 1370 and a weight with a letter in it are stopped on the phone: the list of requests
// stays empty.
test.each([{ age: '1370' }, { weight: '7o' }])('%j is not sent, but shown', async (answers) => {
  fillIn(answers);
  await signUp.registerAndGoConnections();
  expect(server.asked).toEqual([]);
  expect(state).toMatchObject({ step: 'baseline', moreOpen: true });
});

// A zero-width character, dots or an emoji contain no letter. goOn is called once here, because
// goOnTo would loop on a step that doesn't advance.
test.each(['\u200c', '. .', '😀'])('%j is no name', (firstName) => {
  signUp.typePassword(PASSWORD);
  signUp.handlePasswordSubmit();
  signUp.answer({ ...athlete, firstName });
  signUp.goOn();
  expect(state.step).toBe('personal');
});

test('an unfinished account is completed, and its password stays out of it', async () => {
  server.accounts.push({ mobile: MOBILE, password: 'old one', finished: false, answers: {} });
  begin({ mobile: MOBILE, data: 'token-of-account-0' });
  // The account already has its password, so the way back leads to the sign-in and not to the
  // password step. The recorder only notes the move, which lets the same sign-up go on below.
  signUp.goBack();
  expect(moves).toEqual([['loginRegister', { mobile: MOBILE, hasAccount: true }]]);
  signUp.answer(athlete);
  goOnTo('baseline');
  await signUp.registerAndGoConnections();
  expect(server.accounts).toMatchObject([
    { password: 'old one', finished: true, answers: { first_name: 'Sara' } },
  ]);
  expect(server.asked).not.toContain('register');
});

test('a number is checked before anything is asked', async () => {
  server.accounts.push({ mobile: MOBILE, password: 'other', finished: true, answers: {} });
  begin({ mobile: MOBILE });
  // The second call comes while the first is still running and is dropped, so the server sees one
  // check-mobile.
  await Promise.all([signUp.handleMobileSubmit(), signUp.handleMobileSubmit()]);
  expect(server.asked).toEqual(['check-mobile']);
  expect(state).toMatchObject({ step: 'mobile', error: t('native.ne51660ec97b9') });
  signUp.typeMobile('09120000001');
  await signUp.handleMobileSubmit();
  expect(state).toMatchObject({ step: 'password', error: '' });
});

test('nothing leads back or changes while the account is being made', async () => {
  fillIn();
  // Not awaited on purpose: the calls below have to arrive while the request is still open, and
  // must then change neither the step nor the weight.
  const done = signUp.registerAndGoConnections();
  signUp.goBack();
  signUp.answer({ weight: '70' });
  expect(state).toMatchObject({ step: 'baseline', busy: true, weight: '' });
  await done;
  expect(state.step).toBe('connections');
});
