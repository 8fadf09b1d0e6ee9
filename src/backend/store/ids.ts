import type { Id } from '#/backend/types';

/** Ids compare as numbers; a missing one equals nothing. */
export const sameId = (one: Id | null | undefined, other: Id | null | undefined): boolean =>
  one != null && other != null && one !== '' && Number(one) === Number(other);

export const hasId = (ids: readonly Id[], id: Id | null | undefined): boolean =>
  ids.some((each) => sameId(each, id));

/** The chosen ids after a press on one of them: it goes, or joins at the end. */
export const toggleId = <One extends Id>(ids: readonly One[], id: One): One[] =>
  hasId(ids, id) ? ids.filter((each) => !sameId(each, id)) : [...ids, id];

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
