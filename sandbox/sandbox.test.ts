// @vitest-environment node
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from './server.ts';
import { type Answer, client, type Send, signedInAs, signIn } from './testClient.ts';

let sandbox: Sandbox;
/**
 * Has no token: for signing in, and for the sandbox's own switches.
 */
let anyone: Send;
let athlete: Send;
let coach: Send;
let webRoot: string;

beforeAll(async () => {
  webRoot = mkdtempSync(join(tmpdir(), 'sandbox-web-'));
  writeFileSync(join(webRoot, 'index.html'), '<title>Xelto</title>');
  // Stands for a build file with a hash in its name, which the last test expects to be cached as
  // immutable.
  writeFileSync(join(webRoot, 'entry-0123456789abcdef0123.js'), 'console.log(1);');
  // A fixed day keeps the sample data from moving with the calendar, and port 0 keeps runs from
  // meeting on one port.
  sandbox = await startSandbox({ port: 0, today: '2025-03-20', webRoot });
  anyone = client(sandbox);
  athlete = await signedInAs(sandbox, 'athlete');
  coach = await signedInAs(sandbox, 'coach');
});
// Puts back the data and drops locks, codes, faults and the request log, so a number locked by one
// test can sign in during the next. The server keeps its sessions through a reset, so the tokens
// of the athlete and the coach above still hold.
beforeEach(() => anyone('POST', '/sandbox/reset'));
afterAll(async () => {
  await sandbox.close();
  rmSync(webRoot, { recursive: true });
});

/**
 * Works only after a code was sent to the number; otherwise the sandbox answers 404 and there is
 * no code in the body.
 */
const codeFor = async (mobile: string) =>
  (await anyone('GET', `/sandbox/codes/${mobile}`)).body.code as string;

describe('signing in', () => {
  const mobile = '09120000001';

  it('locks a number after repeated wrong passwords, the right one included', async () => {
    const wrong = { mobile, password: 'wrong-one' };
    // The five wrong tries are still answered as plain mistakes with 422. Only the sixth try meets
    // the lock, although its password is right.
    for (let tries = 0; tries < 5; tries++) {
      expect((await anyone('POST', '/login-with-password', wrong)).status).toBe(422);
    }
    const right = await anyone('POST', '/login-with-password', { mobile, password: 'athlete123' });
    expect(right.status).toBe(429);
    // A missing header would become 0 and fail here too. The bound leaves room for the seconds
    // that pass since the lock.
    expect(Number(right.headers.get('retry-after'))).toBeGreaterThan(50);
  });

  it('takes a code once, and sends no second one at once', async () => {
    await anyone('POST', '/send-otp', { mobile });
    const again = await anyone('POST', '/send-otp', { mobile });
    expect([again.status, again.headers.get('retry-after')]).toEqual([429, '60']);
    // The refused second request must leave the first code valid, as it is used just below.
    const otp = await codeFor(mobile);
    const first = await anyone('POST', '/login-by-otp', { mobile, otp });
    expect(first.body.data.data.user.id).toBe(101);
    // The same code again: the first login has used it up.
    expect((await anyone('POST', '/login-by-otp', { mobile, otp })).status).toBe(422);
  });

  it('registers a new number with the proof of its code', async () => {
    const fresh = '09120000009';
    await anyone('POST', '/send-otp', { mobile: fresh });
    const { data } = (
      await anyone('POST', '/login-by-otp', { mobile: fresh, otp: await codeFor(fresh) })
    ).body;
    // A right code for an unknown number signs nobody in. It brings a token that proves the
    // number, and registering needs it.
    expect(data).toMatchObject({ registration_required: true, mobile: fresh });
    // The space at the end of the password is meant to be kept. The login at the end of this test
    // sends it again, so a server that trimmed it in one place only would refuse.
    const form = {
      ...{ mobile: fresh, password: 'secret1 ', first_name: 'نو', last_name: 'کاربر', gender: '2' },
      ...{ role_id: '2', sport_type_id: '3', registration_token: data.registration_token },
    };
    // Each pair spoils or adds one field in a form that is good otherwise, so the answer must name
    // that field and no other. None of these refusals may use up the registration token, as the
    // good form is sent with it afterwards.
    for (const [field, value] of [
      ['password', 'short'],
      ['age', 1370],
      ['weight', '۶۱'],
      ['registration_token', 'of somebody else'],
    ]) {
      const refused = await anyone('POST', '/register', { ...form, [String(field)]: value });
      expect(Object.keys(refused.body.errors)).toEqual([field]);
    }
    const { token } = (await anyone('POST', '/register', form)).body.data;
    // The answer to registering holds a token that works at once, without a login.
    const { user } = (await client(sandbox, token)('GET', '/me')).body.data;
    // The form's role 2 is an athlete; the account's is 3.
    expect(user).toMatchObject({ role_id: 3, role: 'athlete', is_register_completed: true });
    // The number has an account now, so the same form fails on it.
    expect((await anyone('POST', '/register', form)).body.errors).toHaveProperty('mobile');
    const { mobile, password } = form;
    expect((await anyone('POST', '/login-with-password', { mobile, password })).status).toBe(200);
  });

  it('lets an account without a profile finish it', async () => {
    const login = { mobile: '09120000008', password: 'athlete123' };
    const { data } = (await anyone('POST', '/login-with-password', login)).body;
    // Such an account can sign in and gets a token, which it needs to send its profile.
    expect(data.data.user.is_register_completed).toBe(false);
    const send = client(sandbox, data.token);
    // Role 3 in the form is a coach, whose account gets role 2: the reverse of the athlete above.
    const profile = { first_name: 'نو', last_name: 'کاربر', gender: '1', role_id: '3' };
    expect((await send('POST', '/completeRegister', profile)).status).toBe(200);
    const { user } = (await send('GET', '/me')).body.data;
    expect(user).toMatchObject({ role_id: 2, is_coach: true, is_register_completed: true });
  });

  it('changes a forgotten password by code', async () => {
    // A number without an account is refused, and asks for no code.
    expect((await anyone('POST', '/resetPassword', { mobile: '09129999999' })).status).toBe(422);
    // The one address does both steps: with the number alone it sends a code, and with a code and
    // a password it makes the change.
    const asked = await anyone('POST', '/resetPassword', { mobile });
    expect(asked.body).toMatchObject({ status: 'success', data: { resend_after: 60 } });
    const change = { mobile, otp: await codeFor(mobile), password: 'new-secret' };
    expect((await anyone('POST', '/resetPassword', change)).body.data.user.id).toBe(101);
    const login = { mobile, password: 'new-secret' };
    expect((await anyone('POST', '/login-with-password', login)).status).toBe(200);
  });
});

