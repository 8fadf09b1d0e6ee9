/** Looks for newer scripts while the app runs. A page is always the newest one there is. */
export function startUpdates(): () => void {
  let stopped = false;
  let stop: (() => void) | undefined;
  // The build knows its platform: for browsers it leaves this out with all that it loads.
  if (process.env.EXPO_OS !== 'web') {
    void import('./otaUpdates').then(({ checkForUpdates, startOtaUpdateResilience }) => {
      if (stopped) return;
      void checkForUpdates();
      stop = startOtaUpdateResilience();
    });
  }
  return () => {
    stopped = true;
    stop?.();
  };
}
