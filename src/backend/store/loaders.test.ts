/*
 * Checks what the loaders send to the store when answers come late, fail or belong to a session or
 * screen that is gone. The API methods are replaced per test, while the token, the session scope
 * and the network state come from two mutable objects behind module mocks. Most tests pass a
 * dispatch that only records into `sent`; those about the phone's older copy use the real store,
 * because the loaders look there for what is already known. Timing is steered by hand: `held`
 * keeps answers back and `settle` lets waiting promise steps run.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { offlineRead, readOffline } from '#/backend/storage/offlineReads';
import {
  GET_ME,
  GET_WORKOUT,
  RESET_ME,
  RESET_WORKOUT,
  resetNotification,
  resetWorkout,
  type StoreAction,
} from './actions';
import {
  fetchWorkoutMeta,
  getAthletes,
  getMe,
  getNotification,
  getWorkout,
  Refresher,
} from './loaders';
import { getState, dispatch as store } from './store';

/**
 * Hoisted because vi.mock factories run before the imports. Raising `scope` makes the checks
 * captured earlier return false, which is how a test ends a session.
 */
const session = vi.hoisted(() => ({ token: 'session-one-token' as string | null, scope: 0 }));
vi.mock('#/backend/session/authSession', async (original) => ({
  ...(await original<object>()),
  getStoredAuthToken: async () => session.token,
  captureAuthSessionScope: () => {
    const captured = session.scope;
    return () => captured === session.scope;
  },
}));
/**
 * A promise rather than a plain value, so that a test can also hold back the answer about the
 * connection.
 */
const network = vi.hoisted(() => ({ state: Promise.resolve({ connected: true }) }));
vi.mock('#/platform/network', async (original) => ({
  ...(await original<object>()),
  fetchNetwork: () => network.state,
}));

/** Answers of the server that the test lets arrive when it wants. */
function held<T = unknown>() {
  // Calls are listed in the order they were made, so calls[0] is the oldest request and a test can
  // answer a later one first.
  const calls: { resolve: (body: T) => void; reject: (error: unknown) => void }[] = [];
  const next = () =>
    new Promise<never>((resolve, reject) => calls.push({ resolve, reject } as never));
  return { calls, next };
}

const failure = (status?: number, message = 'failed') =>
  Object.assign(new Error(message), { status, response: { status } });

