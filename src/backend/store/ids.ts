import type { Id } from '#/backend/types';

/** Ids compare as numbers; a missing one equals nothing. */
export const sameId = (one: Id | null | undefined, other: Id | null | undefined): boolean =>
  one != null && other != null && one !== '' && Number(one) === Number(other);
