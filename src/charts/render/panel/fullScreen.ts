import { createContext, useContext } from 'react';

/** Closes the full screen that a chart is shown in; nothing where it stands on its page. */
export const LeaveFullScreen = createContext<(() => void) | undefined>(undefined);

/**
 * For what a chart opens outside itself, such as the sheet of a day: it belongs to the page below,
 * so the full screen closes first.
 */
export function useOutsideChart() {
  const leave = useContext(LeaveFullScreen);
  return <Args extends unknown[]>(open: (...args: Args) => void) =>
    (...args: Args): void => {
      leave?.();
      open(...args);
    };
}
