import { getLocale, t } from '#/locale/translate';
import { platformName } from '#/platform/device';
import { APP_VERSION } from '../config';
import { getStoredAuthToken } from '../session/authSession';
import { invalidateOfflineFreshness } from '../storage/offlineReads';
import { type HttpRequest, sendHttp } from './client';
import { requireConnection } from './connectivity';
import { ApiError, type FailedResponse, getHttpStatus, MissingAuthSessionError } from './errors';
import {
  invalidateReadResources,
  noteTextLength,
  peekReadResource,
  type ReadResourceOptions,
  readResource,
} from './readCache';

export interface ReadOptions<T = unknown> extends ReadResourceOptions<T> {
  url: string;
  /** Sends the session's token; on unless it is false. */
  useAuth?: boolean;
  timeout?: number;
}

export interface WriteOptions {
  url: string;
  data?: unknown;
  useAuth?: boolean;
}

export interface TimedWriteOptions extends WriteOptions {
  timeout?: number;
}

type Headers = Record<string, string>;

const TIMEOUT_MS = 15_000;
/** Deleting may take the server long, but a dead connection must end some time. */
const DELETE_TIMEOUT_MS = 60_000;

const ACCEPT: Headers = { Accept: 'application/json' };
const UNCACHED: Headers = { ...ACCEPT, 'cache-control': 'no-cache' };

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
  invalidateOfflineFreshness();
}

async function write<T>(
  request: HttpRequest & { headers: Headers },
  useAuth?: boolean,
): Promise<T> {
  const headers = withClientHeaders(request.headers);
  await applyAuthHeader(headers, useAuth);
  try {
    const { data } = await sendHttp<T>({ ...request, headers });
    invalidateReads();
    return data;
  } catch (failure) {
    // Without an answer nobody knows whether the server saved it: the next read must ask.
    if (getHttpStatus(failure) === undefined) invalidateReads();
    return handleError(failure, request.url);
  }
}

const writeJson = <T>(
  method: HttpRequest['method'],
  { url, data, useAuth, timeout = TIMEOUT_MS }: TimedWriteOptions,
): Promise<T> => write<T>({ method, url, headers: UNCACHED, json: data, timeout }, useAuth);

const textOr = (...candidates: unknown[]): string | undefined =>
  candidates.find((text): text is string => typeof text === 'string' && text.trim() !== '');

interface Failure {
  name?: unknown;
  message?: unknown;
  code?: unknown;
  status?: unknown;
  data?: unknown;
  response?: FailedResponse;
}

/** Throws the failure in the shape that callers know, without anything of the request. */
function handleError(failure: unknown, url: string): never {
  const { name, message, code, response, data } = (failure ?? {}) as Failure;
  const body = response?.data ?? data;
  const { message: said, error: named, status } = (body ?? {}) as Record<string, unknown>;
  const text = textOr(said, named, message) ?? t('native.ne4fdd6eefbe9');
  const error = new ApiError(text, url, {
    status: response?.status ?? (typeof status === 'number' ? status : undefined),
    data: body,
    ...(response && { headers: response.headers }),
  });
  if (typeof code === 'string') error.code = code;
  if (failure instanceof Error && typeof name === 'string') error.name = name;
  throw error;
}

/** Nearly every call to the server goes through here. Nothing is sent twice, nobody is signed out. */
export class RequestHandler {
  static async get<T = unknown>(options: ReadOptions<T>): Promise<T> {
    const { url, useAuth = true, timeout = TIMEOUT_MS, signal, force, onCached } = options;
    const token = useAuth ? await getStoredAuthToken() : null;
    if (useAuth && !token) throw new MissingAuthSessionError();
    const fetch = async (shared: AbortSignal): Promise<T> => {
      await requireConnection();
      const headers = withClientHeaders({ ...ACCEPT, 'Content-Type': 'application/json' });
      if (token) headers.Authorization = bearer(token);
      try {
        const answer = await sendHttp<T>({ method: 'GET', url, headers, timeout, signal: shared });
        return noteTextLength(answer.data, answer.length);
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
    const { url, data, useAuth, timeout = TIMEOUT_MS } = options;
    return write<T>({ method: 'POST', url, headers: ACCEPT, form: data, timeout }, useAuth);
  }

  static postJson<T = unknown>(options: TimedWriteOptions): Promise<T> {
    return writeJson<T>('POST', options);
  }

  static patch<T = unknown>({ url, data, useAuth }: WriteOptions): Promise<T> {
    return writeJson<T>('PATCH', { url, data, useAuth });
  }

  static put<T = unknown>({ url, data, useAuth }: WriteOptions): Promise<T> {
    return writeJson<T>('PUT', { url, data, useAuth });
  }

  static delete<T = unknown>({ url, data, useAuth }: WriteOptions): Promise<T> {
    const request = { method: 'DELETE', url, headers: UNCACHED, urlEncoded: data } as const;
    return write<T>({ ...request, timeout: DELETE_TIMEOUT_MS }, useAuth);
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

/** The server's own words about a failure, or else whatever says most. */
export function extractApiErrorMessage(failure: unknown, fallback: string): string {
  const { response } = (failure ?? {}) as Failure;
  const { message, errors } = (response?.data ?? {}) as Record<string, unknown>;
  const first = errors && typeof errors === 'object' ? Object.values(errors)[0] : undefined;
  const own = failure instanceof Error ? failure.message : undefined;
  return textOr(message, Array.isArray(first) ? first[0] : first, own) ?? fallback;
}

/** What the server says about a refused input; any other failure gives the fallback. */
export function extractApiValidationMessage(failure: unknown, fallback: string): string {
  const { response, status, data } = (failure ?? {}) as Failure;
  if ((response?.status ?? status) !== 422) return fallback;
  const { message } = (response?.data ?? data ?? {}) as Record<string, unknown>;
  return textOr(message)?.trim() ?? fallback;
}
