// @vitest-environment node
import { createServer, type IncomingHttpHeaders, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { inspect } from 'node:util';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { t, textFor } from '#/locale/translate';
import type { NetworkState } from '#/platform/network';
import { sleep } from '#/platform/sleep';
import { APP_VERSION } from '../config';
import { clearAuthSession, isUnauthorizedError, persistAuthToken } from '../session/authSession';
import { readFreshness } from '../storage/offlineReads';
import { onHttpFailure, sendHttp } from './client';
import { startConnectivityMonitoring } from './connectivity';
import { getHttpStatus } from './errors';
import './nodeXhr.fixture';
import {
  explainFailure,
  extractApiErrorMessage,
  extractApiValidationMessage,
  RequestHandler,
} from './requestHandler';

const TOKEN = 'secret-token-1234';
const TIMEOUT = 500;

const network = vi.hoisted(() => ({ report: (_: NetworkState) => {} }));
vi.mock('#/platform/network', () => ({
  probeReachability: () => {},
  subscribeNetwork: (listener: (state: NetworkState) => void) => {
    network.report = listener;
    return () => {};
  },
}));

interface Received {
  method?: string;
  url?: string;
  headers: IncomingHttpHeaders;
  body: string;
}

let server: Server;
let host: string;
let received: Received[] = [];
/** The next answers, in order; after them everything is answered with its own number. */
let answers: {
  status?: number;
  body?: unknown;
  /** In place of any JSON. */
  text?: string;
  headers?: Record<string, string>;
  never?: true;
  /** How many blanks come before the body, each after a tenth of a second. */
  blanks?: number;
}[] = [];

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk);
    const { method, url, headers } = request;
    received.push({ method, url, headers, body: Buffer.concat(chunks).toString() });
    const answer = answers.shift() ?? {};
    if (answer.never) return;
    response.writeHead(answer.status ?? 200, answer.headers);
    for (let left = answer.blanks ?? 0; left > 0; left -= 1) {
      response.write(' ');
      await sleep(100);
    }
    response.end(answer.text ?? JSON.stringify(answer.body ?? { number: received.length }));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => {
  server.closeAllConnections();
  server.close();
});

beforeEach(async () => {
  received = [];
  answers = [];
  await persistAuthToken(TOKEN);
});

const caught = (work: Promise<unknown>) =>
  work.then(
    () => null,
    (error) => error,
  );

/** Waits by the network alone, whatever the clock says, and no longer than the request takes. */
async function until(isSo: () => boolean, request: Promise<unknown>) {
  let ended = false;
  void caught(request).then(() => (ended = true));
  while (!ended && !isSo()) await new Promise(setImmediate);
}

/** How a request ends that gets no answer: its time runs out once the server has it, if there is one. */
async function unanswered(send: () => Promise<unknown>) {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const before = received.length;
  const end = caught(send());
  await until(() => received.length > before, end);
  vi.advanceTimersByTime(TIMEOUT);
  vi.useRealTimers();
  return end;
}

describe('what the server receives', () => {
  const data = { data: { workout: { title: 'دو', tags: null } }, zones: [{ min: 0, on: true }] };

  it.each([
    ['postJson', 'POST', 'application/json', JSON.stringify(data)],
    ['patch', 'PATCH', 'application/json', JSON.stringify(data)],
    ['put', 'PUT', 'application/json', JSON.stringify(data)],
    [
      'delete',
      'DELETE',
      'application/x-www-form-urlencoded',
      'data[workout][title]=دو&data[workout][tags]=&zones[0][min]=0&zones[0][on]=true',
    ],
  ] as const)('from %s', async (operation, method, type, body) => {
    await RequestHandler[operation]({ url: `${host}/x?a=1`, data });
    expect(received).toMatchObject([{ method, url: '/x?a=1' }]);
    const [{ headers, body: sent } = { headers: {}, body: '' }] = received;
    expect(headers['content-type']).toBe(type);
    expect(operation === 'delete' ? decodeURIComponent(sent) : sent).toBe(body);
    expect(headers).toMatchObject({
      accept: 'application/json',
      authorization: `Bearer ${TOKEN}`,
      'cache-control': 'no-cache',
      'x-app-version': APP_VERSION,
      'accept-language': 'fa',
      'x-app-locale': 'fa',
      'x-app-platform': 'android',
    });
  });

  it('from post, as a form with its boundary', async () => {
    const blob = new Blob(['GPS']);
    const file = { path: 'blob:1', name: 'ride.fit', type: 'application/fit', blob };
    await RequestHandler.post({
      url: `${host}/x`,
      data: { ...data, files: [file], skip: undefined },
    });
    const [{ headers, body } = { headers: {}, body: '' }] = received;
    const type = headers['content-type'] ?? '';
    const form = await new Response(body, { headers: { 'content-type': type } }).formData();
    const sent = [...(form as unknown as Iterable<[string, unknown]>)].map(([name, value]) => [
      name,
      value instanceof File ? value.name : value,
    ]);
    expect(sent).toEqual([
      ...[
        ['data[workout][title]', 'دو'],
        ['data[workout][tags]', ''],
      ],
      ...[
        ['zones[0][min]', '0'],
        ['zones[0][on]', 'true'],
        ['files[0]', 'ride.fit'],
      ],
    ]);
  });

  it('nothing at all without a session, unless the call is public', async () => {
    await clearAuthSession();
    const url = `${host}/x`;
    for (const call of [RequestHandler.get({ url }), RequestHandler.put({ url })]) {
      const error = await caught(call);
      expect(error).toMatchObject({ code: 'AUTH_SESSION_MISSING', isLocalAuthError: true });
      expect(isUnauthorizedError(error)).toBe(false);
    }
    expect(await RequestHandler.get({ url, useAuth: false })).toEqual({ number: 1 });
    expect(received[0]?.headers.authorization).toBeUndefined();
  });
});

