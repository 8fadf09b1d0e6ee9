import { isAccepted, type Verdict } from '#/backend/http/acceptedBody';
import { getHttpStatus, mayBeStored } from '#/backend/http/errors';
import { type ReadOptions, RequestHandler } from '#/backend/http/requestHandler';
import { type AnalyticsEvent, trackAcceptedOperation } from '#/backend/services/analytics';
import { getStoredAuthToken, knownAuthToken } from '#/backend/session/authSession';
import {
  offlineEntryName,
  readOffline,
  type TrainingReadOptions,
  trainingRead,
} from '#/backend/storage/offlineReads';
import type { Answer } from '#/backend/types';
import { hasList } from './readers';

/** What a caller may ask of a read. */
export type CallOptions<T = unknown> = Omit<ReadOptions<Answer<T>>, 'url' | 'useAuth'> &
  Pick<TrainingReadOptions, 'standIn' | 'shorten'>;

/** For reads that the server has to compute. */
export const LONG_TIMEOUT_MS = 120_000;

/** For whole files over a slow line. */
export const UPLOAD_TIMEOUT_MS = 120_000;

/** For calls whose callers judge the answer. */
export const anyBody: Verdict = () => true;

export const get = <T>(url: string, options?: CallOptions<T>): Promise<Answer<T>> =>
  RequestHandler.get<Answer<T>>({ ...options, url });

/** A read of a list: an answer that holds none, not even an empty one, doesn't say that there is nothing. */
export const getList = <T extends object>(
  url: string,
  options?: CallOptions<T>,
  key?: keyof T & string,
): Promise<Answer<T>> => {
  const accepts: Verdict = (body) =>
    isAccepted(body) && (hasList(body as Answer<T>) || hasList(body as Answer<T>, key));
  return get<T>(url, { accepts, ...options });
};

/**
 * A read of which the phone keeps a copy under the given name. An answer that doesn't hold what was
 * asked for never takes the copy's place.
 */
export const storedGet = <T>(
  name: string,
  url: string,
  {
    onCached,
    force,
    standIn,
    shorten,
    signal,
    accepts = isAccepted,
    ...options
  }: CallOptions<T> = {},
  holds: (answer: Answer<T>) => boolean = anyBody,
): Promise<Answer<T>> => {
  const isWhole: Verdict = (body) => accepts(body) && holds(body as Answer<T>);
  return trainingRead<Answer<T>>(
    name,
    (shared) => get<T>(url, { ...options, accepts: isWhole, force, signal: shared }),
    onCached,
    { accepts: isWhole, force, standIn, shorten, signal },
  );
};

/** The copy that the phone keeps of a read, for the signed-in user. */
export async function storedCopy<T>(name: string): Promise<Answer<T> | null> {
  const token = await getStoredAuthToken();
  return readOffline<Answer<T>>(token, offlineEntryName(name)) ?? null;
}

/** The same copy at once, for a screen that opens with it; one without what was asked for is none. */
export function copyAtHand<T>(
  name: string,
  holds: (answer: Answer<T>) => boolean = anyBody,
): Answer<T> | undefined {
  const copy = readOffline<Answer<T>>(knownAuthToken(), offlineEntryName(name));
  return copy && holds(copy) ? copy : undefined;
}

/** Sends a form, or a plain record as one. */
export const postForm = <T>(url: string, data?: object, timeout?: number): Promise<Answer<T>> =>
  RequestHandler.post<Answer<T>>({ url, data, timeout });

export const postJson = <T>(url: string, data: object, timeout?: number): Promise<Answer<T>> =>
  RequestHandler.postJson<Answer<T>>({ url, data, timeout });

export const patch = <T>(url: string, data: object): Promise<Answer<T>> =>
  RequestHandler.patch<Answer<T>>({ url, data });

export const put = <T>(url: string, data?: object): Promise<Answer<T>> =>
  RequestHandler.put<Answer<T>>({ url, data });

/** What is gone already counts as deleted: an earlier try may have arrived without an answer. */
export const remove = <T>(url: string, data?: object): Promise<Answer<T>> =>
  RequestHandler.delete<Answer<T>>({ url, data }).catch((failure) => {
    if (getHttpStatus(failure) === 404) return {};
    throw failure;
  });

/** Calls without a session. */
export const publicCalls = {
  get: <T>(url: string) => RequestHandler.get<T>({ url, useAuth: false }),
  postForm: <T>(url: string, data: object, accepts?: Verdict) =>
    RequestHandler.post<Answer<T>>({ url, data, accepts, useAuth: false }),
  postJson: <T>(url: string, data: object, accepts?: Verdict) =>
    RequestHandler.postJson<Answer<T>>({ url, data, accepts, useAuth: false }),
};

/** Runs an effect once the server answered with a body, or may have done what was asked all the same. */
export async function answered<T>(
  call: Promise<T>,
  effect: (body: T | undefined) => void,
): Promise<T> {
  try {
    const body = await call;
    if (body !== undefined && body !== null && body !== '') effect(body);
    return body;
  } catch (failure) {
    if (mayBeStored(failure)) effect(undefined);
    throw failure;
  }
}

/** Counts the call as used, once the server accepted it. */
export async function tracked<T>(
  call: Promise<T>,
  event: AnalyticsEvent,
  properties?: Readonly<Record<string, unknown>>,
): Promise<T> {
  const body = await call;
  trackAcceptedOperation(event, body, properties);
  return body;
}
