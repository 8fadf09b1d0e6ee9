/*
 * Exercises the stored copies of server answers: when one answers without a request, when it
 * stands in for a failing or slow server, and what happens to requests under way and to the room
 * for copies. Reads go through a helper that ties a session and a hand-set clock to a phone from
 * the fixture. The phone holds what is stored, while revisions and requests under way live in the
 * copies object, so a second start over the same phone plays a restarted app. Tests usually read
 * once to lay down a copy, then change the clock, session or revision and read again.
 */
import { describe, expect, it, vi } from 'vitest';
import { isCancelledRead } from '../http/sharedRead';
import { createOfflineCopies, isStoredCopy, type OfflineReadOptions } from './offlineCopies';
import { createPhone, gate, type Phone } from './stores.fixture';

/**
 * Without a status it stands for being offline: only failures with a status below 500 keep a copy
 * from standing in.
 */
const failure = (status?: number) => Object.assign(new Error(`status ${status}`), { status });

/** The copies as a freshly started app has them, with a session and a clock to play with. */
function start(phone: Phone = createPhone()) {
  // The clock moves only when a test moves it, so two reads in a row see a copy of age 0.
  const state = { session: 'anna', now: 1_000_000 };
  const copies = createOfflineCopies({ openStore: () => phone.syncStore, now: () => state.now });
  const read = (
    name: string,
    fetch: (signal: AbortSignal) => Promise<unknown>,
    { onCached, ...options }: OfflineReadOptions & { onCached?: (body: unknown) => void } = {},
  ) => {
    // Taken when the read begins, so a test that changes the state's session during the read makes
    // the check fail.
    const { session } = state;
    const isSameSession = async () => state.session === session;
    // The options come last, so a test can override the 30 seconds.
    const all = { staleTime: 30_000, ...options };
    return copies.offlineRead(session, name, fetch, isSameSession, onCached, all);
  };
  return { ...copies, phone, state, read };
}

const answer = (body: unknown) => async () => body;
/**
 * Built on setTimeout so that fake timers can drive it.
 */
const after = (time: number, body: unknown) =>
  new Promise((resolve) => setTimeout(() => resolve(body), time));
const fail = (error: unknown) => async () => {
  throw error;
};

