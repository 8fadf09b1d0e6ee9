/*
 * Drives createAuthSession against a fixture phone whose stores outlive the session, so a second
 * start on the same phone plays an app restart. Each start has its own memory, and what it answers
 * after a restart must therefore come from the stored copies. Trouble flags, gates and a limit on
 * changes are set on the phone to make storage fail, answer late or stop halfway. The cleanups and
 * pauses a session asks for are collected in arrays, whose order the tests compare. The groups go
 * from finding a token through signing in and out to overlaps, killed apps and 401 answers.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { DebugLogger } from '../services/logger';
import { createPhone, gate, type Phone } from '../storage/stores.fixture';
import { createAuthSession, isUnauthorizedError } from './authSession';
import { createSessionCopies } from './sessionCopies';
import type { SignOut, SignOutStep } from './signOutSteps';

const ANNA = 'anna-token-1234';
const BELA = 'bela-token-5678';
const RECORD = 'xelto_auth_session_v2';
const FILE = 'file:///documents/.xelto-auth-session-v3.json';

let logged: MockInstance<typeof DebugLogger.error>;
let thrown: MockInstance<typeof DebugLogger.exception>;

beforeEach(() => {
  logged = vi.spyOn(DebugLogger, 'error').mockReturnValue();
  thrown = vi.spyOn(DebugLogger, 'exception').mockReturnValue();
});
// One test switches to fake timers and doesn't switch back itself. Left on, they would stall later
// tests that wait for a real setTimeout.
afterEach(() => {
  vi.useRealTimers();
});

/** The session as a freshly started app has it on this phone. */
function start(phone: Phone, over: Partial<Parameters<typeof createAuthSession>[0]> = {}) {
  const steps: string[] = [];
  const waits: number[] = [];
  // The copies are the real ones over the phone's stores, opened anew at each start, so two
  // sessions share nothing but what is stored.
  const session = createAuthSession({
    copies: createSessionCopies({
      durable: phone.openDurable(),
      files: phone.files,
      texts: phone.createTexts(),
    }),
    forgetDevices: async () => steps.push('devices'),
    clearOfflineReads: () => steps.push('offline'),
    runStep: async (step: SignOutStep, { expired }: SignOut) => {
      // The label tells when a step ran: "expired" if the sign-out had a reason, "after" if the
      // synchronous record was already gone. "analytics expired after" is thus a step run behind
      // the removal of the copies.
      steps.push(
        `${step}${expired ? ' expired' : ''}${phone.texts.sync.has(RECORD) ? '' : ' after'}`,
      );
    },
    onScopeChange: () => steps.push('scope'),
    // Pauses are noted and end at once, so a test can check the waiting times without spending
    // them.
    pause: async (ms) => void waits.push(ms),
    ...over,
  });
  // Both arrays stay live and go on filling after start has returned. A test that passes its own
  // runStep or pause replaces the one that fills them.
  return { ...session, steps, waits };
}

const tokenAfterRestart = (phone: Phone) => start(phone).getStoredAuthToken();

/**
 * JSON.stringify leaves out an undefined persistedAt, which gives the record without a time.
 */
const record = (token: string, persistedAt?: number) => JSON.stringify({ token, persistedAt });

