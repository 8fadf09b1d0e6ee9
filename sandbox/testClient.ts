import type { Sandbox } from './server.ts';

export interface Answer {
  status: number;
  headers: Headers;
  // biome-ignore lint/suspicious/noExplicitAny: tests read answers of every shape.
  body: any;
}

export type Send = (method: string, path: string, body?: object | FormData) => Promise<Answer>;

const MOBILES = { athlete: '09120000001', coach: '09120000002', admin: '09120000003' };

/** Sends requests to a running sandbox; `path` is below /api/v1 unless it starts at the root. */
export function client(sandbox: Sandbox, token?: string, locale?: string): Send {
  return async (method, path, body) => {
    const form = body instanceof FormData;
    const response = await sandbox.ask(`${/^\/(sandbox|api)/.test(path) ? '' : '/api/v1'}${path}`, {
      method,
      headers: {
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(locale && { 'X-App-Locale': locale }),
        ...(body && !form && { 'Content-Type': 'application/json' }),
      },
      ...(body && { body: form ? body : JSON.stringify(body) }),
    });
    return { status: response.status, headers: response.headers, body: await response.json() };
  };
}

export async function signIn(sandbox: Sandbox, role: keyof typeof MOBILES): Promise<string> {
  const login = { mobile: MOBILES[role], password: `${role}123` };
  return (await client(sandbox)('POST', '/login-with-password', login)).body.data.token;
}

/** Sends requests as one of the sample people. */
export const signedInAs = async (sandbox: Sandbox, role: keyof typeof MOBILES): Promise<Send> =>
  client(sandbox, await signIn(sandbox, role));
