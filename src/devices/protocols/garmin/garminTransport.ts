/*
 * Chooses how a watch is reached: straight through one session, or through a router that is given
 * the means to make sessions.
 */
import { routeProfiles } from '../routeProfiles';
import { createGarminConnectionRouter } from './connectionRouter';
import type { GarminTransport, GarminTransportOptions } from './transport';
import { createGarminTransportSession } from './transportSession';

export type { GarminTransport, GarminTransportOptions } from './transport';

/** The link to one watch or bike computer, for the user with this id. */
export function createGarminTransport(
  owner = '',
  options: GarminTransportOptions = {},
): GarminTransport {
  if (options.authOnly || options.classicAlreadyOpen) {
    return createGarminTransportSession(owner, options);
  }
  // The router's service and onRoutes come last, so they override the same options of the caller.
  return createGarminConnectionRouter(
    (service, onRoutes) => createGarminTransportSession(owner, { ...options, service, onRoutes }),
    routeProfiles('garmin', owner),
  );
}