describe('a copy', () => {
  // Each step runs between two reads and may return options for the second. The limit itself is
  // stale: a copy of age 29,999 answers, one of 30,000 doesn't.
  const later: [
    string,
    (app: ReturnType<typeof start>) => OfflineReadOptions | undefined,
    unknown,
  ][] = [
    ['within 30 seconds', ({ state }) => void (state.now += 29_999), 'old'],
    ['after 30 seconds', ({ state }) => void (state.now += 30_000), 'new'],
    ['after a write', (app) => void app.invalidateReadFreshness(), 'new'],
    ['when the clock was set back', ({ state }) => void (state.now -= 3_600_000), 'new'],
    [
      'after a write and with the clock set back',
      (app) => {
        // The copy is saved at 1,000,000, the write falls at 990,000 and the second read at
        // 1,010,000. By age (10,000) and by the time of the write the copy would pass; only the
        // revision, now 1 against the copy's 0, rules it out.
        app.state.now -= 10_000;
        app.invalidateReadFreshness();
        app.state.now += 20_000;
      },
      'new',
    ],
    ['when a fresh answer is asked for', () => ({ force: true }), 'new'],
    ['for another session', ({ state }) => void (state.session = 'bela'), 'new'],
  ];

  it.each(later)(
    'answers without a request only while it is fresh: %s',
    async (_, pass, expected) => {
      const app = start();
      await app.read('me', answer('old'));
      // Steps that only change the state return undefined, which leaves the helper's defaults in
      // force.
      const options = pass(app) ?? {};
      expect(await app.read('me', answer('new'), options)).toBe(expected);
    },
  );

  // The last two columns are what the reader gets and what is left on the phone. Statuses below
  // 500 are the server's word and reach the caller; of these only the 404 also costs the copy.
  it.each([
    ['offline', failure(), 'old', 'old'],
    ['a server error', failure(503), 'old', 'old'],
    ['too many requests', failure(429), 'fails', 'old'],
    ['a deleted record', failure(404), 'fails', undefined],
    ['a session that has ended', failure(401), 'fails', 'old'],
  ])('stands in for the server, marked as such: %s', async (_, error, outcome, left) => {
    const app = start();
    await app.read('workout:7', answer({ data: { workout: { title: 'old' } } }));
    // A day later the copy is far beyond 30 seconds, so the request is made and its failure
    // decides.
    app.state.now += 86_400_000;
    type Body = { data: { workout: { title: string } } };
    const read = app.read('workout:7', fail(error)) as Promise<Body>;
    // A failed read becomes an object of its own, which carries no mark, so the same two checks
    // serve both outcomes.
    const workout = await read.then((body) => body.data.workout).catch(() => ({ title: 'fails' }));
    expect(workout.title).toBe(outcome);
    // The workout lies two levels inside the body, and the mark has to reach it because callers
    // take it out and pass it on alone.
    expect(isStoredCopy(workout)).toBe(outcome === 'old');
    expect(app.readOffline<Body>('anna', 'workout:7')?.data.workout.title).toBe(left);
    expect(app.readOffline('bela', 'workout:7')).toBeUndefined();
  });

  it.each([
    ['once it has waited', () => undefined, {}, 'old'],
    [
      'never after a write',
      (app: ReturnType<typeof start>) => app.invalidateReadFreshness(),
      {},
      'new',
    ],
    ['never where only the server may answer', () => undefined, { force: true }, 'new'],
    ['never where none may stand in', () => undefined, { standIn: false }, 'new'],
  ])('answers in place of a slow server %s', async (_, write, options, expected) => {
    vi.useFakeTimers();
    const app = start();
    await app.read('me', answer('old'));
    app.state.now += 60_000;
    write(app);
    const slow = () => after(4_500, 'new');
    const read = app.read('me', slow, { patience: 4_000, ...options });
    // Runs past the patience up to the late answer, which is then saved. The copies' own clock
    // stands still meanwhile, so that answer has age 0 and the failing request below is not
    // needed.
    await vi.advanceTimersByTimeAsync(4_500);
    expect(await read).toBe(expected);
    // What came late is there for the next reader.
    expect(await app.read('me', fail(failure()))).toBe('new');
    vi.useRealTimers();
  });

  it('never answers for a server that alone may answer', async () => {
    const app = start();
    await app.read('me', answer('old'));
    // The copy is fresh here, yet a forced read passes the failure on.
    await expect(app.read('me', fail(failure()), { force: true })).rejects.toThrow('status');
    expect(await app.read('me', answer('new'), { standIn: false })).toBe('old');
    app.state.now += 60_000;
    await expect(app.read('me', fail(failure()), { standIn: false })).rejects.toThrow('status');
    expect(app.readOffline('anna', 'me')).toBe('old');
  });

  it('goes over to the next token of its user, and to nobody else', async () => {
    const app = start();
    await app.read('me', answer('anna'));
    app.state.session = 'bela';
    await app.read('athletes', answer('of bela'));
    app.handOverReads('anna', 'anna again');
    // Reads through a new start, so the result shows what the phone holds and not what this run
    // remembers.
    const readAll = (session: string) =>
      ['me', 'athletes'].map((name) => start(app.phone).readOffline(session, name));
    expect(readAll('anna again')).toEqual(['anna', undefined]);
    expect(readAll('anna')).toEqual([undefined, undefined]);
    expect(readAll('bela')).toEqual([undefined, 'of bela']);
  });

  it('learns what was saved, and stays as old as it was', async () => {
    const app = start();
    await app.read('workout:7', answer({ title: 'old', load: 50 }));
    app.invalidateReadFreshness();
    for (const session of ['anna', 'bela']) {
      // The change is made to the body in place and its return value is ignored. Bela has no copy
      // of this name, so nothing is changed or created for that session.
      app.amendCopy(session, 'workout:7', (body) =>
        Object.assign(body as object, { title: session }),
      );
    }
    expect(app.readOffline('anna', 'workout:7')).toEqual({ title: 'anna', load: 50 });
    // Amending leaves the revision at which the copy was saved, so it is still behind the write
    // and the server is asked.
    expect(await app.read('workout:7', answer('new'))).toBe('new');
  });

  it.each([
    ['answers', undefined, 'old'],
    ['is stale if something was written after it', 'invalidateReadFreshness', 'new'],
    ['is stale if it ended during a write', 'rememberWrite', 'new'],
  ] as const)('of the run before %s', async (_, write, expected) => {
    const before = start();
    await before.read('zones:1', answer('old'));
    // The two writes differ within a run, as only one raises the revision, but both leave the time
    // of the write on the phone. The next run starts at revision 0 and has just that time to go
    // by.
    if (write) before[write]();
    const { read } = start(before.phone);
    expect(await read('zones:1', answer('new'))).toBe(expected);
  });

  it('is shown at any age while the fresh answer is on its way', async () => {
    const app = start();
    // Bodies are objects here because a plain text can't carry the mark.
    await app.read('me', answer({ name: 'old' }));
    app.invalidateReadFreshness();
    const shown = vi.fn();
    const fresh = await app.read('me', answer({ name: 'new' }), { onCached: shown });
    expect(shown).toHaveBeenCalledExactlyOnceWith({ name: 'old' });
    expect([isStoredCopy(shown.mock.lastCall?.[0]), isStoredCopy(fresh)]).toEqual([true, false]);
  });

  it('of an earlier version, which held the token, answers and then holds it no more', () => {
    const app = start();
    const { sync } = app.phone.texts;
    const entry = { session: 'anna', value: { name: 'Anna' }, savedAt: 7 };
    sync.set('entry:me', JSON.stringify(entry));
    sync.set('index', JSON.stringify([{ key: 'me', size: 9 }]));
    // The wrong session asks first, to show that its attempt neither yields the copy nor spoils it
    // for its owner.
    expect(app.readOffline('bela', 'me')).toBeUndefined();
    expect(app.readOffline('anna', 'me')).toEqual({ name: 'Anna' });
    // The token is in small letters and the name in the value is not, so this finds only the
    // token.
    expect(sync.get('entry:me')).not.toContain('anna');
    expect(app.readOffline('anna', 'me')).toEqual({ name: 'Anna' });
    expect(app.readOffline('bela', 'me')).toBeUndefined();
  });

  it.each([
    [
      'steps in another form',
      { id: 7, structure: JSON.stringify({ 0: { steps: [null, { name: 5 }] }, 2: null }) },
      { id: 7, structure: { structure: [{ steps: [{ name: '5' }] }] } },
    ],
    ['a refusal', { success: false, message: 'Busy' }, undefined],
  ])('of an earlier version may hold %s', async (_, value, expected) => {
    const app = start();
    // Saved at 7 against a clock of 1,000,000, the copy is stale, so the read below asks the
    // server and needs the copy to stand in.
    const entry = { session: 'anna', value, savedAt: 7 };
    app.phone.texts.sync.set('entry:workout:7', JSON.stringify(entry));
    expect(app.readOffline('anna', 'workout:7')).toEqual(expected);
    const read = app.read('workout:7', fail(failure()));
    // A stored refusal counts as no copy, which leaves the failure as the only outcome.
    if (expected) expect(await read).toEqual(expected);
    else await expect(read).rejects.toThrow('status');
  });

  it('of a list is marked in the early answer and in the last one, and decoded once for both', async () => {
    const app = start();
    type Days = { data: object[] };
    await app.read('calendar:1', answer({ data: [{ id: 7 }] }));
    app.invalidateReadFreshness();
    const shown = vi.fn();
    const last = await app.read('calendar:1', fail(failure()), { onCached: shown });
    // The list itself is marked, but not the records in it.
    for (const days of [shown.mock.lastCall?.[0], last] as Days[]) {
      expect([days, days.data].map(isStoredCopy)).toEqual([true, true]);
    }
    // Being the same object shows that the stored text was not decoded a second time.
    expect(last).toBe(shown.mock.lastCall?.[0]);
  });
});