describe('refusals', () => {
  // The data are wrong too, with an empty name and a 30 February. The 403 expected for them shows
  // that the right to write is checked before the fields.
  const event = { user_id: 103, data: { name: '', event_date: '2025-02-30', sport_type_id: 13 } };

  // Each row holds a function and not an answer, because the table is built before beforeAll has
  // set the senders.
  it.each<[string, () => Promise<Answer>, number]>([
    ['nobody signed in', () => anyone('GET', '/mobile/athlete/home'), 401],
    ['an athlete reads another', () => athlete('GET', '/mobile/athlete/home?user_id=102'), 403],
    ['a coach reads a stranger', () => coach('GET', '/mobile/atp/user/111'), 403],
    [
      'an athlete writes for another',
      () => athlete('POST', '/mobile/athlete/event/add-event', event),
      403,
    ],
    [
      'a shared athlete without the right to it',
      () => coach('PATCH', '/mobile/user/110', { first_name: 'x' }),
      403,
    ],
    ["a coach at an athlete's address", () => coach('GET', '/mobile/athlete/notifications'), 403],
    ["an athlete at a coach's", () => athlete('GET', '/mobile/notifications?page=1'), 403],
    ['a workout that is not there', () => athlete('GET', '/mobile/workout/1'), 404],
    ['an unknown address', () => athlete('GET', '/mobile/nothing'), 404],
    [
      'an endless range',
      () => coach('GET', '/mobile/calendar/user/101?start_date=2025-01-01'),
      422,
    ],
  ])('%s', async (_, send, status) => {
    expect((await send()).status).toBe(status);
  });

  it('name each field that is wrong', async () => {
    const { status, body } = await coach('POST', '/mobile/workout/create-workout', {
      user_id: 103,
      data: { workout: { title: ' ', workout_day: '2025-02-30' } },
    });
    expect(status).toBe(422);
    // A title of spaces counts as empty, 30 February is no day, and the type is missing
    // altogether. The comparison holds the order of the fields as well.
    expect(Object.keys(body.errors)).toEqual(['title', 'workout_day', 'workout_type_id']);
  });
});

