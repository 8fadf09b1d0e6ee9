import { answerList, answerRecord, isRecord, recordsOf } from '#/backend/api/readers';
import type { Answer, CalendarDayExtra, CalendarEvent } from '#/backend/types';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { ATP_PRIORITY_A } from './phases';
import { todayISO } from './planDays';

/** A race as the plan keeps it. */
export interface SeasonEvent {
  id: number;
  name: string;
  /** The server's text: a day, at times with a time of day. */
  event_date: string;
  /** 1, 2 and 3 are A, B and C races. */
  atp_priority?: number;
  sport_type_id?: number;
  description?: string;
}

type Body<T> = Answer<T> | null | undefined;

/** Nothing for an event that lacks an id, a name or a date. */
export function normalizeSeasonEvent(raw: unknown): SeasonEvent | null {
  if (!isRecord(raw)) return null;
  const id = positiveNumber(raw.id);
  const name = typeof raw.name === 'string' ? raw.name : '';
  const event_date = String(raw.event_date ?? '');
  if (id === null || !name || !event_date) return null;
  const sport = raw.sport_type_id;
  return {
    id,
    name,
    event_date,
    atp_priority: serverNumber(raw.atp_priority) ?? undefined,
    sport_type_id: serverNumber(isRecord(sport) ? sport.id : sport) ?? undefined,
    description: typeof raw.description === 'string' ? raw.description : undefined,
  };
}

function seasonEvents(candidates: readonly unknown[]): SeasonEvent[] {
  const byId = new Map<number, SeasonEvent>();
  for (const candidate of candidates) {
    const event = normalizeSeasonEvent(candidate);
    if (event && !byId.has(event.id)) byId.set(event.id, event);
  }
  return [...byId.values()];
}

/** The races of an events answer; without any, those of the calendar's days. */
export function extractSeasonEvents(
  events: Body<CalendarEvent[]>,
  calendar?: Body<CalendarDayExtra[]>,
): SeasonEvent[] {
  const list = answerList(events);
  const named = answerList(events as Body<{ events?: CalendarEvent[] }>, 'events');
  const found = seasonEvents(list.length > 0 ? list : named);
  if (found.length > 0) return found;
  return seasonEvents(answerList(calendar).flatMap((day) => recordsOf(day.events)));
}

export const extractCreatedSeasonEvent = (body: Body<CalendarEvent>): SeasonEvent | null =>
  normalizeSeasonEvent(answerRecord(body));

/** The event's day; today for one without a date. */
export const eventDateISO = (event: { event_date?: string | null }): string =>
  event.event_date?.split(/[T ]/, 1)[0] || todayISO();

/** The earliest A race of a list in the order of its dates. */
export const getFirstAPriorityEvent = <Event extends Pick<SeasonEvent, 'atp_priority'>>(
  events: readonly Event[],
): Event | null => events.find((event) => Number(event.atp_priority) === ATP_PRIORITY_A) ?? null;
