import axios, { AxiosError, AxiosHeaders, type AxiosResponse } from 'axios';
import { toFormData, toUrlEncoded } from './formBody';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** At most one of the three bodies. */
  json?: unknown;
  /** A form, or a plain record that is sent as one. */
  form?: unknown;
  urlEncoded?: unknown;
  /** Milliseconds; without it the request may take for ever. */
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

const listeners = new Set<(failure: HttpFailure) => void>();

/** Tells of every request that fails, before its caller hears of it. */
export function onHttpFailure(listener: (failure: HttpFailure) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export async function sendHttp<T = unknown>(request: HttpRequest): Promise<HttpResponse<T>> {
  let length = 0;
  try {
    const response = await axios.request<T>({
      adapter: ['xhr', 'fetch'],
      method: request.method,
      url: request.url,
      headers: headersOf(request),
      data: bodyOf(request),
      timeout: request.timeout ?? 0,
      signal: request.signal,
      responseType: 'text',
      // The bodies are ready to send, and what comes back is decoded here, once.
      transformRequest: (body) => body,
      transformResponse: (body: unknown) => {
        if (typeof body !== 'string') return body;
        length = body.length;
        return decode(body);
      },
    });
    return { ...answerOf(response), length };
  } catch (error) {
    const failure = failureOf(error, request);
    for (const listener of [...listeners]) listener(failure);
    throw failure;
  }
}

function headersOf({ headers, json, form }: HttpRequest): AxiosHeaders {
  const all = new AxiosHeaders(headers);
  // Browsers and phones replace this by a header that names the boundary.
  if (form !== undefined) all.setContentType('multipart/form-data', false);
  if (json !== undefined) all.setContentType('application/json', false);
  return all;
}

function bodyOf({ json, form, urlEncoded }: HttpRequest): unknown {
  if (form !== undefined) return toFormData(form);
  if (urlEncoded !== undefined) return toUrlEncoded(urlEncoded);
  return json === undefined ? undefined : JSON.stringify(json);
}

function decode(body: string): unknown {
  try {
    return JSON.parse(body);
  } catch {
    return body;
  }
}

const answerOf = <T>({ status, data, headers }: AxiosResponse<T>) => ({
  status,
  data,
  headers: AxiosHeaders.from(headers as AxiosHeaders).toJSON() as Record<string, string>,
});

function failureOf(error: unknown, request: HttpRequest): HttpFailure {
  const { message, code, response } = error as AxiosError;
  return new HttpFailure(message, codeOf(message, code), request, response && answerOf(response));
}

/** Time-outs have one code whichever way the platform sends; other interruptions never share it. */
function codeOf(message: string, code = AxiosError.ERR_NETWORK): string {
  if (message.includes('timeout')) return AxiosError.ECONNABORTED;
  return code === AxiosError.ECONNABORTED ? AxiosError.ERR_NETWORK : code;
}