describe('finding the session', () => {
  // With times 1000 and 2000 the later record wins; with 7 and 7 the first one found does. A
  // missing time is healed as 0, while a bare token has no record at all and gets the present
  // time, here 12345.
  it.each([
    ['the newest record', { sync: record(ANNA, 1000), file: record(BELA, 2000) }, BELA, 2000],
    ['the first of equal records', { sync: record(ANNA, 7), async: record(BELA, 7) }, ANNA, 7],
    ['a record without a time', { file: record(`  ${ANNA} `) }, ANNA, 0],
    ['a record rather than a bare token', { file: record(ANNA, 5), bare: BELA }, ANNA, 5],
    ['a bare token', { bare: ` ${ANNA}` }, ANNA, 12_345],
    ['what a damaged copy leaves', { sync: '{"token":', async: record(ANNA, 3) }, ANNA, 3],
  ] as const)('takes %s and repairs every copy', async (_, stored, token, persistedAt) => {
    const phone = createPhone();
    const { sync, async, file, bare } = stored as Record<string, string | undefined>;
    if (sync) phone.texts.sync.set(RECORD, sync);
    if (async) phone.texts.async.set(RECORD, async);
    if (file) phone.texts.file.set(FILE, file);
    if (bare) phone.texts.async.set('token', bare);
    expect(await start(phone, { now: () => 12_345 }).getStoredAuthToken()).toBe(token);
    const copies = createSessionCopies({
      durable: phone.openDurable(),
      files: phone.files,
      texts: phone.createTexts(),
    });
    const healed = { version: 2, token, persistedAt };
    // The token is returned before the repair has run, since loadPersistedToken only queues it.
    // The copies have to be polled until all of them agree.
    await vi.waitFor(async () =>
      expect(await copies.find()).toMatchObject({
        records: [healed, healed, healed],
        legacy: [token, token],
      }),
    );
    // Neither the asynchronous store nor the file may hold the token as readable text, not even
    // the bare one that was put there at the beginning.
    expect([...phone.texts.async.values(), ...phone.texts.file.values()].join()).not.toContain(
      token,
    );
  });

  it('waits for storage that answers late, and reads once for all who ask', async () => {
    const phone = createPhone();
    const session = start(phone, {
      pause: async (ms) => {
        // This pause replaces the one in start, so it has to note the time itself. It can use
        // session because nothing pauses before start has returned.
        session.waits.push(ms);
        if (session.waits.length === 5) phone.texts.sync.set(RECORD, record(ANNA, 1));
      },
    });
    const recovered = session.recoverAuthTokenAtStartup();
    const read = session.getStoredAuthToken();
    // The plain read shares the first load and gives up with it, hence null. Only the startup
    // recovery tries again and finds the token.
    expect([await recovered, await read]).toEqual([ANNA, null]);
    // The first load looks three times, with 50 and 100 between. After the startup delay of 200 a
    // second load pauses for 50 and 100 again, and the record written during that fifth pause is
    // found by its last look.
    expect(session.waits).toEqual([50, 100, 200, 50, 100]);
    expect(logged).toHaveBeenCalledWith(
      'AuthSession',
      'Session recovered after delayed startup read',
      expect.objectContaining({ attempt: 1 }),
    );
  });

  it('reports an unreadable file once and without its content', async () => {
    const phone = createPhone();
    phone.texts.file.set(FILE, `{"token":"${ANNA}`);
    const session = start(phone);
    await session.getStoredAuthToken();
    phone.trouble.file.get = true;
    phone.texts.file.set(FILE, 'x');
    await session.getStoredAuthToken();
    expect(thrown).toHaveBeenCalledOnce();
    // A JSON parse error can quote the text it failed on, so the logged error itself could carry a
    // piece of the token.
    expect(String(thrown.mock.lastCall?.[1])).not.toContain('anna');
  });
});

