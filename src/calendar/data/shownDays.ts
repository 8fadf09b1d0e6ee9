import { recordsOf } from '#/backend/api/readers';
import { GET_CALENDAR } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { dispatch, getState } from '#/backend/store/store';
import type { CalendarDayItem, Id } from '#/backend/types';

let owner: Id | undefined;

/** Puts the days that the calendar shows into the store. */
export function storeShownDays(athleteId: Id | undefined, days: CalendarDayItem[]): void {
  owner = athleteId;
  dispatch({ type: GET_CALENDAR, payload: days });
}

/** What the calendar has loaded of an athlete; it may have shown another one last. */
export const shownDaysOf = (athleteId: Id): CalendarDayItem[] =>
  sameId(owner, athleteId) ? recordsOf(getState().calendar) : [];