it('stores the same workout from a nested form as from JSON', async () => {
  // The name '12' and the openDuration 'false' are texts that look like other types. A form sends
  // everything as text, so the server has to turn 600 into a number and yet leave these two alone.
  const step = {
    type: 'step',
    name: '12',
    intensityClass: 'active',
    length: { value: 600, unit: 'second' },
    targets: [{ minValue: 62, maxValue: 72, unit: 'percent' }],
    openDuration: 'false',
  };
  const workout = {
    title: '5',
    description: null,
    workout_type_id: 2,
    workout_day: '2025-03-21 00:00:00',
    tss_planned: 40.5,
    structure: {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: 'percentOfFtp',
      primaryIntensityTargetOrRange: 'range',
      structure: [{ type: 'step', length: { value: 1, unit: 'repetition' }, steps: [step] }],
    },
  };
  const form = new FormData();
  // Writes the path to each value in brackets, with list positions as keys: the 600 above goes out
  // as data[workout][structure][structure][0][steps][0][length][value].
  const append = (name: string, value: unknown) => {
    if (typeof value !== 'object') form.append(name, String(value));
    else for (const [key, item] of Object.entries(value ?? {})) append(`${name}[${key}]`, item);
    // For null, typeof says 'object', so it comes past the first branch and through a loop without
    // entries. It is sent as an empty text, which has to come back as null in the description.
    if (value === null) form.append(name, '');
  };
  append('user_id', 101);
  append('data', { workout });
  const path = '/mobile/workout/create-workout';
  const sent = [form, { user_id: 101, data: { workout } }];
  for (const body of sent) {
    const answer = (await athlete('POST', path, body)).body.data.workout;
    // The answer may hold more fields than were sent, but none of those sent may differ.
    expect(answer).toMatchObject(workout);
  }
});

it('makes a workout of an activity file it wrote itself, and of no broken one', async () => {
  // Relies on the search giving the latest workout first when it looks for nothing in particular.
  const newest = async () =>
    (await athlete('GET', '/mobile/workout/search-completed/user/101?q=')).body.data.workouts[0];
  const original = await newest();
  const address = `${sandbox.url}/api/v1/mobile/workout/${original.id}/download-fit`;
  const headers = { Authorization: `Bearer ${await signIn(sandbox, 'athlete')}` };
  const bytes = await (await fetch(address, { headers })).arrayBuffer();
  const upload = async (content: ArrayBuffer, name: string) => {
    const form = new FormData();
    form.append('fit_file', new File([content], name));
    form.append('user_id', '101');
    return (await athlete('POST', '/mobile/workout/upload-fit-file', form)).body.data;
  };
  // Without its last byte the file must count as failed, and the next line checks that it left no
  // workout behind.
  expect((await upload(bytes.slice(0, -1), 'cut.fit')).failed_count).toBe(1);
  expect((await newest()).id).toBe(original.id);
  const [row] = (await upload(bytes, 'Ride.fit')).imports;
  // The answer still calls the import unfinished and names no workout, so the copy has to be found
  // by searching.
  expect(row).toMatchObject({ status: 'processing', workout_id: null });
  const copy = await newest();
  expect(copy).toMatchObject({ source: 'fit', total_time: original.total_time });
  // With 0 digits the two may differ by less than 0.5, while the total time has to be equal.
  expect(copy.tss_actual).toBeCloseTo(original.tss_actual, 0);
});

it.each([
  ['fa', 'شماره موبایل یا رمز عبور درست نیست.', 'آمادگی رو به'],
  ['en', 'The mobile number or the password is wrong.', 'Fitness is'],
  ['ar', 'رقم الجوال أو كلمة المرور غير صحيحة.', 'اللياقة في'],
])('speaks the language of the app: %s', async (locale, refusal, insight) => {
  const login = { mobile: '09120000001', password: 'wrong' };
  const { body } = await client(sandbox, undefined, locale)('POST', '/login-with-password', login);
  // The message and each field's error are the same sentence, so the answer doesn't tell whether
  // the number or the password was wrong.
  expect([body.message, ...Object.values(body.errors).flat()]).toEqual([refusal, refusal]);

  const token = await signIn(sandbox, 'athlete');
  const inApp = client(sandbox, token, locale);
  const { data } = (await inApp('GET', '/mobile/ai/dashboard/insights')).body;
  expect(data.insights[0].title).toContain(insight);
  // Some calls don't name the language: the account's holds.
  const unnamed = await client(sandbox, token)('GET', '/mobile/workout/999999');
  // The account is the same and only the named language differs, so both answers must read alike.
  expect(unnamed.body.message).toBe((await inApp('GET', '/mobile/workout/999999')).body.message);
});