describe('signing in', () => {
  // The second value has twelve characters only with its spaces, which don't count towards a valid
  // token.
  it.each(['short-1234', ' short-1234 ', null, undefined])(
    'refuses %j as a token',
    async (token) => {
      const session = start(createPhone());
      await expect(session.persistAuthToken(token)).rejects.toThrow('auth.tokenInvalid');
      // The check comes before the scope changes, so a refused token leaves the running session as
      // it was.
      expect(session.steps).toEqual([]);
    },
  );

  // In the third case the file can be neither written nor removed, so it keeps Anna's record of
  // 9000000 while Bela signs in at clock time 1000. By the clock alone, the old record would be
  // the newest at the next start.
  it.each([
    ['the durable store', { sync: { set: true }, async: { set: true } }],
    ['the file', { file: { set: true } }],
    ['the file, which stays as it was,', { file: { set: true, remove: true } }],
  ])('survives a restart without %s, also after the clock was set back', async (_, trouble) => {
    const phone = createPhone();
    await start(phone, { now: () => 9_000_000 }).persistAuthToken(ANNA);
    Object.assign(phone.trouble, trouble);
    const session = start(phone, { now: () => 1000 });
    expect(await session.persistAuthToken(` ${BELA} `)).toBe(BELA);
    expect(await session.getStoredAuthToken()).toBe(BELA);
    expect(logged).toHaveBeenCalledWith(
      'AuthSession',
      'Session persistence degraded',
      expect.objectContaining({ fileSaved: !('file' in trouble) }),
    );
    expect(await tokenAfterRestart(phone)).toBe(BELA);
  });

  it.each([
    ['on a phone', 'file:///documents'],
    ['in a browser without files', null],
  ])('fails when no copy can be written %s', async (_, documents) => {
    const phone = createPhone();
    phone.files.documents = documents;
    for (const place of ['sync', 'async', 'file'] as const) phone.trouble[place].set = true;
    const session = start(phone);
    await expect(session.persistAuthToken(ANNA)).rejects.toThrow('async is broken');
    // The token is set in memory only after copies.replace has succeeded, so a failed sign-in
    // doesn't leave a user who would be gone after a restart.
    expect(await session.getStoredAuthToken()).toBeNull();
  });

  it('makes readers wait for the new token instead of the old copies', async () => {
    const phone = createPhone();
    await start(phone).persistAuthToken(ANNA);
    const slow = gate();
    phone.trouble.async.until = slow.opened;
    const session = start(phone);
    // This read starts loading Anna's copies and is held at the gate. The sign-in raises the
    // generation, so what the load finds is dropped, and the read loops and waits for the sign-in.
    // The late read finds the sign-in under way and waits for it directly.
    const early = session.getStoredAuthToken();
    const signIn = session.persistAuthToken(BELA);
    const late = session.getStoredAuthToken();
    slow.open();
    expect(await Promise.all([early, signIn, late])).toEqual([BELA, BELA, BELA]);
    expect(await tokenAfterRestart(phone)).toBe(BELA);
  });
});

