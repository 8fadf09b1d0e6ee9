import { createContext, useContext, useEffect } from 'react';
import type { DailyCheckinState } from './types';

/** The signed-in athlete's check-in; null where there is none to be answered. */
export const CheckinContext = createContext<DailyCheckinState | null>(null);

export const useCheckin = (): DailyCheckinState | null => useContext(CheckinContext);

/** Takes the number of cards on the home that offer the check-in themselves. */
export const HomeCardContext = createContext<(active: boolean) => void>(() => undefined);

/** While such a card is on the screen, the check-in doesn't come up by itself. */
export function useHomeCard(active: boolean): void {
  const setHomeCardActive = useContext(HomeCardContext);
  useEffect(() => {
    if (!active) return undefined;
    setHomeCardActive(true);
    return () => setHomeCardActive(false);
  }, [active, setHomeCardActive]);
}
