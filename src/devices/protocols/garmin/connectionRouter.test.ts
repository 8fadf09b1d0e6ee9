/*
 * Checks in which order the router tries the routes to a watch, when it goes on to the next and
 * when it gives up. `device` gives the router fake sessions that work unless a test replaces a
 * method, and a store for the route that worked last. The log holds each route as it is connected
 * and 'left' as it is disconnected, so comparing it also proves that one session ends before the
 * next begins.
 */
import { expect, it, vi } from 'vitest';
import {
  createGarminConnectionRouter,
  type GarminRouteProfile,
  validGarminRouteProfile,
} from './connectionRouter';
import { GARMIN_ML, GARMIN_V0, GARMIN_V1 } from './services';
import type { GarminTransport } from './transport';

const WATCH = 'A0:00:00:00:00:01';
const info = { protocol: 150, product: 3, unit: 7, firmware: '23.05', name: '', model: '' };
const fail = (code: string) => async () => {
  throw new Error(code);
};

type Session = Partial<GarminTransport> & { info?: typeof info };

/** A device that offers all routes; each session behaves as told, or works. */
function device(sessions: Record<string, Session> = {}, stored?: GarminRouteProfile) {
  const log: string[] = [];
  const errors: string[] = [];
  const saved = vi.fn(async () => {});
  const report: Record<string, (error: Error) => void> = {};
  const router = createGarminConnectionRouter(
    (wanted, onRoutes) => {
      // Without a wished route the session makes its own choice, which is `GARMIN_V1` here.
      const route = wanted ?? GARMIN_V1;
      const session = sessions[route] ?? {};
      return {
        prepare: async () => {},
        listWorkouts: async () => [],
        download: async () => new Uint8Array(),
        uploadWorkout: async () => {},
        finishSync: async () => {},
        ...session,
        async connect(address, signal, onError = () => {}) {
          log.push(route);
          report[route] = onError;
          // Told twice as a real link does, first the offers and then with the chosen route. The
          // capitals test that the router doesn't take the same service for another one.
          onRoutes([GARMIN_ML, GARMIN_V0, GARMIN_V1.toUpperCase()]);
          onRoutes([GARMIN_ML, GARMIN_V0, GARMIN_V1.toUpperCase()], route);
          await session.connect?.(address, signal);
          return session.info ?? info;
        },
        disconnect: async () => void log.push('left'),
      };
    },
    { load: async () => stored ?? null, save: saved },
  );
  const connect = (address = WATCH, signal?: AbortSignal) =>
    router.connect(address, signal, (error) => errors.push(error.message));
  return { router, connect, log, errors, saved, report };
}
const profile = (service: string, more = {}): GarminRouteProfile => ({
  version: 1,
  service,
  product: 3,
  unit: 7,
  firmware: '23.05',
  ...more,
});

it('takes one route after the other until one lists, and remembers that one', async () => {
  // `GARMIN_V1` fails while connecting and `GARMIN_V0`, though connected, when listing. Connecting
  // alone isn't saved as a success: the one save is for `GARMIN_ML`, whose list worked.
  const { router, connect, log, saved } = device({
    [GARMIN_V1]: { connect: fail('GARMIN_HANDSHAKE_TIMEOUT') },
    [GARMIN_V0]: { listWorkouts: fail('GARMIN_FILE_ACCESS_UNSUPPORTED') },
  });
  await connect();
  expect(await router.listWorkouts()).toEqual([]);
  expect(log).toEqual([GARMIN_V1, 'left', GARMIN_V0, 'left', GARMIN_ML]);
  expect(saved.mock.calls).toEqual([[WATCH, profile(GARMIN_ML)]]);
});

it('begins with the route that worked last', async () => {
  // Connecting over this route works, and its failure in `prepare` still sends the router on to
  // `GARMIN_V1`.
  const sessions = { [GARMIN_ML]: { prepare: fail('GARMIN_REGISTER_5') } };
  const { router, connect, log } = device(sessions, profile(GARMIN_ML));
  await connect();
  await router.uploadWorkout(new Uint8Array(), new Uint8Array());
  expect(log).toEqual([GARMIN_ML, 'left', GARMIN_V1]);
});

