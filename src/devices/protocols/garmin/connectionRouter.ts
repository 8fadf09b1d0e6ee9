/*
 * Opens a session over one route and moves to the next when that route fails, while the caller
 * keeps a single transport. Its state is one Search, made by connect and dropped by disconnect;
 * work that outlives its Search is cancelled. A stored profile supplies the first route and the
 * identity to expect, otherwise the factory chooses. A connection alone does not prove a route: it
 * stays on probation until prepare or listWorkouts has had an answer, and then it is saved.
 * Downloads and uploads run that probe first and do not change routes themselves.
 */
import { cancelled } from '../wire/deviceRequest';
import { GARMIN_ROUTES } from './routes';
import {
  CLASSIC,
  type GarminIdentity,
  type GarminTransport,
  type GarminTransportOptions,
} from './transport';

/** The route that last worked with a device, and which device that was. */
export interface GarminRouteProfile {
  version: 1;
  service: string;
  product: number;
  unit?: number;
  firmware: string;
}

export interface GarminRouteStore {
  load(address: string): Promise<unknown>;
  save(address: string, profile: GarminRouteProfile): Promise<void>;
}

/** Makes a session over one route, or over the first that the device has. */
type SessionFactory = (
  route: string | undefined,
  onRoutes: NonNullable<GarminTransportOptions['onRoutes']>,
) => GarminTransport;

const ROUTE_FAILURES = [
  'GARMIN_HANDSHAKE_TIMEOUT',
  'GARMIN_SERVICE_UNSUPPORTED',
  'GARMIN_HANDLE',
  'GARMIN_RELIABLE_REQUIRED',
  'GARMIN_RELIABLE_TIMEOUT',
  'GARMIN_CONFIGURATION',
  'GARMIN_CONFIGURATION_TIMEOUT',
  'GARMIN_CONFIGURATION_REJECTED',
  'GARMIN_FILE_ACCESS_UNSUPPORTED',
  'GARMIN_FILE_LIST_REJECTED',
  'GARMIN_PROTOBUF_TIMEOUT',
  'GARMIN_CLASSIC_CONNECTION',
  'GARMIN_CLASSIC_TIMEOUT',
  'GARMIN_FILTER_REJECTED',
  'GARMIN_DEVICE_INFO',
  'GARMIN_PROTOCOL',
  'GARMIN_COBS',
  'GARMIN_LENGTH',
  'GARMIN_CRC',
];

/** Whether another route may do better. */
export const retryGarminRoute = (error: unknown): boolean =>
  error instanceof Error &&
  (ROUTE_FAILURES.includes(error.message) || /^GARMIN_REGISTER_\d+$/.test(error.message));

/**
 * The store hands back unknown data, so the shape is tested before use. Null and undefined become
 * an empty object, which fails on the version instead of throwing. A service that is not in
 * GARMIN_ROUTES fails too, so start is not given a route that the router doesn't know.
 */
export function validGarminRouteProfile(value: unknown): value is GarminRouteProfile {
  const { version, service, product, unit, firmware } = (value ?? {}) as Record<string, unknown>;
  return (
    version === 1 &&
    GARMIN_ROUTES.includes(service as string) &&
    Number.isInteger(product) &&
    (unit === undefined || Number.isInteger(unit)) &&
    typeof firmware === 'string'
  );
}

const disconnected = () => new Error('DEVICE_DISCONNECTED');

/** From one `connect` to the next: the same device, over one route after the other. */
interface Search {
  address: string;
  signal: AbortSignal | undefined;
  onError: (error: Error) => void;
  /** What the device offers, as far as a session has found out. */
  routes: string[];
  /**
   * Routes already attempted since connect. moveOn skips them, so the search ends after a single
   * pass over the known routes.
   */
  tried: Set<string>;
  service: string | undefined;
  session: GarminTransport | null;
  /** Came while nothing was asked; it counts at the next request. */
  routeError: Error | null;
  /**
   * Null accepts any device. After the first successful start it holds that device's identity,
   * which later routes must match.
   */
  expected: Pick<GarminRouteProfile, 'product' | 'unit'> | null;
  info: GarminIdentity | null;
  /** Until the route has shown that it can sync. */
  probing: boolean;
}