describe('signing out', () => {
  it('cleans up in order and answers nothing from its first moment on', async () => {
    const phone = createPhone();
    const session = start(phone);
    await session.persistAuthToken(ANNA);
    const isSameSession = session.captureAuthSessionScope();
    // Empties the array in place, for the session goes on pushing into this same one.
    session.steps.length = 0;
    const done = session.clearAuthSession(() => undefined, { source: 'splash', error: null });
    // Checked before anything is awaited: the scope and the token in memory must be gone as soon
    // as clearAuthSession is called, not when its turn in the queue comes.
    expect(isSameSession()).toBe(false);
    expect(await session.getStoredAuthToken()).toBeNull();
    await done;
    // Whatever runs before the copies are removed has no "after". The store step is there only
    // because a dispatch was passed.
    expect(session.steps).toEqual([
      ...['scope', 'devices', 'push expired', 'offline', 'files expired'],
      ...['analytics expired after', 'store expired after'],
    ]);
    expect(logged).toHaveBeenCalledWith(
      'AuthSession',
      'Clearing session: splash',
      expect.anything(),
    );
    const left = JSON.stringify(
      [phone.texts].map(({ sync, async, file }) => [...sync, ...async, ...file]),
    );
    expect(left).not.toContain(ANNA);
  });

  it.each([
    ['the file', { file: { remove: true } }],
    ['the synchronous store', { sync: { remove: true } }],
    ['the asynchronous store', { async: { remove: true } }],
    [
      'the durable store',
      { sync: { remove: true, set: true }, async: { remove: true, set: true } },
    ],
  ])('holds after a restart though %s keeps its copy', async (_, trouble) => {
    const phone = createPhone();
    const session = start(phone);
    await session.persistAuthToken(ANNA);
    Object.assign(phone.trouble, trouble);
    await session.clearAuthSession();
    expect(await session.getStoredAuthToken()).toBeNull();
    // Storage works again before the restart, so the copy left behind can be read. Only the note
    // of the ended session, written before the removal, speaks against it.
    Object.assign(phone.trouble, { sync: {}, async: {}, file: {} });
    const next = start(phone);
    expect(await next.recoverAuthTokenAtStartup()).toBeNull();
    // A noted end is found at the first look and settles the matter, so neither the load nor the
    // startup recovery pauses.
    expect(next.waits).toEqual([]);
    // The same token may be given out again.
    await next.persistAuthToken(ANNA);
    // persistAuthToken also forgets the noted end once the new copies are written; otherwise that
    // note would still stand against the same token.
    expect(await tokenAfterRestart(phone)).toBe(ANNA);
  });

  it('fails when nothing can be removed, and the user stays signed in', async () => {
    const phone = createPhone();
    const session = start(phone);
    await session.persistAuthToken(ANNA);
    for (const place of ['sync', 'async', 'file'] as const) phone.trouble[place].remove = true;
    await expect(session.clearAuthSession()).rejects.toThrow('is broken');
    // The sign-out cleared the token in memory, so this one is read from the stores again. That
    // works because signOut takes its note of the ended session back when the removal fails.
    expect(await session.getStoredAuthToken()).toBe(ANNA);
  });

  it('is certain once it was seen to succeed, also after a restart', async () => {
    const phone = createPhone();
    const session = start(phone);
    // Nothing is stored, or nothing can be read yet.
    expect(await session.isSignedOut()).toBe(false);
    await session.persistAuthToken(ANNA);
    for (const place of ['sync', 'async', 'file'] as const) phone.trouble[place].remove = true;
    // Not awaited, because isSignedOut itself has to wait for the running sign-out and swallow its
    // failure. The answer is false, as the token can still be read.
    session.clearAuthSession().catch(() => undefined);
    expect(await session.isSignedOut()).toBe(false);
    Object.assign(phone.trouble, { sync: {}, async: {}, file: {} });
    void session.clearAuthSession();
    expect(await session.isSignedOut()).toBe(true);
    expect(await start(phone).isSignedOut()).toBe(true);
    await session.persistAuthToken(BELA);
    expect(await session.isSignedOut()).toBe(false);
  });

  it('is finished at the next starts, until each part has succeeded once', async () => {
    const phone = createPhone();
    await start(phone).persistAuthToken(ANNA);
    const began = Promise.withResolvers<void>();
    const killed = start(phone, {
      // The push step never ends, which plays an app that dies in the middle of a sign-out: the
      // end is noted, but the copies are not removed yet.
      runStep: () => {
        began.resolve();
        return new Promise(() => undefined);
      },
    });
    void killed.clearAuthSession();
    await began.promise;

    const failing = start(phone, {
      runStep: async (step) => {
        if (step === 'files') throw new Error('The disk is busy');
      },
    });
    expect(await failing.recoverAuthTokenAtStartup()).toBeNull();
    // The cleanup runs behind the answer of the recovery, so its note of what is done has to be
    // waited for.
    await vi.waitFor(() => expect([...phone.texts.async.keys()].join()).toContain('cleaned'));
    // This runStep notes nothing, so only the two parts that don't go through it show up. Push and
    // analytics succeeded too, and files is the one part left.
    expect(failing.steps).toEqual(['devices', 'offline']);
    expect(JSON.stringify([...phone.texts.async])).not.toContain(RECORD);

    const next = start(phone);
    expect(await next.recoverAuthTokenAtStartup()).toBeNull();
    // Whoever signs in comes after it.
    await next.persistAuthToken(BELA);
    // Only the failed part is run again, and without "expired", since a sign-out finished later no
    // longer knows its reason.
    expect(next.steps).toEqual(['scope', 'files after']);
    expect(await tokenAfterRestart(phone)).toBe(BELA);
  });

  it('is finished by the next sign-in, before anything is stored for the new user', async () => {
    const phone = createPhone();
    const tries: string[] = [];
    const session = start(phone, {
      runStep: async (step) => {
        // Each try also notes whether the session file exists at that moment. The "files false" at
        // the end shows that the part left over ran before Bela's copies were written, and the
        // second sign-in adds no further try.
        tries.push(`${step} ${phone.texts.file.has(FILE)}`);
        if (tries.length === 2) throw new Error('The disk is busy');
      },
    });
    await session.persistAuthToken(ANNA);
    await session.clearAuthSession();
    expect(tries).toEqual(['push true', 'files true', 'analytics false']);
    await session.persistAuthToken(BELA);
    await session.persistAuthToken(BELA);
    expect(tries.slice(3)).toEqual(['files false']);
  });

  it('is done behind a user over whose session somebody else signs in', async () => {
    const phone = createPhone();
    await start(phone).persistAuthToken(ANNA);
    const next = start(phone);
    await next.persistAuthToken(BELA);
    // Anna's session was never ended, so the sign-in notes its end, resets the store and then runs
    // every cleaning. No label has "after", because her copies stay until Bela's replace them.
    expect(next.steps).toEqual([
      'scope',
      'store',
      'devices',
      'push',
      'offline',
      'files',
      'analytics',
    ]);
    expect(await tokenAfterRestart(phone)).toBe(BELA);
  });

  it('does not wait for helpers that hang or fail', async () => {
    vi.useFakeTimers();
    const phone = createPhone();
    const session = start(phone, {
      forgetDevices: () => new Promise(() => undefined),
      runStep: async () => {
        throw new Error('no network');
      },
    });
    await session.persistAuthToken(ANNA);
    const done = session.clearAuthSession();
    // This is the longest time a single step may take. Only the device step hangs and the others
    // fail at once, so one such limit is enough for the whole sign-out.
    await vi.advanceTimersByTimeAsync(3000);
    await done;
    expect(phone.texts.file.has(FILE)).toBe(false);
  });
});