it.each([
  ['a failure of another kind', { connect: fail('GARMIN_AUTH_REJECTED') }, 'GARMIN_AUTH_REJECTED'],
  ['another device than before', { info: { ...info, product: 4 } }, 'GARMIN_ROUTE_IDENTITY'],
])('tries no other route after %s', async (_, session, code) => {
  // The profile has product 3, so a watch that answers with product 4 is refused.
  const { connect, log, saved } = device({ [GARMIN_V0]: session }, profile(GARMIN_V0));
  await expect(connect()).rejects.toThrow(code);
  expect(log).toEqual([GARMIN_V0, 'left']);
  expect(saved).not.toHaveBeenCalled();
});

it('fails with the last failure when all routes did', async () => {
  const failing = { connect: fail('GARMIN_CRC') };
  const { connect, log } = device({
    [GARMIN_V1]: failing,
    [GARMIN_V0]: failing,
    [GARMIN_ML]: { connect: fail('GARMIN_HANDLE') },
  });
  // The error is that of `GARMIN_ML`, the last in the order, not the one of the two before.
  await expect(connect()).rejects.toThrow('GARMIN_HANDLE');
  expect(log).toEqual([GARMIN_V1, 'left', GARMIN_V0, 'left', GARMIN_ML, 'left']);
});

it('tries a Classic address once, whatever is stored', async () => {
  const sessions = { [GARMIN_V1]: { connect: fail('GARMIN_CLASSIC_TIMEOUT') } };
  // The stored route is not asked for: the log shows `GARMIN_V1`, which the fake picks when none
  // is given.
  const { connect, log } = device(sessions, profile(GARMIN_ML));
  await expect(connect('classic:00:11:22:33:44:55')).rejects.toThrow('GARMIN_CLASSIC_TIMEOUT');
  expect(log).toEqual([GARMIN_V1, 'left']);
});

it('keeps a failing route to itself until one has worked', async () => {
  const { router, connect, log, errors, report } = device();
  await connect();
  // Nothing has worked over `GARMIN_V1` since it connected, so its failure stays silent and
  // `prepare` moves to `GARMIN_V0`. Once that has worked, its failure is told, while one of the
  // session already left is not.
  report[GARMIN_V1]?.(new Error('GARMIN_CRC'));
  await router.prepare();
  expect(errors).toEqual([]);
  expect(log).toEqual([GARMIN_V1, 'left', GARMIN_V0]);
  report[GARMIN_V0]?.(new Error('GARMIN_CRC'));
  report[GARMIN_V1]?.(new Error('GARMIN_COBS'));
  expect(errors).toEqual(['GARMIN_CRC']);
});

it('stops for good when it is disconnected meanwhile', async () => {
  const { router, connect, log } = device({
    [GARMIN_V1]: {
      connect: async () => {
        // A handshake timeout would lead to the next route, but the disconnect goes before it.
        await router.disconnect();
        throw new Error('GARMIN_HANDSHAKE_TIMEOUT');
      },
    },
  });
  await expect(connect()).rejects.toThrow('DEVICE_CANCELLED');
  expect(log).toEqual([GARMIN_V1, 'left']);
  await expect(router.listWorkouts()).rejects.toThrow('DEVICE_DISCONNECTED');
  await expect(connect(WATCH, AbortSignal.abort())).rejects.toThrow('DEVICE_CANCELLED');
});

it('knows what it has stored itself', () => {
  expect(validGarminRouteProfile(profile(GARMIN_V0))).toBe(true);
  expect(validGarminRouteProfile(profile(GARMIN_V0, { unit: undefined }))).toBe(true);
  // Each change breaks one field: the version, the service, a product that isn't whole, a firmware
  // that isn't text.
  for (const change of [{ version: 2 }, { service: '180d' }, { product: 1.5 }, { firmware: 23 }]) {
    expect(validGarminRouteProfile(profile(GARMIN_V0, change))).toBe(false);
  }
});
