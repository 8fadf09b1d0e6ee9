/**
 * Claims what only one tab of the browser may do at a time; the answer gives it back. Null while
 * another tab has it. A phone runs the app once.
 */
export const takeTabLock =
  async (_name: string): Promise<(() => void) | null> =>
  () =>
    undefined;

export const isLockedByOtherTab = async (_name: string): Promise<boolean> => false;

/** Does something while no other tab does anything under this name. */
export const inTabTurn = <T>(_name: string, work: () => Promise<T>): Promise<T> => work();
