import { ApiService } from '#/backend/api/apiService';
import { forgetProofs } from '#/backend/api/registrationProof';
import { getHttpStatus } from '#/backend/http/errors';
import { toFormData } from '#/backend/http/formBody';
import { isValidToken, knownAuthToken } from '#/backend/session/authSession';
import type { Answer, SignInPayload } from '#/backend/types';
import { t } from '#/locale/translate';
import { isMarked } from '#/workout-model/numbers';
import { refusedFields, wasNeverSent } from './failures';
import { keepSession } from './keepSession';

interface Credentials {
  mobile: string;
  password: string;
}

const formOf = (fields: object) => toFormData(fields) as FormData;

/** The server has looked at the request and said no; else it may have done it all the same. */
function isRefusal(error: unknown): boolean {
  const status = getHttpStatus(error) ?? 500;
  return status < 500 && status !== 408 && !cameToNothing(error);
}

/** Sent while the phone was offline, or after too many tries: that says nothing of an account. */
const cameToNothing = (error: unknown): boolean =>
  wasNeverSent(error) || getHttpStatus(error) === 429;

function mayBeTaken(error: unknown): boolean {
  const named = refusedFields(error);
  return named.length === 0 || named.includes('mobile');
}

/**
 * Opens one account, in as many tries as it takes: what an earlier try has done is found again and
 * not done twice. `token` is that of an account which still lacks its answers.
 */
export function createRegistration(token = '') {
  /** The answers of a try that got none: the account may exist. */
  let unanswered: string | undefined;
  /** The account was there long before, with answers of its own. */
  let isOlder = false;

  /** Whoever goes on with the account that is signed in is nobody else. */
  const keep = (own: unknown) => keepSession(own, { sameUser: own === knownAuthToken() });

  async function adopt(given: unknown): Promise<void> {
    // Whatever fails from here on, the next try goes on with this account.
    if (isValidToken(given)) token = given.trim();
    await keep(given);
    void forgetProofs();
  }

  const complete = (fields: object) => ApiService.Register(formOf(fields));

  /** Takes over the account that a sign-in leads to; false when there is none. */
  async function enter(
    answer: Answer<SignInPayload> | undefined,
    fields: object,
  ): Promise<boolean> {
    const { registration_required, token: given, data: me } = answer?.data ?? {};
    if (registration_required === true || !given) return false;
    const finished = isMarked(me?.user?.is_register_completed);
    isOlder = finished && unanswered === undefined;
    await adopt(given);
    const isDone = isOlder || (finished && unanswered === JSON.stringify(fields));
    if (!isDone) await complete(fields);
    return true;
  }

  async function signIn(credentials: Credentials, fields: object): Promise<boolean> {
    const answer = await ApiService.LoginWithPassword({ ...credentials }).catch((error) => {
      if (isRefusal(error)) return undefined;
      throw error;
    });
    return enter(answer, fields);
  }

  async function open(credentials: Credentials, fields: object): Promise<void> {
    if (unanswered !== undefined && (await signIn(credentials, fields))) return;
    const before = unanswered;
    unanswered = JSON.stringify(fields);
    try {
      const answer = await ApiService.CompleteNewRegister(formOf({ ...fields, ...credentials }));
      if (!answer?.data?.token) throw new Error(t('native.n11c7ffa41693'));
      await adopt(answer.data.token);
    } catch (error) {
      // This try has made no account. An earlier one may have, with its own answers.
      if (isRefusal(error) || cameToNothing(error)) unanswered = before;
      if (!isRefusal(error)) throw error;
      if (mayBeTaken(error) && (await signIn(credentials, fields))) return;
      unanswered = undefined;
      throw error;
    }
  }

  return {
    hasAccount: (): boolean => token !== '',
    /** The number and the password have become those of an account, or may have. */
    isBegun: (): boolean => token !== '' || unanswered !== undefined,

    /** `answer` is that of a sign-in by code, which may have found an account. */
    async send(
      credentials: Credentials,
      fields: object,
      answer?: Answer<SignInPayload>,
    ): Promise<void> {
      if (token) {
        await keep(token);
        if (!isOlder) await complete(fields);
      } else if (!answer || !(await enter(answer, fields))) {
        await open(credentials, fields);
      }
    },
  };
}
