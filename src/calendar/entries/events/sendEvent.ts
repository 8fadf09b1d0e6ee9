import { ApiService } from '#/backend/api/apiService';
import type { EventBody } from '#/backend/api/calendarCalls';
import { isRecord, recordsOf } from '#/backend/api/readers';
import type { CalendarEvent, Id } from '#/backend/types';
import { isSameText } from '#/shell/requests/sameContent';
import { serverNumber } from '#/workout-model/numbers';
import { createEntrySender } from '../sendEntry';
import { type EventDraft, eventBody } from './eventDraft';

/** Whether the calendar shows an event as it was sent, as far as it names that. */
export function isSameEvent(
  { name, description, sport_type_id, sport_type }: CalendarEvent,
  { data }: EventBody,
): boolean {
  const sport = sport_type_id ?? sport_type;
  const sportId = serverNumber(isRecord(sport) ? sport.id : sport);
  return (
    isSameText(name, data.name) &&
    (description === undefined || isSameText(description, data.description)) &&
    (sportId === null || sportId === serverNumber(data.sport_type_id))
  );
}

/** Sends a new event once, however many attempts it takes. */
export function createEventSender() {
  const sendEntry = createEntrySender();
  return (draft: EventDraft, athleteId: Id, asAthlete: boolean) => {
    const body = eventBody(draft, athleteId);
    return sendEntry({
      athleteId,
      date: draft.date,
      content: body,
      send: () => ApiService.addEvent(body, asAthlete),
      isIn: ({ events }) => recordsOf(events).some((event) => isSameEvent(event, body)),
    });
  };
}