describe('while a request is under way', () => {
  it('an edit keeps its answer from being stored, and the next read asks again', async () => {
    const app = start();
    const slow = gate();
    const before = app.read('me', () => slow.opened.then(() => 'before the edit'));
    await Promise.resolve();
    app.invalidateReadFreshness();
    // Requests are shared per revision, so this read does not join the one from before the edit.
    expect(await app.read('me', answer('after the edit'))).toBe('after the edit');
    slow.open();
    // Its own reader still gets the early answer; it is just not stored over the newer one.
    expect(await before).toBe('before the edit');
    expect(app.readOffline('anna', 'me')).toBe('after the edit');
  });

  it('a change of session drops its answer for good', async () => {
    const app = start();
    const read = app.read('me', async () => {
      app.state.session = 'bela';
      return 'of anna';
    });
    const error = await read.catch((reason) => reason);
    expect(error).toMatchObject({ message: 'SESSION_CHANGED', code: 'SESSION_CHANGED' });
    // Counting as cancelled also keeps the copies from standing in for it.
    expect(isCancelledRead(error)).toBe(true);
    expect(app.readOffline('anna', 'me')).toBeUndefined();
  });

  it('readers share it, and each gives up only for itself', async () => {
    const app = start();
    const slow = gate();
    const signals: AbortSignal[] = [];
    const fetch = (signal: AbortSignal) => {
      signals.push(signal);
      return slow.opened.then(() => 'answer');
    };
    const leaving = new AbortController();
    const left = app.read('me', fetch, { signal: leaving.signal });
    const stayed = app.read('me', fetch);
    await Promise.resolve();
    leaving.abort();
    await expect(left).rejects.toThrow('Read cancelled');
    slow.open();
    expect(await stayed).toBe('answer');
    // One signal means one request for both readers, and it isn't aborted because the second still
    // waited.
    expect(signals.map(({ aborted }) => aborted)).toEqual([false]);
  });

  it('a reader asks for itself when the first one cancelled the request', async () => {
    const app = start();
    const cancelled = Object.assign(new Error(), { code: 'ERR_CANCELED' });
    const first = app.read('me', fail(cancelled));
    // Joins the first request, sees it cancelled by someone else and goes round again with its own
    // fetch.
    const second = app.read('me', answer('answer'));
    await expect(first).rejects.toBe(cancelled);
    expect(await second).toBe('answer');
  });
});

