// @vitest-environment node
import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { APP_VERSION } from '#/backend/config';
import '#/backend/http/nodeXhr.fixture';
import { invalidateReadResources } from '#/backend/http/readCache';
import { persistAuthToken } from '#/backend/session/authSession';
import { invalidateReadFreshness } from '#/backend/storage/offlineReads';
import { ApiService } from './apiService';
import { A_FILE, type CallBody, callCases, type Operation } from './calls.fixture';

interface Received {
  request: string;
  headers: IncomingHttpHeaders;
  body: CallBody | undefined;
}

/**
 * Vitest moves the `vi.mock` factory above the imports, so the state that `listen` touches must
 * exist by then, which `vi.hoisted` ensures. `close` does nothing until `listen` replaces it.
 */
const { received, server } = vi.hoisted(() => ({
  received: [] as Received[],
  server: { close: () => {} },
}));

// The server is listening before the mocked module resolves, so whatever imports the config
// already gets addresses with the real port. The other exports, `APP_VERSION` among them, stay as
// loaded.
vi.mock('#/backend/config', async (load) => {
  const host = await listen();
  const bases = { API_V1_URL: `${host}/api/v1`, SERVER_URL: `${host}/api/v1/mobile` };
  return { ...(await load<object>()), BASE_HOST: host, ...bases };
});

/** Something of all that may be asked for. */
const answer = {
  status: 'success',
  data: {
    ...{ user: { id: 3 }, athletes: [], workout: { id: 7 }, atp: null, data: [] },
    ...{ metrics: [], notifications: {}, charts: {} },
  },
};

/** A server that notes what arrives and accepts all of it. */
async function listen(): Promise<string> {
  const http = createServer(async (request, response) => {
    const { method, url, headers } = request;
    // The arguments are evaluated first, so the entry is added once the body has been read, and
    // before the answer goes out: a call that has its answer finds its entry here. A url
    // `/api/v1/mobile/user/get-athletes` is noted as `GET /user/get-athletes`, with any query
    // kept.
    received.push({
      request: `${method} ${url?.replace('/api/v1/mobile', '')}`,
      headers,
      body: await decode(headers['content-type'] ?? '', await buffer(request)),
    });
    response.setHeader('Content-Type', 'application/json');
    response.end(JSON.stringify(answer));
  });
  server.close = () => http.close();
  // Port 0 lets the system choose a free port, which `address()` can tell only once the server
  // listens.
  await new Promise<void>((ready) => http.listen(0, '127.0.0.1', ready));
  return `http://127.0.0.1:${(http.address() as AddressInfo).port}`;
}

async function decode(type: string, bytes: Buffer): Promise<CallBody | undefined> {
  if (bytes.length === 0) return undefined;
  // `Response` does the parsing, including multipart bodies, whose boundary it takes from the
  // content type.
  const body = new Response(new Uint8Array(bytes), { headers: { 'Content-Type': type } });
  if (type.startsWith('application/json')) return { kind: 'json', fields: await body.json() };
  const form = (await body.formData()) as unknown as Iterable<[string, unknown]>;
  // A file is reduced to `A_FILE`, so cases compare where a file is sent and not its bytes. Of
  // fields that share a name, the last one wins in `Object.fromEntries`.
  const fields = [...form].map(([name, value]) => [
    name,
    typeof value === 'string' ? value : A_FILE,
  ]);
  const kind = type.startsWith('multipart') ? 'form' : 'encoded';
  return { kind, fields: Object.fromEntries(fields) };
}

const TOKEN = 'token-of-the-signed-in-user';

const publicCalls = new Set<Operation>([
  ...(['checkVersion', 'CheckMobile', 'LoginWithPassword', 'SendOtp', 'LoginOTP'] as const),
  ...(['RequestPasswordReset', 'ResetPassword', 'CompleteNewRegister'] as const),
]);
/** These carry the token, but none of the headers that describe the app. */
const directCalls = new Set<Operation>([
  ...(['findAthleteByMobile', 'sendCoachRequest', 'removeAthleteFromAccount'] as const),
  ...(['getRecommendedCoaches', 'findCoachByMobile', 'sendAthleteCoachRequest'] as const),
  'addAssistantCoach',
]);

beforeAll(() => persistAuthToken(TOKEN));
afterAll(() => server.close());

beforeEach(() => {
  // Emptied in place, because the server's handler pushes to this same array.
  received.length = 0;
  invalidateReadFreshness();
  invalidateReadResources();
});

test.each(callCases)('%s(%j) asks for %s', async (operation, args, request, body) => {
  const call = ApiService[operation] as (...args: unknown[]) => Promise<unknown>;
  await call(...args);

  // A case with a null request expects the call to finish without reaching the server.
  if (request === null) return expect(received).toEqual([]);
  expect(received).toHaveLength(1);
  const [{ headers, ...rest }] = received as [Received];
  expect(rest).toEqual({ request, body });
  expect(headers.accept).toBe('application/json');
  // Expecting `undefined` also proves that the header is absent for public calls.
  expect(headers.authorization).toBe(publicCalls.has(operation) ? undefined : `Bearer ${TOKEN}`);
  expect(headers['x-app-version']).toBe(directCalls.has(operation) ? undefined : APP_VERSION);
});

test('every operation has a case', () => {
  // An operation added without a case fails here, with its name in the printed difference.
  const covered = new Set(callCases.map(([operation]) => operation));
  expect(Object.keys(ApiService).filter((name) => !covered.has(name as Operation))).toEqual([]);
});
