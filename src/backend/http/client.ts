import { afterSilence } from '#/platform/after';
import { decodeAnswer } from './decodeAnswer';
import { toFormData, toUrlEncoded } from './formBody';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** At most one of the three bodies; each brings its own content type. */
  json?: unknown;
  /** A form, or a plain record that is sent as one. */
  form?: unknown;
  urlEncoded?: unknown;
  /** Milliseconds in which nothing is sent or arrives; without it the request may take for ever. */
  timeout?: number;
  signal?: AbortSignal;
}

export interface HttpResponse<T = unknown> {
  status: number;
  /** By lower-case name. */
  headers: Record<string, string>;
  /** The decoded JSON, or the text itself where the body is none. */
  data: T;
  /** Characters of the body before it was decoded. */
  length: number;
  /** Whether some of them stood for others, as in "\u0633". */
  hasEscapes?: boolean;
}

/** A request that failed, without anything of the request but its method and address. */
export class HttpFailure extends Error {
  readonly code: string;
  readonly method: string;
  readonly url: string;
  readonly status?: number;
  readonly response?: Omit<HttpResponse, 'length'>;

  constructor(
    message: string,
    code: string,
    request: Pick<HttpRequest, 'method' | 'url'>,
    response?: Omit<HttpResponse, 'length'>,
  ) {
    super(message);
    this.name = 'HttpFailure';
    this.code = code;
    this.method = request.method;
    this.url = request.url;
    this.status = response?.status;
    this.response = response;
  }
}

const LONGEST_EXCHANGE_MS = 600_000;

/** Without it the server may answer a refusal by leading on to a page. */
const ACCEPT = { Accept: 'application/json' };

/** The code of a request that could not even be made. */
export const SETUP_FAILED = 'ERR_SETUP';

/** The code of an answer that isn't what the server says when it is well. */
export const BAD_RESPONSE = 'ERR_BAD_RESPONSE';

const listeners = new Set<(failure: HttpFailure) => void>();

/** Tells of every request that fails, before its caller hears of it. */
export function onHttpFailure(listener: (failure: HttpFailure) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export async function sendHttp<T = unknown>(request: HttpRequest): Promise<HttpResponse<T>> {
  try {
    const xhr = await exchange(request);
    const { status, responseText } = xhr;
    const { data, isJson } = decode(responseText);
    const answer = { status, headers: headersOf(xhr), data: data as T };
    if (status >= 200 && status < 300) {
      if (isJson || data === '') {
        return { ...answer, length: responseText.length, hasEscapes: responseText.includes('\\') };
      }
      // Somebody else's, such as the sign-in page of a public network: the server has said nothing.
      throw new HttpFailure('A text in place of an answer', BAD_RESPONSE, request);
    }
    const code = status < 500 ? 'ERR_BAD_REQUEST' : BAD_RESPONSE;
    throw new HttpFailure(`Request failed with status code ${status}`, code, request, answer);
  } catch (error) {
    const failure =
      error instanceof HttpFailure
        ? error
        : new HttpFailure((error as Error).message, SETUP_FAILED, request);
    for (const listener of [...listeners]) listener(failure);
    throw failure;
  }
}

/** Sends the request and settles with its end, whatever the status of the answer. */
function exchange(request: HttpRequest): Promise<XMLHttpRequest> {
  const { method, url, headers, timeout = 0, signal } = request;
  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    const fail = (message: string, code: string) => reject(new HttpFailure(message, code, request));
    const stop = (message: string, code: string) => {
      fail(message, code);
      xhr.abort();
    };
    const cancel = () => stop('canceled', 'ERR_CANCELED');
    const late = () => stop(`timeout of ${timeout}ms exceeded`, 'ECONNABORTED');
    if (signal?.aborted) return cancel();

    const [body, type] = bodyOf(request);
    xhr.open(method, url);
    for (const [name, value] of Object.entries({ ...ACCEPT, ...headers, ...type })) {
      xhr.setRequestHeader(name, value);
    }
    xhr.onload = () => resolve(xhr);
    xhr.onerror = () => fail('Network Error', 'ERR_NETWORK');
    xhr.onabort = xhr.onerror;
    xhr.ontimeout = late;
    const silence = timeout > 0 ? afterSilence(timeout, late) : undefined;
    if (silence) {
      xhr.onprogress = silence.hear;
      if (body !== undefined) xhr.upload.onprogress = silence.hear;
      // Android and browsers count theirs from the start, whatever arrives, and iOS has one of a minute
      // where none is set: it has to be longer than any exchange that gets on.
      xhr.timeout = timeout + LONGEST_EXCHANGE_MS;
    }
    signal?.addEventListener('abort', cancel);
    xhr.onloadend = () => {
      silence?.stop();
      signal?.removeEventListener('abort', cancel);
    };
    xhr.send(body);
  });
}

/** The body and the header that describes it; that of a form names a boundary the platform draws. */
function bodyOf({ json, form, urlEncoded }: HttpRequest): [BodyInit?, Record<string, string>?] {
  if (form !== undefined) return [toFormData(form)];
  if (urlEncoded !== undefined) {
    return [toUrlEncoded(urlEncoded), { 'Content-Type': 'application/x-www-form-urlencoded' }];
  }
  return json === undefined ? [] : [JSON.stringify(json), { 'Content-Type': 'application/json' }];
}

function headersOf(xhr: XMLHttpRequest): Record<string, string> {
  const lines = (xhr.getAllResponseHeaders() ?? '').split(/[\r\n]+/).filter(Boolean);
  return Object.fromEntries(
    lines.map((line) => {
      const [name = '', ...value] = line.split(':');
      return [name.toLowerCase(), value.join(':').trim()];
    }),
  );
}

function decode(body: string): { data: unknown; isJson: boolean } {
  try {
    return { data: decodeAnswer(body), isJson: true };
  } catch {
    return { data: body.trim(), isJson: false };
  }
}