describe('the room for copies', () => {
  // The index is the store's own bookkeeping and no copy.
  const entries = ({ texts }: Phone) => [...texts.sync.keys()].filter((key) => key !== 'index');

  it('goes to the latest 80, and always to the user and the athletes', async () => {
    const app = start();
    const names = [
      'host:fa:me',
      'athletes',
      ...Array.from({ length: 80 }, (_, id) => `workout:${id}`),
    ];
    for (const name of names) await app.read(name, answer(name));
    // Of 82 names two must go. The user and the athletes are the oldest but exempt, so the first
    // two workouts make room.
    const kept = names.filter((name) => !['workout:0', 'workout:1'].includes(name));
    expect(entries(app.phone)).toEqual(kept.map((name) => `entry:${name}`));
    const long = answer('x'.repeat(2_000_000));
    await app.read('workout:2', long, { force: true });
    // A body too long to save leaves the earlier copy in place.
    expect(app.readOffline('anna', 'workout:2')).toBe('workout:2');
    await app.read('workout:2', long, { force: true, shorten: () => 'its beginning' });
    expect(app.readOffline('anna', 'workout:2')).toBe('its beginning');
  });

  it.each([
    ['killed between two writes', (phone: Phone) => (phone.life.changes = 1)],
    ['left with a damaged index', (phone: Phone) => phone.texts.sync.set('index', '[{')],
  ])('is empty after a sign-out, even when the app was %s', async (_, harm) => {
    const phone = createPhone();
    await start(phone).read('me', answer('of anna'));
    harm(phone);
    await start(phone).read('workout:1', answer('of anna'), { force: true });
    // Lifts the limit again, so that the sign-out itself can finish and only the earlier damage is
    // tested.
    phone.life.changes = Number.POSITIVE_INFINITY;
    start(phone).clearOfflineReads();
    expect(entries(phone)).toEqual([]);
  });

  it('is no concern of the reader when it cannot be written', async () => {
    const app = start();
    app.phone.trouble.sync = { set: true, remove: true, get: true };
    // Saving is part of the request, so an error let out of the store would fail a read that the
    // server has answered.
    expect(await app.read('me', answer('answer'))).toBe('answer');
    expect(() => app.clearOfflineReads()).not.toThrow();
  });
});