describe('a failure', () => {
  it('says what the server said, and nothing of what was sent', async () => {
    const heard: unknown[] = [];
    const stop = onHttpFailure((failure) => heard.push(failure));
    answers = [
      { status: 429, body: { message: '', error: 'آهسته‌تر' }, headers: { 'Retry-After': '7' } },
    ];
    const url = `${host}/login`;
    const error = await caught(RequestHandler.postJson({ url, data: { password: 'hunter2' } }));
    stop();
    expect(error).toBeInstanceOf(Error);
    expect(error).toMatchObject({
      message: 'آهسته‌تر',
      status: 429,
      url,
      code: 'ERR_BAD_REQUEST',
      response: { status: 429, data: { error: 'آهسته‌تر' }, headers: { 'retry-after': '7' } },
    });
    expect(heard).toMatchObject([{ status: 429, method: 'POST', url }]);
    expect(inspect([error, heard], { depth: 9, showHidden: true })).not.toMatch(
      /hunter2|secret-token/,
    );
  });

  it.each([
    [
      'a time-out',
      () => ({ url: `${host}/x`, timeout: TIMEOUT }),
      'ECONNABORTED',
      'uiStates.timeoutBody',
    ],
    [
      'no server',
      () => ({ url: 'http://127.0.0.1:1/x' }),
      'ERR_NETWORK',
      'uiStates.connectionBody',
    ],
  ])('without an answer has its own code and text: %s', async (_, options, code, text) => {
    answers = [{ never: true }];
    const error = await unanswered(() => RequestHandler.get(options()));
    expect(error).toMatchObject({ code, message: textFor(text) });
    expect(extractApiErrorMessage(error, 'fallback')).toBe(textFor(text));
    expect([error.status, error.response]).toEqual([
      undefined,
      { status: undefined, data: undefined },
    ]);
  });

  it('is no answer that takes long, as long as it gets on', async () => {
    const blanks = 10;
    answers = [{ blanks, body: { number: 7 } }];
    const requests = vi.spyOn(globalThis, 'XMLHttpRequest').mock.instances;
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const answer = RequestHandler.get({ url: `${host}/x`, timeout: TIMEOUT });
    for (let heard = 1; heard <= blanks; heard += 1) {
      await until(() => requests[0]?.responseText.length === heard, answer);
      vi.advanceTimersByTime(100);
    }
    vi.useRealTimers();
    expect(await answer).toEqual({ number: 7 });
  });

  it.each([
    ['a web page', '<html>Sign in to this network</html>', 'ERR_BAD_RESPONSE'],
    ['nothing', ' ', undefined],
  ])('is %s in place of an answer: %j', async (_, text, code) => {
    const { revision } = readFreshness();
    answers = [{ text }];
    const error = await caught(RequestHandler.postJson({ url: `${host}/x` }));
    expect(error?.code).toBe(code);
    expect(getHttpStatus(error)).toBeUndefined();
    if (error) expect(error.message).toBe(t('uiStates.serverBody'));
    // The write may have arrived all the same.
    expect(readFreshness().revision).toBe(revision + 1);
  });

  it.each([
    [
      { success: false, message: 'Full' },
      { message: 'Full', status: 200 },
    ],
    [
      { success: 0, id: 7, message: 'Full' },
      { message: 'Full', status: 200 },
    ],
    [
      { status: 'error', error: 'Taken' },
      { message: 'Taken', status: 200 },
    ],
    [
      { status: 409, message: 'Changed' },
      { message: 'Changed', status: 409 },
    ],
    [{ success: true, error: '2 rows left out' }, null],
    [{ success: 1, error: '2 rows left out' }, null],
    [{ id: 7, status: 'failed' }, null],
    [{ data: { status: 'failed' } }, null],
  ])('may come in an answer that is none: %j', async (body, expected) => {
    answers = [{ body }];
    const error = await caught(RequestHandler.postJson({ url: `${host}/x` }));
    if (expected === null) return expect(error).toBeNull();
    expect(error).toMatchObject({ ...expected, response: { data: body } });
    expect(extractApiErrorMessage(error, 'fallback')).toBe(expected.message);
  });

  it.each([
    [
      { response: { status: 500, data: { message: { fa: 'x' }, error: ['y'] } }, message: 'own' },
      t('uiStates.serverBody'),
      500,
    ],
    [new Error('own'), 'own', undefined],
    [new TypeError('x is not a function'), t('native.ne4fdd6eefbe9'), undefined],
    [{ data: { status: 403, message: ' said ' } }, ' said ', 403],
    [null, t('native.ne4fdd6eefbe9'), undefined],
  ])('gets a text to show, whatever it was: %j', (failure, message, status) => {
    expect(() => RequestHandler.handleError(failure, '/x')).toThrow(
      expect.objectContaining({ message, status }),
    );
  });

  it.each([
    [{ response: { data: { message: 'a', errors: { name: ['b'] } } } }, 'a'],
    [{ response: { data: { errors: { name: ['b', 'c'], age: ['d'] } } } }, 'b'],
    [{ response: { data: { message: ' ', errors: { name: 'b' } } } }, 'b'],
    [{ response: { status: 409, data: { error: 'named' } } }, 'named'],
    [{ response: { status: 502, data: '<html>' } }, t('uiStates.serverBody')],
    [{ response: { status: 404, data: '<html>' } }, 'fallback'],
    [new Error('own'), 'own'],
    [new TypeError('x is not a function'), 'fallback'],
    [{ message: 'no error object' }, 'fallback'],
  ])('is read out for the user: %j', (failure, expected) => {
    expect(extractApiErrorMessage(failure, 'fallback')).toBe(expected);
  });

  it.each([
    [422, { message: 'Invalid', errors: { hrv: ['HRV is too high', 'x'], rhr: 'No' } }, 3],
    [422, { message: 'HRV is too high (and 1 more)', errors: { hrv: ['HRV is too high'] } }, 1],
    [422, { errors: { hrv: ['HRV is too high'] } }, 1],
    [409, { message: 'HRV is too high', errors: { hrv: ['x'] } }, 1],
    [422, { message: 'HRV is too high', errors: 'x' }, 1],
  ])('names what is wrong in a refused input once: %i %j', (status, data, lines) => {
    const text = explainFailure({ response: { status, data } }, 'fallback');
    expect(text.match(/HRV is too high/g)).toHaveLength(1);
    expect(text.split('\n')).toHaveLength(lines);
  });

  it.each([
    [{ response: { status: 422, data: { message: ' taken ' } } }, 'taken'],
    [{ status: 422, data: { message: 'taken' } }, 'taken'],
    [{ response: { status: 200, data: { message: 'taken' } } }, 'taken'],
    [{ response: { status: 400, data: { message: 'taken' } } }, 'fallback'],
    [{ response: { status: 422, data: '<html>' } }, 'fallback'],
  ])('explains a refused input only: %j', (failure, expected) => {
    expect(extractApiValidationMessage(failure, 'fallback')).toBe(expected);
  });
});

