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

/** Fails where a typed result would take the place of a ride that the user doesn't know of. */
export function refuseUnknownLink(newest: Report, known: Report): void {
  if (isLink(newest) && !isLink(known)) throw new LinkedMeanwhile(newest);
}
