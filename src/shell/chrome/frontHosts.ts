import { useEffect, useState } from 'react';
import { createHeld, type Held, useHeld } from '#/backend/store/held';

type FrontHosts = Held<readonly object[]>;

/** The places of one thing that stands above all screens, and again in front of each open modal. */
export const createFrontHosts = (): FrontHosts => createHeld<readonly object[]>([]);

/** Whether this is the place that is seen: a modal covers those below it, so only the last one is. */
export function useIsInFront(hosts: FrontHosts): boolean {
  const [host] = useState(() => ({}));
  useEffect(() => {
    hosts.set([...hosts.get(), host]);
    return () => hosts.set(hosts.get().filter((each) => each !== host));
  }, [hosts, host]);
  return useHeld(hosts).at(-1) === host;
}