describe('sign-ins and sign-outs that overlap', () => {
  type Session = ReturnType<typeof start>;
  // Each entry makes its calls in one go without awaiting between them, and ends with the token
  // that must be left, or null.
  const overlaps: [string, (session: Session) => Promise<unknown>[], string | null][] = [
    ['a sign-out during a sign-in', (s) => [s.persistAuthToken(BELA), s.clearAuthSession()], null],
    ['a sign-in during a sign-out', (s) => [s.clearAuthSession(), s.persistAuthToken(BELA)], BELA],
    [
      'a sign-in after two taps on sign out',
      (s) => [s.clearAuthSession(), s.clearAuthSession(), s.persistAuthToken(BELA)],
      BELA,
    ],
    [
      'two sign-ins with reads between them',
      (s) => [s.persistAuthToken(ANNA), s.getStoredAuthToken(), s.persistAuthToken(BELA)],
      BELA,
    ],
    [
      'a sign-out, a sign-in and a sign-out',
      (s) => [s.clearAuthSession(), s.persistAuthToken(BELA), s.clearAuthSession()],
      null,
    ],
    [
      'a sign-out during the first read',
      (s) => [s.getStoredAuthToken(), s.clearAuthSession()],
      null,
    ],
  ];

  it.each(overlaps)('end as the last one says: %s', async (_, act, expected) => {
    const phone = createPhone();
    await start(phone).persistAuthToken(ANNA);
    const session = start(phone);
    const slow = gate();
    phone.trouble.file.until = slow.opened;
    const all = act(session);
    // Gives the calls one turn of the event loop to get as far as the held file store before it
    // opens, so that they really overlap.
    await new Promise((resolve) => setTimeout(resolve));
    slow.open();
    await Promise.all(all);
    expect(await session.getStoredAuthToken()).toBe(expected);
    expect(await tokenAfterRestart(phone)).toBe(expected);
  });
});

it('is left alone by a tab in which another one has changed it', async () => {
  const phone = createPhone();
  await start(phone).persistAuthToken(ANNA);
  const former = start(phone);
  expect(await former.getStoredAuthToken()).toBe(ANNA);
  former.leaveToOtherTab();
  await start(phone).persistAuthToken(BELA);
  expect(await former.getStoredAuthToken()).toBeNull();
  // A session that was left to another tab refuses every turn at the copies, so its late sign-out
  // can't remove Bela's token.
  await expect(former.clearAuthSession()).rejects.toThrow();
  expect(await tokenAfterRestart(phone)).toBe(BELA);
});

