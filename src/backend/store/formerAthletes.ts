import { forgetDrawings } from '#/backend/storage/keptDrawings';
import { forgetReads } from '#/backend/storage/offlineReads';
import type { Roster } from '#/backend/types';
import { getState } from './store';

/** Whose data a copy holds, as its name says. */
const OWNER = /(?:^|:)(?:home|calendar|events|zones):(\d+)(?::|$)/;

/** The phone keeps no data of athletes whom the user no longer coaches. */
export function forgetFormerAthletes({ athletes }: Roster): void {
  const userId = getState().Me?.user?.id;
  if (userId === undefined || !athletes) return;
  const known = new Set([userId, ...athletes.map(({ id }) => id)].map(String));
  const isGone = (owner: string | undefined) => owner !== undefined && !known.has(owner);
  forgetReads((name, owner = OWNER.exec(name)?.[1]) => isGone(owner));
  forgetDrawings(isGone);
}
