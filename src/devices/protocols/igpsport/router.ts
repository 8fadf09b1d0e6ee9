/*
 * Connects to a computer by trying routes in turn, and wraps the link it gets so that the route
 * can still change underneath. `connect` loads the stored profile, orders the routes by it and
 * opens them until one leads to the device. A first list or download confirms the route and saves
 * it; until then, a list that fails in a way the route may explain moves on to the next one.
 * `generation` and `current` are shared by all connections, and a wrapper whose generation has
 * passed answers with a cancellation.
 */
import { cancelled, openRequest } from '../wire/deviceRequest';
import { isIgp520 } from './igp520';
import type { IgpLink } from './link';
import type { IgpPhysicalTransport } from './physicalTransport';
import {
  type IgpRoute,
  type IgpRouteProfile,
  retryIgpRoute,
  routeOrder,
  validIgpRouteProfile,
} from './routes';

const FIRST_LIST_MS = 20_000;

/** Where it is remembered what worked with a device. */
export interface IgpProfileStore {
  /**
   * What comes back is checked before use; a failure to load counts as no profile.
   */
  load(address: string): Promise<unknown>;
  save(address: string, profile: IgpRouteProfile): Promise<void>;
}

export interface IgpTransport {
  /** `lost` is called when the device goes by itself. */
  connect(
    address: string,
    lost: () => void,
    name?: string | null,
    signal?: AbortSignal,
  ): Promise<IgpLink>;
  /** Ends what is under way, for good. */
  dispose(): void;
}

