import { invalidateReadResources } from '#/backend/http/readCache';
import { invalidateReadFreshness } from '#/backend/storage/offlineReads';
import { createIdListeners } from './idListeners';

const listeners = createIdListeners('ChangeBus');
const revisions = new Map<number, number>();
let globalRevision = 0;

/** True for a whole number above 0, also when it is written as a text of digits. */
export function validUserId(value: unknown): boolean {
  if (typeof value !== 'number' && !(typeof value === 'string' && /^\d+$/.test(value)))
    return false;
  return Number.isSafeInteger(Number(value)) && Number(value) > 0;
}

export function requireUserId(value: unknown): number {
  if (validUserId(value)) return Number(value);
  throw Object.assign(new Error('User identity is not available.'), { code: 'USER_ID_MISSING' });
}

interface Identified {
  id?: unknown;
}

/** The user that a profile screen is about: the chosen athlete, else the signed-in user. */
export function resolveProfileUser<Chosen extends Identified, Self extends Identified>(
  primary: Chosen | null | undefined,
  fallback: Self | null | undefined,
  preferFallback = false,
): Chosen | Self | undefined {
  if (primary && !preferFallback && validUserId(primary.id)) return primary;
  return fallback && validUserId(fallback.id) ? fallback : undefined;
}

const known = (userId: unknown): number | undefined =>
  validUserId(userId) ? Number(userId) : undefined;

/** Announces that a user's data changed, or anybody's: cached reads are dropped, views reload. */
export function notifyAthleteDataChanged(userId?: number | string | null): void {
  const id = known(userId);
  invalidateReadFreshness();
  invalidateReadResources(true, id === undefined ? undefined : (key) => concerns(key, id));
  if (id === undefined) globalRevision += 1;
  else revisions.set(id, (revisions.get(id) ?? 0) + 1);
  listeners.wake(id);
}

const concerns = (key: string, id: number): boolean =>
  [`/user/${id}`, `:${id}:`, '/records/history-batch?', '/athlete/home', '/workout/'].some((part) =>
    key.includes(part),
  );

/** Calls back after each change of that user's data; without a user, of anybody's. */
export const subscribeAthleteData = (
  userId: number | string | null | undefined,
  callback: () => void,
): (() => void) => listeners.add(known(userId), callback);

/** A text that changes with every change of that user's data. */
export const athleteDataRevision = (userId: number | string | null | undefined): string =>
  `${globalRevision}:${revisions.get(Number(userId)) ?? 0}`;