describe('an app killed between two writes', () => {
  // Each number from 0 to 11 is tried as the limit of changes, and the limit is lifted again
  // before the restart.
  const kills = Array.from({ length: 12 }, (_, changes) => changes);

  it('is signed in as one of the two users, or as nobody, after a sign-in', async () => {
    const ends = new Set<string | null>();
    for (const changes of kills) {
      const phone = createPhone();
      await start(phone).persistAuthToken(ANNA);
      phone.life.changes = changes;
      await start(phone)
        .persistAuthToken(BELA)
        .catch(() => undefined);
      phone.life.changes = Number.POSITIVE_INFINITY;
      ends.add(await tokenAfterRestart(phone));
    }
    // All three ends must occur, not merely be allowed. Null comes from the gap in which Anna's
    // session is already noted as ended and nothing of Bela's is stored yet.
    expect(ends).toEqual(new Set([ANNA, null, BELA]));
  });

  it('never cleans up behind the user before once somebody signs in again', async () => {
    const runStep = async (step: string) => {
      if (step === 'files') throw new Error('The disk is busy');
    };
    let signedIn = 0;
    for (const changes of kills) {
      const phone = createPhone();
      const former = start(phone, { runStep });
      await former.persistAuthToken(ANNA);
      await former.clearAuthSession();
      phone.life.changes = changes;
      await start(phone, { runStep })
        .persistAuthToken(BELA)
        .catch(() => undefined);
      phone.life.changes = Number.POSITIVE_INFINITY;
      const session = start(phone);
      if ((await session.getStoredAuthToken()) !== BELA) continue;
      signedIn += 1;
      // Signing in as the same user skips the cleanup but still waits its turn behind whatever the
      // start has queued. Any step noted here would be Anna's unfinished files cleaning, run on
      // Bela's data.
      await session.persistAuthToken(`${BELA}-next`, { sameUser: true });
      expect(session.steps).toEqual([]);
    }
    // Runs that don't end with Bela signed in are skipped above, so without this check the test
    // could pass without having tested anything.
    expect(signedIn).toBeGreaterThan(0);
  });

  it('stays signed out from the first trace of a sign-out on', async () => {
    // Zero is left out: with no change possible, the end can't be noted either, and the user is
    // still signed in after the restart.
    for (const changes of kills.slice(1)) {
      const phone = createPhone();
      const session = start(phone);
      await session.persistAuthToken(ANNA);
      phone.life.changes = changes;
      await session.clearAuthSession();
      phone.life.changes = Number.POSITIVE_INFINITY;
      expect(await tokenAfterRestart(phone)).toBeNull();
    }
  });
});

describe('a 401', () => {
  const unauthorized = Object.assign(new Error(), { response: { status: 401 } });
  const offline = Object.assign(new Error('offline'), { code: 'ERR_NETWORK' });

  // A failure that isn't a 401 is never retried. After a first 401 the retry decides: an answer
  // means valid, a second 401 confirms, and a network failure leaves it open.
  it.each([
    ['no 401', offline, null, 'indeterminate'],
    ['a 401 and then an answer', unauthorized, null, 'valid'],
    ['a 401 twice', unauthorized, unauthorized, 'confirmed-unauthorized'],
    ['a 401 and then no network', unauthorized, offline, 'indeterminate'],
  ])('ends the session only when it comes twice: %s', async (_, first, second, kind) => {
    const retry = vi.fn(async () => {
      if (second) throw second;
    });
    expect(await start(createPhone()).revalidateAfterUnauthorized(first, retry)).toMatchObject({
      kind,
    });
    expect(retry).toHaveBeenCalledTimes(first === unauthorized ? 1 : 0);
  });

  it('says nothing about a session that began meanwhile', async () => {
    const session = start(createPhone());
    const outcome = session.revalidateAfterUnauthorized(unauthorized, async () => {
      // The sign-in raises the generation during the retry, so the second 401 may belong to the
      // former token and must not end the new session.
      await session.persistAuthToken(BELA);
      throw unauthorized;
    });
    expect((await outcome).kind).toBe('indeterminate');
  });

  // Only a status inside a response counts as the server's word. The code and the local flag each
  // overrule it, and null is treated like an empty failure.
  it.each([
    [{ response: { status: 401 } }, true],
    [{ status: 401 }, false],
    [{ response: { status: 401 }, code: 'AUTH_SESSION_MISSING' }, false],
    [{ response: { status: 401 }, isLocalAuthError: true }, false],
    [null, false],
  ])('is told from a missing session: %j', (failure, expected) => {
    expect(isUnauthorizedError(failure)).toBe(expected);
  });
});
