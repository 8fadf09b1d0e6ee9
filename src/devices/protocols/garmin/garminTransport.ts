import { asyncStore } from '#/platform/kv';
import {
  createGarminConnectionRouter,
  type GarminRouteStore,
  validGarminRouteProfile,
} from './connectionRouter';
import type { GarminTransport, GarminTransportOptions } from './transport';
import { createGarminTransportSession } from './transportSession';

export type { GarminTransport, GarminTransportOptions } from './transport';

function routeStore(owner: string): GarminRouteStore {
  const keyOf = (address: string) => `xelto:garmin:route:${owner}:${address}`;
  return {
    async load(address) {
      const text = owner && (await asyncStore.get(keyOf(address)));
      const profile: unknown = text ? JSON.parse(text) : null;
      return validGarminRouteProfile(profile) ? profile : null;
    },
    async save(address, profile) {
      if (owner) await asyncStore.set(keyOf(address), JSON.stringify(profile));
    },
  };
}

/** The link to one watch or bike computer, for the user with this id. */
export function createGarminTransport(
  owner = '',
  options: GarminTransportOptions = {},
): GarminTransport {
  if (options.authOnly || options.classicAlreadyOpen) {
    return createGarminTransportSession(owner, options);
  }
  return createGarminConnectionRouter(
    (service, onRoutes) => createGarminTransportSession(owner, { ...options, service, onRoutes }),
    routeStore(owner),
  );
}