let sent: StoreAction[];
const dispatch = (action: StoreAction) => void sent.push(action);
const types = () => sent.map(({ type }) => type);
/**
 * A timer runs after the promise steps already waiting. Failures are reported without being
 * awaited by the loader, so an expectation made earlier would miss them.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

beforeEach(() => {
  sent = [];
  session.token = 'session-one-token';
  // Cuts off reads left over from the test before; their session check now fails.
  session.scope += 1;
  network.state = Promise.resolve({ connected: true });
});

describe('the signed-in user', () => {
  const me = (first_name: string) => ({ data: { user: { id: 1, first_name } } });

  it('is not put back by a slow answer from before a change', async () => {
    const { calls, next } = held();
    vi.spyOn(ApiService, 'getMe').mockImplementation(next);
    const slow = getMe(dispatch);
    const fresh = getMe(dispatch, false, { force: true });
    // The second read answers first and becomes the newest answered. The first has a lower number,
    // so its answer is neither stored nor returned.
    calls[1]?.resolve(me('New'));
    await fresh;
    calls[0]?.resolve(me('Old'));
    expect(await slow).toBeUndefined();
    expect(sent).toEqual([{ type: GET_ME, payload: me('New').data }]);
  });

  it('is found in each place where the server may put it', async () => {
    const { user } = me('Sara').data;
    for (const body of [{ data: { user } }, { data: { data: { user } } }, { user }]) {
      vi.spyOn(ApiService, 'getMe').mockResolvedValue(body as never);
      expect(await getMe(dispatch)).toMatchObject({ user });
    }
    // A body without a user sends nothing, which is why three actions follow from four reads.
    vi.spyOn(ApiService, 'getMe').mockResolvedValue('<html>' as never);
    expect(await getMe(dispatch)).toBeUndefined();
    expect(types()).toEqual([GET_ME, GET_ME, GET_ME]);
  });

  it('never comes from the session before', async () => {
    const { calls, next } = held();
    const read = vi.spyOn(ApiService, 'getMe').mockImplementation(next);
    const first = getMe(dispatch, true);
    const second = getMe(dispatch, true);
    session.scope += 1;
    // The copy arrives after the session ended, through the same check as the server's answer.
    read.mock.calls[0]?.[0]?.onCached?.(me('Old') as never);
    calls[0]?.resolve(me('Old'));
    // Even a 401 with `rethrow` set ends quietly here: the session is compared before the error is
    // passed on, so the new session isn't troubled by the old one's refusal.
    calls[1]?.reject(failure(401));
    expect(await first).toBeUndefined();
    expect(await second).toBeUndefined();
    await settle();
    expect(sent).toEqual([]);
  });

  // The columns after the error are `rethrow`, the action expected in the store and whether the
  // caller gets the error. A 401 reaches the caller without being asked for; a cancelled read
  // leaves no trace.
  it.each([
    ['connected', failure(500), false, 'me_error', false],
    ['offline', failure(), false, 'me_user_error', false],
    ['rethrown', failure(500), true, 'me_error', true],
    ['signed out by the server', failure(401), false, 'me_error', true],
    ['cancelled', Object.assign(new Error(), { code: 'ERR_CANCELED' }), false, undefined, false],
  ])('fails when %s', async (how, error, rethrow, action, rejects) => {
    network.state = Promise.resolve({ connected: how !== 'offline' });
    vi.spyOn(ApiService, 'getMe').mockRejectedValue(error);
    // Turns a rejection into a value, so one comparison covers both outcomes.
    const outcome = await getMe(dispatch, rethrow).catch((thrown) => thrown);
    expect(outcome).toBe(rejects ? error : undefined);
    await settle();
    expect(types()).toEqual(action ? [action] : []);
  });
});

it('loads the roster from the phone first', async () => {
  vi.spyOn(ApiService, 'getAthletes').mockImplementation(async (options) => {
    // The copy and the answer belong to the same read and share its number, so the second list
    // still counts as current and follows the first.
    options?.onCached?.({ data: { athletes: [{ id: 1 }] } });
    return { data: { athletes: [{ id: 1 }, { id: 2 }] } };
  });
  await getAthletes(dispatch);
  expect(sent.map(({ payload }) => payload)).toEqual([
    { athletes: [{ id: 1 }] },
    { athletes: [{ id: 1 }, { id: 2 }] },
  ]);
});

// An object with the keys 0 and 2 still counts as a list, and entries that aren't records are left
// out. The empty list is stored, as a roster without athletes, while `{ total: 2 }` sends nothing.
it.each([
  ['a record', { total: 2 }, []],
  ['a list with holes', [{ id: 1 }, null, 'x', { id: 3 }], [{ athletes: [{ id: 1 }, { id: 3 }] }]],
  [
    'a list from which one was taken',
    { 0: { id: 1 }, 2: { id: 3 } },
    [{ athletes: [{ id: 1 }, { id: 3 }] }],
  ],
  ['an empty list', [], [{ athletes: [] }]],
])('takes no roster but a list of records: %s', async (_, athletes, stored) => {
  vi.spyOn(ApiService, 'getAthletes').mockResolvedValue({ data: { athletes } } as never);
  await getAthletes(dispatch);
  expect(sent.map(({ payload }) => payload)).toEqual(stored);
});

// The last four digits serve as marks only if they differ and none is empty. The Karimis get 0011
// and 0013; of the other pair one has no number, so both fall back to their ids. Empty names are
// not compared at all.
it('tells athletes of one name apart', async () => {
  const athletes = [
    { id: 1, full_name: 'Ali Karimi', mobile: '09120000011' },
    { id: 2, full_name: 'Sara', mobile: '09120000012' },
    { id: 3, full_name: ' ali  karimi', mobile: '09120000013' },
    { id: 4, full_name: 'علی', mobile: '09120000014' },
    // Another keyboard writes the same name with other letters.
    { id: 5, full_name: 'علي', mobile: null },
    { id: 6, full_name: '' },
    { id: 7, full_name: null },
  ];
  vi.spyOn(ApiService, 'getAthletes').mockResolvedValue({ data: { athletes } });
  const names = (await getAthletes(dispatch))?.athletes?.map(({ full_name }) => full_name);
  expect(names).toEqual([
    ...['Ali Karimi · 0011', 'Sara', 'ali  karimi · 0013', 'علی · #4', 'علي · #5', '', null],
  ]);
});

describe('the phone’s older copy fills a gap, but replaces nothing', () => {
  /** A server that can't be reached, and what the phone kept of it. */
  async function onlyCopy(call: 'getMe' | 'getWorkoutDay', body: unknown): Promise<void> {
    const token = String(session.token);
    // Saving and reading back yields a copy that the loaders recognise as the phone's own, which
    // decides whether it may replace what the store holds.
    await offlineRead(
      token,
      call,
      async () => body,
      async () => true,
    );
    const copy = readOffline(token, call) as never;
    vi.spyOn(ApiService, call).mockImplementation(async (...args: unknown[]) => {
      // The options come last in both methods, although getWorkoutDay takes an id before them.
      (args.at(-1) as { onCached?: (copy: never) => void }).onCached?.(copy);
      return copy;
    });
  }

  it('of the user', async () => {
    const me = (profile_image: string) => ({ user: { id: 1, profile_image } });
    await onlyCopy('getMe', { data: me('old.png') });
    store({ type: GET_ME, payload: me('new.png') });
    expect(await getMe(store)).toEqual(me('new.png'));
    expect(getState().Me).toEqual(me('new.png'));
    // With the user gone from the store there is a gap, and now the same old copy is taken.
    store({ type: RESET_ME });
    await getMe(store);
    expect(getState().Me).toEqual(me('old.png'));
  });

  it('of the opened workout', async () => {
    const title = () => getState().workout?.workout?.title;
    await onlyCopy('getWorkoutDay', { data: { workout: { id: 7, title: 'Old' } } });
    store({ type: GET_WORKOUT, payload: { id: 7, title: 'New' } });
    // The id is a text here and a number in the store; they must compare as equal, or the old
    // title would replace the new one.
    await fetchWorkoutMeta(store, '7');
    expect(title()).toBe('New');
    // Another workout is open, so nothing is known of 7 and its copy goes in.
    store({ type: GET_WORKOUT, payload: { id: 8, title: 'Another' } });
    await fetchWorkoutMeta(store, 7);
    expect(title()).toBe('Old');
  });
});

