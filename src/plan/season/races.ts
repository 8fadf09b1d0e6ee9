import { ApiService } from '#/backend/api/apiService';
import type { Id } from '#/backend/types';
import { eventDateISO, extractSeasonEvents, type SeasonEvent } from '../model/events';

/** The races of some days in their order, also those that are over. */
export async function readSeasonRaces(userId: Id, from: string, to: string) {
  const answer = await ApiService.getUserEventsInRange(userId, from, to).catch(() => undefined);
  let races = extractSeasonEvents(answer);
  // The calendar is a large answer, and knows the races too.
  if (races.length === 0) {
    races = extractSeasonEvents(undefined, await ApiService.getCalenderEvents(userId, from, to));
  }
  return inOrder(races).filter((race) => eventDateISO(race) >= from && eventDateISO(race) <= to);
}

export const inOrder = (races: readonly SeasonEvent[]): SeasonEvent[] =>
  [...races].sort((a, b) => eventDateISO(a).localeCompare(eventDateISO(b)));