describe('kept answers', () => {
  it.each([
    ['a saved write', {}, true],
    ['a refused write', { status: 422 }, false],
    ['a write refused in an answer', { body: { success: false } }, false],
    ['a write that nobody knows the outcome of', { never: true as const }, true],
  ])('are dropped after %s', async (_, answer, dropped) => {
    const urls = ['/chart/default-chart', '/workout/12/data?from=1'].map((path) => host + path);
    const read = () => Promise.all(urls.map((url) => RequestHandler.get({ url })));
    await read();
    const { revision } = readFreshness();
    answers = [answer];
    const write = () => RequestHandler.postJson({ url: `${host}/x`, timeout: TIMEOUT });
    await ('never' in answer ? unanswered(write) : caught(write()));
    received = [];
    await read();
    expect(received.map(({ url }) => url)).toEqual(dropped ? ['/workout/12/data?from=1'] : []);
    expect(readFreshness().revision - revision).toBe(dropped ? 1 : 0);
  });

  it('answer while the phone is offline; everything else fails before it is sent', async () => {
    const fresh = { url: `${host}/records/1` };
    const kept = await RequestHandler.get(fresh);
    const stop = startConnectivityMonitoring();
    for (const state of [
      { connected: false, reachable: null },
      { connected: true, reachable: false },
    ]) {
      network.report(state);
      expect(await RequestHandler.get(fresh)).toEqual(kept);
      const offline = { message: t('uiStates.connectionBody'), code: 'ERR_NETWORK' };
      expect(await caught(RequestHandler.get({ url: `${host}/x` }))).toMatchObject(offline);
      expect(await caught(RequestHandler.delete({ url: `${host}/x` }))).toMatchObject(offline);
    }
    expect(received).toHaveLength(1);
    network.report({ connected: true, reachable: null });
    await RequestHandler.get({ url: `${host}/x` });
    network.report({ connected: false, reachable: false });
    stop();
    await RequestHandler.get({ url: `${host}/x` });
  });

  it('belong to one user', async () => {
    const url = `${host}/records/1`;
    await RequestHandler.get({ url });
    expect(await RequestHandler.peek(url)).toEqual({ number: 1 });
    await persistAuthToken('another-token-1234');
    expect(await RequestHandler.peek(url)).toBeUndefined();
  });

  it.each([
    ['/chart/default-chart', 3_600_000],
    ['/workout/12/details', 300_000],
    ['/workout/12/data?x=1', 300_000],
    ['/workout/12/data/x', 0],
    ['/athlete/notifications?page=1', 30_000],
    ['/coach/dashboard/overview', 0],
  ])('are fresh for a time that depends on the address: %s', (url, lifetime) => {
    expect(RequestHandler.readLifetime(url)).toBe(lifetime);
  });
});

