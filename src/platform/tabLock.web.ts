/**
 * Gives out named locks through the browser's lock manager, which keeps one for as long as the
 * promise made in `hold` is pending. `own` lists the names held here, so that a tab doesn't
 * mistake its own lock for another's.
 */
const own = new Set<string>();

export function takeTabLock(name: string): Promise<(() => void) | null> {
  const { locks } = navigator;
  // Missing on pages that came over plain http.
  if (!locks) return Promise.resolve(() => undefined);
  return new Promise((resolve, reject) => {
    const hold = (lock: Lock | null) =>
      lock &&
      new Promise<void>((release) => {
        own.add(name);
        resolve(() => {
          own.delete(name);
          release();
        });
      });
    // After a grant this runs on release, when the answer is long settled, and changes nothing;
    // otherwise it answers null.
    locks.request(name, { ifAvailable: true }, hold).then(() => resolve(null), reject);
  });
}

export async function isLockedByOtherTab(name: string): Promise<boolean> {
  const { held = [] } = (await navigator.locks?.query()) ?? {};
  return !own.has(name) && held.some((lock) => lock.name === name);
}

export const inTabTurn = async <T>(name: string, work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request(name, work) : work();