/** One connection to a device, whichever of its routes it takes. */
export function createGarminConnectionRouter(
  factory: SessionFactory,
  store: GarminRouteStore,
): GarminTransport {
  let search: Search | null = null;

  // To be repeated after each wait: a disconnect or a newer connect may have replaced the search
  // meanwhile, and the old run must not go on with its session.
  const check = (run: Search) => {
    if (search !== run || run.signal?.aborted) throw cancelled();
  };

  // The session is taken out of the run before the wait, so that errors it reports while closing
  // no longer match run.session and are ignored.
  async function leaveRoute(run: Search): Promise<void> {
    const { session } = run;
    run.session = null;
    await session?.disconnect();
  }

  // Clears the search first. A start or ask still under way then fails at its next check instead
  // of opening another route.
  async function disconnect(): Promise<void> {
    const ended = search;
    search = null;
    if (ended) await leaveRoute(ended);
  }

  // Opens one route. An undefined route leaves the choice to the factory, which reports it through
  // the callback.
  async function start(run: Search, route: string | undefined): Promise<GarminIdentity> {
    check(run);
    run.routeError = null;
    run.service = route;
    if (route) run.tried.add(route);
    const session = factory(route, (services, chosen) => {
      if (search !== run) return;
      // Compares in lower case and keeps the order of GARMIN_ROUTES, not that of the device, so
      // that order is also the order of preference in moveOn.
      const offered = services.map((uuid) => uuid.toLowerCase());
      run.routes = GARMIN_ROUTES.filter((each) => offered.includes(each));
      if (!chosen) return;
      run.service = chosen;
      // A route that the factory chose counts as tried as well, or moveOn would pick it again
      // after it failed.
      run.tried.add(chosen);
    });
    // Stored before connecting, so that leaveRoute can close a session that is still being set up.
    run.session = session;
    const info = await session.connect(run.address, run.signal, (error) => {
      if (search !== run || run.session !== session) return;
      // During probation a route failure is only noted, and the next request can answer it by
      // changing routes. Other errors, and those after probation, go to the caller at once.
      if (run.probing && retryGarminRoute(error)) run.routeError = error;
      else run.onError(error);
    });
    check(run);
    // What is not expected takes the value just read and so matches: a profile with a product but
    // no unit accepts any unit of that product. The error for a mismatch is not in ROUTE_FAILURES,
    // so it is no reason in itself to try another route.
    const { product = info.product, unit = info.unit } = run.expected ?? {};
    if (product !== info.product || unit !== info.unit) throw new Error('GARMIN_ROUTE_IDENTITY');
    run.info = info;
    run.expected = info;
    return info;
  }

  /** Goes on over the next routes until one connects, or fails with what went wrong. */
  async function moveOn(run: Search, failure: unknown): Promise<GarminIdentity> {
    let reason = failure;
    for (;;) {
      check(run);
      // An error that the session reported itself goes before the one that the failed call threw.
      // Anything thrown that is no Error becomes GARMIN_PROTOCOL, which does allow another route.
      const error =
        run.routeError ?? (reason instanceof Error ? reason : new Error('GARMIN_PROTOCOL'));
      const mayMove = retryGarminRoute(error) && !run.address.startsWith(CLASSIC);
      const next = mayMove ? run.routes.find((route) => !run.tried.has(route)) : undefined;
      // The old session is closed before the next one opens, and also when there is no next one.
      await leaveRoute(run);
      if (!next) throw error;
      try {
        // The await matters: without it a failed start would leave the function instead of
        // reaching the catch and the next route.
        return await start(run, next);
      } catch (another) {
        reason = another;
      }
    }
  }

  // Saving is a convenience for the next connect, so a store that fails does not fail the request.
  async function remember({ address, service, info }: Search): Promise<void> {
    if (!info || !service || !GARMIN_ROUTES.includes(service)) return;
    const { product, unit, firmware } = info;
    await store
      .save(address, { version: 1, service, product, unit, firmware })
      .catch(() => undefined);
  }

  /** Asks over the present route, and over others as long as it is the route that fails. */
  async function ask<Answer>(
    run: Search,
    question: (session: GarminTransport) => Promise<Answer>,
  ): Promise<Answer> {
    // After a successful move the same question is put to the new session. The loop ends with an
    // answer or with the error that moveOn throws, which includes cancellation.
    for (;;) {
      try {
        check(run);
        if (run.routeError) throw run.routeError;
        if (!run.session) throw disconnected();
        const answer = await question(run.session);
        check(run);
        // From here on the error handler in start passes route failures to the caller too.
        run.probing = false;
        await remember(run);
        check(run);
        return answer;
      } catch (error) {
        await moveOn(run, error);
      }
    }
  }

  // Does nothing once the route has proved itself, so download and upload can call it each time
  // through ready.
  async function prepare(signal?: AbortSignal): Promise<void> {
    if (search?.probing) await ask(search, (session) => session.prepare(signal));
  }

  async function ready(signal: AbortSignal | undefined): Promise<GarminTransport> {
    await prepare(signal);
    // Looks at the search again, because it may have ended during the wait.
    if (!search?.session) throw disconnected();
    return search.session;
  }

  return {
    async connect(address, signal, onError = () => {}) {
      await disconnect();
      const run: Search = {
        address,
        signal,
        onError,
        routes: [],
        tried: new Set(),
        service: undefined,
        session: null,
        routeError: null,
        expected: null,
        info: null,
        probing: true,
      };
      search = run;
      try {
        check(run);
        // Classic addresses have no stored route. A store that can't be read counts as having no
        // profile.
        const stored = address.startsWith(CLASSIC)
          ? null
          : await store.load(address).catch(() => null);
        const profile = validGarminRouteProfile(stored) ? stored : null;
        run.expected = profile;
        try {
          return await start(run, profile?.service);
        } catch (error) {
          return await moveOn(run, error);
        }
      } catch (error) {
        // When the search has been replaced, disconnect has already closed its session.
        if (search === run) await leaveRoute(run);
        throw error;
      }
    },
    prepare,
    async listWorkouts(signal) {
      if (!search) throw disconnected();
      return ask(search, (session) => session.listWorkouts(signal));
    },
    download: async (item, signal, progress) =>
      (await ready(signal)).download(item, signal, progress),
    uploadWorkout: async (bytes, id, signal, progress) =>
      (await ready(signal)).uploadWorkout(bytes, id, signal, progress),
    finishSync: async () => search?.session?.finishSync(),
    disconnect,
  };
}
