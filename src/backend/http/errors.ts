/** The answer of the server that belongs to a failure, as far as there was one. */
export interface FailedResponse {
  status?: number;
  data?: unknown;
  headers?: Record<string, string>;
}

/** The one shape of every failed server call. It never carries the request: that holds secrets. */
export class ApiError extends Error {
  /** "ECONNABORTED" for a time-out, "ERR_NETWORK" without an answer, "ERR_CANCELED" when cancelled. */
  code?: string;
  status?: number;
  /** The server's body. */
  data?: unknown;
  url: string;
  response: FailedResponse;

  constructor(message: string, url: string, response: FailedResponse) {
    super(message);
    this.name = 'ApiError';
    this.url = url;
    this.response = response;
    this.status = response.status;
    this.data = response.data;
  }
}

/** A call that needs the session was made without one; nothing was sent. */
export class MissingAuthSessionError extends Error {
  readonly code = 'AUTH_SESSION_MISSING';
  readonly isLocalAuthError = true;

  constructor() {
    super('Authentication session is not available locally.');
    this.name = 'MissingAuthSessionError';
  }
}

/** The HTTP status of a failure, when it has one. */
export function getHttpStatus(failure: unknown): number | undefined {
  const { status, response } = (failure ?? {}) as FailedResponse & { response?: FailedResponse };
  if (typeof status === 'number') return status;
  return typeof response?.status === 'number' ? response.status : undefined;
}

/** For how many seconds a server that was asked too often wants to be left alone, when it says so. */
export function askedPause(failure: unknown): number | undefined {
  const { response } = (failure ?? {}) as { response?: FailedResponse };
  const seconds = response?.status === 429 ? Number(response.headers?.['retry-after']) : 0;
  return seconds > 0 && Number.isFinite(seconds) ? seconds : undefined;
}

/**
 * Whether the server may have stored what was sent all the same: no answer came, or one of a server that failed, perhaps
 * only after it had stored it, or of something on the way to it that had lost patience.
 */
export const mayBeStored = (failure: unknown): boolean =>
  failure instanceof ApiError && (getHttpStatus(failure) ?? 500) >= 500;

/** What the user may not see any more, or what is gone, doesn't stay on the screen or the phone either. */
export const isRefused = (failure: unknown): boolean =>
  [403, 404].includes(getHttpStatus(failure) ?? 0);
