import type { UncaughtListener } from './runtimeErrors';

export function watchUncaughtErrors(listener: UncaughtListener): void {
  globalThis.addEventListener?.('error', (event) => {
    // Images and scripts that fail to load come without an error and are no script's fault.
    if (event.error) listener(event.error, true);
  });
  globalThis.addEventListener?.('unhandledrejection', (event) => listener(event.reason, false));
}