/** Finds out how a computer wants to be talked to: a way counts once files came over it. */
export function createIgpConnectionRouter(
  makeTransport: (route: IgpRoute) => IgpPhysicalTransport,
  profiles: IgpProfileStore,
): IgpTransport {
  let disposed = false;
  /** Whatever belongs to an earlier one is over. */
  let generation = 0;
  let current: IgpPhysicalTransport | null = null;

  function startAnew(): number {
    // Raised before the transport is disposed of, so that a loss reported on the way out is
    // already stale and isn't passed on.
    generation += 1;
    current?.dispose();
    current = null;
    return generation;
  }

  const connect: IgpTransport['connect'] = async (address, lost, name, signal) => {
    if (disposed) throw cancelled();
    const mine = startAnew();
    const isOver = () => disposed || generation !== mine || signal?.aborted === true;
    const check = () => {
      if (isOver()) throw cancelled();
    };
    // A late call from an older connection must not end the newer one.
    const close = () => {
      if (generation === mine) startAnew();
    };

    const stored = await profiles.load(address).catch(() => null);
    // Another `connect` or a `dispose` may have come while the profile was loading.
    check();
    const profile = validIgpRouteProfile(stored) ? stored : null;
    // With 'modern-safe' stored the order is modern-safe, modern, legacy: the preferred one moves
    // to the front, the others keep their places.
    let untried = routeOrder(profile, name);
    let confirmed = false;

    async function openRoute(route: IgpRoute): Promise<IgpLink> {
      current?.dispose();
      const transport = makeTransport(route);
      current = transport;
      const gone = () => {
        if (generation === mine && current === transport) lost();
      };
      try {
        // The transport takes no signal, so the user's abort is raced against it; the catch below
        // then disposes of the transport.
        const link = await unlessAborted(transport.connect(address, gone, name), signal);
        check();
        const serial = link.identity?.serial;
        // Can only tell a stranger when both serials are known.
        if (profile?.serial && serial && serial !== profile.serial) {
          throw new Error('IGP_ROUTE_IDENTITY');
        }
        return link;
      } catch (error) {
        transport.dispose();
        // If this connection is over, throws here and leaves `current` alone, as it may belong to
        // a newer one.
        check();
        current = null;
        throw error;
      }
    }

    /** The next way that leads to the device. */
    async function openNext(reason: unknown): Promise<{ route: IgpRoute; link: IgpLink }> {
      const [route, ...others] = untried;
      if (!route) throw reason ?? new Error('IGP_PROTOCOL_UNSUPPORTED');
      untried = others;
      try {
        const link = await openRoute(route);
        // The device itself may say that it needs split frames. If 'modern' opens and reports an
        // iGS520, `untried` becomes legacy, modern-safe, and the next `openRoute` disposes of the
        // link just made. A legacy route already tried is no longer in `others`, so this can't go
        // round in circles.
        const better = others.find(({ legacy }) => legacy && isIgp520(link.identity?.model));
        if (!better) return { route, link };
        untried = [better, ...others.filter((other) => other !== better)];
      } catch (error) {
        // Each call uses up one route, so the recursion ends at the latest when none is left.
        if (isOver() || !retryIgpRoute(error)) throw error;
        return openNext(error);
      }
      return openNext(reason);
    }

    let chosen = await openNext(null);

    async function confirm(): Promise<void> {
      // Set before saving: the route has worked even if the store fails.
      confirmed = true;
      const { model, firmware, serial } = chosen.link.identity ?? {};
      const found: IgpRouteProfile = {
        version: 1,
        route: chosen.route.id,
        model,
        firmware,
        serial,
      };
      await profiles.save(address, found).catch(() => undefined);
    }

    /** Runs something on the device, and drops what comes of it too late. */
    async function run<Result>(
      cancel: AbortSignal | undefined,
      work: (link: IgpLink) => Promise<Result>,
    ): Promise<Result> {
      check();
      if (cancel?.aborted) throw cancelled();
      const result = await work(chosen.link);
      // Checked again, since a newer connection may have begun during the work.
      check();
      if (cancel?.aborted) throw cancelled();
      return result;
    }

    const list: IgpLink['list'] = async (cancel) => {
      try {
        const items = await run(cancel, (link) =>
          confirmed ? link.list(cancel) : inTime(link.list(cancel), cancel),
        );
        await confirm();
        return items;
      } catch (error) {
        if (cancel?.aborted || isOver()) {
          close();
          throw cancelled();
        }
        // A confirmed route isn't blamed for a failure. Without another route to try, the error
        // ends the connection too.
        if (confirmed || !retryIgpRoute(error) || untried.length === 0) {
          close();
          throw error;
        }
        // The other methods read `chosen` when called, so they and `identity` follow to the new
        // link.
        chosen = await openNext(error);
        return list(cancel);
      }
    };

    return {
      get identity() {
        return chosen.link.identity;
      },
      list,
      async download(item, cancel, progress) {
        const file = await run(cancel, (link) => link.download(item, cancel, progress));
        await confirm();
        return file;
      },
      async supportsWorkouts(cancel) {
        check();
        return chosen.link.supportsWorkouts(cancel);
      },
      uploadWorkout: (file, id, title, cancel, progress) =>
        run(cancel, (link) => {
          if (!confirmed) throw new Error('IGP_WORKOUT_UNSUPPORTED');
          return link.uploadWorkout(file, id, title, cancel, progress);
        }),
      async disconnect() {
        // Begun before `close`, which disposes of the transport that the link runs on.
        const closing = chosen.link.disconnect();
        close();
        await closing;
      },
    };
  };

  return {
    connect,
    dispose() {
      disposed = true;
      startAnew();
    },
  };
}

/** A device that doesn't list its files soon may want to be asked in another way. */
function inTime<Result>(work: Promise<Result>, signal: AbortSignal | undefined): Promise<Result> {
  const { answer, resolve, reject } = openRequest<Result>(
    { signal, silence: FIRST_LIST_MS, late: 'DEVICE_TIMEOUT' },
    () => undefined,
  );
  // Running out of time ends only the wait; `work` itself isn't stopped here.
  work.then(resolve, reject);
  return answer;
}

async function unlessAborted<Result>(
  work: Promise<Result>,
  signal: AbortSignal | undefined,
): Promise<Result> {
  let abort = () => {};
  const aborted = new Promise<never>((_, reject) => {
    abort = () => reject(cancelled());
    // A signal that has already aborted fires no event any more.
    if (signal?.aborted) abort();
    signal?.addEventListener('abort', abort);
  });
  try {
    return await Promise.race([work, aborted]);
  } finally {
    // The signal may outlive this call and would otherwise gather listeners.
    signal?.removeEventListener('abort', abort);
  }
}
