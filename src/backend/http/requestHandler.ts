import { getLocale } from '#/locale/translate';
import { platformName } from '#/platform/device';
import { storesWritten } from '#/platform/kv';
import { APP_VERSION } from '../config';
import { getStoredAuthToken } from '../session/authSession';
import { invalidateReadFreshness, rememberWrite } from '../storage/offlineReads';
import { acceptedBody, answeredBody, type Verdict } from './acceptedBody';
import { type HttpRequest, sendHttp } from './client';
import { requireConnection } from './connectivity';
import { MissingAuthSessionError, mayBeStored } from './errors';
import { apiErrorOf, handleError } from './failureTexts';
import {
  invalidateReadResources,
  noteTextLength,
  peekReadResource,
  type ReadResourceOptions,
  readResource,
} from './readCache';

export {
  explainFailure,
  extractApiErrorMessage,
  extractApiValidationMessage,
} from './failureTexts';

export interface ReadOptions<T = unknown> extends ReadResourceOptions<T> {
  url: string;
  /** Sends the session's token; on unless it is false. */
  useAuth?: boolean;
  timeout?: number;
  /** Whether a body is an answer to this question; any is that refuses nothing. */
  accepts?: Verdict;
}

interface WriteOptions {
  url: string;
  data?: unknown;
  useAuth?: boolean;
  /** For calls whose answer may look like a refusal and still be what the caller asked for. */
  accepts?: Verdict;
}

interface TimedWriteOptions extends WriteOptions {
  timeout?: number;
}

type Headers = Record<string, string>;

const TIMEOUT_MS = 15_000;
/** Deleting may take the server long, but a dead connection must end some time. */
const DELETE_TIMEOUT_MS = 60_000;

const UNCACHED: Headers = { 'cache-control': 'no-cache' };

/** How long answers stay fresh, by address; all others are asked for each time. */
const LIFETIMES: [RegExp, number][] = [
  [/\/chart\/default-chart/, 3_600_000],
  [/\/workout\/\d+\/(data|details)(\?|$)/, 300_000],
  [/\/chart\/all-charts|\/records\/|\/notification/, 30_000],
];

/** What tells the server which app, in which language, is asking. */
export function clientHeaders(): Headers {
  const locale = getLocale();
  return {
    'X-App-Version': APP_VERSION,
    'Accept-Language': locale,
    'X-App-Locale': locale,
    'X-App-Platform': platformName === 'ios' ? 'ios' : 'android',
  };
}

const withClientHeaders = (headers: Headers): Headers => ({ ...headers, ...clientHeaders() });

const bearer = (token: string): string => `Bearer ${token}`;

/** Answers differ by user, language and platform. */
const cacheKey = (identity: string, url: string): string =>
  [identity, getLocale(), platformName, url].join(':');

async function applyAuthHeader(headers: Headers, useAuth = true): Promise<void> {
  await requireConnection();
  if (!useAuth) return;
  const token = await getStoredAuthToken();
  if (!token) throw new MissingAuthSessionError();
  headers.Authorization = bearer(token);
}

function invalidateReads(): void {
  invalidateReadResources(true);
  invalidateReadFreshness();
}

async function write<T>(
  request: HttpRequest & { headers: Headers },
  { useAuth, accepts }: Pick<WriteOptions, 'useAuth' | 'accepts'>,
): Promise<T> {
  const headers = withClientHeaders(request.headers);
  await applyAuthHeader(headers, useAuth);
  rememberWrite();
  // A page may be closed as soon as the answer is there: it would open again with copies from before.
  await storesWritten();
  try {
    const body = acceptedBody(await sendHttp<T>({ ...request, headers }), request, accepts);
    invalidateReads();
    return body;
  } catch (failure) {
    const error = apiErrorOf(failure, request.url);
    // The next read must ask.
    if (mayBeStored(error)) invalidateReads();
    throw error;
  }
}

const writeJson = <T>(
  method: HttpRequest['method'],
  { url, data, timeout = TIMEOUT_MS, ...options }: TimedWriteOptions,
): Promise<T> => write<T>({ method, url, headers: UNCACHED, json: data, timeout }, options);

/** Nearly every call to the server goes through here. Nothing is sent twice, nobody is signed out. */
export class RequestHandler {
  static async get<T = unknown>(options: ReadOptions<T>): Promise<T> {
    const { url, useAuth = true, timeout = TIMEOUT_MS, signal, force, onCached } = options;
    const request = { method: 'GET', url } as const;
    const token = useAuth ? await getStoredAuthToken() : null;
    if (useAuth && !token) throw new MissingAuthSessionError();
    const fetch = async (shared: AbortSignal): Promise<T> => {
      await requireConnection();
      const headers = withClientHeaders({ 'Content-Type': 'application/json' });
      if (token) headers.Authorization = bearer(token);
      try {
        const answer = await sendHttp<T>({ ...request, headers, timeout, signal: shared });
        return noteTextLength(answeredBody(answer, request, options.accepts), answer);
      } catch (failure) {
        return handleError(failure, url);
      }
    };
    const staleTime = options.staleTime ?? RequestHandler.readLifetime(url);
    const key = cacheKey(token ?? 'public', url);
    return readResource(key, fetch, { signal, force, staleTime, onCached });
  }

  /** Sends a form, or a plain record as one. */
  static post<T = unknown>(options: TimedWriteOptions): Promise<T> {
    const { url, data, timeout = TIMEOUT_MS } = options;
    return write<T>({ method: 'POST', url, headers: {}, form: data, timeout }, options);
  }

  static postJson<T = unknown>(options: TimedWriteOptions): Promise<T> {
    return writeJson<T>('POST', options);
  }

  static patch<T = unknown>(options: WriteOptions): Promise<T> {
    return writeJson<T>('PATCH', { ...options, timeout: TIMEOUT_MS });
  }

  static put<T = unknown>(options: WriteOptions): Promise<T> {
    return writeJson<T>('PUT', { ...options, timeout: TIMEOUT_MS });
  }

  static delete<T = unknown>(options: WriteOptions): Promise<T> {
    const { url, data } = options;
    const request = { method: 'DELETE', url, headers: UNCACHED, urlEncoded: data } as const;
    return write<T>({ ...request, timeout: DELETE_TIMEOUT_MS }, options);
  }

  /** The signed-in user's kept answer of any age; never sends anything. */
  static async peek<T = unknown>(url: string): Promise<T | undefined> {
    const token = await getStoredAuthToken();
    return token ? peekReadResource<T>(cacheKey(token, url)) : undefined;
  }

  static readLifetime(url: string): number {
    return LIFETIMES.find(([address]) => address.test(url))?.[1] ?? 0;
  }

  static clientHeaders = clientHeaders;
  static withClientHeaders = withClientHeaders;
  static applyAuthHeader = applyAuthHeader;
  static handleError: (failure: unknown, url: string) => never = handleError;
}
