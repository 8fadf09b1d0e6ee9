import type { Verdict } from '#/backend/http/acceptedBody';
import { isAcceptedAnswer } from '#/backend/services/acceptedAnswer';
import { identifyAnalyticsUser } from '#/backend/services/analytics';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { trainingRead } from '#/backend/storage/offlineReads';
import { requireUserId } from '#/backend/store/ids';
import type { Answer, Id, Me, MetricOption, Numeric, SignInPayload, User } from '#/backend/types';
import {
  answered,
  anyBody,
  type CallOptions,
  get,
  patch,
  postForm,
  publicCalls,
  storedCopy,
  storedGet,
  UPLOAD_TIMEOUT_MS,
} from './calls';
import { answerField, isRecord } from './readers';
import { findProof, keepProof, spendProof } from './registrationProof';
import { accountUrl, serverUrl } from './urls';

interface MobileBody {
  mobile: string;
}

const MOST_RESEND_SECONDS = 86_400;
const USUAL_RESEND_SECONDS = 60;

const mobileOf = (body: FormData | MobileBody): string =>
  String((body instanceof FormData ? body.get('mobile') : body.mobile) ?? '');

/** A copy, so that a second try with the same form does not carry the proof twice. */
function withProof(form: FormData, proof: string): FormData {
  const copy = new FormData();
  for (const [name, value] of form.entries()) copy.append(name, value);
  copy.append('registration_token', proof);
  return copy;
}

type Question = Answer<SignInPayload & { is_user_exists?: boolean }>;

/** Whether a number is known is no refusal, however the server puts it. */
const saysWhoExists: Verdict = (body) =>
  isAcceptedAnswer(body) || typeof answerField(body as Question, 'is_user_exists') === 'boolean';

const letsIn: Verdict = (body) =>
  isAcceptedAnswer(body) ||
  answerField(body as Question, 'registration_required') === true ||
  Boolean(answerField(body as Question, 'token'));

const signInCalls = {
  CheckMobile: async (body: MobileBody) =>
    publicCalls.postForm<{ is_user_exists?: boolean }>(
      accountUrl`/check-mobile`,
      body,
      saysWhoExists,
    ),
  LoginWithPassword: async (body: MobileBody & { password: string }) =>
    publicCalls.postForm<SignInPayload>(accountUrl`/login-with-password`, body, letsIn),
  SendOtp: async (body: FormData | MobileBody) => publicCalls.postForm(accountUrl`/send-otp`, body),

  LoginOTP: async (body: FormData | (MobileBody & { otp: string })) => {
    const answer = await publicCalls.postForm<SignInPayload>(
      accountUrl`/login-by-otp`,
      body,
      letsIn,
    );
    const proof = answer?.data?.registration_token;
    if (proof) await keepProof([mobileOf(body), answer.data?.mobile || mobileOf(body)], proof);
    return answer;
  },

  RequestPasswordReset: async (mobile: string): Promise<{ resendAfter: number }> => {
    const answer = await publicCalls.postJson<{ resend_after?: unknown }>(
      accountUrl`/resetPassword`,
      { mobile },
      anyBody,
    );
    if (answer?.status !== 'success') throw new Error('Invalid password recovery response');
    const seconds = Number(answer.data?.resend_after);
    const usable = Number.isFinite(seconds) && seconds > 0;
    return {
      resendAfter: usable
        ? Math.min(Math.ceil(seconds), MOST_RESEND_SECONDS)
        : USUAL_RESEND_SECONDS,
    };
  },

  ResetPassword: async (mobile: string, otp: string, password: string): Promise<void> => {
    const body = { mobile, otp, password };
    const answer = await publicCalls.postJson<{ user?: User }>(
      accountUrl`/resetPassword`,
      body,
      anyBody,
    );
    if (answer?.status !== 'success' || !isRecord(answer.data?.user)) {
      throw new Error('Unconfirmed password recovery result');
    }
  },

  Register: async (form: FormData) => postForm(accountUrl`/completeRegister`, form),

  CompleteNewRegister: async (body: FormData | (MobileBody & Record<string, unknown>)) => {
    const number = mobileOf(body);
    const proof = await findProof(number);
    const url = accountUrl`/register`;
    const answer =
      body instanceof FormData
        ? await publicCalls.postForm<{ token?: string }>(url, proof ? withProof(body, proof) : body)
        : await publicCalls.postJson<{ token?: string }>(url, {
            ...body,
            ...(proof && { registration_token: proof }),
          });
    if (proof) await spendProof(number, proof);
    return answer;
  },
};

/** Keeps what a sign-in has told as the copy of `getMe`: without a line the next start has nothing else. */
export const keepSignedIn = (me: Me): Promise<unknown> =>
  trainingRead('me', async () => ({ data: me }), undefined, { force: true });

const profileCalls = {
  getMe: async (options?: CallOptions<Me>) => {
    const token = await getStoredAuthToken();
    const answer = await storedGet<Me>('me', accountUrl`/me`, options, (body) =>
      isRecord(answerField(body, 'user')),
    );
    if (token && token === (await getStoredAuthToken())) {
      identifyAnalyticsUser(answerField(answer, 'user'));
    }
    return answer;
  },
  getCachedMe: () => storedCopy<Me>('me'),

  updateProfile: async (
    body: {
      first_name?: string;
      last_name?: string;
      birthday?: string;
      gender?: Numeric | null;
      email?: string | null;
    },
    userId: Id,
  ) => patch(serverUrl`/user/${requireUserId(userId)}`, body),
  updateSettingZone: async (body: object, userId: Id) => {
    const id = requireUserId(userId);
    return answered(patch(serverUrl`/setting/user/${id}`, body), () =>
      notifyAthleteDataChanged(id),
    );
  },
  updateSettingMetrics: async (body: { data: Id[] }, userId: Id) =>
    patch(serverUrl`/metric/user/${userId}`, body),
  getMetricOptions: async () => get<{ metrics?: MetricOption[] }>(serverUrl`/metric/`),

  updateProfileImage: async (userId: Id, form: FormData) =>
    postForm<{ profile_image?: string }>(
      serverUrl`/account/update-profile-image/${userId}`,
      form,
      UPLOAD_TIMEOUT_MS,
    ),
  updateCoachLogo: async (userId: Id, form: FormData) =>
    postForm<{ coach_logo?: string }>(
      serverUrl`/account/update-coach-logo/${userId}`,
      form,
      UPLOAD_TIMEOUT_MS,
    ),
  // Without a body: some phones refuse to send a form that has no parts.
  deleteProfileImage: async (userId: Id) =>
    postForm(serverUrl`/account/delete-profile-image/${userId}`),
};

export const accountCalls = { ...signInCalls, ...profileCalls };
