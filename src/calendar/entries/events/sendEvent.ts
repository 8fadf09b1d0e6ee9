import { ApiService } from '#/backend/api/apiService';
import type { EventBody } from '#/backend/api/calendarCalls';
import { isRecord, recordsOf } from '#/backend/api/readers';
import type { CalendarEvent, Id } from '#/backend/types';
import { isSameText } from '#/shell/requests/sameContent';
import { createEntrySender } from '../sendEntry';
import { type EventDraft, eventBody } from './eventDraft';

/** Whether the calendar shows an event as it was sent. */
export const isSameEvent = (
  { name, description, sport_type_id: sport }: CalendarEvent,
  { data }: EventBody,
): boolean =>
  isSameText(name, data.name) &&
  isSameText(description, data.description) &&
  String(isRecord(sport) ? sport.id : sport) === String(data.sport_type_id);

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
