/**
 * Claims what only one tab of the browser may do at a time; the answer gives it back. Null while
 * another tab has it. A phone runs the app once.
 */
export const takeTabLock =
  async (_name: string): Promise<(() => void) | null> =>
  () =>
    undefined;

export const isLockedByOtherTab = async (_name: string): Promise<boolean> => false;
