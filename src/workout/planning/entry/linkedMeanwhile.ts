import { sameId } from '#/backend/store/ids';
import type { AthleteOutcome } from '#/backend/types';
import { t } from '#/locale/translate';

export type Report = AthleteOutcome | null | undefined;

/** Somebody has linked a ride since the result was begun: only the user can say what counts. */
export class LinkedMeanwhile extends Error {
  constructor(readonly report: Report) {
    super(t('workoutOutcome.linkedMeanwhile'));
  }
}

export const isLink = (report: Report): boolean => report?.method === 'linked_activity';

const isSameLink = (one: Report, other: Report): boolean =>
  isLink(one) &&
  isLink(other) &&
  // One whose ride is gone has nothing to lose.
  (!one?.linked_activity || sameId(one.linked_activity.id, other?.linked_activity?.id));

/** Fails where a ride would lose its place as the result to somebody who doesn't know of it. */
export function refuseUnknownLink(newest: Report, ...known: Report[]): void {
  const isKnown = known.some((each) => isSameLink(newest, each));
  if (isLink(newest) && !isKnown) throw new LinkedMeanwhile(newest);
}
