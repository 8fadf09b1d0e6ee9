export type UncaughtListener = (error: unknown, fatal: boolean) => void;

interface ErrorUtils {
  getGlobalHandler(): UncaughtListener | undefined;
  setGlobalHandler(handler: UncaughtListener): void;
}

/** Tells of script errors that nobody caught; the runtime's own handling goes on after it. */
export function watchUncaughtErrors(listener: UncaughtListener): void {
  const runtime = (globalThis as { ErrorUtils?: ErrorUtils }).ErrorUtils;
  if (!runtime) return;
  const before = runtime.getGlobalHandler();
  runtime.setGlobalHandler((error, fatal) => {
    listener(error, fatal);
    before?.(error, fatal);
  });
}
