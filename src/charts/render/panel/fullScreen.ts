import { createContext, useContext } from 'react';
import { useWindowDimensions } from 'react-native';

const HEAD = 112;

/** Closes the full screen that a chart is shown in; nothing where it stands on its page. */
export const LeaveFullScreen = createContext<(() => void) | undefined>(undefined);

/** The height that a chart has to itself in full screen, below its head; nothing on its page. */
export function useFullScreenHeight(): number | undefined {
  const { width, height } = useWindowDimensions();
  return useContext(LeaveFullScreen) && Math.min(width, height) - HEAD;
}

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
