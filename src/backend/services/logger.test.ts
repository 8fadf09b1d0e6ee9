/*
 * Exercises the logger with a faked network, a faked error console and a captured listener for
 * HTTP failures, and checks both what stays in memory and what is posted. Before a test the
 * modules are loaded afresh, so entries, ids and the endpoint start from nothing, while send and
 * print live on across tests. Errors go in through the logger's own methods or, after init,
 * through the console, a failed request or an uncaught error. They are read back through getLogs,
 * the text export and the bodies handed to fetch.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { HttpFailure } from '#/backend/http/client';

const { onFailure } = vi.hoisted(() => ({
  onFailure: { report: (_failure: unknown): void => undefined },
}));
// The rest of the module stays real, so HttpFailure can be built as usual; the listener that init
// hands over ends up in onFailure.report for a test to call.
vi.mock('#/backend/http/client', async (original) => ({
  ...(await original<object>()),
  onHttpFailure: (listener: (failure: unknown) => void) => {
    onFailure.report = listener;
  },
}));

const send = vi.fn(async (_url: string, _request: RequestInit) => new Response('{}'));
const print = vi.fn();
let log: typeof import('./logger').DebugLogger;
let hideFromLogs: typeof import('./logText').hideFromLogs;

const reports = () => send.mock.calls.map(([, request]) => JSON.parse(String(request.body)));
const newest = () => log.getLogs()[0];

beforeEach(async () => {
  vi.resetModules();
  vi.stubGlobal('fetch', send.mockClear());
  // init wraps whatever console.error is at that moment. Without this reset the wrappers of
  // earlier tests would pile up and keep feeding their old loggers.
  console.error = print;
  ({ DebugLogger: log } = await import('./logger'));
  ({ hideFromLogs } = await import('./logText'));
  log.configure({ reportEndpoint: '/reports' });
});

describe('what is kept', () => {
  it('is the newest hundred errors', () => {
    log.log('Any', 'progress');
    log.warn('Any', 'warning');
    // Ids run from 1 to 101 because log and warn use none up. The last push makes 101 entries, so
    // error 1 is shifted out and ids 101 down to 2 remain.
    for (let count = 1; count <= 101; count += 1) log.localError('Any', `error ${count}`);
    expect(log.getLogs().map(({ id }) => id)).toEqual(
      Array.from({ length: 100 }, (_, at) => 101 - at),
    );
    expect(send).not.toHaveBeenCalled();
  });

  it('is gone with its user', async () => {
    log.localError('HttpClient', '404 /athlete/101/home');
    // The logger registered its step when it was imported; signOutSteps must therefore be loaded
    // after the module reset to be the same instance.
    const { runSignOutStep } = await import('#/backend/session/signOutSteps');
    await runSignOutStep('analytics', { expired: false });
    expect(log.getLogs()).toEqual([]);
  });

  it('exports the oldest first, with its data indented', () => {
    log.localError('One', 'first', { a: 1 });
    log.localError('Two', 'second');
    const times = log.getLogs().map(({ ts }) => ts);
    expect(log.exportLogsText()).toBe(
      `[${times[1]}] [ERROR] [One] first\n  {\n    "a": 1\n  }\n\n[${times[0]}] [ERROR] [Two] second`,
    );
  });

  const circle: Record<string, unknown> = {};
  circle.self = circle;
  // No prototype means no toString, and JSON.stringify throws on a bigint, so neither way of
  // making text works.
  const hostile = Object.assign(Object.create(null), { big: 1n });
  it.each([
    ['null', null, 'null'],
    ['a text at the limit', 'x'.repeat(800), 'x'.repeat(800)],
    ['a longer text', 'x'.repeat(801), `${'x'.repeat(800)}... [truncated 1 chars]`],
    ['an error', new TypeError('no'), '{"name":"TypeError","message":"no"}'],
    ['a circle', circle, '[object Object]'],
    ['a function', Math.max, String(Math.max)],
    ['what has no text at all', hostile, '[object]'],
  ])('holds %s as text', (_, data, text) => {
    log.localError('Any', 'message', data);
    expect(newest()?.data).toBe(text);
  });

  it('is cut short before a long stream becomes text', () => {
    const stream = { power: Array.from({ length: 500_000 }, (_, at) => at) };
    const parts = vi.spyOn(JSON, 'stringify');
    log.localError('Any', 'message', stream);
    // The first stringify result shows how much was turned into text: the whole array would give
    // over three million characters.
    expect(String(parts.mock.results[0]?.value).length).toBeLessThan(50_000);
    expect(newest()?.data).toMatch(/^\{\n {2}"power": \[\n {4}0,/);
  });
});

describe('secrets', () => {
  it.each([
    ['a header', { headers: { Authorization: 'Bearer abc.def' } }, 'abc.def'],
    ['a password', { data: { password: 'hunter2', page: 3 } }, 'hunter2'],
    ['a bearer in a text', 'sent Bearer abc.def, failed', 'abc.def'],
    ['a body in a text', 'body {"otp":"1234","x":1}', '1234'],
    ['a phone number', 'no user 09121234567', '09121234567'],
    ['a phone number that ends a sentence', 'no user 09121234567.', '09121234567'],
    ['a phone number in Persian digits', 'no user ۰۹۱۲۱۲۳۴۵۶۷', '۱۲۳۴۵۶'],
    ['a phone number with blanks', 'no user 0912 123 4567', '123 4567'],
    ['a phone number in groups', { user: '+98 912 123 45 67' }, '123 45'],
    ['a foreign phone number', { user: '+989121234567' }, '989121234567'],
    ['the session', { key: 'fa:17|secretsecret:/me' }, 'secretsecret'],
  ])('never appear: %s', (_, data, secret) => {
    hideFromLogs('session', '17|secretsecret');
    log.error('Any', typeof data === 'string' ? data : 'message', data);
    // Serialised into the error's message, the same data also has to be masked inside plain text,
    // with its quotes and braces.
    log.exception('Any', new Error(JSON.stringify(data)), { data });
    expect(log.exportLogsText()).not.toContain(secret);
    expect(JSON.stringify(reports())).not.toContain(secret);
  });

  it('leaves ordinary numbers and words alone', () => {
    const data =
      'workout 1712345678901 of user 12, 9 tokens, 42.9123456789, 9123456789.5, 2025-09-12 10:11:12, 90 12 34 56 78';
    log.localError('Any', data);
    expect(newest()?.message).toBe(data);
  });
});

describe('reports', () => {
  it('carry the entry, and the recording under way', () => {
    log.setRecordingContext({ session: 7 });
    log.error('Any', 'm'.repeat(1001));
    const [report] = reports();
    // The entry keeps all 1001 characters, its own limit being 20,000; the report cuts at 1000.
    // With no data given, detail is undefined and JSON drops it, which leaves just the recording.
    expect(report).toEqual({
      level: 'error',
      tag: 'Any',
      message: `${'m'.repeat(1000)}... [truncated 1 chars]`,
      data: JSON.stringify({ recording: { session: 7 } }, null, 2),
      client_ts: newest()?.ts,
      platform: 'android',
      app_env: 'production',
    });
    expect(send.mock.calls[0]?.[1].headers).toEqual({
      'Content-Type': 'application/json',
      Accept: 'application/json',
    });
  });

  it('that fail are noted once and not reported themselves', async () => {
    send.mockResolvedValueOnce(new Response('', { status: 500 }));
    log.error('Any', 'one');
    await vi.waitFor(() => expect(newest()?.tag).toBe('DebugLogger'));
    send.mockRejectedValueOnce(new Error('no network'));
    log.error('Any', 'two');
    await vi.waitFor(() => expect(newest()?.data).toContain('no network'));
    // Both notes are kept with report set to false. Otherwise they would be sent as well, and a
    // dead line would make the logger report its own failures without end.
    expect(log.getLogs().map(({ message }) => message)).toEqual([
      'Failed to report frontend error',
      'two',
      'Failed to report frontend error: 500',
      'one',
    ]);
    expect(send).toHaveBeenCalledTimes(2);
  });

  it('do not pile up on a line that is stuck', () => {
    // A promise that never settles keeps its place among the reports under way, so after ten of
    // them send returns before fetch. The entries are kept all the same.
    send.mockReturnValue(new Promise(() => undefined));
    for (let count = 0; count < 60; count += 1) log.error('Any', 'each frame');
    expect(send.mock.calls.length).toBeLessThanOrEqual(10);
    expect(log.getLogs()).toHaveLength(60);
    // mockClear does not undo mockReturnValue, so send would stay stuck for the tests that follow.
    send.mockImplementation(async () => new Response('{}'));
  });
});

describe('what nobody logs by hand', () => {
  beforeEach(() => log.init());

  it('is written to the error console', () => {
    console.error('Render failed', { a: 1, b: 2 }, null);
    expect(print).toHaveBeenLastCalledWith('Render failed', { a: 1, b: 2 }, null);
    const summary = JSON.stringify({ type: 'object', keys: ['a', 'b'] }, null, 2);
    expect(newest()).toMatchObject({ tag: 'console', message: `Render failed ${summary} null` });
  });

  it('is a failed request, without its query', () => {
    const request = { method: 'GET', url: 'https://host/find?mobile=12' } as const;
    const response = { status: 404, data: { token: 'abc' }, headers: {} };
    onFailure.report(new HttpFailure('Not found', 'ERR_BAD_REQUEST', request, response));
    expect(newest()).toMatchObject({ level: 'http-err', message: '404 https://host/find' });
    expect(JSON.parse(newest()?.data ?? '')).toEqual({
      status: 404,
      method: 'GET',
      url: 'https://host/find',
      code: 'ERR_BAD_REQUEST',
      message: 'Not found',
    });
    // No response means no status, and the message falls back to ERR.
    onFailure.report(new HttpFailure('canceled', 'ERR_CANCELED', request));
    expect(newest()?.message).toBe('ERR https://host/find');
  });

  it('is an uncaught error', () => {
    globalThis.dispatchEvent(new ErrorEvent('error', { error: new Error('lost') }));
    expect(newest()).toMatchObject({ tag: 'GlobalErrorHandler', message: 'lost' });
  });
});
