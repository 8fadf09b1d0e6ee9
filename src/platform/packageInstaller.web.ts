/**
 * Rejects every request about packages, since a browser can't install them.
 */
const none = async (): Promise<never> => {
  throw new Error('A browser installs no packages');
};

export const isUpdateOfThisApp: (path: string) => Promise<boolean> = none;

export const openPackage: (path: string, displayName: string) => Promise<void> = none;