describe('notifications', () => {
  const list = { data: { notifications: {} } };

  it('drops what was asked for before the list was read anew', async () => {
    const { calls, next } = held();
    vi.spyOn(ApiService, 'getNotification').mockImplementation(next);
    const older = [getNotification(dispatch, false, 1, true), getNotification(dispatch, false, 2)];
    // Each read first awaits the token. Waiting here makes sure that the older requests are
    // already under way when the fresh one begins.
    await settle();
    const fresh = getNotification(dispatch);
    await settle();
    // Begins after the fresh first page and shares its generation, so both are stored: one
    // replaces the list, the other is appended.
    const nextPage = getNotification(dispatch, false, 2);
    await settle();
    for (const call of calls) call.resolve(list);
    expect(await Promise.all(older)).toEqual([undefined, undefined]);
    await Promise.all([fresh, nextPage]);
    expect(sent.map(({ meta }) => meta?.append)).toEqual([false, true]);
  });

  it('never show up after a sign-out', async () => {
    const { calls, next } = held();
    vi.spyOn(ApiService, 'getCoachNotifications').mockImplementation(next);
    const reads = [getNotification(dispatch, true), getNotification(dispatch, true, 2)];
    await settle();
    // Gets a dispatch of its own that does nothing, to keep the reset action out of `sent`.
    await resetNotification(() => undefined);
    calls[0]?.resolve(list);
    calls[1]?.reject(failure(401));
    expect(await Promise.all(reads)).toEqual([undefined, undefined]);
    session.token = null;
    await getNotification(dispatch, true);
    // Without a token the third read returns before it reaches the server, so there are still two
    // calls.
    expect(calls).toHaveLength(2);
    expect(sent).toEqual([]);
  });

  it.each<[object]>([
    [{ data: { notifications: { today: [] } } }],
    [{ data: { data: { notifications: { today: [] } } } }],
    [{ notifications: { today: [] } }],
  ])('are found wherever the answer has them: %j', async (answer) => {
    vi.spyOn(ApiService, 'getNotification').mockResolvedValue(answer);
    await getNotification(dispatch);
    expect(sent[0]?.payload).toEqual({ notifications: { today: [] } });
  });

  it('are not hidden by a count that failed', async () => {
    const payload = failure(500);
    vi.spyOn(ApiService, 'getNotification').mockRejectedValue(payload);
    // The fourth argument asks for the count only, and such a failure is swallowed. The failed
    // second page below is reported with the error itself as payload.
    await getNotification(dispatch, false, 1, true);
    expect(sent).toEqual([]);
    await getNotification(dispatch, false, 2);
    const meta = { append: true, asCoach: false };
    expect(sent).toEqual([{ type: 'notification_error', payload, meta }]);
  });
});

