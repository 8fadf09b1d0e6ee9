import type { OtaStore } from './otaInstallation';
import { APK_VERSION_NAME } from './otaVersion';

interface Failure {
  version: number;
  count: number;
  /** No automatic attempt before this time, in milliseconds. */
  notBefore: number;
  /** The launcher gave up on it: it can't start on this phone. */
  rejected?: boolean;
}

const KEY = 'ota_failure';
/** The version of a package that starts its own script alone. */
const PACKAGE_KEY = 'ota_ignored_by';
const MINUTE = 60_000;
const PAUSES = [15, 60, 6 * 60, 24 * 60].map((minutes) => minutes * MINUTE);
const LONGEST_PAUSE = 24 * 60 * MINUTE;

/** Remembers the version that failed last, so that it isn't fetched again at every occasion. */
export function createOtaFailures(store: OtaStore, now: () => number) {
  async function read(version: number): Promise<Failure> {
    const last = await store.getFromStorage<Failure>({ key: KEY });
    return last?.version === version ? last : { version, count: 0, notBefore: 0 };
  }
  const write = (value: Failure) => store.addToStorage({ key: KEY, value });

  return {
    async mayTry(version: number): Promise<boolean> {
      const pause = (await read(version)).notBefore - now();
      // A longer pause than there is comes from a clock that was set back.
      return pause <= 0 || pause > LONGEST_PAUSE;
    },
    async add(version: number): Promise<void> {
      const last = await read(version);
      const pause = PAUSES[last.count] ?? LONGEST_PAUSE;
      await write({ ...last, count: last.count + 1, notBefore: now() + pause });
    },
    async reject(version: number): Promise<void> {
      await write({ ...(await read(version)), rejected: true });
    },
    /** Until another package is installed: this one has no launcher. */
    rejectAll: (): Promise<unknown> =>
      store.addToStorage({ key: PACKAGE_KEY, value: APK_VERSION_NAME }),
    isRejected: async (version: number): Promise<boolean> =>
      (await read(version)).rejected === true ||
      (await store.getFromStorage({ key: PACKAGE_KEY })) === APK_VERSION_NAME,
  };
}