it('a cancelled request is a failure of its own kind', async () => {
  answers = [{ never: true }];
  const leaving = new AbortController();
  const request = sendHttp({ method: 'GET', url: `${host}/x`, signal: leaving.signal });
  const end = caught(request);
  await vi.waitFor(() => expect(received).toHaveLength(1));
  leaving.abort();
  expect(await end).toMatchObject({ code: 'ERR_CANCELED', url: `${host}/x` });
});

it('reads words that arrive as numbers as the texts they were', async () => {
  const athlete = {
    id: 7,
    full_name: 1405,
    chart_title: 1405,
    weight: 70.5,
    zones: [null, { label: 2, minimum: 90 }],
  };
  const samples = Array.from({ length: 2000 }, (_, time) => ({ time, power: 210, lap: null }));
  const notes = samples.map(({ time }) => ({ id: time, title: 1405 }));
  answers = [{ body: { data: { athletes: [athlete], power: [210, 220], samples, notes } } }];
  const { data } = await sendHttp<object>({ method: 'GET', url: host });
  const zones = [null, { label: '2', minimum: 90 }];
  const athletes = [{ id: 7, full_name: '1405', chart_title: '1405', weight: 70.5, zones }];
  const named = notes.map(({ id }) => ({ id, title: '1405' }));
  expect(data).toEqual({ data: { athletes, power: [210, 220], samples, notes: named } });
});

it('gives words and steps in one form, and leaves what it says of refused ones', async () => {
  const note = { id: 7, title: { fa: 'Hill' } };
  const workout = { title: ['Hill'], workout_type: { name: 5 }, structure: [null, { name: 'Up' }] };
  const errors = { title: ['The title is missing.'], structure: ['The steps are missing.'] };
  const campaign = { content: { title: 'Your view' } };
  answers = [{ body: { errors, workouts: ['none', workout], note, campaign } }];
  const { data } = await sendHttp<object>({ method: 'GET', url: host });
  const structure = { structure: [{ name: 'Up' }] };
  const read = { title: null, workout_type: { name: '5' }, structure };
  const named = { id: 7, title: null };
  expect(data).toEqual({ errors, workouts: ['none', read], note: named, campaign });
});

it.each([
  ['%da%AF%D9%88%D8%B4.pdf', 'گوش.pdf'],
  ['my%2520run.fit', 'my run.fit'],
  ['100 %25.pdf', '100 %25.pdf'],
  ['50%.pdf', '50%.pdf'],
])('takes the file name %s for %s', async (file_name, name) => {
  answers = [{ body: { files: [{ file_name }] } }];
  const answer = await sendHttp<object>({ method: 'GET', url: host });
  expect(answer.data).toEqual({ files: [{ file_name: name }] });
});

it('takes an empty list in place of a workout’s report for none', async () => {
  answers = [{ body: { data: { workouts: [{ id: 7, athlete_outcome: [] }] } } }];
  const answer = await sendHttp<object>({ method: 'GET', url: host });
  expect(answer.data).toEqual({ data: { workouts: [{ id: 7, athlete_outcome: null }] } });
});
