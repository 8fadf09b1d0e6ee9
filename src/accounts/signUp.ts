import { ApiService } from '#/backend/api/apiService';
import { textOf } from '#/backend/api/readers';
import { identifyAnalyticsUser, trackEvent } from '#/backend/services/analytics';
import { getPushPermissionState, syncPushTokenAfterAuth } from '#/backend/services/push';
import { addToStorage } from '#/backend/storage/durableStore';
import { getAthletes, getMe } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Answer, Id, SignInPayload } from '#/backend/types';
import { isMobile, localMobile } from '#/design/controls/mobileNumber';
import { t } from '#/locale/translate';
import { type Navigator, resetStack, returnTo } from '#/shell/navigation/navigate';
import type { RegisterRouteParams } from '#/shell/navigation/routeParams';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { secondsFromNow } from './cooldown';
import { isCode, typedCode } from './entries';
import { refusedFields } from './failures';
import { createRegistration } from './registration';
import { createRequests, type RequestState } from './requests';
import {
  areMeasuresRight,
  COACH,
  hasPerson,
  isPassword,
  noAnswers,
  registrationFields,
  type SignUpAnswers,
} from './signUpAnswers';

/** "code" comes in between when the server wants a proof that the number is the user's. */
export type SignUpStep =
  | ('mobile' | 'password' | 'personal' | 'role' | 'sport' | 'goal' | 'baseline')
  | ('code' | 'connections');

export interface SignUpState extends SignUpAnswers, RequestState {
  step: SignUpStep;
  mobile: string;
  password: string;
  code: string;
  /** The number has an account already: the sign-in opens with its password. */
  isTaken: boolean;
  /** Shows the fields that may stay empty. */
  moreOpen: boolean;
  /** Set once the account is there. */
  userId?: Id;
  askingPermission: boolean;
}

const order: SignUpStep[] = ['mobile', 'password', 'personal', 'role', 'sport', 'goal', 'baseline'];

const RESEND_SECONDS = 60;

/** Where a field that the server refuses is filled in. */
const stepOfField: Record<string, SignUpStep> = {
  mobile: 'mobile',
  password: 'password',
  first_name: 'personal',
  last_name: 'personal',
  gender: 'personal',
  role_id: 'role',
  sport_type_id: 'sport',
  weight: 'baseline',
  age: 'baseline',
  lthr: 'baseline',
  ftp: 'baseline',
};

export function newSignUp({ mobile, data, isNew }: RegisterRouteParams): SignUpState {
  const number = localMobile(mobile) ?? textOf(mobile);
  const first = isNew && isMobile(number) ? 'password' : 'mobile';
  return {
    ...noAnswers,
    step: textOf(data) ? 'personal' : first,
    mobile: number,
    password: '',
    code: '',
    isTaken: false,
    moreOpen: false,
    busy: false,
    error: '',
    cooldownUntil: 0,
    askingPermission: false,
  };
}

/** What the step's button waits for. */
export function isStepReady(state: SignUpState): boolean {
  const { step, mobile, password, role, sport, goal, experience } = state;
  if (step === 'mobile') return isMobile(mobile);
  if (step === 'password') return isPassword(password);
  if (step === 'personal') return hasPerson(state);
  const choices = { role, sport, goal, baseline: experience, code: 'any', connections: 'any' };
  return choices[step] !== '';
}

