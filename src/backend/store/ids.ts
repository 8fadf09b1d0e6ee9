import type { Id } from '#/backend/types';

/** Ids compare as numbers; a missing one equals nothing. */
export const sameId = (one: Id | null | undefined, other: Id | null | undefined): boolean =>
  one != null && other != null && one !== '' && Number(one) === Number(other);

export const hasId = (ids: readonly Id[], id: Id | null | undefined): boolean =>
  ids.some((each) => sameId(each, id));

/** The chosen ids after a press on one of them: it goes, or joins at the end. */
export const toggleId = <One extends Id>(ids: readonly One[], id: One): One[] =>
  hasId(ids, id) ? ids.filter((each) => !sameId(each, id)) : [...ids, id];