describe('a workout', () => {
  const record = { data: { workout: { id: 7 } } };
  const details = { data: { workoutDetails: { lap_data: [] } } };

  it('comes from the phone, then from the server, with its details', async () => {
    const onCached = vi.fn();
    vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async (_, options) => {
      options?.onCached?.(record);
      return record;
    });
    const readDetails = vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue(details);
    const { payload, diagnostics } = await getWorkout(dispatch, 7, { onCached });
    // Sorted because the record and the details are read side by side and their order is no
    // promise. The record appears twice, once from the copy and once from the server.
    expect(types().sort()).toEqual([
      'WORKOUT_READ_STARTED',
      'get_workout',
      'get_workout',
      'get_workout_details',
    ]);
    expect(payload).toEqual(record.data);
    expect(diagnostics.error).toBeNull();
    expect(onCached).toHaveBeenCalledTimes(2);
    // The caller's callback expects a workout record, so it must not be handed to the read of the
    // details.
    expect(readDetails.mock.calls[0]?.[1]).not.toHaveProperty('onCached');
  });

  it.each([
    ['the record is gone', failure(404, 'No workout'), details, 'No workout'],
    ['the record fails without a word', {}, details, 'Meta fetch failed'],
    ['the session has ended', failure(401, 'Signed out'), details, 'Signed out'],
    ['the details fail', record, failure(500, ''), 'Details fetch failed'],
  ])('says so when %s', async (_, meta, extra, error) => {
    const answer = (body: object) =>
      'data' in body ? Promise.resolve(body) : Promise.reject(body);
    vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(() => answer(meta) as never);
    vi.spyOn(ApiService, 'getWorkoutDetails').mockImplementation(() => answer(extra) as never);
    expect((await getWorkout(dispatch, 7)).diagnostics.error).toBe(error);
    await settle();
    // Only the 404 puts the opened workout away; an ended session or an error without a status
    // leaves it in place.
    expect(types().includes(RESET_WORKOUT)).toBe(error === 'No workout');
    // Failed details show up in the diagnostics alone, not as an error in the store.
    expect(types().includes('workout_error')).toBe(meta !== record);
  });

  it('that failed is no concern of the one opened since', async () => {
    let answer = (_: { connected: boolean }) => {};
    network.state = new Promise((resolve) => {
      answer = resolve;
    });
    vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(failure());
    let open = 7;
    await fetchWorkoutMeta(dispatch, 7, {}, () => open === 7).catch(() => undefined);
    // The read has failed, but the question about the connection is still open. Interest is
    // checked again once that is answered, so workout 8 gets no error from 7.
    open = 8;
    answer({ connected: true });
    await settle();
    expect(types()).toEqual(['WORKOUT_READ_STARTED']);
  });

  it('does not come back once it was put away', async () => {
    const { calls, next } = held();
    vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(next);
    const read = fetchWorkoutMeta(dispatch, 7);
    await resetWorkout(() => undefined);
    calls[0]?.resolve(record);
    // The caller still receives the record; only the store is spared.
    expect(await read).toEqual(record.data);
    expect(types()).toEqual(['WORKOUT_READ_STARTED']);
  });
});

it('passes the change token on', () => {
  Refresher(dispatch, 5);
  expect(sent).toEqual([{ type: 'get_refresh', payload: 5 }]);
});