/** The steps of signing up, without their looks. `show` is told every new state. */
export function createSignUp(
  navigation: Navigator,
  params: RegisterRouteParams,
  show: (state: SignUpState) => void,
) {
  let state = newSignUp(params);
  const registration = createRegistration(textOf(params.data));

  function change(changes: Partial<SignUpState>): void {
    state = { ...state, ...changes };
    show(state);
  }

  const toStep = (step: SignUpStep) => change({ step, error: '' });
  const isCoach = () => state.role === COACH;
  const lastStep = () => (isCoach() ? 'sport' : 'baseline');

  const run = createRequests(() => state.busy, change);

  /** What is filled in while a request runs would be known to the screen alone. */
  function fill(changes: Partial<SignUpState>): void {
    if (!state.busy) change({ ...changes, error: '' });
  }

  /** Leads to the field that was refused, where the reason is of use. */
  function showField(fields: readonly string[]): void {
    const [step] = fields.flatMap((field) => stepOfField[field] ?? []);
    if (!step) return;
    change({ step, isTaken: step === 'mobile', moreOpen: state.moreOpen || step === 'baseline' });
  }

  const saveOnboardingPreferences = async () => {
    const { role, sport, goal, experience, weeklyDays } = state;
    const value = JSON.stringify({ role, sport, goal, experience, weeklyDays });
    await addToStorage({ key: 'XELTO_ONBOARDING_PREFERENCES', value });
  };

  async function loadUser(): Promise<void> {
    // Nobody waits for it, and nothing needs it.
    saveOnboardingPreferences().catch(() => undefined);
    const read = () => getMe(dispatch, false, { force: true });
    // One lost answer is no reason to alarm somebody whose account is there.
    const user = ((await read()) ?? (await read()))?.user;
    if (!user?.id) throw new Error(t('native.na5994f5a358f'));
    identifyAnalyticsUser(user);
    trackEvent('signup_completed', { role: isCoach() ? 'coach' : 'athlete' });
    if (isCoach()) await getAthletes(dispatch).catch(() => undefined);
    change({ userId: user.id });
  }

  /** `signIn` is what a code has led to. */
  async function registerAccount(signIn?: Answer<SignInPayload>): Promise<boolean> {
    let needsProof = false;
    const { mobile, password } = state;
    const done = await run(async () => {
      try {
        await registration.send({ mobile, password }, registrationFields(state), signIn);
        await loadUser();
      } catch (error) {
        const fields = refusedFields(error);
        needsProof = fields.includes('registration_token');
        showField(fields);
        await leaveEndedSession(error, { overForms: true });
        throw error;
      }
    }, 'native.ne4fdd6eefbe9');
    if (needsProof) {
      toStep('code');
      await sendCode();
    }
    return done;
  }

  async function registerAndGoConnections(signIn?: Answer<SignInPayload>): Promise<void> {
    if (!areMeasuresRight(state)) change({ moreOpen: true });
    else if (await registerAccount(signIn)) {
      change({ step: 'connections', askingPermission: true });
    }
  }

  async function registerCoachAndFinish(signIn?: Answer<SignInPayload>): Promise<void> {
    if (await registerAccount(signIn)) change({ askingPermission: true });
  }

  function finishRegistration(): void {
    void resetStack(navigation, 'Tab');
    // Where notifications were allowed before, nobody was asked.
    getPushPermissionState()
      .then((permission) => (permission === 'granted' ? syncPushTokenAfterAuth() : undefined))
      .catch(() => undefined);
  }

  async function sendCode(): Promise<void> {
    if (Date.now() < state.cooldownUntil) return;
    change({ code: '' });
    await run(async () => {
      await ApiService.SendOtp({ mobile: state.mobile });
      change({ cooldownUntil: secondsFromNow(RESEND_SECONDS) });
    });
  }

  async function handleCodeSubmit(): Promise<void> {
    const { mobile, code } = state;
    if (!isCode(code)) return change({ error: t('authSms.codeRequired') });
    let answer: Answer<SignInPayload> | undefined;
    const confirmed = await run(async () => {
      answer = await ApiService.LoginOTP({ mobile, otp: code });
    });
    if (!confirmed) return;
    // The code is spent: should the rest fail, it is tried again from there.
    toStep(lastStep());
    await (isCoach() ? registerCoachAndFinish : registerAndGoConnections)(answer);
  }

  async function handleMobileSubmit(): Promise<void> {
    const { mobile } = state;
    if (!isMobile(mobile)) return change({ error: t('native.na9a7c9bab20f') });
    await run(async () => {
      const answer = await ApiService.CheckMobile({ mobile });
      const isTaken = answer?.data?.is_user_exists === true;
      change(isTaken ? { isTaken, error: t('native.ne51660ec97b9') } : { step: 'password' });
    });
  }

  function handlePasswordSubmit(): void {
    const { mobile, password } = state;
    if (!mobile) change({ error: t('native.n6d5a9b37c89d') });
    else if (!isPassword(password)) change({ error: t('native.n7e2d4b38e183') });
    else toStep('personal');
  }

  /** The number goes along, and the answers end here. */
  const goToSignIn = () => {
    const { busy, mobile, isTaken } = state;
    const hasAccount = isTaken || registration.hasAccount();
    if (!busy) returnTo(navigation, 'loginRegister', { mobile, hasAccount });
  };

  return {
    // Another number has got no code yet.
    typeMobile: (mobile: string) => fill({ mobile, isTaken: false, code: '', cooldownUntil: 0 }),
    typePassword: (password: string) => fill({ password }),
    // The SMS may be faster than the answer.
    typeCode: (text: string) => change({ code: typedCode(text), error: '' }),
    answer: (answers: Partial<SignUpAnswers>) => fill(answers),
    toggleMore: () => change({ moreOpen: !state.moreOpen }),

    handleMobileSubmit,
    handlePasswordSubmit,
    handleCodeSubmit,
    sendCode,
    registerAndGoConnections: () => registerAndGoConnections(),
    registerCoachAndFinish: () => registerCoachAndFinish(),
    finishRegistration,
    goToSignIn,

    /** Goes on from a step that asks the server nothing. */
    goOn(): void {
      const next = order[order.indexOf(state.step) + 1];
      if (next && isStepReady(state)) toStep(next);
    },

    goBack(): void {
      const { step, busy, userId } = state;
      // An account keeps the password that it was opened with.
      const first = registration.isBegun() ? 'personal' : 'mobile';
      const before = step === 'code' ? lastStep() : order[order.indexOf(step) - 1];
      if (busy) return;
      if (userId !== undefined) finishRegistration();
      else if (step === first || !before) goToSignIn();
      else toStep(before);
    },

    closePermission(): void {
      change({ askingPermission: false });
      if (isCoach()) finishRegistration();
    },
  };
}

export type SignUp = ReturnType<typeof createSignUp>;
