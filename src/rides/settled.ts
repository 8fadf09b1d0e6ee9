import { outbox } from './outbox';
import type { Ride } from './ride';

/** Nothing more comes of it for now, unless somebody presses a button. */
const isSettled = (ride: Ride | undefined): boolean =>
  !ride || ride.stage === 'saved' || (ride.problem !== undefined && ride.stage !== 'sending');

/** Waits until nothing more comes of these rides for now, or until nobody wants to know. */
export const whenSettled = (ids: readonly string[], signal?: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      const rides = outbox.rides.get();
      if (!signal?.aborted && !ids.every((id) => isSettled(rides.get(id)))) return;
      stop();
      signal?.removeEventListener('abort', look);
      resolve();
    };
    const stop = outbox.rides.subscribe(look);
    signal?.addEventListener('abort', look);
    look();
  });
