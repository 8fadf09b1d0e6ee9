import { outbox } from './outbox';
import type { Ride } from './ride';

/** Nothing more comes of it for now, unless somebody presses a button. */
const isSettled = ({ stage, problem }: Ride): boolean =>
  stage === 'saved' || (problem !== undefined && stage !== 'sending');

const isSent = (ride: Ride): boolean => ride.stage === 'processing' || isSettled(ride);

const when =
  (isEnough: (ride: Ride) => boolean) =>
  (ids: readonly string[], signal?: AbortSignal): Promise<void> =>
    new Promise((resolve) => {
      const look = () => {
        const rides = outbox.rides.get();
        const isOver = (id: string) => {
          const ride = rides.get(id);
          return !ride || isEnough(ride);
        };
        if (!signal?.aborted && !ids.every(isOver)) return;
        stop();
        signal?.removeEventListener('abort', look);
        resolve();
      };
      const stop = outbox.rides.subscribe(look);
      signal?.addEventListener('abort', look);
      look();
    });

/** Waits until nothing more comes of these rides for now, or until nobody wants to know. */
export const whenSettled = when(isSettled);

/** Waits until the server has them, or until they are stuck. */
export const whenSent = when(isSent);
