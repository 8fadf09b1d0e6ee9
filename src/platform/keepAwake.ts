let calls = 0;

/** Keeps the screen on until the answer is called; where that fails, it goes dark as ever. */
export function keepScreenOn(): () => void {
  calls += 1;
  const tag = `xelto-${calls}`;
  const awake = import('expo-keep-awake').then(
    async ({ activateKeepAwakeAsync, deactivateKeepAwake }) => {
      await activateKeepAwakeAsync(tag);
      return () => deactivateKeepAwake(tag);
    },
  );
  awake.catch(() => undefined);
  return () => void awake.then((letSleep) => letSleep()).catch(() => undefined);
}
