import { getLocale } from '#/locale/translate';
import { BASE_HOST } from '../config';
import { getStoredAuthToken } from '../session/authSession';
import { type OfflineReadOptions, offlineRead } from './offlineCopies';

export {
  amendCopy,
  clearOfflineReads,
  forgetReads,
  invalidateReadFreshness,
  isStoredCopy,
  offlineRead,
  type ReadFreshness,
  readFreshness,
  readOffline,
  rememberWrite,
  savedTimeOf,
} from './offlineCopies';

/** How long a copy answers instead of the server, unless something was written meanwhile. */
const FRESH_MS = 30_000;
/** How long the server has before such a copy, however old, answers in its place. */
const PATIENCE_MS = 4_000;

export type TrainingReadOptions = Omit<OfflineReadOptions, 'staleTime' | 'patience'>;

/** The name under which the copy of a read is kept: each server and language has its own. */
export const offlineEntryName = (name: string): string => `${BASE_HOST}:${getLocale()}:${name}`;

/**
 * A read that keeps a copy on the phone for the signed-in session and falls back to it while the
 * server can't be reached.
 */
export async function trainingRead<T = unknown>(
  name: string,
  fetch: (signal?: AbortSignal) => Promise<T>,
  onCached?: (body: T) => void,
  options: TrainingReadOptions = {},
): Promise<T> {
  const token = await getStoredAuthToken();
  if (!token) return fetch(options.signal);
  const isSameSession = async () => (await getStoredAuthToken()) === token;
  return offlineRead(token, offlineEntryName(name), fetch, isSameSession, onCached, {
    ...options,
    staleTime: FRESH_MS,
    patience: PATIENCE_MS,
  });
}
