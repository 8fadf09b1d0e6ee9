import { invalidateReadResources } from '#/backend/http/readCache';
import { invalidateReadFreshness } from '#/backend/storage/offlineReads';
import { validUserId } from '#/backend/store/ids';
import { DebugLogger } from './logger';

interface Listener {
  /** Whose changes it waits for; without an id, anybody's. */
  id: number | undefined;
  call: () => void;
}

const listeners = new Set<Listener>();
const revisions = new Map<number, number>();
let globalRevision = 0;

const known = (userId: unknown): number | undefined =>
  validUserId(userId) ? Number(userId) : undefined;

/** Announces that a user's data changed, or anybody's: cached reads are dropped, views reload. */
export function notifyAthleteDataChanged(userId?: number | string | null): void {
  const id = known(userId);
  invalidateReadFreshness();
  invalidateReadResources(true, id === undefined ? undefined : (key) => concerns(key, id));
  if (id === undefined) globalRevision += 1;
  else revisions.set(id, (revisions.get(id) ?? 0) + 1);
  for (const listener of [...listeners]) {
    const wanted = id === undefined || listener.id === undefined || listener.id === id;
    // One callback may have removed the next.
    if (!wanted || !listeners.has(listener)) continue;
    try {
      listener.call();
    } catch (error) {
      DebugLogger.exception('ChangeBus', error);
    }
  }
}

const concerns = (key: string, id: number): boolean =>
  [`/user/${id}`, `:${id}:`, '/records/history-batch?', '/athlete/home', '/workout/'].some((part) =>
    key.includes(part),
  );

/** Calls back after each change of that user's data; without a user, of anybody's. */
export function subscribeAthleteData(
  userId: number | string | null | undefined,
  call: () => void,
): () => void {
  const listener = { id: known(userId), call };
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** A text that changes with every change of that user's data. */
export const athleteDataRevision = (userId: number | string | null | undefined): string =>
  `${globalRevision}:${revisions.get(Number(userId)) ?? 0}`;
