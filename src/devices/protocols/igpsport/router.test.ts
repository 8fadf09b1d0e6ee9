/*
 * Runs the router on fake transports and a fake profile store. `around` builds both from a
 * description of how a device behaves, and records which routes were tried, which transports are
 * still open, how to report a loss and what was saved. Fake timers let the patience for a first
 * list pass at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { IgpDeviceIdentity, IgpLink } from './link';
import { createIgpConnectionRouter, type IgpProfileStore } from './router';
import type { IgpRoute, IgpRouteProfile } from './routes';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Route = IgpRoute['id'];

interface Device {
  /** With what connecting or listing fails on a route. */
  refuses?: Partial<Record<Route, unknown>>;
  /**
   * 'silence' makes a list that never settles; any other value is thrown.
   */
  failsToList?: Partial<Record<Route, unknown>>;
  identity?: IgpDeviceIdentity;
  profile?: unknown;
}

function around({ refuses = {}, failsToList = {}, identity, profile }: Device) {
  const tried: Route[] = [];
  // Holds transports made but not yet disposed of, so its size shows whether one was left behind.
  const open = new Set<number>();
  const losses: (() => void)[] = [];
  const saved: IgpRouteProfile[] = [];
  const profiles: IgpProfileStore = {
    load: async () => profile,
    save: async (_, found) => void saved.push(found),
  };
  const router = createIgpConnectionRouter(({ id }) => {
    // `push` returns the new length, which gives every transport its own number even if a route
    // comes twice.
    const number = tried.push(id);
    open.add(number);
    return {
      async connect(_, lost) {
        losses.push(lost);
        if (refuses[id]) throw refuses[id];
        const link: Partial<IgpLink> = {
          identity,
          async list() {
            if (failsToList[id] === 'silence') return new Promise(() => undefined);
            if (failsToList[id]) throw failsToList[id];
            return [];
          },
          uploadWorkout: async () => undefined,
          disconnect: async () => undefined,
        };
        return link as IgpLink;
      },
      dispose: () => void open.delete(number),
    };
  }, profiles);
  // `failsToList` goes out too, so that a test can change the device's behaviour after connecting.
  return { router, tried, open, losses, saved, failsToList };
}

/**
 * Gives the message of a failure, or null on success. As it doesn't reject, a call can be started
 * first and awaited after the clock has moved.
 */
const code = (work: Promise<unknown>) =>
  work.then(
    () => null,
    (error) => error.message,
  );
const timeout = new Error('DEVICE_TIMEOUT');
/**
 * Its message isn't among those that blame the route, so the retry must come from the code.
 */
const mtuRefused = Object.assign(new Error('MTU'), { errorCode: 206 });

it.each<[string, Device, string, Route[]]>([
  ['begins with whole frames', {}, 'iGS630', ['modern']],
  ['begins with split frames', {}, 'iGS520', ['legacy']],
  [
    'begins with what worked',
    { profile: { version: 1, route: 'modern-safe' } },
    'iGS520',
    ['modern-safe'],
  ],
  ['ignores another version', { profile: { version: 2, route: 'legacy' } }, '', ['modern']],
  ['ignores an unknown route', { profile: { version: 1, route: 'x' } }, '', ['modern']],
  [
    'goes on after a refused MTU',
    { refuses: { modern: mtuRefused } },
    '',
    ['modern', 'modern-safe'],
  ],
  ['believes the model', { identity: { model: 'iGS520' } }, 'Bike', ['modern', 'legacy']],
])('%s', async (_, device, name, expected) => {
  const { router, tried, open, saved } = around(device);
  const link = await router.connect('a', vi.fn(), name);
  expect(tried).toEqual(expected);
  expect(open.size).toBe(1);
  // Connecting alone doesn't prove a route; the profile is saved only once a list has come.
  expect(saved).toEqual([]);
  await link.list();
  expect(saved).toEqual([{ version: 1, route: expected.at(-1), ...device.identity }]);
});

// When no route leads to the device, the last failure is the one told, and no transport stays
// open.
it.each<[string, Device, string, Route[]]>([
  [
    'gives up',
    { refuses: { modern: new Error('DEVICE_DISCONNECTED') } },
    'DEVICE_DISCONNECTED',
    ['modern'],
  ],
  [
    'tries every route',
    { refuses: { modern: timeout, 'modern-safe': timeout, legacy: new Error('IGP_HEADER') } },
    'IGP_HEADER',
    ['modern', 'modern-safe', 'legacy'],
  ],
  [
    'refuses a stranger',
    { profile: { version: 1, route: 'modern', serial: 'A1' }, identity: { serial: 'B2' } },
    'IGP_ROUTE_IDENTITY',
    ['modern'],
  ],
])('%s', async (_, device, expected, routes) => {
  const { router, tried, open } = around(device);
  expect(await code(router.connect('a', vi.fn()))).toBe(expected);
  expect(tried).toEqual(routes);
  expect(open.size).toBe(0);
});

it('leaves a route over which no list comes, but not one that has worked', async () => {
  const { router, tried, open, failsToList } = around({ failsToList: { modern: 'silence' } });
  const link = await router.connect('a', vi.fn());
  // No files have come over this route yet, so workouts are refused.
  expect(await code(link.uploadWorkout(new Uint8Array(), 1, ''))).toBe('IGP_WORKOUT_UNSUPPORTED');
  const listing = code(link.list());
  // Just the patience for a first list: 'modern' is dropped, and 'modern-safe' answers with an
  // empty list, which is enough to confirm it.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await listing).toBeNull();
  expect(tried).toEqual(['modern', 'modern-safe']);
  await link.uploadWorkout(new Uint8Array(), 1, '');
  // A timeout would move an unconfirmed route on to 'legacy'. This one has worked, so the error
  // comes out and the connection closes.
  failsToList['modern-safe'] = timeout;
  expect(await code(link.list())).toBe('DEVICE_TIMEOUT');
  expect(open.size).toBe(0);
  expect(await code(link.list())).toBe('DEVICE_CANCELLED');
});

it('drops everything of an earlier connection', async () => {
  const { router, open, losses } = around({});
  const lost = [vi.fn(), vi.fn()] as const;
  const first = await router.connect('a', lost[0]);
  await router.connect('b', lost[1]);
  // An old link that disconnects must leave the transport of the newer connection open.
  await first.disconnect();
  expect(await code(first.list())).toBe('DEVICE_CANCELLED');
  // Both transports report a loss, but only the one in use may pass it on.
  for (const lose of losses) lose();
  expect(lost.map((each) => each.mock.calls.length)).toEqual([0, 1]);
  expect(open.size).toBe(1);
  router.dispose();
  expect(open.size).toBe(0);
  expect(await code(router.connect('a', vi.fn()))).toBe('DEVICE_CANCELLED');
});

it('stops at once when the user does', async () => {
  const { router, open } = around({ failsToList: { modern: 'silence' } });
  const stop = new AbortController();
  const link = await router.connect('a', vi.fn(), null, stop.signal);
  const listing = code(link.list(stop.signal));
  stop.abort();
  // The clock hasn't moved, so it is the abort that ends the silent list, not the timeout.
  expect(await listing).toBe('DEVICE_CANCELLED');
  expect(open.size).toBe(0);
  expect(await code(router.connect('a', vi.fn(), null, stop.signal))).toBe('DEVICE_CANCELLED');
});
