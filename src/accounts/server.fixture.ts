import { vi } from 'vitest';
import { HttpFailure, type HttpRequest, sendHttp } from '#/backend/http/client';

/** The server of a test that spies on the HTTP client. */
const send = vi.mocked(sendHttp);

export const serverSays = (body: object) =>
  void send.mockResolvedValue({ status: 200, headers: {}, length: 0, data: body });

export function serverRefuses(
  status: number | undefined,
  data: unknown = {},
  headers: Record<string, string> = {},
): void {
  const request = { method: 'POST', url: '/' } as const;
  const response = status === undefined ? undefined : { status, headers, data };
  send.mockRejectedValue(new HttpFailure('Network Error', 'ERR_NETWORK', request, response));
}

/** The next request hangs until the test answers it. */
export function serverWaits(): (body: object) => void {
  let answer = (_body: object): void => undefined;
  send.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = (data) => resolve({ status: 200, headers: {}, length: 0, data });
    }),
  );
  return (body) => answer(body);
}

const last = (url: string): string => url.split('/').pop() ?? '';

/** What was sent since the test began, with the last part of each address. */
export const sent = (): [path: string, fields: unknown][] =>
  send.mock.calls.map(([{ url, form, json }]: [HttpRequest]) => [last(url), form ?? json]);