describe('the switch for tests', () => {
  it('fails, slows and drops the calls it names, as often as told', async () => {
    const me = { match: 'GET /api/v1/me' };
    await anyone('POST', '/sandbox/faults', {
      ...me,
      status: 503,
      body: { message: 'x' },
      times: 1,
    });
    // Matches the same call as the fault before it. They are used up in the order they were added:
    // the first GET of /me gets the 503, the second loses its connection, and the third is
    // answered.
    await anyone('POST', '/sandbox/faults', { ...me, drop: true, times: 1 });
    // Names no method, and /me lies outside its path, so the calls to /me are not slowed.
    await anyone('POST', '/sandbox/faults', { match: '/api/v1/mobile/*', delay: 80 });
    expect(await athlete('GET', '/me')).toMatchObject({ status: 503, body: { message: 'x' } });
    await expect(fetch(`${sandbox.url}/api/v1/me`)).rejects.toThrow();
    expect((await athlete('GET', '/me')).status).toBe(200);
    const before = performance.now();
    expect((await athlete('GET', '/mobile/metric/')).status).toBe(200);
    // A little under the 80 ms asked for, since a timer and this clock may not agree to the
    // millisecond.
    expect(performance.now() - before).toBeGreaterThan(75);
    // The delay was set without a number of times, so it is taken away by hand.
    await anyone('DELETE', '/sandbox/faults');
  });

  it('reads any pattern in no time', async () => {
    // The path has no '!', so the pattern can't match. A matcher that tries every way to share out
    // 200 letters among 40 stars would not come to an end before the test's time is up.
    await anyone('POST', '/sandbox/faults', { match: `${'*a'.repeat(40)}*!`, status: 500 });
    expect((await athlete('GET', `/${'a'.repeat(200)}`)).status).toBe(404);
    // A star may stand for nothing, as between the m and the e of /me. The pattern has to fit the
    // whole path: /mobile/account/security starts with an m too, but doesn't end with an e.
    await anyone('POST', '/sandbox/faults', { match: '/api/*/m*e', status: 503 });
    expect((await athlete('GET', '/me')).status).toBe(503);
    expect((await athlete('GET', '/mobile/account/security')).status).not.toBe(503);
    await anyone('DELETE', '/sandbox/faults');
  });

  it('shows what arrived, without the token and passwords', async () => {
    await athlete('PUT', '/mobile/account/locale', { locale: 'en' });
    await anyone('POST', '/login-with-password', { mobile: '09120000001', password: 'athlete123' });
    // The reset has emptied the log and calls to /sandbox are not noted, so these two are the only
    // entries, oldest first.
    const [request, login] = (await anyone('GET', '/sandbox/requests')).body;
    expect(login.body).toEqual({ mobile: '09120000001', password: '…' });
    expect(request).toMatchObject({
      method: 'PUT',
      path: '/api/v1/mobile/account/locale',
      headers: { authorization: 'Bearer …' },
      body: { locale: 'en' },
    });
  });
});

it('answers no page but its own', async () => {
  // The request is answered, but without the header that would let a browser show the answer to a
  // page from elsewhere.
  const own = await sandbox.ask('/sandbox/requests', { headers: { Origin: 'https://x.example' } });
  expect([own.status, own.headers.get('access-control-allow-origin')]).toEqual([200, null]);
  // Asked inside the process, so the foreign host name needs no lookup and reaches the host check
  // as it is.
  const led = await sandbox.ask(
    `${sandbox.url.replace('127.0.0.1', 'x.example')}/sandbox/requests`,
  );
  expect(led.status).toBe(403);
});

it('serves the app: hashed files for a year, its page for any address but a missing file', async () => {
  const get = (path: string) => fetch(sandbox.url + path, { headers: { 'Accept-Encoding': 'br' } });
  const script = await get('/entry-0123456789abcdef0123.js');
  expect(script.headers.get('cache-control')).toContain('immutable');
  expect(script.headers.get('content-encoding')).toBe('br');
  // fetch unpacks the body itself, so the text reads as it was written.
  expect(await script.text()).toBe('console.log(1);');
  // No file has this address, so the app's page comes back, for its own router to read the
  // address.
  const page = await get('/Tab/homeTab?x=1');
  expect(page.headers.get('cache-control')).toBe('no-cache');
  expect(await page.text()).toContain('Xelto');
  expect((await get('/gone.js')).status).toBe(404);
  // Written as %2f, the slashes keep fetch from resolving the dots itself, so the server gets the
  // path that leads out of its folder.
  expect((await get('/..%2f..%2fetc%2fhostname.txt')).status).toBe(404);
});
